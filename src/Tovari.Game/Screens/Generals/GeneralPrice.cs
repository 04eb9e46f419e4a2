using Tovari.Engine;

namespace Tovari;

/// <summary>Formats the prices for unlocking and training generals, and the amount that the player has left afterwards.</summary>
internal static class GeneralPrice
{
    /// <summary>Colour of prices that the player can't pay, readable on their dark background.</summary>
    private static readonly Color UnaffordableColor = UIUtils.ColorCodeToColor("ff9078");

    private static BaseResource BooksOfStrategy => Player.Instance!.Resources.GeneralResource;

    public static GUIViewInfo GetInfo(string name, int price)
        => new() { Name = name, Text = UIUtils.ToAmount(price), Color = GetColor(price) };

    public static Color GetColor(int price) => BooksOfStrategy.CanAfford(price) ? UIUtils.LABEL_WHITE_COLOR : UnaffordableColor;

    public static GUIViewInfo GetBalanceInfo(int price)
    {
        var ownedText = "所持 " + UIUtils.ToAmount(BooksOfStrategy.Amount);
        return Text("RestLabel", BooksOfStrategy.CanAfford(price) ? $"{ownedText} → {UIUtils.ToAmount(BooksOfStrategy.Amount - price)}" : ownedText);
    }
}

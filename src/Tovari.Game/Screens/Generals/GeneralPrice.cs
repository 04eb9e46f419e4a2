using Tovari.Engine;

namespace Tovari;

/// <summary>Formats the prices for training generals, and the amount that the player has left afterwards.</summary>
internal static class GeneralPrice
{
    /// <summary>Colour of prices that the player can't pay, readable on their dark background.</summary>
    private static readonly Color MissingColor = UIUtils.ColorCodeToColor("ff9078");

    private static BaseResource Owned => Player.Instance!.Resources.GeneralResource;

    public static GUIViewInfo GetInfo(string name, int price)
        => new() { Name = name, Text = UIUtils.ToAmount(price), Color = GetColor(price) };

    public static Color GetColor(int price) => Owned.CanAfford(price) ? UIUtils.LABEL_WHITE_COLOR : MissingColor;

    public static GUIViewInfo GetBalanceInfo(int price)
    {
        var ownedText = "所持 " + UIUtils.ToAmount(Owned.Amount);
        return Text("RestLabel", Owned.CanAfford(price) ? $"{ownedText} → {UIUtils.ToAmount(Owned.Amount - price)}" : ownedText);
    }
}

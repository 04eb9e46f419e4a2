using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the prizes for a range of ranks, or for a number of points.</summary>
public class ScoreEventPrizeItemComponent : Component
{
    /// <summary>Size of cards in relation to the icons of other prizes.</summary>
    private const float CARD_SCALE = 1.1f;

    private static readonly Vector3 ICON_SCALE = new(0.8f, 0.8f, 1);

    [TemplateField] private VKUIDelayLoadButtonComponent buttonComp;
    public SpriteWidget? background;
    [TemplateField] private Grid childGrid;
    [TemplateField] private SpriteWidget isMineSprite;
    [TemplateField] private SpriteWidget isAchievedSprite;
    [TemplateField] private Label titleLabel_Vertical;
    [TemplateField] private Label contentLabel_Vertical;
    [TemplateField] private Label titleLabel_Horizontal;
    [TemplateField] private Label contentLabel_Horizontal;

    /// <summary>The position of the prizes' names.</summary>
    public enum Type : byte
    {
        /// <summary>The names are below the title.</summary>
        Vertical = 1,

        /// <summary>The names are next to the title.</summary>
        Horizontal,
    }

    /// <summary>
    /// Returns the sort key of a prize: gems first, then jade (TournamentPrizeResource), books of strategy (GeneralResource), cards and all others.
    /// </summary>
    public static int GetSortValue(ItemSet.Content content) => content.Data switch
    {
        ItemSet.ResourceData { Type: ResourceType.Gems } => 1,
        ItemSet.ResourceData { Type: ResourceType.TournamentPrizeResource } => 2,
        ItemSet.ResourceData { Type: ResourceType.GeneralResource } => 3,
        ItemSet.CardData => 4,
        _ => int.MaxValue,
    };

    public void Initialize(Type type, PrizeRow row, string suffix)
    {
        var isVertical = type == Type.Vertical;
        foreach (var label in (Label[])[titleLabel_Vertical, contentLabel_Vertical])
            label.SceneObject.SetActive(isVertical);
        foreach (var label in (Label[])[titleLabel_Horizontal, contentLabel_Horizontal])
            label.SceneObject.SetActive(!isVertical);
        var names = isVertical ? contentLabel_Vertical : contentLabel_Horizontal;
        (isVertical ? titleLabel_Vertical : titleLabel_Horizontal).Text = ToTitle(row.Low, row.High, suffix);
        names.Text = "";
        isMineSprite.SceneObject.SetActive(row.IsMine);
        isAchievedSprite.SceneObject.SetActive(row.IsAchieved);
        foreach (var content in row.Prizes.SelectMany(static prize => prize.Contents.OrderBy(GetSortValue)))
            AddContent(content, names);
        childGrid.Reposition();
        // If the player has reached the row's points, shades the row, including the pictures that were just added.
        buttonComp.rootObject = SceneObject;
        buttonComp.IsEnabled = !row.IsAchieved;
        buttonComp.InitDelayLoadUIButtonColor();
    }

    public void AddContent(ItemSet.Content content, Label label)
    {
        label.Text += (string.IsNullOrEmpty(label.Text) ? "" : "、") + UIUtils.GetDescription(content, false, false);
        var amount = content.Amount.InitializeAmount;
        var icon = UIUtils.AddCardBoxElement(childGrid, content.CreateBoxElem(), amount > 1 ? UIUtils.ToCount(amount) : "", Color.White);
        icon.Transform.LocalScale = content.Data is ItemSet.CardData ? ICON_SCALE * new Vector3(CARD_SCALE, CARD_SCALE, 1) : ICON_SCALE;
    }

    internal static string ToTitle(long low, long high, string suffix) => high switch
    {
        _ when low == high => UIUtils.ToAmount(low) + suffix,
        int.MaxValue => $"{UIUtils.ToAmount(low)}{suffix}以降",
        _ => $"{UIUtils.ToAmount(low)}～{UIUtils.ToAmount(high)}{suffix}",
    };
}

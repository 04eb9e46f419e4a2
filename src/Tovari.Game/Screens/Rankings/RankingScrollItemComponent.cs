using Tovari.Engine;

namespace Tovari;

/// <summary>Shows one player in a ranking.</summary>
public class RankingScrollItemComponent : Component
{
    private const int RANKS_WITH_OWN_ICON = 3;

    [TemplateField] private SpriteWidget rank1stIcon;
    [TemplateField] private SpriteWidget rank2ndIcon;
    [TemplateField] private SpriteWidget rank3rdIcon;
    [TemplateField] private SpriteWidget rankElseIcon;
    [TemplateField] private Label rankElseLabel;
    [TemplateField] private SquareCardComponent squareCardComponent;
    [TemplateField] private Label nameLabel;
    [TemplateField] private SpriteWidget mineSprite;
    [TemplateField] private SpriteWidget valueIconSprite;
    [TemplateField] private Label? valueLabelWithIcon;
    [TemplateField] private Label? valueLabelNoIcon;
    [TemplateField] private VKUIButtonComponent replayButton;

    /// <summary>The value by which the players are ranked.</summary>
    public enum ValueType : byte
    {
        Rate,

        /// <summary>The duration of a battle, in frames.</summary>
        ClearTime,
        ScoreEvent,
        RaidEvent,
    }

    /// <param name="leaderCardType">The type of the player's leader card; null if the masters don't contain it.</param>
    /// <param name="replayAction">The action of the replay button; null to disable or hide the button.</param>
    public void Initialize(int rank, CardType? leaderCardType, string name, long value, bool isMine, ValueType valueType, Action? replayAction)
    {
        rank1stIcon.SceneObject.SetActive(rank == 1);
        rank2ndIcon.SceneObject.SetActive(rank == 2);
        rank3rdIcon.SceneObject.SetActive(rank == 3);
        rankElseIcon.SceneObject.SetActive(rank > RANKS_WITH_OWN_ICON);
        rankElseLabel.SceneObject.SetActive(rank > RANKS_WITH_OWN_ICON);
        rankElseLabel.Text = rank + "位";
        squareCardComponent.SetCard(leaderCardType, "", isNew: false, "");
        nameLabel.Text = name;
        SetValue(value, valueType);
        mineSprite.SceneObject.SetActive(isMine);
        SetReplayButton(valueType, replayAction);
    }

    public void SetValue(long value, ValueType valueType)
    {
        var hasIcon = valueType == ValueType.Rate;
        valueIconSprite.SceneObject.SetActive(hasIcon);
        valueLabelWithIcon!.SceneObject.SetActive(hasIcon);
        valueLabelNoIcon!.SceneObject.SetActive(!hasIcon);
        (hasIcon ? valueLabelWithIcon : valueLabelNoIcon).Text = ToText(value, valueType);
    }

    public void SetReplayButton(ValueType valueType, Action? replayAction)
    {
        var isVisible = valueType == ValueType.ClearTime || valueType != ValueType.Rate && replayAction != null;
        replayButton.Transform.Parent!.SceneObject.SetActive(isVisible);
        replayButton.IsEnabled = replayAction != null;
        replayButton.ClickEvent += _ => replayAction?.Invoke();
    }

    internal static string ToText(long value, ValueType valueType) => valueType switch
    {
        // Without thousands separators, as on the other screens for class battles.
        ValueType.Rate => value.ToString(),
        ValueType.ClearTime => UIUtils.ToBattleTimeFrameString((int)value),
        ValueType.ScoreEvent => UIUtils.ToAmount(value) + "pt",
        _ => UIUtils.ToAmount(value),
    };
}

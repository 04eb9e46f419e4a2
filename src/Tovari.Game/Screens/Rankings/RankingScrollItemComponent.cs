using Tovari.Engine;

namespace Tovari;

/// <summary>One player in a ranking of any kind.</summary>
public class RankingScrollItemComponent : Component
{
    private const int MEDALS = 3;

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

    /// <summary>What the players are compared by.</summary>
    public enum ValueType : byte
    {
        Rate,

        /// <summary>In frames.</summary>
        ClearTime,
        ScoreEvent,
        RaidEvent,
    }

    /// <param name="leaderCardType">Null for one that these masters don't know.</param>
    /// <param name="replayAction">Null without a battle that can be watched.</param>
    public void Initialize(int rank, CardType? leaderCardType, string name, long value, bool isMine, ValueType valueType, Action? replayAction)
    {
        rank1stIcon.SceneObject.SetActive(rank == 1);
        rank2ndIcon.SceneObject.SetActive(rank == 2);
        rank3rdIcon.SceneObject.SetActive(rank == 3);
        rankElseIcon.SceneObject.SetActive(rank > MEDALS);
        rankElseLabel.SceneObject.SetActive(rank > MEDALS);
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
        var isShown = valueType == ValueType.ClearTime || valueType != ValueType.Rate && replayAction != null;
        replayButton.Transform.Parent!.SceneObject.SetActive(isShown);
        replayButton.IsEnabled = replayAction != null;
        replayButton.ClickEvent += _ => replayAction?.Invoke();
    }

    internal static string ToText(long value, ValueType valueType) => valueType switch
    {
        // As all screens of the classes write it.
        ValueType.Rate => value.ToString(),
        ValueType.ClearTime => UIUtils.ToBattleTimeFrameString((int)value),
        ValueType.ScoreEvent => UIUtils.ToAmount(value) + "pt",
        _ => UIUtils.ToAmount(value),
    };
}

/*
 * Fills one row of a ranking, whatever kind of value the ranking compares. Initialize sets rank,
 * player and own-row mark, then leaves the value to SetValue and the replay button to
 * SetReplayButton. Both of these go by ValueType.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>One place of a ranking.</summary>
public class RankingScrollItemComponent : Component
{
    public SpriteWidget? rank1stIcon;
    public SpriteWidget? rank2ndIcon;
    public SpriteWidget? rank3rdIcon;
    public SpriteWidget? rankElseIcon;
    public Label? rankElseLabel;
    public SquareCardComponent? squareCardComponent;
    public Label? nameLabel;
    public SpriteWidget? mineSprite;
    public SpriteWidget? valueIconSprite;
    public Label? valueLabelWithIcon;
    public Label? valueLabelNoIcon;
    public VKUIButtonComponent? replayButton;

    public enum ValueType : byte
    {
        Rate,
        ClearTime,
        ScoreEvent,
        RaidEvent,
    }

    /// <param name="value">Times count in frames.</param>
    /// <param name="replayAction">None where nothing can be watched.</param>
    public void Initialize(int rank, CardType? leaderCardType, string name, long value, bool isMine, ValueType valueType, Action? replayAction)
    {
        rank1stIcon!.SceneObject.SetActive(rank == 1);
        rank2ndIcon!.SceneObject.SetActive(rank == 2);
        rank3rdIcon!.SceneObject.SetActive(rank == 3);
        // The first three ranks have an icon each; from 4 on they share one icon with a label such
        // as "4位". A rank below 1 shows none of them.
        rankElseIcon!.SceneObject.SetActive(rank > 3);
        rankElseLabel!.SceneObject.SetActive(rank > 3);
        rankElseLabel.Text = rank + "位";
        squareCardComponent!.SetCard(leaderCardType, "", false, "");
        nameLabel!.Text = name;
        mineSprite!.SceneObject.SetActive(isMine);
        SetValue(value, valueType);
        SetReplayButton(valueType, replayAction);
    }

    public void SetValue(long value, ValueType valueType)
    {
        // Only Rate uses the label beside the icon. Both labels get a text, but just one is
        // visible.
        var hasIcon = valueType == ValueType.Rate;
        valueIconSprite!.SceneObject.SetActive(hasIcon);
        valueLabelWithIcon!.SceneObject.SetActive(hasIcon);
        valueLabelNoIcon!.SceneObject.SetActive(!hasIcon);
        valueLabelWithIcon.Text = value.ToString();
        valueLabelNoIcon.Text = valueType switch
        {
            ValueType.ClearTime => UIUtils.ToBattleTimeFrameString((int)value),
            ValueType.ScoreEvent => value + "pt",
            _ => value.ToString(),
        };
    }

    public void SetReplayButton(ValueType valueType, Action? replayAction)
    {
        // The parent is switched, so whatever surrounds the button disappears with it. Clear times
        // always show the button and disable it without a replay. Rate never shows it, and the
        // event rankings show it only if there is an action.
        replayButton!.SceneObject.Transform.Parent!.SceneObject.SetActive(valueType == ValueType.ClearTime || (valueType != ValueType.Rate && replayAction != null));
        if (valueType == ValueType.ClearTime)
            replayButton.IsEnabled = replayAction != null;
        replayButton.ClickEvent += _ => replayAction?.Invoke();
    }
}

using Tovari.Engine;

namespace Tovari;

/// <summary>How one battle went, and the way to watch it again.</summary>
public class BattleHistoryItemComponent : Component
{
    private const string STAR_ON_SPRITE = "quest_star_on";
    private const string STAR_OFF_SPRITE = "quest_star_off";
    private const string WIN_SPRITE_NAME = "record_win";
    private const string LOSE_SPRITE_NAME = "record_lose";

    public Label? nameLabel;
    public Label? timeLabel;
    public Label? breakPercentLabel;
    public Label? battleTimeLabel;
    public Label? stealGoldLabel;
    public Label? stealWheatLabel;
    public Label? stealMilkLabel;
    public SpriteWidget? resultSprite;
    public SpriteWidget[] stars = [];
    public VKUIButtonComponent? replayButton;

    public void Initialize(BattleHistorySummary history)
    {
        nameLabel!.Text = history.OwnerName ?? "";
        timeLabel!.Text = UIUtils.SimpleElapsedTime(TimeService.GetAge(history.CreateDate)) + "前";
        breakPercentLabel!.Text = history.BreakPercent + "%";
        battleTimeLabel!.Text = $"({UIUtils.ToBattleTimeString(history.BattleTime)})";
        stealGoldLabel!.Text = history.StealGold.ToString();
        stealWheatLabel!.Text = history.StealWheat.ToString();
        stealMilkLabel!.Text = history.StealMilk.ToString();
        resultSprite!.SpriteName = history.IsWinIn(BattleHistoryType.ATTACK) ? WIN_SPRITE_NAME : LOSE_SPRITE_NAME;
        for (var i = 0; i < stars.Length; i++)
            stars[i].SpriteName = i < history.Stars ? STAR_ON_SPRITE : STAR_OFF_SPRITE;
        // Other masters or another build would make another battle of it.
        replayButton!.Enabled = history.IsEqualsReplayVersion(Masters.VERSION, ApplicationUtils.GetPlatformType(), ApplicationUtils.GetBuildNumber());
        var session = GameEnvironment.GetGameLogicComponent()!;
        replayButton.ClickEvent += _ => session.PlayReplay(history.ReplayId, BattleMode.Multi,
            () => session.FinishBuildMainUIOnlyOnceObservers += static () => new AttackHistoryUIAction().Perform());
    }
}

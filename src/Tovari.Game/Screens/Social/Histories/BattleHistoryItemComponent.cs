using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the result of one battle, with buttons to replay and to share it.</summary>
public class BattleHistoryItemComponent : Component
{
    private const string WIN_SPRITE_NAME = "record_win";
    private const string LOSE_SPRITE_NAME = "record_lose";

    [TemplateField] private Label nameLabel;
    [TemplateField] private Label timeLabel;
    [TemplateField] private Label breakPercentLabel;
    [TemplateField] private Label battleTimeLabel;
    [TemplateField] private Label stealGoldLabel;
    [TemplateField] private Label stealWheatLabel;
    [TemplateField] private Label stealMilkLabel;
    [TemplateField] private Label stealTrophyLabel;
    [TemplateField] private Label leaguePointLabel;
    [TemplateField] private Label tournamentTimeLabel;
    [TemplateField] private SceneObject normalBattleInfo;
    [TemplateField] private SceneObject leagueBattleInfo;
    [TemplateField] private SceneObject tournamentBattleInfo;

    /// <summary>The mark of a new battle.</summary>
    [TemplateField] private SpriteWidget readLabel;
    [TemplateField] private SpriteWidget resultSprite;
    [TemplateField] private SpriteWidget[] stars = [];
    [TemplateField] private VKUIButtonComponent replayButton;
    [TemplateField] private VKUIButtonComponent shareButton;
    [TemplateField] private SquareCardComponent leaderIcon;

    private BattleHistorySummary? history;

    private static GameLogicComponent Session => GameEnvironment.GetGameLogicComponent()!;

    private static TimeSpan ShareInterval => TimeSpan.FromMinutes(ShareReplayTweetMessage.REQUEST_SPAN_MINUTES);

    private bool CanShareReplay => GameLogicComponent.CanReplay(history) && TimeService.GetAge(GetLastShareReplayTime()) >= ShareInterval;

    /// <param name="onShareObservers">Called when the share window has closed and the player has confirmed the message with the result.</param>
    public void Initialize(BattleHistoryType type, BattleHistorySummary history, bool isNew, Action onShareObservers)
    {
        this.history = history;
        nameLabel.Text = history.OwnerName ?? "";
        timeLabel.Text = UIUtils.SimpleElapsedTime(TimeService.GetAge(history.CreateDate)) + "前";
        breakPercentLabel.Text = history.BreakPercent + "%";
        readLabel.SceneObject.SetActive(isNew);
        UpdateValues(type == BattleHistoryType.ATTACK ? history.AttackPoint : history.DefendPoint);
        resultSprite.SpriteName = history.IsWinIn(type) ? WIN_SPRITE_NAME : LOSE_SPRITE_NAME;
        UIUtils.UpdateStarSprites(stars, history.Stars);
        leaderIcon.SceneObject.SetActive(history.Kind != BattleKind.WAR);
        leaderIcon.SetCard(Master<CardType>.GetOrDefault(history.LeaderCardTypeId), "");
        replayButton.IsEnabled = GameLogicComponent.CanReplay(history);
        replayButton.ClickEvent += _ => Session.PlayReplay(history.ReplayId, history.Kind.ToReplayMode(), () => ReopenListAfterReplay(type));
        if (!Session.UseNetwork())
        {
            // Without a server there is nobody to share with: hides the share button and centres the replay button.
            shareButton.RootObjectOrSelf.SetActive(false);
            replayButton.RootObjectOrSelf.Transform.LocalPosition *= new Vector3(1, 0, 1);
        }
        shareButton.CallDisableButtonEvent = true;
        shareButton.ClickEvent += _ => Share(onShareObservers);
        OnUpdateShareButton();
    }

    /// <summary>Updates whether the share button looks enabled. While the player must wait before he can share again, a tap shows how long.</summary>
    public void OnUpdateShareButton() => shareButton.IsEnabled = CanShareReplay;

    /// <summary>Makes the list of battles reopen after the replay. The back button then leads to the menu.</summary>
    private static void ReopenListAfterReplay(BattleHistoryType type) => Session.FinishBuildMainUIOnlyOnceObservers += () =>
    {
        new MessageMenuUIAction().Perform();
        GUIController list = type == BattleHistoryType.ATTACK ? new AttackHistoryUIAction() : new DefenceHistoryUIAction();
        list.Perform();
    };

    /// <summary>Returns when the player last shared a battle, according to his own timeline; the earliest possible date if never.</summary>
    private static DateTime GetLastShareReplayTime() => TimeLineCache.GetOwn().Elements
        .Where(static post => post.TweetType == TweetType.ShareReplay && post.UserId == Player.Instance!.Id)
        .Select(static post => post.CreatedDate).DefaultIfEmpty().Max();

    private void UpdateValues(int points)
    {
        normalBattleInfo.SetActive(history!.Kind is BattleKind.NORMAL or BattleKind.WAR);
        leagueBattleInfo.SetActive(history.Kind == BattleKind.LEAGUE);
        tournamentBattleInfo.SetActive(history.Kind == BattleKind.TOURNAMENT);
        battleTimeLabel.Text = $"({UIUtils.ToBattleTimeString(history.BattleTime)})";
        stealGoldLabel.Text = UIUtils.ToAmount(history.StealGold);
        stealWheatLabel.Text = UIUtils.ToAmount(history.StealWheat);
        stealMilkLabel.Text = UIUtils.ToAmount(history.StealMilk);
        stealTrophyLabel.Text = leaguePointLabel.Text = UIUtils.ChangeValueDecoration(points);
        tournamentTimeLabel.Text = UIUtils.ToBattleTimeString(history.BattleTime);
    }

    private void Share(Action onShareObservers)
    {
        if (CanShareReplay)
        {
            new ShareReplayUIAction(history!.BattleHistoryId, onShareObservers).Perform(SceneObject);
            return;
        }
        if (!GameLogicComponent.CanReplay(history))
            return;
        var wait = UIUtils.RemainingTime(ShareInterval - TimeService.GetAge(GetLastShareReplayTime()));
        MessageBoxUIAction.CreatePopup("共有", $"次の共有まで{wait}の経過が必要です。");
    }
}

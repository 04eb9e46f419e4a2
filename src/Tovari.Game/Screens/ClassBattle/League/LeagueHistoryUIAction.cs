/*
 * Opens the history window first and then requests the past groups, so the player sees the window
 * while the response is pending. The response is sorted by start date and passed to the view's
 * CreateSubview, which shows either a text for an empty list or one row per group. Each row is
 * filled by LeagueHistoryItemComponent, whose detail button opens the result of that group and
 * updates the prize status afterwards.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the player's past league groups, the newest first.</summary>
public class LeagueHistoryUIAction : GUISharedViewAction<LeagueHistoryUIView>
{
    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        LeagueDataGetter.Instance.GetLeagueHistories(histories => View.CreateSubview([.. histories.OrderByDescending(static history => history.StartDate)]));
    }
}

public class LeagueHistoryUIView : GUIStackableView
{
    public LeagueHistoryUIView()
    {
        WindowTitle = "過去の階級戦";
        TemplatePathList.Add(GUITemplatePaths.BATTLE_HISTORY_MENU);
    }

    /// <summary>
    /// Null until the response has arrived, and it stays null if the window closed before that.
    /// </summary>
    public LeagueHistorySubview? Subview { get; private set; }

    public void CreateSubview(List<LeagueHistorySummary> contents)
    {
        // The window may have closed before the response arrived.
        if (!RootObject.Exists())
            return;
        UpdateProperty(Text("EmptyLabel", "まだ終わった階級戦がありません。", contents.Count == 0));
        Subview = new LeagueHistorySubview(this, contents);
        Subview.Create();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Hidden at first, because an empty history can't be told from a pending response until
        // CreateSubview runs.
        UpdateProperty(Visible("EmptyLabel", false));
    }
}

public class LeagueHistorySubview(GUIWindowedView view, List<LeagueHistorySummary> contents)
    : GUIRecordListSubview<LeagueHistorySummary>(view, GUITemplatePaths.TOURNAMENT_HISTORY_SCROLL)
{
    protected override IEnumerable<LeagueHistorySummary> GetRecords() => contents;

    /// <summary>
    /// The id belongs to the league group. The detail button uses the same one to request the
    /// result.
    /// </summary>
    protected override long GetId(LeagueHistorySummary record) => record.MatchingUserId;

    protected override string GetRowTemplatePath(LeagueHistorySummary record) => GUITemplatePaths.LEAGUE_HISTORY_SCROLL_ITEM;

    protected override void FillRow(SceneObject row, LeagueHistorySummary record) => row.GetComponent<LeagueHistoryItemComponent>()!.Initialize(record);
}

public class LeagueHistoryItemComponent : Component
{
    /// <summary>
    /// The last rank that gets a ribbon: rank 3 shows a picture, rank 4 the text "4位".
    /// </summary>
    private const int TOP_ORDER_THRESHOLD = 3;

    [TemplateField] private SpriteWidget topOrderSprite;
    [TemplateField] private Label lowerOrderLabel;
    [TemplateField] private Label remainingLabel;
    [TemplateField] private SpriteWidget classSprite;
    [TemplateField] private SpriteWidget classNumSprite;
    [TemplateField] private Label classLabel;
    [TemplateField] private Label beforeRateLabel;
    [TemplateField] private Label afterRateLabel;
    [TemplateField] private Label timeLabel;
    [TemplateField] private Label prizeInfoLabel;
    [TemplateField] private VKUIButtonComponent detailButton;

    /// <summary>
    /// Adds a click handler on each call, so it should run once per row. After a second call, one
    /// click would open the result twice.
    /// </summary>
    public void Initialize(LeagueHistorySummary history)
    {
        var isTop = history.RankingOrder <= TOP_ORDER_THRESHOLD;
        topOrderSprite.SceneObject.SetActive(isTop);
        lowerOrderLabel.SceneObject.SetActive(!isTop);
        lowerOrderLabel.Text = history.RankingOrder + "位";
        if (isTop)
            topOrderSprite.SpriteName = UIUtils.GetLeagueRibbonSpriteName(history.RankingOrder);
        remainingLabel.Text = UIUtils.RemainingJSPTimeWithDayOfWeek(history.StartDate, false) + " ～ " + UIUtils.RemainingJSPTimeWithDayOfWeek(history.EndDate, false);
        classSprite.SpriteName = UIUtils.GetClassMiniSpriteName(history.LeagueClass);
        classNumSprite.SpriteName = UIUtils.GetClassSpriteNum(history.LeagueClass);
        classLabel.Text = UIUtils.GetName(history.LeagueClass);
        (beforeRateLabel.Text, afterRateLabel.Text) = (history.StartLeagueRate + "→", history.EndLeagueRate.ToString());
        timeLabel.Text = UIUtils.SimpleElapsedTime(TimeService.GetAge(history.EndDate)) + "前";
        ShowPrizeStatus(history.ReceiveDailyPrize);
        detailButton.ClickEvent += _ => LeagueResultPopupAction.CreateAndPerformForHistory(history.MatchingUserId, isEmpty =>
        {
            // Written to the record even if the row is gone by now, because Initialize reads the
            // status from the record whenever a row is filled. Only the label needs the existing
            // row.
            history.ReceiveDailyPrize = isEmpty;
            if (this.Exists())
                ShowPrizeStatus(isEmpty);
        });
    }

    private void ShowPrizeStatus(bool isReceived) => prizeInfoLabel.Text = isReceived ? "報酬受け取り済み" : "報酬を受け取れます";
}

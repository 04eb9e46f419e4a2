/*
 * Opens a popup that lists a league group by rank. The action hands the group and its sorted
 * members to the view, the view creates the list subview, and that reads them back from the view
 * for each row. In a row, RankerStatus shows card, name, points and rank, while
 * LeagueRankingItemComponent adds the statistics and the clicks.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Lists all members of a league group. A click on a member opens his profile.</summary>
public class LeagueRankingPopupAction : GUISharedViewAction<LeagueRankingPopupView>
{
    /// <summary>
    /// The view has to hold this data before the list is created, since the subview takes its
    /// records from Rankers. Sorting happens once here, and the rows keep this order.
    /// </summary>
    public LeagueRankingPopupAction(LeagueCurrentData currentData, LeagueMatching matching)
        => (View.CurrentData, View.Matching, View.Rankers) = (currentData, matching, [.. matching.Users.Values.OrderBy(static member => member.RankingOrder)]);
}

public class LeagueRankingPopupView : GUIListPopupView
{
    public LeagueRankingPopupView()
    {
        WindowTitle = "ランキング";
        TemplatePathList.Add(GUITemplatePaths.LEAGUE_RANKING);
    }

    public LeagueCurrentData CurrentData { get; set; } = null!;

    public LeagueMatching Matching { get; set; } = null!;

    public List<LeagueMatchingUser> Rankers { get; set; } = [];

    protected override GUICameraScrollSubview CreateList() => new LeagueRankingSubview(this);
}

public class LeagueRankingSubview(LeagueRankingPopupView view) : GUIRecordListSubview<LeagueMatchingUser>(view, GUITemplatePaths.LEAGUE_RANKING_SCROLL)
{
    protected override IEnumerable<LeagueMatchingUser> GetRecords() => view.Rankers;

    protected override long GetId(LeagueMatchingUser record) => record.LeagueUser.UserId;

    protected override string GetRowTemplatePath(LeagueMatchingUser record) => GUITemplatePaths.LEAGUE_RANKING_SCROLL_ITEM;

    protected override void FillRow(SceneObject row, LeagueMatchingUser record)
    {
        // The row template must carry both components. IsEnd decides whether members whose results
        // are all 0 show their place or "-位".
        row.GetComponent<RankerStatus>()!.Set(record, view.Matching.IsEnd);
        row.GetComponent<LeagueRankingItemComponent>()!.Initialize(record);
    }
}

/// <summary>Shows the statistics of a member, next to his rank.</summary>
public class LeagueRankingItemComponent : Component
{
    [TemplateField] private Label rateLabel;
    [TemplateField] private Label brokenLabel;
    [TemplateField] private Label defendLabel;
    [TemplateField] private Label battleTimeLabel;
    [TemplateField] private VKUIButtonComponent button;

    public void Initialize(LeagueMatchingUser member)
    {
        rateLabel.Text = member.LeagueUser.LeagueRate.ToString();
        brokenLabel.Text = UIUtils.ToAveragePercentageString(member.AverageAttackedBrokenRate);
        defendLabel.Text = UIUtils.ToAveragePercentageString(member.AverageDefendedBrokenRate);
        battleTimeLabel.Text = UIUtils.ToBattleTimeString(member.AverageBattleTime);
        // The button and the draggable row have separate click events, so both get the same
        // handler. It captures the member, so a click opens the profile of the one shown in this
        // row.
        button.ClickEvent += Open;
        SceneObject.GetComponent<VKUIDragPanelContentComponent>()!.ClickEvent += Open;

        void Open(VKUIElementComponent sender) => UserProfileUIAction.Create(member.LeagueUser.UserId, null);
    }
}

/*
 * Builds the league's prize tab in two halves: SetMainContents supplies the player's own figures
 * as properties, and a scrolling subview lists the prizes by rank. The view adds its template path
 * and creates the subview once the main contents exist. GetRecords turns the daily prizes into
 * Prize records, and FillRow hands each one to the LeaguePrizeItemComponent of its row. Both
 * halves read the same LeagueCurrentData, whose Matching must not be null here.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the league's prizes for the player's class.</summary>
public class LeaguePrizeUIAction(LeagueCurrentData currentData) : LeagueDetailUIAction<LeaguePrizeUIView>(currentData, checkLeagueEndDate: true)
{
    /// <summary>
    /// The player must be a member of the group, because his entry is looked up by Player.Id. The
    /// reward is the amount of gems that GetPrizeAmount finds in AttackPrizes under a key made from
    /// his class.
    /// </summary>
    protected override void SetMainContents(LeagueCurrentData currentData)
    {
        var (user, matching) = (currentData.LeagueUser, currentData.Matching!);
        var own = matching.Users[Player.Id];
        var reward = GetPrizeAmount(matching.AttackPrizes, new LeagueAttackPrizeKey { LeagueClass = user.LeagueClass }, ResourceType.Gems);
        Properties.AddRange(LeagueMainUIView.GetClassViewInfos(user.LeagueClass));
        Properties.AddRange(LeagueMainUIView.GetResultViewInfos(matching, own, user.LeagueRate));
        Properties.Add(LeagueMainUIView.GetPeriodViewInfo("RemainningTimeLabel", matching));
        Properties.Add(Text("RewardLabel", reward.ToString()));
        Properties.Add(Text("MyAttackCountLabel", $"{own.AttackCount}/{currentData.MaxAttackCount}"));
        Properties.Add(Text("MyDefendCountLabel", own.DefendedCount.ToString()));
    }

    protected override void OnPerformMain(SceneObject? sender)
        => UpdateProperties([Button("SeasonButton", () => new GUIWebViewAction(URLType.News_League_Season).Perform(View.RootObject))]);
}

public class LeaguePrizeUIView : LeagueDetailUIView
{
    /// <summary>
    /// Null until OnCreatedMainContents has run.
    /// </summary>
    public LeaguePrizeSubview? Subview { get; private set; }

    public override string TabName => "PrizeButton";

    public override void AddMainContentsPrefabPath() => TemplatePathList.Add(GUITemplatePaths.LEAGUE_PRIZE);

    protected override void OnCreatedMainContents()
    {
        Subview = new LeaguePrizeSubview(this, LeagueCurrentData);
        Subview.Create();
    }
}

/// <summary>Lists the prizes. The first three ranks have one row each. Below them, each row is for a range of ranks.</summary>
public class LeaguePrizeSubview(GUIWindowedView view, LeagueCurrentData currentData)
    : GUIRecordListSubview<LeaguePrizeSubview.Prize>(view, GUITemplatePaths.LEAGUE_PRIZE_SCROLL)
{
    /// <summary>
    /// Compared with the end of a range, not its start. Ranks 1 to 3 become the records (1, 1), (2,
    /// 2) and (3, 3), but ranks 3 to 5 stay one record (3, 5).
    /// </summary>
    private const int TOP_RANK_COUNT = 3;

    public record Prize(int Low, int High, ItemSet ItemSet);

    /// <summary>Returns the prizes of the player's class. A prize for several of the first three ranks becomes one record per rank.</summary>
    protected override IEnumerable<Prize> GetRecords() => currentData.Matching!.DailyPrizes
        .Where(prize => prize.t1.LeagueClass == currentData.LeagueUser.LeagueClass).OrderBy(static prize => prize.t1.RankingOrderHigh)
        .SelectMany(static prize => prize.t1.RankingOrderHigh > TOP_RANK_COUNT
            ? [new Prize(prize.t1.RankingOrderLow, prize.t1.RankingOrderHigh, prize.t2)]
            : Enumerable.Range(prize.t1.RankingOrderLow, Math.Max(0, prize.t1.RankingOrderHigh - prize.t1.RankingOrderLow + 1)).Select(order => new Prize(order, order, prize.t2)));

    /// <summary>
    /// The lowest rank identifies a row, so two prizes of one class must not start at the same
    /// rank.
    /// </summary>
    protected override long GetId(Prize record) => record.Low;

    protected override string GetRowTemplatePath(Prize record) => GUITemplatePaths.LEAGUE_PRIZE_SCROLL_ITEM;

    protected override void FillRow(SceneObject row, Prize record) => row.GetComponent<LeaguePrizeItemComponent>()!.Initialize(record);
}

public class LeaguePrizeItemComponent : Component
{
    [TemplateField] private SpriteWidget rankIcon;
    [TemplateField] private Label rankLabel;
    [TemplateField] private Grid contents;

    public void Initialize(LeaguePrizeSubview.Prize prize)
    {
        // Has to agree with TOP_RANK_COUNT: GetRecords splits the ranges that end by rank 3, so a
        // record with a ribbon stands for a single rank. Other records show the label, such as
        // "4～10位".
        var isTop = prize.High <= 3;
        rankIcon.SceneObject.SetActive(isTop);
        rankLabel.SceneObject.SetActive(!isTop);
        rankLabel.Text = (prize.Low == prize.High ? prize.High.ToString() : $"{prize.Low}～{prize.High}") + "位";
        if (isTop)
            rankIcon.SpriteName = UIUtils.GetLeagueRibbonSpriteName(prize.High);
        TournamentPrizeItemComponent.ShowContents(contents, prize.ItemSet);
    }
}

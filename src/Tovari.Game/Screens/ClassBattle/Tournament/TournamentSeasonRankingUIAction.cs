/*
 * Lets the player browse the tournament ranking by season and, within a season, by page. ShowView
 * requests a season's header, and UpdateView then fills the labels and asks ShowSubView for page
 * 0, unless results are still being aggregated. Rows from either a page or the player's own
 * comparison end in ShowList, which also sets the navigation buttons. The season, page and mode
 * fields change only along with the content they describe, so button handlers can compute their
 * next request from them.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the ranking of each season of the tournament.</summary>
public class TournamentSeasonRankingUIAction : GUISharedViewAction<TournamentSeasonRankingUIView>
{
    private readonly TournamentCurrentData currentData;

    public TournamentSeasonRankingUIAction(TournamentCurrentData currentData)
    {
        this.currentData = currentData;
        OnClick("Group1Button", () =>
        {
            // Removes the ranking at once, before the class screen opens in its place.
            View.DestroyOrConfirm(destroyImmediate: true);
            new TournamentClassUIAction(currentData).Perform();
        });
    }

    public static void Create(TournamentCurrentData currentData) => new TournamentSeasonRankingUIAction(currentData).Perform();

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(currentData);
    }
}

/// <summary>Shows a ranking in pages. Each page is requested from the server when it is opened.</summary>
public class TournamentSeasonRankingUIView : GUIStackableView
{
    private readonly RankingSubview list;
    /// <summary>
    /// Set by Initialize, which must run before a header answer reaches UpdateView.
    /// </summary>
    private TournamentCurrentData currentData = null!;
    /// <summary>
    /// Starts as an invalid placeholder, so code that reads the header before the first answer does
    /// not meet null.
    /// </summary>
    private TournamentSeasonRankingHeader header = new(isInvalid: true);
    private int seasonIndex;
    /// <summary>
    /// Keeps its value in MySelf mode, where the rows belong to no page; ToTop therefore checks the
    /// mode too.
    /// </summary>
    private int pageIndex;
    private Mode mode;

    public TournamentSeasonRankingUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.TOURNAMENT_RANKING_MAIN);
        list = new RankingSubview(this, RankingScrollItemComponent.ValueType.Rate);
        // Page and season buttons start disabled or hidden until answers tell which neighbours
        // exist. Their handlers read the index at the time of the click.
        Properties.AddRange([
            Button("ToTopButton", ToTop),
            Button("ToMyselfButton", ToMySelf, isEnabled: false),
            Button("ToNextButton", () => ShowSubView(pageIndex + 1, -1), isEnabled: false),
            Button("ToPrevButton", () => ShowSubView(pageIndex - 1, -1), isEnabled: false),
            new GUIControllerInfo { Name = "ToNextSeasonButton", ClickEvent = _ => ShowView(seasonIndex + 1), Visible = false },
            new GUIControllerInfo { Name = "ToPrevSeasonButton", ClickEvent = _ => ShowView(seasonIndex - 1), Visible = false },
            Visible("HelpButton", false),
        ]);
    }

    public enum Mode : byte
    {
        /// <summary>A page of the ranking, not necessarily the first.</summary>
        Top,

        /// <summary>Only the player and one other user, <see cref="TournamentSeasonRankingHeader.Border"/>.</summary>
        MySelf,
    }

    protected override bool IsEnableWindowTitle => false;
    protected override bool IsEnableFooter => false;
    protected override bool IsEnableFooterGauges => false;

    public void Initialize(TournamentCurrentData currentData)
    {
        this.currentData = currentData;
        ShowView(0);
    }

    /// <summary>Requests the general data of a season's ranking, and switches to the season when the data has arrived.</summary>
    /// <param name="wantedSeason">0 for the current season, −1 for the previous one and so on.</param>
    public void ShowView(int wantedSeason) => GameLogicComponent.WhenAnswered(
        GameLogicComponent.ExecuteTournamentService(new GetTournamentSeasonRankingHeaderCommand(wantedSeason)), answer =>
        {
            // The player may have left the screen while the request was running; the answer is
            // then dropped.
            if (!RootObject.Exists())
                return;
            (seasonIndex, header, mode) = (wantedSeason, answer, Mode.Top);
            UpdateView();
        });

    /// <summary>Requests a page of the selected season's ranking, and shows it.</summary>
    /// <param name="rowIndex">Index of the row to scroll to; negative for the first.</param>
    public void ShowSubView(int wantedPage, int rowIndex) => GameLogicComponent.WhenAnswered(
        GameLogicComponent.ExecuteTournamentService(new GetTournamentSeasonRankingPageCommand(seasonIndex, wantedPage)), page =>
        {
            if (!RootObject.Exists())
                return;
            (pageIndex, mode) = (wantedPage, Mode.Top);
            // Only the page that contains the player has a row to mark. With MyPageIndex 2 and
            // MyRowIndex 4, the fifth row of page 2 is marked; elsewhere −1 matches no row.
            var own = wantedPage == header.MyPageIndex ? header.MyRowIndex : -1;
            ShowList([.. (page.Ranking ?? []).Select((user, i) => CreateRow(user, i == own))], rowIndex, page.HasPrev, page.HasNext);
        });

    private static RankingRow CreateRow(TournamentSeasonRankingUser user, bool isMine) => new(new Ranker(user), user.Rate, isMine, null);

    private void UpdateView()
    {
        // A rate of 0, or no entry at all, counts as unranked and shows a dash. Any other rate
        // implies that Myself exists, which the rank text relies on.
        var rate = header.Myself?.Rate ?? 0;
        UpdateProperties([
            Text("SeasonLabel", header.IsInvalid ? "シーズン未開催" : $"{header.StartDate:yyyy/MM/dd} ～ {header.EndDate:yyyy/MM/dd}"),
            Visible("ToNextSeasonButton", header.HasNext),
            Visible("ToPrevSeasonButton", header.HasPrev),
            Visible("EmptyLabel", header is { InAggregating: true, IsInvalid: false }),
            Text("RankLabel", rate == 0 ? "- 位" : header.Myself!.Rank + "位"),
            Text("RateLabel", header.InAggregating && seasonIndex == 0
                ? currentData.TournamentUser.TournamentRate.ToString()
                : header.Myself?.Rate.ToString() ?? " -"),
        ]);
        // While results are being aggregated, no page is requested and the list is emptied, which
        // also disables its buttons.
        if (header.InAggregating)
            ShowList([], -1, false, false);
        else
            ShowSubView(0, -1);
    }

    private void ToTop()
    {
        // Page 0 needs no new request if it is already on display. In MySelf mode it must be
        // loaded again, because the comparison rows have replaced it.
        if (pageIndex != 0 || mode == Mode.MySelf)
            ShowSubView(0, -1);
        else
            list.ScrollToStart();
    }

    private void ToMySelf()
    {
        if (mode == Mode.MySelf)
            return;
        // Without a border user, the player's own page is opened and scrolled to his row, and the
        // mode remains Top.
        if (header.Border is not { } border)
        {
            ShowSubView(header.MyPageIndex, header.MyRowIndex);
            return;
        }
        // Must precede ShowList, which chooses the button backgrounds by the mode.
        mode = Mode.MySelf;
        // The row without a ranker separates the border user from the player. Myself is non-null
        // here because ToMyselfButton is enabled only for a rate above 0.
        ShowList([CreateRow(border, false), new(null, 0, IsMine: false, null), CreateRow(header.Myself!, true)], -1, false, false);
    }

    /// <summary>
    /// Sets rows and button states together, so paging always matches the list shown. A negative
    /// focusIndex stands for the start of the list.
    /// </summary>
    private void ShowList(List<RankingRow> rows, int focusIndex, bool hasPrev, bool hasNext)
    {
        list.ShowRows(rows, focusIndex);
        UpdateProperties([
            .. RankingUIView.GetButtonBackgroundViewInfos(mode == Mode.Top ? RankingViewMode.Ranker : RankingViewMode.MySelf),
            new GUIControllerInfo { Name = "ToTopButton", Enabled = !header.InAggregating },
            new GUIControllerInfo { Name = "ToMyselfButton", Enabled = !header.InAggregating && header.Myself?.Rate > 0 },
            new GUIControllerInfo { Name = "ToNextButton", Enabled = hasNext },
            new GUIControllerInfo { Name = "ToPrevButton", Enabled = hasPrev },
        ]);
    }

    private sealed class Ranker(TournamentSeasonRankingUser user) : RankingUserData(user.Rank, user.LeaderCardTypeId, 0, user.UserName);
}

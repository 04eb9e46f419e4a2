using Tovari.Engine;

namespace Tovari;

/// <summary>Who leads the seasons of the tournament.</summary>
public class TournamentSeasonRankingUIAction : GUISharedViewAction<TournamentSeasonRankingUIView>
{
    private readonly TournamentCurrentData currentData;

    public TournamentSeasonRankingUIAction(TournamentCurrentData currentData)
    {
        this.currentData = currentData;
        Properties.Add(new GUIControllerInfo
        {
            Name = "Group1Button",
            ClickEvent = _ =>
            {
                View.DestroyOrConfirm(destroyImmediate: true);
                new TournamentClassUIAction(currentData).Perform();
            },
        });
    }

    public static void Create(TournamentCurrentData currentData) => new TournamentSeasonRankingUIAction(currentData).Perform();

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(currentData);
    }
}

public class TournamentSeasonRankingUIView : GUIStackableView
{
    private TournamentCurrentData currentData = null!;
    private TournamentSeasonRankingHeader header = new(isInvalid: true);
    private TournamentSeasonRankingSubview? subview;
    private int seasonIndex;
    private int pageIndex;
    private Mode mode;

    public TournamentSeasonRankingUIView() => TemplatePathList.Add(GUITemplatePaths.TOURNAMENT_RANKING_MAIN);

    public enum Mode : byte
    {
        Top,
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

    /// <summary>Moves only once the season is there.</summary>
    public void ShowView(int wantedSeason) => GameLogicComponent!.WhenAnswered(
        GameLogicComponent.ExecuteTournamentService(new GetTournamentSeasonRankingHeaderCommand(wantedSeason)), answer =>
        {
            if (!RootObject.Exists())
                return;
            (seasonIndex, header, mode) = (wantedSeason, answer, Mode.Top);
            UpdateView();
        });

    public void ShowSubView(int wantedPage, int rowIndex, Mode wantedMode) => GameLogicComponent!.WhenAnswered(
        GameLogicComponent.ExecuteTournamentService(new GetTournamentSeasonRankingPageCommand(seasonIndex, wantedPage)), page =>
        {
            if (!RootObject.Exists())
                return;
            (pageIndex, mode) = (wantedPage, wantedMode);
            var own = wantedPage == header.MyPageIndex ? header.MyRowIndex : -1;
            CreateSubview([.. (page.Ranking ?? []).Select((user, i) => new TournamentSeasonRankingSubview.Row(user, i == own))], rowIndex);
            ShowButtons(page.HasPrev, page.HasNext);
        });

    private void UpdateView()
    {
        var rate = header.Myself?.Rate ?? 0;
        UpdateProperties([
            new GUIViewInfo { Name = "SeasonLabel", Text = header.IsInvalid ? "シーズン未開催" : $"{header.StartDate:yyyy/MM/dd} ～ {header.EndDate:yyyy/MM/dd}" },
            new GUIControllerInfo { Name = "ToNextSeasonButton", Visible = header.HasNext, ClickEvent = _ => ShowView(seasonIndex + 1) },
            new GUIControllerInfo { Name = "ToPrevSeasonButton", Visible = header.HasPrev, ClickEvent = _ => ShowView(seasonIndex - 1) },
            new GUIViewInfo { Name = "EmptyLabel", Visible = header is { InAggregating: true, IsInvalid: false } },
            new GUIViewInfo { Name = "RankLabel", Text = rate == 0 ? "- 位" : header.Myself!.Rank + "位" },
            new GUIViewInfo
            {
                Name = "RateLabel",
                Text = header.InAggregating && seasonIndex == 0 ? currentData.TournamentUser.TournamentRate.ToString() : header.Myself?.Rate.ToString() ?? " -",
            },
        ]);
        if (header.InAggregating)
        {
            CreateSubview([], -1);
            ShowButtons(false, false);
            return;
        }
        ShowSubView(0, -1, Mode.Top);
    }

    private void ToTop()
    {
        if (pageIndex != 0 || mode == Mode.MySelf)
            ShowSubView(0, -1, Mode.Top);
    }

    private void ToMySelf()
    {
        if (header.Border is not { } border)
        {
            ShowSubView(header.MyPageIndex, header.MyRowIndex, Mode.Top);
            return;
        }
        mode = Mode.MySelf;
        CreateSubview([new(border, false), new(null, false), new(header.Myself, true)], -1);
        ShowButtons(false, false);
    }

    private void ShowButtons(bool hasPrev, bool hasNext) => UpdateProperties([
        GetButton("ToTopButton", ToTop, !header.InAggregating),
        GetButton("ToMyselfButton", ToMySelf, !header.InAggregating && header.Myself?.Rate > 0 && mode != Mode.MySelf),
        GetButton("ToNextButton", () => ShowSubView(pageIndex + 1, -1, Mode.Top), hasNext),
        GetButton("ToPrevButton", () => ShowSubView(pageIndex - 1, -1, Mode.Top), hasPrev),
    ]);

    private static GUIControllerInfo GetButton(string name, Action click, bool isEnabled) => new() { Name = name, Enabled = isEnabled, ClickEvent = _ => click() };

    private void CreateSubview(List<TournamentSeasonRankingSubview.Row> rows, int focus)
    {
        subview?.Destroy();
        subview = new TournamentSeasonRankingSubview(this, rows, focus);
        subview.Create();
    }
}

public class TournamentSeasonRankingSubview(GUIWindowedView view, List<TournamentSeasonRankingSubview.Row> rows, int focus)
    : GUIRecordListSubview<TournamentSeasonRankingSubview.Row>(view, GUITemplatePaths.TOURNAMENT_RANKING_SCROLL)
{
    /// <param name="User">Null for places that are left out.</param>
    public record Row(TournamentSeasonRankingUser? User, bool IsMine);

    protected override IEnumerable<Row> GetRecords() => rows;

    protected override long GetId(Row record) => rows.IndexOf(record);

    protected override string GetRowTemplate(Row record) => record.User == null ? GUITemplatePaths.TOURNAMENT_RANKING_SCROLL_ITEM_ELLIPSIS : GUITemplatePaths.TOURNAMENT_RANKING_SCROLL_ITEM;

    protected override void ShowRow(SceneObject row, Row record)
    {
        if (record.User is { } user)
        {
            row.GetComponent<RankingScrollItemComponent>()!.Initialize(user.Rank, Master<CardType>.GetOrDefault(user.LeaderCardTypeId), user.UserName ?? "", user.Rate,
                record.IsMine, RankingScrollItemComponent.ValueType.Rate, null);
        }
    }

    protected override void OnCreateDelay()
    {
        base.OnCreateDelay();
        if (focus >= 0 && focus < ObjectList.Count)
            ScrollToElement(ObjectList[FindIndex(focus)]);
    }
}

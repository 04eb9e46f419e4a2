using Tovari.Engine;

namespace Tovari;

/// <summary>What some places win, or an amount of points: then both ends are that.</summary>
public sealed record PrizeRow(long Low, long High, List<ItemSet> Prizes, bool IsMine = false, bool IsAchieved = false)
{
    /// <param name="rank">The player's; −1 for none.</param>
    public static List<PrizeRow> ForRanks(Dictionary<IntRangeKey, List<ItemSet>>? prizes, int rank)
        => [.. (prizes ?? []).OrderBy(static band => band.Key.low).Select(band => new PrizeRow(band.Key.low, band.Key.high, band.Value, band.Key.low <= rank && rank <= band.Key.high))];

    public static List<PrizeRow> ForPoints(Dictionary<long, List<ItemSet>> prizes, long points)
        => [.. prizes.OrderBy(static prize => prize.Key).Select(prize => new PrizeRow(prize.Key, prize.Key, prize.Value, IsAchieved: prize.Key <= points))];
}

/// <summary>Prizes in pages. It begins with the player's own, or with the next one that he can reach.</summary>
public class PrizeSubview : GUIRecordListSubview<PrizeRow>
{
    private const int PointsPerPage = 10;

    private readonly List<PrizeRow> rows;
    private readonly bool isForRanks;
    private readonly int perPage;
    private readonly Action<PrizeSubview> onPage;

    /// <param name="onPage">Runs with each page.</param>
    public PrizeSubview(GUIWindowedView view, List<PrizeRow> rows, bool isForRanks, Action<PrizeSubview> onPage) : base(view, GUITemplatePaths.PRIZE_SCROLL)
    {
        (this.rows, this.isForRanks, this.onPage) = (rows, isForRanks, onPage);
        perPage = isForRanks ? Math.Max(1, rows.Count) : PointsPerPage;
        var next = rows.FindIndex(static row => !row.IsAchieved);
        CurrentPageNumber = isForRanks || rows.Count == 0 ? 1 : (next < 0 ? rows.Count - 1 : next) / perPage + 1;
        MaxPageNumber = isForRanks ? 1 : (rows.Count + perPage - 1) / perPage;
    }

    /// <summary>From 1.</summary>
    public int CurrentPageNumber { get; private set; }

    public int MaxPageNumber { get; }

    private IEnumerable<PrizeRow> Page => rows.Skip((CurrentPageNumber - 1) * perPage).Take(perPage);

    public void ToNextPage() => Turn(1);

    public void ToPrevPage() => Turn(-1);

    protected override IEnumerable<PrizeRow> GetRecords() => Page;

    protected override long GetId(PrizeRow record) => record.Low;

    protected override string GetRowTemplate(PrizeRow record) => GUITemplatePaths.SCORE_EVENT_PRIZE_SCROLL_ITEM;

    protected override void ShowRow(SceneObject row, PrizeRow record) => row.GetComponent<ScoreEventPrizeItemComponent>()!.Initialize(
        isForRanks ? ScoreEventPrizeItemComponent.Type.Vertical : ScoreEventPrizeItemComponent.Type.Horizontal, record, isForRanks ? "位" : "pt達成");

    protected override void OnCreateDelay()
    {
        base.OnCreateDelay();
        ResetPosition();
        var focus = Page.ToList().FindIndex(row => isForRanks ? row.IsMine : !row.IsAchieved);
        if (focus >= 0)
        {
            SetFocus(ObjectList[focus]);
            ViewCamera!.PullInside();
        }
        CheckVisible();
        onPage(this);
    }

    private void Turn(int pages)
    {
        if (CurrentPageNumber + pages < 1 || CurrentPageNumber + pages > MaxPageNumber)
            return;
        CurrentPageNumber += pages;
        Create();
    }
}

/// <summary>A window with a list of prizes.</summary>
public abstract class PrizeUIView : GUIStackableView
{
    protected PrizeUIView() => Properties.AddRange(GetArrows(0, 0));

    public PrizeSubview? Subview { get; private set; }

    protected override bool IsEnableFooter => false;
    protected override bool IsEnableFooterGauges => false;

    protected void Show(List<PrizeRow> rows, bool isForRanks)
    {
        // The window may have closed before the server told the player's rank.
        if (!RootObject.Exists())
            return;
        Subview = new PrizeSubview(this, rows, isForRanks, ShowPage);
        UpdateProperties([
            new GUIControllerInfo { Name = "ToPrevButton", ClickEvent = _ => Subview.ToPrevPage(), Visible = false },
            new GUIControllerInfo { Name = "ToNextButton", ClickEvent = _ => Subview.ToNextPage(), Visible = false },
        ]);
        Subview.Create();
    }

    private static GUIInfo[] GetArrows(int page, int pages) => [
        new GUIViewInfo { Name = "PagesLabel", Text = page > 0 ? $"{page}/{pages}" : "" },
        new GUIViewInfo { Name = "ToPrevButton", Visible = page > 1 },
        new GUIViewInfo { Name = "ToNextButton", Visible = page < pages },
    ];

    private void ShowPage(PrizeSubview list) => UpdateProperties(GetArrows(list.CurrentPageNumber, list.MaxPageNumber));
}

/// <summary>The tabs above an event's prizes, each a window of its own.</summary>
internal static class PrizeTabs
{
    /// <param name="selected">The values of the tabs are the numbers of their buttons. The first one tells of the prizes in words.</param>
    public static IEnumerable<GUIInfo> Get<TTab>(GUIStackableView view, TTab selected, Action openInfo, Action<TTab> openList) where TTab : struct, Enum
    {
        var tabs = Enum.GetValues<TTab>();
        foreach (var tab in tabs)
        {
            var (button, isSelected) = ("Button" + tab.ToString("D"), tab.Equals(selected));
            yield return new GUIControllerInfo { Name = button, ClickEvent = _ => Open(tab, isSelected) };
            yield return new GUIViewInfo { Name = button + "_Off", Visible = !isSelected };
            yield return new GUIViewInfo { Name = button + "_On", Visible = isSelected };
        }

        void Open(TTab tab, bool isSelected)
        {
            if (isSelected)
                return;
            view.CloseSelf();
            if (tab.Equals(tabs[0]))
                openInfo();
            else
                openList(tab);
        }
    }
}

using Tovari.Engine;

namespace Tovari;

/// <summary>Lists prizes for ranks or for points. Scrolls to the prize for the player's rank, or to the first he hasn't reached.</summary>
public class PrizeSubview : GUIRecordListSubview<PrizeRow>
{
    private const int PointRowsPerPage = 10;

    private readonly List<PrizeRow> rows;
    private readonly bool isForRanks;
    private readonly int rowsPerPage;
    private readonly Action<PrizeSubview> onPageDisplayed;

    /// <param name="onPageDisplayed">Called whenever a page has been displayed.</param>
    public PrizeSubview(GUIWindowedView view, List<PrizeRow> rows, bool isForRanks, Action<PrizeSubview> onPageDisplayed) : base(view, GUITemplatePaths.PRIZE_SCROLL)
    {
        (this.rows, this.isForRanks, this.onPageDisplayed) = (rows, isForRanks, onPageDisplayed);
        rowsPerPage = isForRanks ? Math.Max(1, rows.Count) : PointRowsPerPage;
        var next = rows.FindIndex(static row => !row.IsAchieved);
        CurrentPageNumber = isForRanks || rows.Count == 0 ? 1 : (next < 0 ? rows.Count - 1 : next) / rowsPerPage + 1;
        MaxPageNumber = isForRanks ? 1 : (rows.Count + rowsPerPage - 1) / rowsPerPage;
    }

    /// <summary>Number of the current page, from 1.</summary>
    public int CurrentPageNumber { get; private set; }

    public int MaxPageNumber { get; }

    private IEnumerable<PrizeRow> CurrentRows => rows.Skip((CurrentPageNumber - 1) * rowsPerPage).Take(rowsPerPage);

    public void ToNextPage() => ChangePage(1);

    public void ToPrevPage() => ChangePage(-1);

    protected override IEnumerable<PrizeRow> GetRecords() => CurrentRows;

    protected override long GetId(PrizeRow record) => record.Low;

    protected override string GetRowTemplatePath(PrizeRow record) => GUITemplatePaths.SCORE_EVENT_PRIZE_SCROLL_ITEM;

    protected override void FillRow(SceneObject row, PrizeRow record) => row.GetComponent<ScoreEventPrizeItemComponent>()!.Initialize(
        isForRanks ? ScoreEventPrizeItemComponent.Type.Vertical : ScoreEventPrizeItemComponent.Type.Horizontal, record, isForRanks ? "位" : "pt達成");

    /// <summary>Scrolls in the same frame. Otherwise, the first rows would flash up.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        ScrollToFocus();
        onPageDisplayed(this);
    }

    protected override void OnCreateDelay()
    {
        base.OnCreateDelay();
        ScrollToFocus();
    }

    private void ScrollToFocus()
    {
        var focus = CurrentRows.ToList().FindIndex(row => isForRanks ? row.IsMine : !row.IsAchieved);
        // The first row is visible already. Scrolling to it would move a short list.
        ScrollToRow(focus > 0 ? focus : -1);
    }

    private void ChangePage(int pageOffset)
    {
        if (CurrentPageNumber + pageOffset < 1 || CurrentPageNumber + pageOffset > MaxPageNumber)
            return;
        CurrentPageNumber += pageOffset;
        Create();
    }
}

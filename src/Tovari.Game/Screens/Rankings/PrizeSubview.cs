using Tovari.Engine;

namespace Tovari;

/// <summary>Lists prizes in pages. Scrolls to the prize for the player's rank, or to the first one for which he still lacks points.</summary>
public class PrizeSubview : GUIRecordListSubview<PrizeRow>
{
    private const int PointsPerPage = 10;

    private readonly List<PrizeRow> rows;
    private readonly bool isForRanks;
    private readonly int perPage;
    private readonly Action<PrizeSubview> onPage;

    /// <param name="onPage">Called whenever another page has been displayed.</param>
    public PrizeSubview(GUIWindowedView view, List<PrizeRow> rows, bool isForRanks, Action<PrizeSubview> onPage) : base(view, GUITemplatePaths.PRIZE_SCROLL)
    {
        (this.rows, this.isForRanks, this.onPage) = (rows, isForRanks, onPage);
        perPage = isForRanks ? Math.Max(1, rows.Count) : PointsPerPage;
        var next = rows.FindIndex(static row => !row.IsAchieved);
        CurrentPageNumber = isForRanks || rows.Count == 0 ? 1 : (next < 0 ? rows.Count - 1 : next) / perPage + 1;
        MaxPageNumber = isForRanks ? 1 : (rows.Count + perPage - 1) / perPage;
    }

    /// <summary>Number of the current page, from 1.</summary>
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
        // The first row is visible already. Scrolling to it would move a short list.
        if (focus > 0)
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

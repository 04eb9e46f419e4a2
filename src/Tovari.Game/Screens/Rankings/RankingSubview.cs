using Tovari.Engine;

namespace Tovari;

/// <summary>One row of a ranking.</summary>
/// <param name="User">Null for the row with an ellipsis, which is shown above the player's own row if he isn't among the listed players.</param>
public sealed record RankingRow(RankingUserData? User, long Value, bool IsMine, Action? Replay);

/// <summary>Shows one page of a ranking.</summary>
public class RankingSubview(GUIWindowedView view, RankingScrollItemComponent.ValueType valueType)
    : GUIRecordListSubview<RankingRow>(view, GUITemplatePaths.RANKING_SCROLL)
{
    private IReadOnlyList<RankingRow> rows = [];
    private int focusIndex;

    /// <param name="focusIndex">Index of the row to scroll to; negative for the first.</param>
    public void ShowRows(IReadOnlyList<RankingRow> rows, int focusIndex)
    {
        (this.rows, this.focusIndex) = (rows, focusIndex);
        Create();
        // Otherwise, another page would be drawn once at the scroll position of the previous one.
        ScrollToRow(focusIndex);
    }

    /// <summary>Scrolls to the first row of the page. The exact distance doesn't matter, because the list stops at its edge.</summary>
    public void ScrollToStart() => ViewCamera?.ScrollByShare(rows.Count);

    protected override IEnumerable<RankingRow> GetRecords() => rows;

    protected override long GetId(RankingRow record) => record.User?.UserId ?? 0;

    protected override string GetRowTemplatePath(RankingRow record)
        => record.User == null ? GUITemplatePaths.RANKING_SCROLL_ITEM_ELLIPSIS : GUITemplatePaths.RANKING_SCROLL_ITEM;

    protected override void FillRow(SceneObject row, RankingRow record)
    {
        if (record.User is not { } user)
            return;
        row.GetComponent<RankingScrollItemComponent>()!.Initialize(
            user.Rank, Master<CardType>.GetOrDefault(user.LeaderCardTypeId), user.UserName ?? "", record.Value, record.IsMine, valueType, record.Replay);
        // Some rankings don't contain the players' ids.
        if (!record.IsMine && user.UserId > 0)
            row.GetComponent<VKUIDragPanelContentComponent>()!.ClickEvent += it
                => UserPopupMenuUIAction.Open(user.UserId, UIStrings.Get("USER_SIMPLE_POPUP"), it.SceneObject, null);
    }

    protected override void OnCreateDelay()
    {
        base.OnCreateDelay();
        ScrollToRow(focusIndex);
    }
}

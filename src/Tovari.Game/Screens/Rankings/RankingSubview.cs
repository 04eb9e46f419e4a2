using Tovari.Engine;

namespace Tovari;

/// <summary>One row of a ranking.</summary>
/// <param name="User">Null for the ellipsis between the listed players and a player far below them.</param>
public sealed record RankingLine(RankingUserData? User, long Value, bool IsMine, Action? Replay);

/// <summary>Shows one page of a ranking.</summary>
public class RankingSubview(GUIWindowedView view, RankingScrollItemComponent.ValueType valueType)
    : GUIRecordListSubview<RankingLine>(view, GUITemplatePaths.RANKING_SCROLL)
{
    private IReadOnlyList<RankingLine> lines = [];
    private int focus;

    /// <param name="focus">Index of the row to scroll to; −1 for the first.</param>
    public void Show(IReadOnlyList<RankingLine> lines, int focus)
    {
        (this.lines, this.focus) = (lines, focus);
        Create();
    }

    /// <summary>Scrolls to the first row of the page.</summary>
    public void ScrollToStart() => ViewCamera?.Scroll(lines.Count);

    protected override IEnumerable<RankingLine> GetRecords() => lines;

    protected override long GetId(RankingLine record) => record.User?.UserId ?? 0;

    protected override string GetRowTemplate(RankingLine record)
        => record.User == null ? GUITemplatePaths.RANKING_SCROLL_ITEM_ELLIPSIS : GUITemplatePaths.RANKING_SCROLL_ITEM;

    protected override void ShowRow(SceneObject row, RankingLine record)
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
        // Each page starts at its first row.
        ResetPosition();
        if (focus >= 0 && focus < ObjectList.Count)
        {
            SetFocus(ObjectList[focus]);
            ViewCamera!.PullInside();
        }
        CheckVisible();
    }
}

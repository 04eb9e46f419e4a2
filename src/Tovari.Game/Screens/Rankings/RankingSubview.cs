using Tovari.Engine;

namespace Tovari;

/// <summary>What a row of a ranking shows.</summary>
/// <param name="User">Null for the gap between the listed players and one far below them.</param>
public sealed record RankingLine(RankingUserData? User, long Value, bool IsMine, Action? Replay);

/// <summary>One page of a ranking.</summary>
public class RankingSubview(GUIWindowedView view, RankingScrollItemComponent.ValueType valueType)
    : GUIRecordListSubview<RankingLine>(view, GUITemplatePaths.RANKING_SCROLL)
{
    private IReadOnlyList<RankingLine> lines = [];
    private int focus;

    /// <param name="focus">The line to begin at; −1 for the first.</param>
    public void Show(IReadOnlyList<RankingLine> lines, int focus)
    {
        (this.lines, this.focus) = (lines, focus);
        Create();
    }

    /// <summary>Back to the first line of the page.</summary>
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
        // Not every ranking tells who they are.
        if (!record.IsMine && user.UserId > 0)
            row.GetComponent<VKUIDragPanelContentComponent>()!.ClickEvent += it
                => UserPopupMenuUIAction.Open(user.UserId, UIStrings.Get("USER_SIMPLE_POPUP"), it.SceneObject, null);
    }

    protected override void OnCreateDelay()
    {
        base.OnCreateDelay();
        // Another page begins at its own start.
        ResetPosition();
        if (focus >= 0 && focus < ObjectList.Count)
        {
            SetFocus(ObjectList[focus]);
            ViewCamera!.PullInside();
        }
        CheckVisible();
    }
}

using Tovari.Engine;

namespace Tovari;

/// <summary>The prizes for the ranks from Low to High, or for a number of points. Low and High both contain this number then.</summary>
public sealed record PrizeRow(long Low, long High, List<ItemSet> Prizes, bool IsMine = false, bool IsAchieved = false)
{
    /// <param name="rank">The player's rank, whose row is marked as his; −1 to mark none.</param>
    public static List<PrizeRow> CreateRankRows(Dictionary<IntRangeKey, List<ItemSet>>? prizes, int rank)
        => [.. (prizes ?? []).OrderBy(static range => range.Key.low).Select(range => new PrizeRow(range.Key.low, range.Key.high, range.Value, range.Key.low <= rank && rank <= range.Key.high))];

    public static List<PrizeRow> CreatePointRows(Dictionary<long, List<ItemSet>> prizes, long points)
        => [.. prizes.OrderBy(static prize => prize.Key).Select(prize => new PrizeRow(prize.Key, prize.Key, prize.Value, IsAchieved: prize.Key <= points))];
}

/// <summary>A window with a list of prizes.</summary>
public abstract class PrizeUIView : GUIStackableView
{
    protected PrizeUIView() => Properties.AddRange(GetPagingInfos(0, 0));

    public PrizeSubview? Subview { get; private set; }

    protected override bool IsEnableFooter => false;
    protected override bool IsEnableFooterGauges => false;

    protected void Show(List<PrizeRow> rows, bool isForRanks)
    {
        // The window may have closed before the server returned the player's rank.
        if (!RootObject.Exists())
            return;
        Subview = new PrizeSubview(this, rows, isForRanks, UpdatePaging);
        UpdateProperties([
            new GUIControllerInfo { Name = "ToPrevButton", ClickEvent = _ => Subview.ToPrevPage(), Visible = false },
            new GUIControllerInfo { Name = "ToNextButton", ClickEvent = _ => Subview.ToNextPage(), Visible = false },
        ]);
        Subview.Create();
    }

    private static GUIInfo[] GetPagingInfos(int page, int pages) => [
        Text("PagesLabel", page > 0 ? $"{page}/{pages}" : ""),
        Visible("ToPrevButton", page > 1),
        Visible("ToNextButton", page < pages),
    ];

    private void UpdatePaging(PrizeSubview list) => UpdateProperties(GetPagingInfos(list.CurrentPageNumber, list.MaxPageNumber));
}

/// <summary>The tabs above an event's prizes. Each tab is a separate window.</summary>
internal static class PrizeTabs
{
    /// <param name="selected">
    /// The open tab. The enum's values are the numbers in the buttons' names; its first member is the tab with the explanation.
    /// </param>
    public static IEnumerable<GUIInfo> CreateTabs<TTab>(GUIStackableView view, TTab selected, Action openInfo, Action<TTab> openList) where TTab : struct, Enum
    {
        var tabs = Enum.GetValues<TTab>();
        foreach (var tab in tabs)
        {
            var (button, isSelected) = ("Button" + tab.ToString("D"), tab.Equals(selected));
            yield return Button(button, () => Open(tab, isSelected));
            yield return Visible(button + "_Off", !isSelected);
            yield return Visible(button + "_On", isSelected);
        }

        void Open(TTab tab, bool isSelected)
        {
            if (!isSelected)
                view.ReplaceBy(tab.Equals(tabs[0]) ? openInfo : () => openList(tab));
        }
    }
}

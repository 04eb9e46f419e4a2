using Tovari.Engine;

namespace Tovari;

/// <summary>The part of a ranking that is displayed.</summary>
public enum RankingViewMode : byte
{
    /// <summary>A page of the listed players.</summary>
    Ranker,

    /// <summary>The player's own rank.</summary>
    MySelf,
}

/// <summary>A position in a ranking, to which the player returns after a replay.</summary>
/// <param name="Row">Index of the row, counted over all pages.</param>
public readonly record struct RankingPosition(RankingViewMode Mode, int Row);

/// <summary>The window for a ranking, with pages and the player's own rank. Subclasses supply the value that is compared.</summary>
public abstract class RankingUIView : GUIStackableView
{
    private readonly RankingSubview list;
    private IRanking? ranking;
    private RankingViewMode mode;
    private int pageIndex;

    /// <summary>
    /// Index of the row to which the list scrolls when it is next shown, counted over all pages. −1 for the first row of the page or, if the
    /// player's own rank is displayed, for his row.
    /// </summary>
    private int focusRowIndex = -1;

    protected RankingUIView(RankingScrollItemComponent.ValueType valueType)
    {
        TemplatePathList.Add(GUITemplatePaths.RANKING_MAIN);
        list = new RankingSubview(this, valueType);
        Properties.Add(Button("ToTopButton", ToTop));
        Properties.Add(Button("ToMyselfButton", ToMySelf, isEnabled: false));
        Properties.Add(Button("ToNextButton", () => ChangePage(1), isEnabled: false));
        Properties.Add(Button("ToPrevButton", () => ChangePage(-1), isEnabled: false));
        Properties.AddRange(GetButtonBackgroundViewInfos(mode));
    }

    protected override bool IsEnableWindowTitle => false;
    protected override bool IsEnableFooter => false;
    protected override bool IsEnableFooterGauges => false;

    protected abstract long GetValue(RankingUserData user);

    /// <summary>Returns the text for the player's own value, which is displayed above the list.</summary>
    protected abstract string FormatValue(RankingUserData ownData);

    /// <summary>Returns the action of the replay button in the user's row; null to disable or hide the button.</summary>
    protected virtual Action? GetReplay(RankingUserData user, RankingPosition position) => null;

    protected void SetInitialPosition(RankingPosition? initialPosition)
    {
        if (initialPosition is not { } position)
            return;
        (mode, focusRowIndex, pageIndex) = (position.Mode, position.Row, position.Row / IRanking.COUNT_PER_PAGE);
    }

    /// <param name="ranking">Null if it couldn't be loaded.</param>
    protected void Show(IRanking? ranking)
    {
        // The window may have closed before the server answered.
        if (!RootObject.Exists())
            return;
        this.ranking = ranking;
        var ownData = ranking?.Myself;
        UpdateProperties([
            Text("RateLabel", ownData == null ? " -" : FormatValue(ownData)),
            Text("RankLabel", ownData == null ? "- 位" : ownData.Rank + "位"),
            Text("EmptyLabel", ranking == null ? "順位を読み込めませんでした。" : null, ranking?.Rankers is not { Length: > 0 }),
            new GUIControllerInfo { Name = "ToMyselfButton", Enabled = ownData != null },
        ]);
        if (ranking != null)
            ShowList();
    }

    /// <summary>
    /// Returns the backgrounds of the buttons that lead to the top of the ranking and to the player's own rank. The active button is blue.
    /// </summary>
    internal static GUIViewInfo[] GetButtonBackgroundViewInfos(RankingViewMode mode) => [GetButtonBackgroundViewInfo("ToTopButton", mode == RankingViewMode.Ranker), GetButtonBackgroundViewInfo("ToMyselfButton", mode == RankingViewMode.MySelf)];

    private static GUIViewInfo GetButtonBackgroundViewInfo(string button, bool isActive)
        => Picture(button + "Background", isActive ? "button_blue_middle" : "button_purple_middle");

    private void ToTop()
    {
        if (pageIndex == 0 && mode == RankingViewMode.Ranker)
        {
            list.ScrollToStart();
            return;
        }
        (mode, pageIndex) = (RankingViewMode.Ranker, 0);
        ShowList();
    }

    /// <summary>Shows the player's own rank, also if he has only scrolled away from it.</summary>
    private void ToMySelf()
    {
        mode = RankingViewMode.MySelf;
        ShowList();
    }

    private void ChangePage(int pageOffset)
    {
        (mode, pageIndex) = (RankingViewMode.Ranker, pageIndex + pageOffset);
        ShowList();
    }

    private void ShowList()
    {
        if (ranking == null)
            return;
        var isUnlisted = mode == RankingViewMode.MySelf && ranking.MyRankerIndex == -1;
        if (mode == RankingViewMode.MySelf && !isUnlisted)
        {
            focusRowIndex = focusRowIndex == -1 ? ranking.MyRankerIndex : focusRowIndex;
            pageIndex = ranking.MyRankerIndex / IRanking.COUNT_PER_PAGE;
        }
        UpdateProperties([
            .. GetButtonBackgroundViewInfos(mode),
            new GUIControllerInfo { Name = "ToNextButton", Enabled = !isUnlisted && pageIndex + 1 < ranking.GetPageCount() },
            new GUIControllerInfo { Name = "ToPrevButton", Enabled = !isUnlisted && pageIndex > 0 },
        ]);
        var start = pageIndex * IRanking.COUNT_PER_PAGE;
        if (isUnlisted)
            list.ShowRows([.. GetRowsForUnlistedPlayer()], -1);
        else
            list.ShowRows([.. (ranking.Rankers ?? []).Skip(start).Take(IRanking.COUNT_PER_PAGE).Select((user, i) => CreateRow(user, start + i, start + i == ranking.MyRankerIndex))], focusRowIndex - start);
        focusRowIndex = -1;
    }

    /// <summary>Returns the rows for a player who ranks below all listed ones: the next place to reach, an ellipsis and his own place.</summary>
    private IEnumerable<RankingRow> GetRowsForUnlistedPlayer()
    {
        if (ranking!.ShownBorder is { } border)
        {
            yield return CreateRow(border, 0, isMine: false);
            yield return new(null, 0, IsMine: false, null);
        }
        if (ranking.Myself is { } ownData)
            yield return CreateRow(ownData, 2, isMine: true);
    }

    private RankingRow CreateRow(RankingUserData user, int row, bool isMine) => new(user, GetValue(user), isMine, GetReplay(user, new(mode, row)));
}

/// <summary>The window for an event's ranking, of all players or only of the player's friends.</summary>
public abstract class EventRankingUIView(RankingScrollItemComponent.ValueType valueType) : RankingUIView(valueType)
{
    protected override long GetValue(RankingUserData user) => ((EventRankingUserData)user).Score;

    protected override string FormatValue(RankingUserData ownData) => UIUtils.ToAmount(GetValue(ownData)) + "pt";

    /// <param name="openRanking">Opens the same ranking for the player's friends (true) or for all players (false).</param>
    protected void ShowHeader(string title, bool isFriendRanking, Action<bool> openRanking) => UpdateProperties([
        Text("SeasonLabel", title + (isFriendRanking ? "(盟友)" : "(全体)")),
        Text("RateTitle", "ポイント"),
        Button("Group1Button", () => ReplaceBy(() => openRanking(false)), isFriendRanking),
        Button("Group2Button", () => ReplaceBy(() => openRanking(true)), !isFriendRanking),
        Visible("Group1Button_on", !isFriendRanking),
        Visible("Group1Button_off", isFriendRanking),
        Visible("Group2Button_on", isFriendRanking),
        Visible("Group2Button_off", !isFriendRanking),
        Visible("HeaderBackGround", false),
        Visible("HelpButton", false),
        Visible("RateIcon", false),
    ]);
}

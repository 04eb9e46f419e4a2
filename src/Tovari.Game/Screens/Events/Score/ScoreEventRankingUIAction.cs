using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the rankings of a score event by points.</summary>
public class ScoreEventRankingUIAction : GUISharedViewAction<ScoreEventRankingUIView>
{
    private readonly RankingPlace? place;
    private readonly Action? then;

    private ScoreEventRankingUIAction(
        ScoreEventPlayer eventPlayer, ScoreEventRankingType rankingType, ScoreEventRankingFocusType focusType, RankingPlace? place, Action? then)
    {
        (View.EventPlayer, View.RankingType, View.FocusType) = (eventPlayer, rankingType, focusType);
        (this.place, this.then) = (place, then);
    }

    public static void CreateAndPerform(
        ScoreEventPlayer eventPlayer, ScoreEventRankingType rankingType, ScoreEventRankingFocusType focusType, SceneObject? sender = null) =>
        new ScoreEventRankingUIAction(eventPlayer, rankingType, focusType, null, null).Perform(sender);

    /// <summary>Opens the same ranking at the same position after a replay.</summary>
    public static void CreateAndPerformForReturnToReplay(
        ScoreEventPlayer eventPlayer, ScoreEventRankingType rankingType, ScoreEventRankingFocusType focusType, RankingPlace place, Action then) =>
        new ScoreEventRankingUIAction(eventPlayer, rankingType, focusType, place, then).Perform();

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(place, then);
    }
}

public class ScoreEventRankingUIView() : EventRankingUIView(RankingScrollItemComponent.ValueType.ScoreEvent)
{
    public ScoreEventPlayer EventPlayer { get; set; } = null!;

    public ScoreEventRankingType RankingType { get; set; }

    public ScoreEventRankingFocusType FocusType { get; set; }

    /// <param name="place">The position before a replay, or null. If set, the ranking is read from the cache, so that it hasn't changed.</param>
    /// <param name="then">Called when the list is displayed.</param>
    public void Initialize(RankingPlace? place, Action? then)
    {
        var isTotal = RankingType == ScoreEventRankingType.TotalScore;
        ShowHeader(isTotal ? "獲得ポイントランキング" : "ハイスコアランキング", FocusType == ScoreEventRankingFocusType.Friends, isFriends =>
            ScoreEventRankingUIAction.CreateAndPerform(EventPlayer, RankingType, isFriends ? ScoreEventRankingFocusType.Friends : ScoreEventRankingFocusType.All));
        UpdateProperties([
            new GUIControllerInfo { Name = "ToNextSeasonButton", Visible = isTotal, ClickEvent = _ => Change(ScoreEventRankingType.HighScore) },
            new GUIControllerInfo { Name = "ToPrevSeasonButton", Visible = !isTotal, ClickEvent = _ => Change(ScoreEventRankingType.TotalScore) },
        ]);
        BeginAt(place);
        ScoreEventRankingCache.Instance.GetData(EventPlayer.EventId, RankingType, FocusType, forceUseCache: place != null, ranking =>
        {
            Show(ranking);
            then?.Invoke();
        });
    }

    protected override Action? GetReplay(RankingUserData user, RankingPlace place) => user is ScoreEventRankingUserData { CourseResultId: not 0 } row
        ? () => ShowReplays(row, EventPlayer, RankingType, FocusType, place)
        : null;

    /// <summary>Shows the replays of a player's course. After each replay, this list opens again.</summary>
    private static void ShowReplays(
        ScoreEventRankingUserData row, ScoreEventPlayer eventPlayer, ScoreEventRankingType rankingType, ScoreEventRankingFocusType focusType, RankingPlace place) =>
        ScoreEventReplayUIAction.CreateAndPerform(eventPlayer.EventId, row, () => ScoreEventRankingUIAction.CreateAndPerformForReturnToReplay(
            eventPlayer, rankingType, focusType, place, () => ShowReplays(row, eventPlayer, rankingType, focusType, place)));

    private void Change(ScoreEventRankingType rankingType) => ScoreEventRankingUIAction.CreateAndPerform(EventPlayer, rankingType, FocusType);
}

using Tovari.Engine;

namespace Tovari;

/// <summary>Shows one of the two rankings of a score event: by total points or by high score.</summary>
public class ScoreEventRankingUIAction : GUISharedViewAction<ScoreEventRankingUIView>
{
    private readonly RankingPosition? initialPosition;
    private readonly Action? onDisplayed;

    private ScoreEventRankingUIAction(
        ScoreEventPlayer eventPlayer, ScoreEventRankingType rankingType, ScoreEventRankingFocusType focusType, RankingPosition? initialPosition, Action? onDisplayed)
    {
        (View.EventPlayer, View.RankingType, View.FocusType) = (eventPlayer, rankingType, focusType);
        (this.initialPosition, this.onDisplayed) = (initialPosition, onDisplayed);
    }

    public static void CreateAndPerform(
        ScoreEventPlayer eventPlayer, ScoreEventRankingType rankingType, ScoreEventRankingFocusType focusType, SceneObject? sender = null) =>
        new ScoreEventRankingUIAction(eventPlayer, rankingType, focusType, null, null).Perform(sender);

    /// <summary>Opens the ranking again after a replay, at the same position.</summary>
    public static void CreateAndPerformForReturnToReplay(
        ScoreEventPlayer eventPlayer, ScoreEventRankingType rankingType, ScoreEventRankingFocusType focusType, RankingPosition initialPosition, Action onDisplayed) =>
        new ScoreEventRankingUIAction(eventPlayer, rankingType, focusType, initialPosition, onDisplayed).Perform();

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(initialPosition, onDisplayed);
    }
}

public class ScoreEventRankingUIView() : EventRankingUIView(RankingScrollItemComponent.ValueType.ScoreEvent)
{
    public ScoreEventPlayer EventPlayer { get; set; } = null!;

    public ScoreEventRankingType RankingType { get; set; }

    public ScoreEventRankingFocusType FocusType { get; set; }

    /// <param name="initialPosition">The position before a replay, or null. If set, uses the cached ranking, because a new one could differ.</param>
    /// <param name="onDisplayed">Called when the ranking has been loaded, or the request for it has failed.</param>
    public void Initialize(RankingPosition? initialPosition, Action? onDisplayed)
    {
        var isTotal = RankingType == ScoreEventRankingType.TotalScore;
        ShowHeader(isTotal ? "獲得ポイントランキング" : "ハイスコアランキング", FocusType == ScoreEventRankingFocusType.Friends, isFriendRanking =>
            ScoreEventRankingUIAction.CreateAndPerform(EventPlayer, RankingType, isFriendRanking ? ScoreEventRankingFocusType.Friends : ScoreEventRankingFocusType.All));
        UpdateProperties([
            new GUIControllerInfo { Name = "ToNextSeasonButton", Visible = isTotal, ClickEvent = _ => ShowRanking(ScoreEventRankingType.HighScore) },
            new GUIControllerInfo { Name = "ToPrevSeasonButton", Visible = !isTotal, ClickEvent = _ => ShowRanking(ScoreEventRankingType.TotalScore) },
        ]);
        SetInitialPosition(initialPosition);
        ScoreEventRankingCache.Instance.GetData(EventPlayer.EventId, RankingType, FocusType, forceUseCache: initialPosition != null, ranking =>
        {
            Show(ranking);
            onDisplayed?.Invoke();
        });
    }

    protected override Action? GetReplay(RankingUserData user, RankingPosition position) => user is ScoreEventRankingUserData { CourseResultId: not 0 } row
        ? () => ShowReplays(row, EventPlayer, RankingType, FocusType, position)
        : null;

    /// <summary>Lists the replays of a player's course. After each replay, the list opens again.</summary>
    private static void ShowReplays(
        ScoreEventRankingUserData row, ScoreEventPlayer eventPlayer, ScoreEventRankingType rankingType, ScoreEventRankingFocusType focusType, RankingPosition position) =>
        ScoreEventReplayUIAction.CreateAndPerform(eventPlayer.EventId, row, () => ScoreEventRankingUIAction.CreateAndPerformForReturnToReplay(
            eventPlayer, rankingType, focusType, position, () => ShowReplays(row, eventPlayer, rankingType, focusType, position)));

    private void ShowRanking(ScoreEventRankingType rankingType)
        => ReplaceBy(() => ScoreEventRankingUIAction.CreateAndPerform(EventPlayer, rankingType, FocusType));
}

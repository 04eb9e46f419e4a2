/*
 * Shows the prizes of a score event in tabs. The Info tab is a screen of its own,
 * ScoreEventPrizeInfoUIAction, while the other tabs open ScoreEventPrizeUIAction again with
 * another Tab value. Both screens take their header from GetHeaderSettings, so the player can
 * switch between them in either direction. The view's Initialize picks the rows for the tab: point
 * prizes come straight from the player's record, and rank prizes wait for the player's rank from
 * ScoreEventRankingCache.
 */
using Tovari.Engine;

namespace Tovari;

public class ScoreEventPrizeUIAction : EventPrizeUIAction<ScoreEventPrizeUIView, ScoreEventPlayer, ScoreEventPrizeUIAction.Tab>
{
    private ScoreEventPrizeUIAction(ScoreEventPlayer eventPlayer, Tab selectTab) : base(eventPlayer, selectTab)
        => Properties.AddRange([.. GetHeaderSettings(View, eventPlayer, selectTab)]);

    /// <summary>
    /// Values start at 1, so an unset Tab (0) matches no tab and ends in the exception of
    /// ScoreEventPrizeUIView.Initialize.
    /// </summary>
    public enum Tab : byte
    {
        Info = 1,

        /// <summary>Prizes for the total points in the event.</summary>
        TotalAchievement,
        TotalRanking,
        HighScoreRanking,
    }

    public static void CreateAndPerform(ScoreEventPlayer eventPlayer, Tab selectTab, SceneObject? sender = null)
        => new ScoreEventPrizeUIAction(eventPlayer, selectTab).Perform(sender);

    /// <summary>
    /// Takes the view as a parameter because the info screen calls it with a view of another type.
    /// A new tab needs a case in ScoreEventPrizeUIView.Initialize as well.
    /// </summary>
    public static IEnumerable<GUIInfo> GetHeaderSettings(GUIStackableView view, ScoreEventPlayer eventPlayer, Tab selectTab)
        => PrizeTabs.CreateTabs(view, selectTab, () => ScoreEventPrizeInfoUIAction.CreateAndPerform(eventPlayer), tab => CreateAndPerform(eventPlayer, tab));
}

public class ScoreEventPrizeUIView() : EventPrizeUIView<ScoreEventPlayer, ScoreEventPrizeUIAction.Tab>(GUITemplatePaths.SCORE_EVENT_PRIZE_HEADER)
{
    public override void Initialize(ScoreEventPlayer eventPlayer, ScoreEventPrizeUIAction.Tab tab)
    {
        var chapter = eventPlayer.Event;
        switch (tab)
        {
            case ScoreEventPrizeUIAction.Tab.TotalAchievement:
                Show(PrizeRow.CreatePointRows(chapter.PointPrizes, eventPlayer.TotalEventPoint), isForRanks: false);
                break;
            case ScoreEventPrizeUIAction.Tab.TotalRanking:
                ShowRankPrizes(chapter.TotalPointRankingPrizes, ScoreEventRankingType.TotalScore);
                break;
            case ScoreEventPrizeUIAction.Tab.HighScoreRanking:
                ShowRankPrizes(chapter.HighScoreRankingPrizes, ScoreEventRankingType.HighScore);
                break;
            // Info also ends here, since it is shown by ScoreEventPrizeInfoUIAction and must not
            // be passed to this view.
            default:
                throw new InvalidOperationException("Unexpected state !!");
        }

        // The rows are built inside the callback because CreateRankRows needs the player's rank,
        // so nothing is shown until GetMyRank delivers it. The type must fit the prizes: a rank by
        // total points says nothing about the high score prizes.
        void ShowRankPrizes(IntRangeDictionary<List<ItemSet>> prizes, ScoreEventRankingType type) =>
            ScoreEventRankingCache.Instance.GetMyRank(chapter.Id, type, ScoreEventRankingFocusType.All, rank => Show(PrizeRow.CreateRankRows(prizes.Items, rank), isForRanks: true));
    }
}

public class ScoreEventPrizeInfoUIAction : EventPrizeInfoUIAction<ScoreEventPrizeInfoUIView>
{
    private ScoreEventPrizeInfoUIAction(ScoreEventPlayer eventPlayer) : base(URLType.ScoreEvent_Prize, eventPlayer.EventId)
        => Properties.AddRange([.. ScoreEventPrizeUIAction.GetHeaderSettings(View, eventPlayer, ScoreEventPrizeUIAction.Tab.Info)]);

    public static void CreateAndPerform(ScoreEventPlayer eventPlayer, SceneObject? sender = null) => new ScoreEventPrizeInfoUIAction(eventPlayer).Perform(sender);
}

public class ScoreEventPrizeInfoUIView : EventPrizeInfoUIView;

using Tovari.Engine;

namespace Tovari;

/// <summary>The rankings of one score event.</summary>
public class ScoreEventRankingCache : RankingCache<(ScoreEventRankingType, ScoreEventRankingFocusType), ScoreEventRankingData>
{
    private int? eventId;

    public static ScoreEventRankingCache Instance => World.Current.State<ScoreEventRankingCache>();

    /// <summary>While the final ranks are being calculated, the ranking is empty.</summary>
    /// <inheritdoc cref="RankingCache{TKey, TRanking}.Get"/>
    public void GetData(
        int eventId, ScoreEventRankingType rankingType, ScoreEventRankingFocusType focusType, bool forceUseCache, Action<ScoreEventRankingData?> callback)
    {
        if (this.eventId != eventId)
            Clear();
        this.eventId = eventId;
        if (Master<ScoreEventStoryChapter>.Get(eventId).IsAggregating())
        {
            callback(new ScoreEventRankingData(eventId));
            return;
        }
        Get((rankingType, focusType), forceUseCache, session => session.ExecuteScoreEventService(new ScoreEventGetRankingDataCommand
        {
            EventId = eventId, RankingType = rankingType, FocusType = focusType,
        }), callback);
    }

    /// <param name="callback">Receives −1 if the player has no rank, if the request fails, and always without a server.</param>
    public void GetMyRank(int eventId, ScoreEventRankingType rankingType, ScoreEventRankingFocusType focusType, Action<int> callback)
    {
        if (GameEnvironment.GetGameLogicComponent()?.UseNetwork() == true)
            GetData(eventId, rankingType, focusType, forceUseCache: false, ranking => callback(ranking?.Myself?.Rank ?? -1));
        else
            callback(-1);
    }

    public void Clear()
    {
        eventId = null;
        RemoveAll();
    }
}

using Tovari;
using Tovari.Engine;

namespace Velmora.RaidBossEvent;

/// <summary>The rankings of one raid.</summary>
public class RaidBossEventRankingCache : RankingCache<(RaidBossEventRankingType, RaidBossEventRankingFocusType), RaidBossEventRankingData>
{
    private int? eventId;

    public static RaidBossEventRankingCache Instance => World.Current.State<RaidBossEventRankingCache>();

    /// <summary>False, so that the player doesn't have to wait when the raid's main screen requests his rank.</summary>
    protected override bool BlocksInput => false;

    /// <summary>While the final ranks are being calculated, the ranking is empty.</summary>
    /// <inheritdoc cref="RankingCache{TKey, TRanking}.Get"/>
    public void GetData(
        int eventId, RaidBossEventRankingType rankingType, RaidBossEventRankingFocusType focusType, bool forceUseCache, Action<RaidBossEventRankingData?> callback)
    {
        if (this.eventId != eventId)
            Clear();
        this.eventId = eventId;
        if (Master<RaidBossEventMaster>.GetOrDefault(eventId)?.IsAggregating() == true)
        {
            callback(new RaidBossEventRankingData(eventId));
            return;
        }
        Get((rankingType, focusType), forceUseCache, session => session.ExecuteRaidBossEventService(new GetRaidBossEventRankingCommand
        {
            EventId = eventId, RankingType = rankingType, FocusType = focusType,
        }), callback);
    }

    /// <param name="callback">Receives −1 if the player has no rank or the request fails.</param>
    public void GetMyRank(int eventId, RaidBossEventRankingType rankingType, RaidBossEventRankingFocusType focusType, Action<int> callback) =>
        GetData(eventId, rankingType, focusType, forceUseCache: false, ranking => callback(ranking?.Myself?.Rank ?? -1));

    public void Clear()
    {
        eventId = null;
        RemoveAll();
    }
}

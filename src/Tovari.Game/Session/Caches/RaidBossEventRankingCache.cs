using Tovari;
using Tovari.Engine;

namespace Velmora.RaidBossEvent;

/// <summary>The rankings of a raid, each kept for a minute.</summary>
public class RaidBossEventRankingCache
{
    public static readonly TimeSpan CACHE_EXPIRE_TIME = TimeSpan.FromMinutes(1);

    private readonly Dictionary<(RaidBossEventRankingType, RaidBossEventRankingFocusType), (RaidBossEventRankingData Data, DateTime Date)> rankings = [];
    private int? eventId;

    public static RaidBossEventRankingCache Instance => World.Current.State<RaidBossEventRankingCache>();

    /// <summary>Without a server nobody answers. While the ranks are counted the ranking is empty.</summary>
    /// <param name="forceUseCache">However old it is.</param>
    /// <param name="callback">Gets null when the server refuses.</param>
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
        var session = GameEnvironment.GetGameLogicComponent();
        if (session?.UseNetwork() != true)
            return;
        var key = (rankingType, focusType);
        if (rankings.TryGetValue(key, out var known) && (forceUseCache || TimeService.UtcNow < known.Date + CACHE_EXPIRE_TIME))
        {
            callback(known.Data);
            return;
        }
        var answer = session.ExecuteRaidBossEventService(new GetRaidBossEventRankingCommand { EventId = eventId, RankingType = rankingType, FocusType = focusType });
        session.AddFutureObservers(answer, () =>
        {
            var ranking = answer!.Exception == null ? answer.Result : null;
            rankings.Remove(key);
            if (ranking != null)
                rankings.Add(key, (ranking, TimeService.UtcNow));
            callback(ranking);
        });
    }

    /// <param name="callback">Gets −1 for a player without a rank.</param>
    public void GetMyRank(int eventId, RaidBossEventRankingType rankingType, RaidBossEventRankingFocusType focusType, Action<int> callback) =>
        GetData(eventId, rankingType, focusType, forceUseCache: false, ranking => callback(ranking?.Myself?.Rank ?? -1));

    public void Clear()
    {
        eventId = null;
        rankings.Clear();
    }
}

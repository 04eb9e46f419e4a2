using Tovari;
using Tovari.Engine;

namespace Velmora.RaidBossEvent;

/// <summary>Caches the player's state in the raid, which is stored on the server.</summary>
public static class RaidBossEventPlayerCache
{
    public static RaidBossEventPlayer? Current => CurrentCache.Player;

    private static CachedPlayer CurrentCache => World.Current.State<CachedPlayer>();

    /// <summary>Passes the player's state to the callback, which is never called without a server.</summary>
    /// <param name="callback">Receives null if the request fails.</param>
    public static void GetData(int eventId, Action<RaidBossEventPlayer?>? callback)
    {
        if (CurrentCache.EventId is { } other && other != eventId)
            Clear();
        CurrentCache.EventId = eventId;
        if (Current is { } cachedPlayer)
        {
            LogService.LogWarning($"キャッシュ済みデータ利用 [{eventId}]");
            cachedPlayer.TryResetLevelDownCount(TimeService.GetCurrentServerTime());
            callback?.Invoke(cachedPlayer);
            return;
        }
        if (GameEnvironment.GetGameLogicComponent() is not { } session || !session.UseNetwork())
            return;
        var (record, answer) = (CurrentCache, session.ExecuteRaidBossEventService(new GetRaidBossEventPlayerCommand()));
        session.AddFutureBlockingObservers(answer, () =>
        {
            record.Player = answer!.Exception == null ? answer.Result : null;
            if (record.Player != null)
                LogService.LogWarning($"新データ利用 [{eventId}]");
            callback?.Invoke(record.Player);
        });
    }

    /// <summary>Also clears the current map, and the rankings, which the player's points may have changed.</summary>
    public static void Clear()
    {
        (CurrentCache.EventId, CurrentCache.Player) = (null, null);
        RaidBossEventMapCache.Clear();
        RaidBossEventRankingCache.Instance.Clear();
    }

    private class CachedPlayer
    {
        public int? EventId { get; set; }

        public RaidBossEventPlayer? Player { get; set; }
    }
}

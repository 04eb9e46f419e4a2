namespace Tovari;

/// <summary>Rankings from the server. A cached ranking counts as outdated after a minute.</summary>
public abstract class RankingCache<TKey, TRanking> where TKey : notnull where TRanking : class, IRanking
{
    public static readonly TimeSpan CACHE_EXPIRE_TIME = TimeSpan.FromMinutes(1);

    private readonly OrderedDictionary<TKey, TRanking> rankings = [];

    /// <summary>Whether the player has to wait for the answer.</summary>
    protected virtual bool BlocksInput => true;

    /// <summary>The keys of the cached rankings, in the order in which they were added.</summary>
    protected IReadOnlyCollection<TKey> Keys => rankings.Keys;

    protected TRanking? Find(TKey key) => rankings.GetValueOrDefault(key);

    protected void Remove(TKey key) => rankings.Remove(key);

    protected void RemoveAll() => rankings.Clear();

    /// <summary>Passes the ranking to the callback, which is never called without a server.</summary>
    /// <param name="forceUseCache">Whether to use a cached ranking of any age.</param>
    /// <param name="callback">Receives null if the request fails. The next call then sends a new request.</param>
    protected void Get(TKey key, bool forceUseCache, Func<GameLogicComponent, IFunctionFuture<TRanking?>?> sendRequest, Action<TRanking?> callback)
    {
        if (GameEnvironment.GetGameLogicComponent() is not { } session || !session.UseNetwork())
            return;
        if (Find(key) is { } cached && (forceUseCache || TimeService.UtcNow < cached.CachedDateTime + CACHE_EXPIRE_TIME))
        {
            callback(cached);
            return;
        }
        var answer = sendRequest(session);
        if (BlocksInput)
            session.AddFutureBlockingObservers(answer, OnAnswered);
        else
            session.AddFutureObservers(answer, OnAnswered);

        void OnAnswered()
        {
            var ranking = answer!.Exception == null ? answer.Result : null;
            if (ranking == null)
                rankings.Remove(key);
            else
            {
                ranking.CachedDateTime = TimeService.UtcNow;
                rankings[key] = ranking;
            }
            callback(ranking);
        }
    }
}

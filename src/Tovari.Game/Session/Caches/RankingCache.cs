namespace Tovari;

/// <summary>Rankings as the server last told them. Each is good for a minute.</summary>
public abstract class RankingCache<TKey, TRanking> where TKey : notnull where TRanking : class, IRanking
{
    public static readonly TimeSpan CACHE_EXPIRE_TIME = TimeSpan.FromMinutes(1);

    private readonly OrderedDictionary<TKey, TRanking> rankings = [];

    /// <summary>The player waits for the answer.</summary>
    protected virtual bool IsAwaited => true;

    /// <summary>In the order in which they were first asked for.</summary>
    protected IReadOnlyCollection<TKey> Keys => rankings.Keys;

    protected TRanking? Find(TKey key) => rankings.GetValueOrDefault(key);

    protected void Remove(TKey key) => rankings.Remove(key);

    protected void RemoveAll() => rankings.Clear();

    /// <summary>Without a server nobody answers.</summary>
    /// <param name="forceUseCache">However old it is.</param>
    /// <param name="callback">Gets null when the server refuses, and then the next one asks again.</param>
    protected void Get(TKey key, bool forceUseCache, Func<GameLogicComponent, IFunctionFuture<TRanking?>?> ask, Action<TRanking?> callback)
    {
        if (GameEnvironment.GetGameLogicComponent() is not { } session || !session.UseNetwork())
            return;
        if (Find(key) is { } known && (forceUseCache || TimeService.UtcNow < known.CachedDateTime + CACHE_EXPIRE_TIME))
        {
            callback(known);
            return;
        }
        var answer = ask(session);
        if (IsAwaited)
            session.AddFutureBlockingObservers(answer, Take);
        else
            session.AddFutureObservers(answer, Take);

        void Take()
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

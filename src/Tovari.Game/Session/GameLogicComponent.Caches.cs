using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>
/// Creates and clears the caches for data from the server. Caches that aren't created here load their data when they are first used.
/// </summary>
public partial class GameLogicComponent
{
    private bool isCacheCreated;

    public void CreateCaches()
    {
        if (isCacheCreated)
            return;
        NewsCache.Instance.Create();
        TimeLineCache.GetOwn().Create();
        FriendCache.Instance.Create();
        AttackHistoryCache.Instance.Create();
        DefenceHistoryCache.Instance.Create();
        DirectMessageCache.Instance.Create();
        LoginBonusCache.Instance.Create();
        PurchaseItemCache.Instance.Create();
        isCacheCreated = true;
    }

    /// <summary>Clears the caches, because the next session may belong to another player.</summary>
    public void CleanCaches()
    {
        NewsCache.Instance.Clear();
        TimeLineCache.ClearAll();
        FriendCache.Instance.Clear();
        AttackHistoryCache.Instance.Clear();
        DefenceHistoryCache.Instance.Clear();
        DirectMessageCache.Instance.Clear();
        GachaCache.Instance.Clear();
        PurchaseItemCache.Instance.Clear();
        TournamentSummaryDataCache.Instance.ClearData();
        TournamentDataGetter.Instance.ClearPendingWinCount();
        LoginBonusCache.Instance.Clear();
        ScoreEventPlayerCache.Instance.Clear();
        ScoreEventRankingCache.Instance.Clear();
        StageClearTimeRankingCache.Instance.Clear();
        StageClearTimeRankingPrizeCache.Instance.Clear();
        RaidBossLobbyCache.Clear();
        RaidBossEventRankingCache.Instance.Clear();
        RaidBossEventPlayerCache.Clear();
        BatchCountManager.Instance.Clear();
        isCacheCreated = false;
    }
}

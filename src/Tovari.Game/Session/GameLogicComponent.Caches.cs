using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>What the server has told and the screens keep. Caches that aren't made here fill themselves when they are first asked.</summary>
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

    /// <summary>The next session may be another player's.</summary>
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

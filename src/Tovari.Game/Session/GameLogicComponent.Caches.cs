using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>What the server has told and the screens keep. Each cache fills itself when it is first asked.</summary>
public partial class GameLogicComponent
{
    private bool isCacheCreated;

    public void CreateCaches() => isCacheCreated = true;

    /// <summary>The next session may be another player's.</summary>
    public void CleanCaches()
    {
        FriendCache.Instance.Clear();
        GachaCache.Instance.Clear();
        TournamentSummaryDataCache.Instance.ClearData();
        LoginBonusCache.Instance.Clear();
        ScoreEventPlayerCache.Instance.Clear();
        RaidBossEventMapCache.Clear();
        isCacheCreated = false;
    }
}

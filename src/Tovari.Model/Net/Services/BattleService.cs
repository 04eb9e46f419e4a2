/*
 * Declares the calls for finding opponents, starting and ending battles, and reading histories and
 * replays. A battle is requested by user id or, for revenge, by a history entry; both give
 * BattleTargetDetails.
 */
namespace Tovari;

public interface BattleService : Service
{
    ShieldStatus IsShielded();

    void AddReplayStep(ControlEvent ev);

    BattleReward CheckBattleEnd(BattleResultData resultData, int finalTime);

    bool BattleCancel();

    ReplayData GetReplay(long replayId, long replayUserId);

    byte[] GetReplayArray(long replayId);

    BattleHistories OpenBattleHistory(BattleHistoryType historyType, ReadDateType readDateType, List<BattleKind> kinds);

    SelectEvolutionMaterialTypes GetEvolutionMaterialTypes();

    SelectEvolutionMaterialStatus CheckEvolutionMaterialStatus(EvolutionMaterialKind kind);

    /// <summary>
    /// The material type may be null, so a search doesn't have to name one.
    /// </summary>
    BattleTargets SearchBattleTargets(EvolutionMaterialKind? materialType);

    BattleTargetDetails RequestBattleStart(long targetUserId);

    BattleTargetDetails RequestRevengeStart(BattleHistorySummary battleHistory);

    CheckBattleExclusionResult CheckBattleExclusion();

    BattleHistories GetBattleHistory(BattleHistoryType historyType, int offset);
}

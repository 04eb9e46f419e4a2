namespace Tovari;

public interface BattleService : Service
{
    ShieldStatus IsShielded();

    void AddReplayStep(ControlEvent ev);

    BattleReward CheckBattleEnd(BattleResultData resultData, int finalTime);

    bool BattleCancel();

    ReplayData GetReplay(long replayId, long replayUserId);

    BattleHistories OpenBattleHistory(BattleHistoryType historyType, ReadDateType readDateType, List<BattleKind> kinds);

    SelectEvolutionMaterialTypes GetEvolutionMaterialTypes();

    BattleHistories GetBattleHistory(BattleHistoryType historyType, int offset);
}

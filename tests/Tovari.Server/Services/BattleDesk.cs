namespace Tovari.Server;

/// <summary>Battles against other players.</summary>
public class BattleDesk : Desk, BattleService
{
    public ShieldStatus IsShielded() => new();

    public void AddReplayStep(ControlEvent ev) => throw new NotImplementedException();

    public BattleReward CheckBattleEnd(BattleResultData resultData, int finalTime) => throw new NotImplementedException();

    public bool BattleCancel() => true;

    public ReplayData GetReplay(long replayId, long replayUserId) => throw new NotImplementedException();

    public BattleHistories OpenBattleHistory(BattleHistoryType historyType, ReadDateType readDateType, List<BattleKind> kinds) => new();

    public SelectEvolutionMaterialTypes GetEvolutionMaterialTypes() => FreeBattleOffer.GetKinds();

    public SelectEvolutionMaterialStatus CheckEvolutionMaterialStatus(EvolutionMaterialKind kind) => throw new NotImplementedException();

    public BattleTargets SearchBattleTargets(EvolutionMaterialKind? materialType) => throw new NotImplementedException();

    public BattleTargetDetails RequestBattleStart(long targetUserId) => throw new NotImplementedException();

    public BattleHistories GetBattleHistory(BattleHistoryType historyType, int offset) => new();
}

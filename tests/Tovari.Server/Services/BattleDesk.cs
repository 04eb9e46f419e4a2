/*
 * Serves replays and battle histories from Raids, which is created anew for each request.
 * OpenBattleHistory takes the list of GetBattleHistory and keeps only what is newer than the date
 * in ReadDates, so it depends on that date being read before it is updated.
 */
namespace Tovari.Server;

/// <summary>Battles against other players.</summary>
public class BattleDesk : Desk, BattleService
{
    public ShieldStatus IsShielded() => new();

    public void AddReplayStep(ControlEvent ev) => throw new NotImplementedException();

    public BattleReward CheckBattleEnd(BattleResultData resultData, int finalTime) => throw new NotImplementedException();

    public bool BattleCancel() => true;

    /// <summary>
    /// The user id is ignored; the replay id alone selects the battle. An unknown id ends in an
    /// exception with a message for the player.
    /// </summary>
    public ReplayData GetReplay(long replayId, long replayUserId)
        => new() { Replay = SerializeUtils.GetObject<Replay>((new Raids(Server).Find(replayId) ?? throw new VokCommonException("リプレイはもうありません。", true)).Replay) };

    /// <summary>Those since the last call.</summary>
    public BattleHistories OpenBattleHistory(BattleHistoryType historyType, ReadDateType readDateType, List<BattleKind> kinds)
    {
        var dates = Server.State<ReadDates>();
        // Must be read before Update, which would otherwise replace the date that the filter below
        // needs.
        var last = dates.Get(Account.Id, readDateType, GetLastReadDateCommand.DEFAULT_TARGET_ID);
        dates.Update(Account.Id, readDateType, GetLastReadDateCommand.DEFAULT_TARGET_ID);
        Server.Save<ReadDates>();
        // Offset 0 lets the filter see the whole list. A battle dated exactly at the last call is
        // left out.
        return new BattleHistories(GetBattleHistory(historyType, 0).BattleHistorySummaries!.FindAll(battle => battle.CreateDate.Ticks > last && kinds.Contains(battle.Kind)));
    }

    public SelectEvolutionMaterialTypes GetEvolutionMaterialTypes() => FreeBattleOffer.GetKinds();

    public SelectEvolutionMaterialStatus CheckEvolutionMaterialStatus(EvolutionMaterialKind kind) => throw new NotImplementedException();

    public BattleTargets SearchBattleTargets(EvolutionMaterialKind? materialType) => throw new NotImplementedException();

    public BattleTargetDetails RequestBattleStart(long targetUserId) => throw new NotImplementedException();

    public BattleHistories GetBattleHistory(BattleHistoryType historyType, int offset)
    {
        var raids = new Raids(Server);
        return new BattleHistories([.. raids.Of(Account.Id, historyType).Skip(offset).Select(battle => raids.Describe(battle, historyType))]);
    }
}

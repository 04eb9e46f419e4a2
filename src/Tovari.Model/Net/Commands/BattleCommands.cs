using Newtonsoft.Json;

namespace Tovari;

/// <summary>Searches for opponents. The server deducts the price of the search.</summary>
[WireType]
public class GetBattleTargetsCommand : ServiceFunctionCommand<BattleTargets, BattleService>
{
    private readonly EvolutionMaterialKind? selectedMaterialType;

    /// <param name="selectedMaterialType">The kind of material that the player wants to win; null if he has selected none.</param>
    public GetBattleTargetsCommand(EvolutionMaterialKind? selectedMaterialType) => this.selectedMaterialType = selectedMaterialType;

    public override BattleTargets Execute(BattleService service) => service.SearchBattleTargets(selectedMaterialType);
}

/// <summary>Begins a battle against one of the opponents that were found.</summary>
[WireType]
public class RequestBattleStartCommand : ServiceFunctionCommand<BattleTargetDetails, BattleService>
{
    private readonly long targetUserId;

    public RequestBattleStartCommand(long targetUserId) => this.targetUserId = targetUserId;

    public override BattleTargetDetails Execute(BattleService service) => service.RequestBattleStart(targetUserId);
}

/// <summary>Begins a battle against a player who has attacked the user's town.</summary>
[WireType]
public class RequestRevengeCommand(BattleHistorySummary battleHistory) : ServiceFunctionCommand<BattleTargetDetails, BattleService>
{
    private readonly BattleHistorySummary battleHistory = battleHistory;

    public override BattleTargetDetails Execute(BattleService service) => service.RequestRevengeStart(battleHistory);
}

/// <summary>Queries whether another player is attacking the player's town.</summary>
[WireType]
public class CheckBattleExclusionCommand : ServiceFunctionCommand<CheckBattleExclusionResult, BattleService>
{
    public override CheckBattleExclusionResult Execute(BattleService service) => service.CheckBattleExclusion();
}

[WireType]
public class CheckBattleExclusionResult
{
    public bool IsSuccess { get; set; }

    /// <summary>Whether another player is attacking the town.</summary>
    public bool IsBattleExclusiveAccess { get; set; }

    public DateTime BattleStartTime { get; set; }
}

/// <summary>Sends the attacker's latest inputs. The server simulates the same battle with them.</summary>
[WireType]
public class AddReplayStepCommand : ServiceFunctionCommand<bool, BattleService>
{
    [JsonProperty("e")] private readonly ControlEventQueue queue;

    public AddReplayStepCommand(ControlEventQueue queue) => this.queue = queue;

    public override bool Execute(BattleService service)
    {
        while (queue.Pop() is { } ev)
            service.AddReplayStep(ev);
        return true;
    }
}

/// <summary>Reports the end of a battle against another player.</summary>
[WireType]
public class CheckBattleEndCommand : ServiceFunctionCommand<BattleReward, BattleService>
{
    private readonly BattleResultData resultData;
    private readonly int finalTime;

    /// <param name="finalTime">The duration of the battle, in frames.</param>
    public CheckBattleEndCommand(BattleResultData resultData, int finalTime) => (this.resultData, this.finalTime) = (resultData, finalTime);

    public override BattleReward Execute(BattleService service) => service.CheckBattleEnd(resultData, finalTime);
}

/// <summary>Cancels the battle before the assault, and releases the opponent.</summary>
[WireType]
public class BattleCancelCommand : ServiceFunctionCommand<bool, BattleService>
{
    public override bool Execute(BattleService service) => service.BattleCancel();
}

[WireType]
public class GetReplayCommand : ServiceFunctionCommand<ReplayData, BattleService>
{
    private readonly long replayId;
    private readonly long replayUserId;

    /// <param name="replayUserId">Id of a player who took part in the battle; 0 for none.</param>
    public GetReplayCommand(long historyId, long replayUserId) => (replayId, this.replayUserId) = (historyId, replayUserId);

    public GetReplayCommand(BattleHistorySummary history) : this(history.BattleHistoryId, 0)
    {
    }

    public GetReplayCommand()
    {
    }

    public override ReplayData Execute(BattleService service) => service.GetReplay(replayId, replayUserId);
}

/// <summary>Gets the serialized replay.</summary>
[WireType]
public class GetReplayArrayCommand(long historyId) : ServiceFunctionCommand<byte[], BattleService>
{
    private readonly long replayId = historyId;

    public GetReplayArrayCommand(BattleHistorySummary history) : this(history.BattleHistoryId)
    {
    }

    public GetReplayArrayCommand() : this(0)
    {
    }

    public override byte[] Execute(BattleService service) => service.GetReplayArray(replayId);
}

/// <summary>
/// Requests a notification with all units in the reinforcement castle. Sent after a stage, because the client ignores notifications about new units
/// during the stage.
/// </summary>
[WireType]
public class SyncReinforcementCommand : ServiceFunctionCommand<bool, ReinforcementService>
{
    public override bool Execute(ReinforcementService service)
    {
        service.SendEnableReinforcementNotify();
        return true;
    }
}

/// <summary>Gets the player's latest battles since the last such command with the same <see cref="ReadDateType"/>.</summary>
[WireType]
public class OpenBattleHistoryCommand : ServiceFunctionCommand<BattleHistories, BattleService>
{
    private readonly BattleHistoryType historyType;
    private readonly List<BattleKind> kinds;
    private readonly ReadDateType readDateType;

    public OpenBattleHistoryCommand(BattleHistoryType historyType, ReadDateType readDateType, List<BattleKind> kinds)
        => (this.historyType, this.readDateType, this.kinds) = (historyType, readDateType, kinds);

    public override BattleHistories Execute(BattleService service) => service.OpenBattleHistory(historyType, readDateType, kinds);
}

using Newtonsoft.Json;

namespace Tovari;

/// <summary>Looks for opponents; the server takes the price.</summary>
[WireType]
public class GetBattleTargetsCommand : ServiceFunctionCommand<BattleTargets, BattleService>
{
    private readonly EvolutionMaterialKind? selectedMaterialType;

    /// <param name="selectedMaterialType">What the player wants to win; null for anything.</param>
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

/// <summary>Begins a battle against somebody who has attacked the player.</summary>
[WireType]
public class RequestRevengeCommand(BattleHistorySummary battleHistory) : ServiceFunctionCommand<BattleTargetDetails, BattleService>
{
    private readonly BattleHistorySummary battleHistory = battleHistory;

    public override BattleTargetDetails Execute(BattleService service) => service.RequestRevengeStart(battleHistory);
}

/// <summary>Asks whether somebody fights for the player's town now.</summary>
[WireType]
public class CheckBattleExclusionCommand : ServiceFunctionCommand<CheckBattleExclusionResult, BattleService>
{
    public override CheckBattleExclusionResult Execute(BattleService service) => service.CheckBattleExclusion();
}

[WireType]
public class CheckBattleExclusionResult
{
    public bool IsSuccess { get; set; }

    public bool IsBattleExclusiveAccess { get; set; }

    public DateTime BattleStartTime { get; set; }
}

/// <summary>The attacker's inputs since the last time. The server fights the same battle with them.</summary>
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

    public CheckBattleEndCommand(BattleResultData resultData, int finalTime) => (this.resultData, this.finalTime) = (resultData, finalTime);

    public override BattleReward Execute(BattleService service) => service.CheckBattleEnd(resultData, finalTime);
}

/// <summary>Lets the opponent go before the battle has begun.</summary>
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

    /// <param name="replayUserId">In whose history the battle stands.</param>
    public GetReplayCommand(long historyId, long replayUserId) => (replayId, this.replayUserId) = (historyId, replayUserId);

    public GetReplayCommand(BattleHistorySummary history) : this(history.BattleHistoryId, 0)
    {
    }

    public GetReplayCommand()
    {
    }

    public override ReplayData Execute(BattleService service) => service.GetReplay(replayId, replayUserId);
}

/// <summary>The replay as the server keeps it.</summary>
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

/// <summary>Has the server tell what the reinforcement castle holds, after a battle for which that was frozen.</summary>
[WireType]
public class SyncReinforcementCommand : ServiceFunctionCommand<bool, ReinforcementService>
{
    public override bool Execute(ReinforcementService service)
    {
        service.SendEnableReinforcementNotify();
        return true;
    }
}

/// <summary>The battles since the last time that this was asked.</summary>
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

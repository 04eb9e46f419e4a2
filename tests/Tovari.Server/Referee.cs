namespace Tovari.Server;

/// <summary>Fights a reported battle again.</summary>
internal static class Referee
{
    /// <param name="treasure">What the stage held.</param>
    /// <returns>The finished battle. An exception when it doesn't end as the report says.</returns>
    public static BattlePlayer Fight(Player attacker, Dictionary<ResourceType, int> treasure, ReportCampaignResultCommand.IArguments report)
    {
        if (report is not { BattleResult: { } claimed, EventRecorder: { FinalGameTime: > 0 and <= BattleStatus.MATCH_DURATION } inputs })
            throw new VokServiceException("Not a battle");
        var reportTime = TimeService.CommandTime;
        attacker.Field.InitializeCommonContext(attacker, false, attacker.MapElementMasterType);
        attacker.SelectedTeamIndex = report.TeamNum;
        var defender = ServerContent.LoadBase(report.StageNum);
        defender.MapElementMasterType = AllStoryData.GetMapElementMasterTypeByStageId(report.StageNum);
        var field = defender.Field;
        TimeService.CommandTime = report.BattleStartTime;
        field.InitializeCommonContext(defender, true, defender.MapElementMasterType);
        defender.Resources.SynchronizeTo(treasure);
        field.AllocateResourcesForSingleStage(defender.Resources);
        var battle = BattlePlayer.Create(field, attacker, inputs, report.RngSeed, BattleMode.Single, null, default);
        field.CalculateLootableResources(true, attacker);
        battle.SingleStageId = report.StageNum;
        battle.BattleStatus.StartBattle();
        TimeService.CommandTime = reportTime;
        while (!battle.BattleStatus.IsBattleOver && !battle.Scheduler.IsOver)
            battle.LogicUpdate();
        var result = battle.BattleResult;
        return (result.BattleEndTime, result.CurrentValue, result.CurrentStars) == (claimed.BattleEndTime, claimed.CurrentValue, report.StarNum)
            ? battle
            : throw new VokServiceException($"The battle ends otherwise: {result.CurrentValue} % at {result.BattleEndTime}, not {claimed.CurrentValue} % at {claimed.BattleEndTime}");
    }
}

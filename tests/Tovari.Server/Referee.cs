namespace Tovari.Server;

/// <summary>Fights a reported battle again.</summary>
internal static class Referee
{
    /// <param name="treasure">What the stage held.</param>
    /// <returns>The finished battle. An exception when it doesn't end as the report says.</returns>
    public static BattlePlayer Fight(Player attacker, Dictionary<ResourceType, int> treasure, ReportCampaignResultCommand.IArguments report)
    {
        var (reportTime, claimed) = (TimeService.CommandTime, report.BattleResult ?? throw new VokServiceException("A report without a result"));
        attacker.Field.InitializeCommonContext(attacker, false, attacker.MapElementMasterType);
        attacker.SelectedTeamIndex = report.TeamNum;
        var defender = ServerContent.LoadBase(report.StageNum);
        defender.MapElementMasterType = AllStoryData.GetMapElementMasterTypeByStageId(report.StageNum);
        var field = defender.Field;
        TimeService.CommandTime = report.BattleStartTime;
        field.InitializeCommonContext(defender, true, defender.MapElementMasterType);
        defender.Resources.SynchronizeTo(treasure);
        field.AllocateResourcesForSingleStage(defender.Resources);
        var battle = BattlePlayer.Create(field, attacker, report.EventRecorder, report.RngSeed, BattleMode.Single, null, default);
        field.CalculateLootableResources(true, attacker);
        battle.SingleStageId = report.StageNum;
        battle.BattleStatus.StartBattle();
        TimeService.CommandTime = reportTime;
        var status = battle.BattleStatus;
        while (!status.IsBattleOver && battle.Scheduler.GameTime < Math.Min(claimed.BattleEndTime, BattleStatus.MATCH_DURATION))
            battle.LogicUpdate();
        // Whoever gives up leaves no input.
        if (claimed.EndCause == BattleResult.BattleEndCauseType.STOP_BUTTON)
            status.EndBattle(claimed.EndCause);
        var result = battle.BattleResult;
        return (result.EndCause, result.BattleEndTime, result.CurrentValue, result.CurrentStars) == (claimed.EndCause, claimed.BattleEndTime, claimed.CurrentValue, report.StarNum)
            ? battle
            : throw new VokCommonException($"戦闘の結果が一致しません。({result.EndCause} {result.BattleEndTime} {result.CurrentValue}%, {claimed.EndCause} {claimed.BattleEndTime} {claimed.CurrentValue}%)");
    }
}

/*
 * Runs battles by calling LogicUpdate in a loop until the battle status or the scheduler reports
 * the end, without waiting for real time. Both ways of fighting prepare the defender's field,
 * create the battle from a seed and recorded inputs, calculate the loot and only then start. The
 * overload for a reported stage battle compares the outcome with the report and throws if they
 * differ. The overloads for a match compare nothing and run in a session state of their own.
 */
namespace Tovari.Server;

/// <summary>Fights battles without a screen: reported ones again, and those of simulated players.</summary>
internal static class Referee
{
    /// <param name="treasure">What the stage held.</param>
    /// <returns>The finished battle. An exception when it doesn't end as the report says.</returns>
    public static BattlePlayer Fight(Player attacker, Dictionary<ResourceType, int> treasure, ReportCampaignResultCommand.IArguments report)
    {
        // Also rejects a report without a result or inputs, and a final time of 0 or beyond the
        // match duration.
        if (report is not { BattleResult: { } claimed, EventRecorder: { FinalGameTime: > 0 and <= BattleStatus.MATCH_DURATION } inputs })
            throw new VokServiceException("Not a battle");
        var reportTime = TimeService.CommandTime;
        attacker.Field.InitializeCommonContext(attacker, false, attacker.MapElementMasterType);
        attacker.SelectedTeamIndex = report.TeamNum;
        var defender = ServerContent.LoadBase(report.StageNum);
        defender.MapElementMasterType = AllStoryData.GetMapElementMasterTypeByStageId(report.StageNum);
        var field = defender.Field;
        // The defender's base is set up as of the start of the battle. The time of the report
        // returns before the first update.
        TimeService.CommandTime = report.BattleStartTime;
        field.InitializeCommonContext(defender, true, defender.MapElementMasterType);
        // Must come before the allocation, which spreads these resources over the field.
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
        // All three values must match exactly: the same percentage and stars with an end one tick
        // later still throw.
        return (result.BattleEndTime, result.CurrentValue, result.CurrentStars) == (claimed.BattleEndTime, claimed.CurrentValue, report.StarNum)
            ? battle
            : throw new VokServiceException($"The battle ends otherwise: {result.CurrentValue} % at {result.BattleEndTime}, not {claimed.CurrentValue} % at {claimed.BattleEndTime}");
    }

    /// <summary>A battle between users, with what the attacker has done. Any thread can do it.</summary>
    public static BattlePlayer Fight(Match match, int team, int finalTime) => Fight(match, team, (_, _) =>
    {
        // Copies the inputs into a new recorder. A final time of 0 becomes 1, and one that is too
        // long is cut to the match duration.
        var inputs = new EventRecorder();
        inputs.SetFinalGameTime(Math.Clamp(finalTime, 1, BattleStatus.MATCH_DURATION));
        match.Inputs.ForEach(inputs.Add);
        return inputs;
    });

    /// <summary>
    /// Calls plan when the defender's field is ready but the battle doesn't exist yet, so the
    /// inputs can depend on the base. Both players are deserialized anew, so the battle doesn't
    /// change the match's records.
    /// </summary>
    public static BattlePlayer Fight(Match match, int team, Func<Field, Player, EventRecorder> plan)
    {
        var before = SessionState.Current;
        // All rules see the time at which it began.
        SessionState.Use(new SessionState { CommandTime = match.Start });
        try
        {
            var (attacker, defender) = (SavedRecord.Read(match.AttackerRecord), SerializeUtils.GetObject<Player>(match.Town)!);
            attacker.SelectedTeamIndex = team;
            var field = defender.Field;
            field.InitializeCommonContext(defender, true, defender.MapElementMasterType);
            var battle = BattlePlayer.Create(field, attacker, plan(field, attacker), match.Seed, match.Mode, null, match.Searched);
            field.CalculateLootableResources(false, attacker);
            battle.BattleStatus.StartBattle();
            while (!battle.BattleStatus.IsBattleOver && !battle.Scheduler.IsOver)
                battle.LogicUpdate();
            // Replaces the final time from the plan with the time at which the battle really
            // ended.
            battle.EventRecorder.SetFinalGameTime(Math.Min(battle.Scheduler.GameTime, BattleStatus.MATCH_DURATION));
            return battle;
        }
        finally
        {
            SessionState.Use(before);
        }
    }
}

namespace Tovari.Server;

/// <summary>Simulates battles on the server: reported ones to check them, abandoned ones to finish them, and those of simulated players.</summary>
internal static class BattleSimulator
{
    /// <summary>
    /// Maximum number of inputs in a battle, more than a player can make in three minutes. Limited, because each input takes time to simulate.
    /// </summary>
    public const int MaxInputs = 5000;

    /// <summary>Maximum number of camp placements. Clients send only one per battle, and each one slows down the simulation.</summary>
    private const int MaxCamps = 20;

    /// <summary>Simulates a reported battle again to check its result.</summary>
    /// <param name="treasure">The resources that the stage held before the battle.</param>
    /// <returns>The finished battle. Throws if its result differs from the reported one.</returns>
    public static StageBattle RepeatAndCheckBattle(Player attacker, Dictionary<ResourceType, int> treasure, ReportCampaignResultCommand.IArguments report)
    {
        if (report is not { BattleResult: { } claimed, EventRecorder.FinalGameTime: > 0 and <= BattleStatus.MATCH_DURATION })
            throw new VokServiceException("The report contains no valid battle");
        var battle = RepeatBattle(attacker, treasure, report);
        var result = battle.Battle.BattleResult;
        return (result.BattleEndTime, result.CurrentValue, result.CurrentStars) == (claimed.BattleEndTime, claimed.CurrentValue, report.StarNum)
            ? battle
            : throw new VokServiceException($"The simulated result differs from the report: {result.CurrentStars} stars and {result.CurrentValue} % destroyed after {result.BattleEndTime} frames, not {report.StarNum} stars and {claimed.CurrentValue} % after {claimed.BattleEndTime} frames");
    }

    /// <summary>Simulates a battle that the attacker has left, with his inputs so far, to its end.</summary>
    public static StageBattle FightToEnd(Player attacker, Dictionary<ResourceType, int> treasure, ReportCampaignResultCommand.IArguments report)
    {
        (report.EventRecorder ?? throw new VokServiceException("The report contains no battle")).SetFinalGameTime(BattleStatus.MATCH_DURATION);
        return RepeatBattle(attacker, treasure, report);
    }

    public static StageBattle Fight(
        Player attacker, CampaignData.Stage stage, IReadOnlyDictionary<ResourceType, int> treasure, int seed, DateTime start, Func<Field, Player, EventRecorder> createInputs)
    {
        var previousCommandTime = TimeService.CommandTime;
        attacker.Field.InitializeCommonContext(attacker, false, attacker.MapElementMasterType);
        var defender = ServerContent.LoadBase(stage.id);
        defender.MapElementMasterType = AllStoryData.GetMapElementMasterTypeByStageId(stage.id);
        var field = defender.Field;
        TimeService.CommandTime = start;
        field.InitializeCommonContext(defender, true, defender.MapElementMasterType);
        defender.Resources.SynchronizeTo(treasure.ToDictionary());
        field.AllocateResourcesForSingleStage(defender.Resources);
        var (attackerBefore, defenderBefore) = (SerializeUtils.GetByteArray(attacker), SerializeUtils.GetByteArray(defender));
        var battle = BattlePlayer.Create(field, attacker, createInputs(field, attacker), seed, BattleMode.Single, null, default);
        if (stage.stageCategory == CampaignData.StageCategory.ScoreEvent)
            field.InitializeScoreEventContext(stage.areaId, stage.subId);
        field.CalculateLootableResources(true, attacker);
        battle.SingleStageId = stage.id;
        battle.BattleStatus.StartBattle();
        TimeService.CommandTime = previousCommandTime;
        RunToEnd(battle);
        return new(battle, attackerBefore, defenderBefore, seed, start);
    }

    private static StageBattle RepeatBattle(Player attacker, Dictionary<ResourceType, int> treasure, ReportCampaignResultCommand.IArguments report)
    {
        CheckInputs(report.EventRecorder!);
        attacker.SelectedTeamIndex = report.TeamNum;
        return Fight(attacker, AllStoryData.GetStageById(report.StageNum), treasure, report.RngSeed, report.BattleStartTime, (_, _) => report.EventRecorder!);
    }

    /// <summary>Throws if there are more inputs than a real client sends, because simulating them could take minutes.</summary>
    private static void CheckInputs(EventRecorder inputs)
    {
        // A team has one general, who can use his ability once per battle.
        if (inputs.ReadSize > MaxInputs || inputs.Events<HQCreationEvent>().Skip(MaxCamps).Any() || inputs.Events<GeneralAbilityEvent>().Skip(1).Any())
            throw new VokServiceException("The battle has more inputs than a player can make");
    }

    /// <summary>Simulates a battle between users with the attacker's inputs. Can run on any thread.</summary>
    public static BattlePlayer Fight(Match match, int team, int finalTime) => Fight(match, team, (_, _) =>
    {
        var inputs = new EventRecorder();
        inputs.SetFinalGameTime(Math.Clamp(finalTime, 1, BattleStatus.MATCH_DURATION));
        match.Inputs.ForEach(inputs.Add);
        CheckInputs(inputs);
        return inputs;
    });

    public static BattlePlayer Fight(Match match, int team, Func<Field, Player, EventRecorder> createInputs)
    {
        var before = SessionState.Current;
        // During the simulation, the rules use the time at which the battle began.
        SessionState.Use(new SessionState { CommandTime = match.Start, Clock = match.Attacker.ModelSession.Clock });
        try
        {
            var (attacker, defender) = (SavedRecord.Read(match.AttackerRecord), SerializeUtils.GetObject<Player>(match.Town)!);
            attacker.SelectedTeamIndex = team;
            var field = defender.Field;
            field.InitializeCommonContext(defender, true, defender.MapElementMasterType);
            var battle = BattlePlayer.Create(field, attacker, createInputs(field, attacker), match.Seed, match.Mode, null, match.SearchTime);
            field.CalculateLootableResources(false, attacker);
            battle.BattleStatus.StartBattle();
            RunToEnd(battle);
            battle.EventRecorder.SetFinalGameTime(Math.Min(battle.Scheduler.GameTime, BattleStatus.MATCH_DURATION));
            return battle;
        }
        finally
        {
            SessionState.Use(before);
        }
    }

    private static void RunToEnd(BattlePlayer battle)
    {
        while (!battle.BattleStatus.IsBattleOver && !battle.Scheduler.IsOver)
            battle.LogicUpdate();
        // Removes the spells from the attacker's stock, as his client did when he cast them.
        foreach (var cast in battle.EventRecorder.Events<SpellEvent>())
            cast.OnRegister(battle.AttackerPlayer, battle.EventRecorder);
    }
}

/// <summary>A finished battle for a stage, with the serialized records of both sides before it.</summary>
internal sealed record StageBattle(BattlePlayer Battle, byte[] Attacker, byte[] Defender, int Seed, DateTime Start)
{
    public Replay CreateReplay()
    {
        Battle.EventRecorder.SetFinalGameTime(Math.Min(Battle.Scheduler.GameTime, BattleStatus.MATCH_DURATION));
        var replay = new Replay(Battle.EventRecorder, Battle.AttackerPlayer.SelectedTeamIndex, Seed, Start);
        replay.SetPlayers(SerializeUtils.GetObject<Player>(Attacker)!, SerializeUtils.GetObject<Player>(Defender)!);
        return replay;
    }
}

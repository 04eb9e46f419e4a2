using System.Collections;

namespace Tovari;

/// <summary>Prepares a battle, from the selection of the opponent to the first frame.</summary>
internal sealed class BattleSetup(GameLogicComponent session, BattleLog log, BattleReporter reports)
{
    private Action? closeScreen;
    private Player? stageDefender;

    /// <summary>Whether effects and pictures for the battle are still being loaded. The loading screen stays until they are complete.</summary>
    public bool IsPreLoading { get; private set; }

    private Field Field => session.Field!;

    /// <summary>Begins a battle against the target that the caller has set in the session.</summary>
    /// <param name="isRevenge">Whether leaving before the assault returns to the town instead of the screen on which the battle was selected.</param>
    public void Begin(BattleMode battleMode, bool isRevenge)
    {
        if (battleMode == BattleMode.Single && !TryLoadStage(session.TargetUser))
            return;
        session.BattleMode = battleMode;
        reports.Reset(areMidstreamReportsEnabled: session.IsSinglePlayer);
        if (session.IsSinglePlayer)
        {
            // The scene is played before the field is built. The explanation follows afterwards, because its hints point at the field.
            var stage = AllStoryData.GetStageById(session.TargetUser);
            GameLogicComponent.Screens.PlayStory(stage, () => EnterStageAndShowExplanation(stage, () => OpenScreen(isRevenge)));
        }
        else
            EnterPrebattleMode(() => OpenScreen(isRevenge));
    }

    /// <summary>Repeats the stage that was just lost, without its introductory scene.</summary>
    /// <returns>False if the defender's base can't be loaded.</returns>
    public bool RetryStage()
    {
        if (!TryLoadStage(session.TargetUser))
            return false;
        session.BattleMode = BattleMode.Single;
        reports.Reset(areMidstreamReportsEnabled: true);
        EnterStageAndShowExplanation(AllStoryData.GetStageById(session.TargetUser), () => OpenScreen(isRevenge: false));
        return true;
    }

    /// <summary>Prepares the battle. For an online stage, first requests the remaining resources and the player's reinforcements.</summary>
    public void QueryServerAndPrepare(Player attacker)
    {
        if (!session.UseNetwork() || !session.IsSinglePlayer)
        {
            Prepare(attacker, null);
            return;
        }
        session.WhenAnswered(session.ExecuteCampaignService(new GetCampaignResourcesAndReinforceUnitsCommand(session.TargetUser)), session.IgnoreAfterModeChange<CampaignResourcesAndReinfoerceUnits>(answer =>
        {
            attacker.ChangeReinforcementsState(answer.ReinforceUnits, answer.ReinforceUnitCounts, false, answer.UpdateTime);
            reports.ReleaseCheckTime = TimeService.ConvertServerDateToUtc(answer.UpdateTime);
            Prepare(attacker, answer.Resources);
        }));
    }

    /// <summary>Builds the defender's base on the field and creates the <see cref="BattlePlayer"/> that simulates the battle.</summary>
    /// <param name="campaignResources">Resources that the stage still contains; null for those in the defender's record.</param>
    public void Prepare(Player attacker, Dictionary<ResourceType, int>? campaignResources)
    {
        session.DestroyField(false);
        TimeService.CommandTime = session.BattleStartTime;
        var replay = session.IsReplayMode ? session.Replay : null;
        if (replay != null)
            PrepareReplay(replay);
        else if (session.IsSinglePlayer)
            PrepareStage(stageDefender!, campaignResources);
        else
            PrepareOpponent(session.TargetPlayer!);
        if (replay == null && !session.UseNetwork())
            log.CopyPlayers(attacker, session.CampaignPlayer!);
        if (replay == null && session.UseNetwork() && GetBonusType() is { } bonusType)
        {
            session.WhenAnswered(
                session.ExecutePlayerService(new GetBonusCampaignInfoCommand(bonusType)),
                session.IgnoreAfterModeChange<BonusCampaignInfo>(bonus => CreateBattlePlayer(attacker, null, session.BattleSearchedTime, bonus)));
        }
        else
            CreateBattlePlayer(attacker, replay?.EventRecorder, session.BattleSearchedTime, null);
    }

    /// <summary>Prepares a battle of the tutorial, which has no time limit.</summary>
    public void PrepareTutorial(Player attacker, Player defender)
    {
        session.DestroyField(false);
        session.ResetAndInitialize(defender);
        var recorder = new EventRecorder();
        recorder.SetFinalGameTime(BattleStatus.MATCH_DURATION_INFINITY);
        CreateBattlePlayer(attacker, recorder, TimeService.UtcNow, null);
    }

    /// <summary>Starts the battle's clock. Called when the assault or a replay begins.</summary>
    public void Start()
    {
        var battlePlayer = Field.BattlePlayer!;
        battlePlayer.SingleStageId = session.IsSinglePlayer ? session.TargetUser : -1;
        if (!session.IsReplayMode)
        {
            battlePlayer.BattleStatus.PriorityBattleEndObservers += _ => session.ChargeOnlineBattleCost();
            battlePlayer.BattleStatus.BattleEndObservers += _ => session.OnBattleEnd();
            GameLogicComponent.Screens.ResetExplanation(battlePlayer.SingleStageId);
        }
        battlePlayer.BattleStatus.StartBattle();
        if (!Player.Instance!.TutorialData.IsNotOver && GetStatisticsEventName() is { } name)
            AttributionUtils.TrackSimpleEvent(name);
    }

    public void DestroyScreen()
    {
        closeScreen?.Invoke();
        closeScreen = null;
    }

    /// <summary>
    /// Creates the <see cref="BattlePlayer"/>, and starts to create the field's objects and to load the battle's effects and pictures.
    /// </summary>
    /// <param name="inputs">The inputs of a replay. In the tutorial, an empty recording without a time limit. Otherwise null.</param>
    private void CreateBattlePlayer(Player attacker, EventRecorder? inputs, DateTime searchedTime, BonusCampaignInfo? bonus)
    {
        session.BattleMode ??= BattleMode.Multi;
        var battlePlayer = BattlePlayer.Create(Field, attacker, inputs, session.RngSeed, session.BattleMode.Value, bonus, searchedTime);
        if (session.TryGetScoreEventStage() is { } stage)
            Field.InitializeScoreEventContext(stage.areaId, stage.subId);
        GameLogicComponent.Screens.OnBattleCreated(session.FieldObject!, Field);
        if (session.IsUseLeagueAllocatedResources)
            Field.CalculateLootableResourcesByFixedAmounts(session.LeagueAllocatedResources!);
        else
            Field.CalculateLootableResources(session.IsSinglePlayer, attacker);
        battlePlayer.MagicEffectObservers += static spell => EffectCreaterManager.Instance?.MagicEffectCreater.CreateMagicCircle(spell);
        session.StartTransitionPart(session.FieldComponent!.CreateAllObjectsCoRoutine());
        session.StartTransitionPart(PreLoadBattleResources(attacker, battlePlayer.Team));
    }

    /// <summary>Returns the type of the bonus campaigns that apply to this battle; null for none.</summary>
    private BonusCampaignType? GetBonusType() => session.BattleMode switch
    {
        BattleMode.Single => session.SingleStageInfo?.Stage.stageCategory switch
        {
            CampaignData.StageCategory.SingleStage => BonusCampaignType.MainStoryExp,
            CampaignData.StageCategory.SideStory => BonusCampaignType.SubStoryExp,
            CampaignData.StageCategory.LimitedStory => BonusCampaignType.LimitedStoryExp,
            CampaignData.StageCategory.ScoreEvent => BonusCampaignType.ScoreEventExp,
            _ => null,
        },
        BattleMode.Multi => BonusCampaignType.FreeBattleExp,
        BattleMode.League => BonusCampaignType.LeagueBattleExp,
        BattleMode.Tournament => BonusCampaignType.TournamentBattleExp,
        _ => null,
    };

    /// <summary>Returns the name of this kind of battle in the statistics; null for one that isn't counted.</summary>
    private string? GetStatisticsEventName() => session.BattleMode switch
    {
        BattleMode.Multi => "battle",
        BattleMode.League => "rank_battle",
        BattleMode.Single => AllStoryData.GetCategory(session.TargetUser) switch
        {
            CampaignData.StageCategory.SingleStage => "story_battle",
            CampaignData.StageCategory.SideStory => "sub_story_battle",
            _ => null,
        },
        _ => null,
    };

    private IEnumerator PreLoadBattleResources(Player attacker, Team team)
    {
        IsPreLoading = true;
        try
        {
            yield return PreLoadUtils.PreLoadBattle(session.FieldComponent!, attacker, team);
        }
        finally
        {
            IsPreLoading = false;
        }
    }

    private void EnterStageAndShowExplanation(CampaignData.Stage stage, Action openScreen) => EnterPrebattleMode(() => GameLogicComponent.Screens.ShowExplanation(stage, openScreen));

    private void EnterPrebattleMode(Action onEntered) => session.TransitionToMode(GameMode.PREBATTLE, false, null, null, () =>
    {
        GameLogicComponent.Screens.CloseAllButBattle();
        onEntered();
    }, null);

    private void OpenScreen(bool isRevenge)
    {
        // Never reuse the screen of the last battle, because it refers to that battle's field.
        DestroyScreen();
        // Against another player, time continues while the machine is suspended. The callback enables the simulation of the missed frames.
        closeScreen = GameLogicComponent.Screens.OpenBattle(isRevenge, session.IsSinglePlayer ? null : session.SetupBattleSuspendSaveData);
    }

    /// <summary>Loads the defender of a stage. If that fails, shows an error message and returns false.</summary>
    private bool TryLoadStage(int stageId)
    {
        try
        {
            stageDefender = session.LoadStagePlayer(stageId);
        }
        catch (VokCommonException error)
        {
            GameLogicComponent.TryShowMessageBox("エラー", error.Message);
            return false;
        }
        stageDefender.MapElementMasterType = AllStoryData.GetMapElementMasterTypeByStageId(stageId);
        session.BattleMedalRewards = GetMedalRewards(stageId);
        return true;
    }

    private void PrepareStage(Player defender, Dictionary<ResourceType, int>? resources)
    {
        session.BattleStartTime = TimeService.CommandTime = TimeService.UtcNow;
        // In a score event, the seed depends on the player's current run through the course.
        session.RngSeed = session.TryGetScoreEventStage() is { } stage
            ? ScoreEventPlayerCache.Instance.Current!.CurrentCourseResult!.GetRngSeedForStage(stage.subId)
            : GameEnvironment.GetVokSettings().NextBattleSeed;
        session.ResetAndInitialize(defender);
        if (resources != null)
            defender.Resources.SynchronizeTo(resources);
        Field.AllocateResourcesForSingleStage(defender.Resources);
    }

    private void PrepareOpponent(Player defender)
    {
        // Freeze the time of the game rules. Otherwise, the defender's buildings could produce more loot than in a replay.
        session.NeedFixedTime = true;
        session.ResetAndInitialize(defender);
        // An offline opponent comes from a file: distribute the resources in it over his buildings.
        if (!session.UseNetwork())
            Field.AllocateResourcesForSingleStage(defender.Resources);
    }

    private void PrepareReplay(Replay replay)
    {
        var (attacker, defender) = (replay.AttackingPlayer!, replay.AttackedPlayer!);
        // The attacker's base isn't shown, but this call unlocks the spells that he can cast.
        attacker.Field.InitializeCommonContext(attacker, false, attacker.MapElementMasterType);
        if (session.IsSinglePlayer)
            defender.MapElementMasterType = AllStoryData.GetMapElementMasterTypeByStageId(session.ReturnSingleStageId);
        session.ResetAndInitialize(defender);
    }

    private BattleMedalRewardSet[][]? GetMedalRewards(int stageId)
    {
        var medals = StoryMedalReward.GetList(stageId);
        var isReceived = session.UseNetwork()
            ? session.RemainingCampaignResources?.GetValueOrDefault(stageId)?.IsGotMedalRewards ?? []
            : StageSettlement.GetReceivedRewards(Player.Instance!, stageId).IsGotMedalRewards!;
        return medals.Length == 0
            ? null
            : [.. medals.Select((medal, i) => new[] { new BattleMedalRewardSet(medal.GetRewardElementForDisplay(), isReceived.ElementAtOrDefault(i)) })];
    }
}

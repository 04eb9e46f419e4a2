/*
 * Leads from the choice of an opponent to a running battle. Begin loads the stage if there is one,
 * switches to the preparation mode and opens the battle screen. Prepare or PrepareTutorial then
 * builds the field and the driver, and Start sets the clock going, so they have to be called in
 * this order. Most state lives in the session; only the open screen and the loaded stage defender
 * are kept here between the calls.
 */
using System.Collections;

namespace Tovari;

/// <summary>From the chosen opponent to the first frame of the battle.</summary>
internal sealed class BattleSetup(GameLogicComponent session, BattleLog log)
{
    /// <summary>
    /// Null while no screen is open. OpenScreen destroys the old one first, so there is at most
    /// one.
    /// </summary>
    private BattleScreenUIAction? screen;
    /// <summary>
    /// Set by TryLoadStage and read by Prepare: a story battle that isn't a replay needs a
    /// successful Begin first.
    /// </summary>
    private Player? stageDefender;

    /// <summary>The loading cover stays until then, so that the battle never halts for a picture.</summary>
    public bool IsPreLoading { get; private set; }

    /// <summary>
    /// Read from the session each time, because ResetAndInitialize and DestroyField change what is
    /// there. Use it only while a field exists.
    /// </summary>
    private Field Field => session.Field!;

    /// <summary>The caller has filled in the target.</summary>
    public void Begin(BattleMode battleMode, bool isRevenge)
    {
        // Loads before anything else changes, so that a failure leaves the battle mode and the
        // current screen as they are.
        if (battleMode == BattleMode.Single && !TryLoadStage(session.TargetUser))
            return;
        session.BattleMode = battleMode;
        if (session.IsSinglePlayer)
            TellStory(AllStoryData.GetStageById(session.TargetUser), () => OpenScreen(isRevenge));
        else
            EnterField(() => OpenScreen(isRevenge));
    }

    /// <summary>Puts the defender's base on the field and the battle's driver behind it.</summary>
    public void Prepare(Player attacker)
    {
        session.DestroyField(false);
        // For a replay or another player's base, the start time already in the session counts.
        // PrepareStage replaces both times with the current one.
        TimeService.CommandTime = session.BattleStartTime;
        var replay = session.IsReplayMode ? session.Replay : null;
        if (replay != null)
            PrepareReplay(replay);
        else if (session.IsSinglePlayer)
            PrepareStage(stageDefender!);
        else
            session.ResetAndInitialize(session.TargetPlayer!);
        // Copies both sides while they are untouched, for the log that is saved at the end. A
        // replay is not logged again.
        if (replay == null)
            log.Begin(attacker, session.CampaignPlayer!);
        CreateDriver(attacker, replay?.EventRecorder, session.BattleSearchedTime);
    }

    /// <summary>A battle of the tutorial waits for the player as long as he needs.</summary>
    public void PrepareTutorial(Player attacker, Player defender)
    {
        session.DestroyField(false);
        session.ResetAndInitialize(defender);
        // An empty recorder whose final time is the infinite duration, so the usual match length
        // doesn't end this battle.
        var recorder = new EventRecorder();
        recorder.SetFinalGameTime(BattleStatus.MATCH_DURATION_INFINITY);
        CreateDriver(attacker, recorder, TimeService.UtcNow);
    }

    /// <summary>The headquarters stand: the clock starts.</summary>
    public void Start()
    {
        var driver = Field.BattlePlayer!;
        // Subscribed before StartBattle, so that no end is missed. A replay doesn't report its end
        // to the session.
        if (!session.IsReplayMode)
            driver.BattleStatus.BattleEndObservers += _ => session.OnBattleEnd();
        // The battle log stores this value as its stage ID, with -1 for battles outside the
        // stories.
        driver.SingleStageId = session.IsSinglePlayer ? session.TargetUser : -1;
        driver.BattleStatus.StartBattle();
        if (!Player.Instance!.TutorialData.IsNotOver && GetStartEvent() is { } name)
            AttributionUtils.TrackSimpleEvent(name);
    }

    /// <summary>
    /// Can be called at any time, also twice or without an open screen.
    /// </summary>
    public void DestroyScreen()
    {
        screen?.Destroy();
        screen = null;
    }

    /// <param name="inputs">None for a battle that the player fights.</param>
    private void CreateDriver(Player attacker, EventRecorder? inputs, DateTime searchedTime)
    {
        // The generator and the driver get the same seed, which the battle log saves beside the
        // inputs. Replaying those inputs with another seed could lead to another course of battle.
        RandomUtils.SetSeed(session.RngSeed);
        // An unset mode counts as a battle against another player. The driver below needs a value.
        session.BattleMode ??= BattleMode.Multi;
        var scheduler = new Scheduler();
        // Recorded inputs must know the field and the scheduler on which they will be played.
        inputs?.SetBattleContext(Field, scheduler);
        var driver = new BattlePlayer(
            scheduler, inputs, Field, attacker, attacker.SelectedTeam, session.RngSeed, session.BattleMode.Value, null, searchedTime);
        // Ties the field to its driver before the unit builders and the loot calculation work with
        // that field.
        Field.InitializeBattleContext(driver);
        session.FieldObject!.GetComponents<TouchUnitBuilder>().ForEach(builder => builder.OnFieldCreated(Field));
        // League battles may bring fixed amounts of loot. Otherwise it is calculated from the
        // field and the attacker.
        if (session.IsUseLeagueAllocatedResources)
            Field.CalculateLootableResourcesByFixedAmounts(session.LeagueAllocatedResources!);
        else
            Field.CalculateLootableResources(session.IsSinglePlayer, attacker);
        driver.MagicEffectObservers += static spell => EffectCreaterManager.Instance?.MagicEffectCreater.CreateMagicCircle(spell);
        session.StartCoroutine(session.FieldComponent!.CreateAllObjectsCoRoutine());
        session.StartCoroutine(PreLoadBattleResources(attacker, driver.Team));
    }

    /// <summary>What those who measure the game call this kind of battle.</summary>
    private string? GetStartEvent() => session.BattleMode switch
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

    /// <summary>
    /// Resetting the flag in finally lowers it even if the coroutine is disposed halfway; otherwise
    /// the loading cover would wait for good.
    /// </summary>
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

    /// <summary>The scene comes before the field, the hints point at it.</summary>
    private void TellStory(CampaignData.Stage stage, Action startBattle)
        => StoryManager.TryPerformStoryUtageUIAction(new StoryUtageSettings(stage, false), scene =>
        {
            // Reports the scene as read once it has been shown, then enters the field. The hints
            // are reported in the same way, and only then does the battle screen open.
            session.SendCampaignStoryReadCommand(false, scene);
            EnterField(() => BattleHintSequencer.StartHint(stage, hints =>
            {
                session.SendCampaignHintReadCommand(hints);
                startBattle();
            }));
        });

    private void EnterField(Action onEntered) => session.TransitionToMode(GameMode.PREBATTLE, false, null, null, () =>
    {
        // Clears away the views of the previous mode before onEntered runs, so that hints and
        // battle screen open on an empty stage.
        GUIView.CloseByPredicate(static view => view is not BattleScreenUIView, destroyImmediate: false);
        onEntered();
    }, null);

    private void OpenScreen(bool isRevenge)
    {
        // Never the last battle's: team and field are others.
        DestroyScreen();
        screen = new BattleScreenUIAction(isRevenge);
        // Attached before Perform, so that the first activation is caught. Story battles need no
        // suspend data, as no opponent's server clock runs on.
        if (!session.IsSinglePlayer)
            screen.View.OnActivatedEvent += session.SetupBattleSuspendSaveData;
        screen.Perform();
    }

    /// <summary>Without its base there is no battle, and the player stays where he is.</summary>
    private bool TryLoadStage(int stageId)
    {
        // Only this kind of error becomes a message and a refusal; others pass through to the
        // caller.
        try
        {
            stageDefender = session.LoadStagePlayer(stageId);
        }
        catch (VokCommonException error)
        {
            GameLogicComponent.TryShowMessageBox("エラー", error.Message);
            return false;
        }
        // The map type has to be set before Prepare builds the field from this defender.
        stageDefender.MapElementMasterType = AllStoryData.GetMapElementMasterTypeByStageId(stageId);
        session.BattleMedalRewards = GetMedalRewards(stageId);
        return true;
    }

    private void PrepareStage(Player defender)
    {
        // A stage has no server to set time and seed, so both are made here, before the field and
        // the driver use them.
        session.BattleStartTime = TimeService.CommandTime = TimeService.UtcNow;
        session.RngSeed = Environment.TickCount;
        session.ResetAndInitialize(defender);
        // Has to follow ResetAndInitialize, which puts the defender's field in place.
        Field.AllocateResourcesForSingleStage(defender.Resources);
    }

    private void PrepareReplay(Replay replay)
    {
        // Both sides come from the recording. Start time and seed stay as the session holds them.
        var (attacker, defender) = (replay.AttackingPlayer!, replay.AttackedPlayer!);
        // His base isn't shown, but his headquarters follow from it.
        attacker.Field.InitializeCommonContext(attacker, false, attacker.MapElementMasterType);
        if (session.IsSinglePlayer)
            defender.MapElementMasterType = AllStoryData.GetMapElementMasterTypeByStageId(session.ReturnSingleStageId);
        session.ResetAndInitialize(defender);
    }

    /// <summary>
    /// One entry per medal, each in an array of its own, flagged if already earned. With 1 star and
    /// three medals the flags are true, false, false. Null stands for a stage without medals.
    /// </summary>
    private static BattleMedalRewardSet[][]? GetMedalRewards(int stageId)
    {
        var medals = StoryMedalReward.GetList(stageId);
        var stars = Player.Instance!.StageResults.GetResult(stageId).stars;
        return medals.Length == 0
            ? null
            : [.. medals.Select((medal, i) => new[] { new BattleMedalRewardSet(medal.GetRewardElementForDisplay(), i < stars) })];
    }
}

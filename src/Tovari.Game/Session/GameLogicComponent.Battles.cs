using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>The selection, preparation, course and end of battles and replays.</summary>
public partial class GameLogicComponent
{
    /// <summary>The server isn't queried if the stored end of the shield is at least this far away.</summary>
    private static readonly TimeSpan ShieldCheckMargin = TimeSpan.FromMinutes(2);

    private readonly BattleSetup battleSetup;
    private readonly BattleReporter battleReporter;
    private readonly BattleEnding battleEnding;
    private readonly BattleSuspendSavaData suspendedBattle;
    private BattleContext battle = new();

    /// <summary>Whether the battle's first step was skipped. This is necessary because existing recordings began one step late.</summary>
    private bool hasSkippedFirstBattleStep;

    /// <summary>Null outside battles and replays.</summary>
    public BattleMode? BattleMode
    {
        get => battle.Mode;
        set => battle.Mode = value;
    }

    /// <summary>Id of the stage or tutorial map that is attacked. Not used for battles against other players.</summary>
    public int TargetUser
    {
        get => battle.TargetUser;
        set => battle.TargetUser = value;
    }

    /// <summary>The player whose base is visited, scouted or attacked. Not used for stages.</summary>
    public Player? TargetPlayer
    {
        get => battle.TargetPlayer;
        set => battle.TargetPlayer = value;
    }

    public int RngSeed
    {
        get => battle.RngSeed;
        set => battle.RngSeed = value;
    }

    /// <summary>
    /// Start time of the battle, or the time for which a scouted base is shown. It is also the current time for the game rules while
    /// <see cref="NeedFixedTime"/> is set.
    /// </summary>
    public DateTime BattleStartTime
    {
        get => battle.StartTime;
        set => battle.StartTime = value;
    }

    /// <summary>Time at which the opponent was found.</summary>
    public DateTime BattleSearchedTime
    {
        get => battle.SearchedTime;
        set => battle.SearchedTime = value;
    }

    public bool NeedFixedTime
    {
        get => battle.NeedFixedTime;
        set => battle.NeedFixedTime = value;
    }

    /// <summary>Whether the player lost his last battle.</summary>
    public bool IsLastBattleDefeated { get; set; }

    public bool IsTestBattle
    {
        get => battle.IsTest;
        set => battle.IsTest = value;
    }

    /// <summary>The rewards for each medal of this battle; null if there are none.</summary>
    public BattleMedalRewardSet[][]? BattleMedalRewards
    {
        get => battle.MedalRewards;
        set => battle.MedalRewards = value;
    }

    /// <summary>
    /// The loot that the server has fixed for a battle in a league or tournament. Battles ignore it: the player wins the defender's resources.
    /// </summary>
    public Dictionary<ResourceType, int>? LeagueAllocatedResources
    {
        get => battle.LeagueAllocatedResources;
        set => battle.LeagueAllocatedResources = value;
    }

    public EvolutionMaterialKind SelectedEvolutionMaterialKind { get; set; }

    public CampaignData.PlaySingleStageInfo? SingleStageInfo { get; set; }

    /// <summary>Id of the stage to select when the map opens again: the last one played or replayed, or the next one after a first victory.</summary>
    public int ReturnSingleStageId { get; set; }

    public List<BattleTargetInfo>? BattleTargetInfos { get; set; }

    public IRaidBossResult? LatestRaidBossResults { get; set; }

    public DateTime? ShieldEndDate { get; set; }

    /// <summary>Speed factor of battles and replays. They are paused at 0.</summary>
    public FixedPoint LogicSpeed { get; set; } = FixedPoint.ONE;

    /// <summary>Whether the current battle or replay is against a stage of a story or an event, or a map of the tutorial.</summary>
    public bool IsSinglePlayer => BattleMode == Tovari.BattleMode.Single;

    /// <summary>Id of the attacked stage or tutorial map; null if there is none.</summary>
    public int? StoryStageId => IsSinglePlayer ? TargetUser : null;

    public bool IsLeagueBattle
        => currentMode is GameMode.PREBATTLE or GameMode.BATTLE or GameMode.REPLAY && BattleMode == Tovari.BattleMode.League;

    public bool IsUseLeagueAllocatedResources
        => !IsReplayMode && BattleMode is Tovari.BattleMode.Tournament or Tovari.BattleMode.League;

    /// <summary>
    /// Whether the server must be notified if the player leaves the battle before the assault. False for league battles, which can't be cancelled.
    /// </summary>
    internal bool MustReportCancellation => UseNetwork() && BattleMode is (Tovari.BattleMode.Multi or Tovari.BattleMode.Tournament);

    internal bool IsPreLoading => battleSetup.IsPreLoading;

    public bool IsShielded => ShieldEndDate >= TimeService.UtcNow;

    /// <summary>Runs the action when the server has sent the opponent's data. If the server refuses the battle, shows the reason instead.</summary>
    internal void WhenOpponentIsFound(IFunctionFuture<BattleTargetDetails>? answer, Action<BattleTargetDetails> action)
    {
        if (!UseNetwork())
            return;
        suspendedBattle.OnOpponentRequested();
        AddFutureBlockingObservers(answer, () =>
        {
            UnlessFailed(answer, details =>
            {
                if (details.HasErrorMessage())
                    TryShowMessageBox("情報", UIUtils.ConversionBattleTargetErrorType(details.ErrorType));
                else
                    action(details);
            })();
            suspendedBattle.OnServerAnswered();
        });
    }

    /// <summary>Begins a battle against the selected target.</summary>
    public void SetupBattle(BattleMode battleMode, bool isRevenge)
    {
        if (battleMode != Tovari.BattleMode.Single)
            suspendedBattle.OnOpponentFound();
        battleSetup.Begin(battleMode, isRevenge);
    }

    /// <inheritdoc cref="BattleSetup.RetryStage"/>
    internal bool RetryStage() => battleSetup.RetryStage();

    /// <summary>Discards the state of the last battle.</summary>
    internal void ResetBattle() => battle = new BattleContext();

    /// <summary>Sets the opponent, the random seed and the start time of the battle.</summary>
    public void SetBattleData(Player targetPlayer, int rngSeed, DateTime startTime)
        => (TargetPlayer, RngSeed, BattleStartTime) = (targetPlayer, rngSeed, startTime);

    /// <summary>Sets the opponent and the other details of the next battle.</summary>
    public void SetBattleData(BattleTargetDetails details)
    {
        SetBattleData(details.Player!, details.RngSeed, details.StartTime);
        // Offline, the details contain no reinforcements, and the player would lose those that he has.
        if (UseNetwork())
            Player.Instance!.ChangeReinforcementsState(details.Reinforcements, details.ReinforcementUnitCounts, false, details.StartTime);
        BattleMedalRewards = details.MedalRewards?.Select(static reward => reward.GetBattleMedalRewardSets()).ToArray();
        LeagueAllocatedResources = details.LeagueAllocatedResources;
        BattleSearchedTime = details.SearchedTime;
    }

    /// <summary>Returns the stage that is fought or replayed, if it belongs to a score event; otherwise null.</summary>
    internal CampaignData.Stage? TryGetScoreEventStage()
        => IsSinglePlayer && !Player.Instance!.TutorialData.IsNotOver && AllStoryData.GetStageById(ReturnSingleStageId) is { stageCategory: CampaignData.StageCategory.ScoreEvent } stage
            ? stage
            : null;

    /// <summary>
    /// Runs the first action if the player has a shield, otherwise the second. Queries the server if the shield's end is near or unknown.
    /// </summary>
    public void TryCheckBattleShield(Action actionShield, Action actionNoShield)
    {
        if (!UseNetwork() || ShieldEndDate is { } end && (end - TimeService.UtcNow).Duration() >= ShieldCheckMargin)
        {
            (ShieldEndDate > TimeService.UtcNow ? actionShield : actionNoShield)();
            return;
        }
        QueryShield(status => (status.IsShielded ? actionShield : actionNoShield)());
    }

    /// <summary>Queries the server for the shield that protects the player from attacks. Without a server, the action never runs.</summary>
    /// <param name="isBlocking">Whether the player has to wait for the answer.</param>
    internal void QueryShield(Action<ShieldStatus> action, bool isBlocking = true)
    {
        var answer = ExecuteBattleService(new CheckShieldCommand());
        if (isBlocking)
            WhenAnswered(answer, OnAnswered);
        else
            WhenAnsweredWithoutBlocking(answer, OnAnswered);

        void OnAnswered(ShieldStatus status)
        {
            ShieldEndDate = status.ShieldEndDate;
            action(status);
        }
    }

    /// <summary>Records an input of the attacker. The battle executes it from the recording, as a replay does.</summary>
    public void SendAddReplayStep(ControlEvent controlEvent)
    {
        LogService.LogOnClient("バトル操作 " + controlEvent);
        var battlePlayer = Field!.BattlePlayer!;
        if (battlePlayer.BattleStatus.IsBattleOver)
            return;
        var player = Player.Instance!;
        (controlEvent as IRegisterEvent)?.OnRegister(player, battlePlayer.EventRecorder);
        battlePlayer.EventRecorder.Add(controlEvent);
        if (!player.TutorialData.IsNotOver && !IsSinglePlayer)
            battlePlayer.PushBattleEventQueue(controlEvent);
    }

    /// <summary>Closes the battle's screen.</summary>
    public void DestroyBattleScreenUIActionCache()
    {
        ClearBattleSuspendSaveData();
        battleSetup.DestroyScreen();
    }

    /// <summary>Cancels a battle before its assault, because the player returns home or a maintenance was announced.</summary>
    internal void ReleaseOpponent()
    {
        // Suspensions of the machine no longer count as battle time. This also applies to league battles, for which the method ends below.
        ClearBattleSuspendSaveData();
        if (!MustReportCancellation)
            return;
        WhenAnsweredWithoutBlocking(ExecuteBattleService(new BattleCancelCommand()), static _ => { });
        BattleMode = null;
    }

    /// <summary>Called when the screen of a battle against another player opens. Enables the simulation of frames missed in suspensions.</summary>
    internal void SetupBattleSuspendSaveData() => suspendedBattle.OnScreenOpened();

    /// <summary>Stops counting suspensions of the machine as battle time.</summary>
    internal void ClearBattleSuspendSaveData() => suspendedBattle.Clear();

    /// <summary>Ends an offline battle when the program closes or after a long suspension. The player keeps what he has won until then.</summary>
    private void GiveUpBattle()
    {
        // A server has received the inputs and ends the battle itself.
        if (!UseNetwork() && !IsInTutorial && IsFighting)
        {
            var (opponent, status) = (GetOpponentName(), Field!.BattlePlayer!.BattleStatus);
            status.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
            UnfinishedBattle.StoreResultMessage(opponent, status);
        }
        battleLog.FinishSaving();
    }

    /// <summary>Called when the assault or a replay begins.</summary>
    internal void StartBattle()
    {
        battleSetup.Start();
        if (IsReplayMode || IsInTutorial)
            return;
        if (IsSinglePlayer)
            PendingStoryScene.StoreStage(Player.Instance!, TargetUser);
        if (UseNetwork())
        {
            UnfinishedBattle.StoreOnlineBattleMessage(GetOpponentName(), BattleMode!.Value, IsSinglePlayer ? AllStoryData.GetCategory(TargetUser) : null);
            return;
        }
        // A server charges the cost at the end of the battle in any case. Offline, it is charged now, because the player could otherwise avoid it by
        // killing the program.
        battleEnding.SubtractCost();
        ForceSaveAll();
        UnfinishedBattle.StoreRetreatMessage(GetOpponentName());
    }

    /// <summary>Whether the player is in the tutorial. Its battle costs nothing, isn't saved and begins again after the program was closed.</summary>
    private static bool IsInTutorial => Player.Instance!.TutorialData.IsNotOver;

    private bool IsFighting
        => currentMode == GameMode.BATTLE && Field?.BattlePlayer?.BattleStatus is { IsStartedBattle: true, IsBattleOver: false };

    /// <summary>
    /// Whether the screen shows a battle, a replay, or a result whose rewards were given. The player can stay there even if an unrelated request
    /// fails.
    /// </summary>
    private bool CanStayInBattle => currentMode switch
    {
        GameMode.PREBATTLE or GameMode.REPLAY => !Loader.IsLoading && Field?.BattlePlayer != null,
        GameMode.BATTLE => IsFighting || battleEnding.AreRewardsGiven,
        _ => false,
    };

    private string GetOpponentName() => IsSinglePlayer ? AllStoryData.GetStageById(TargetUser).name : Field?.User?.Name ?? "";

    internal void InitializeBattle(Player attackPlayer) => battleSetup.Prepare(attackPlayer, null);

    /// <inheritdoc cref="BattleSetup.QueryServerAndPrepare"/>
    internal void QueryServerAndInitializeBattle(Player attackPlayer) => battleSetup.QueryServerAndPrepare(attackPlayer);

    internal void InitializeTutorialBattle(Player attackPlayer, Player targetPlayer) => battleSetup.PrepareTutorial(attackPlayer, targetPlayer);

    /// <summary>Charges the cost of an online battle. Runs before the player's resources are recorded for the result screen.</summary>
    internal void ChargeOnlineBattleCost()
    {
        if (UseNetwork())
            battleEnding.SubtractCost();
    }

    internal void OnBattleEnd() => battleEnding.SettleBattle();

    /// <summary>Requests the reinforcements that other players have sent during a stage. Notifications about them were ignored until now.</summary>
    internal void RequestIgnoredReinforcements()
    {
        if (IsSinglePlayer && Player.Instance!.IsShouldIgnoreReinforcement)
            ExecuteReinforcementService(new SyncReinforcementCommand());
    }

    /// <summary>Runs the action after the rewards were given: immediately without a server, and never if the server rejects the result.</summary>
    internal void WaitForBattleRewards(Action action) => StartCoroutine(SessionRoutines.WaitUntil(() => battleEnding.AreRewardsGiven, action));

    /// <summary>Called when the game mode changes. Also ensures that the next battle skips its first step.</summary>
    internal void ResetBattleSpeed() => (LogicSpeed, hasSkippedFirstBattleStep) = (FixedPoint.ONE, false);
}

using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>The battle that is chosen, prepared, fought or replayed.</summary>
public partial class GameLogicComponent
{
    private static readonly TimeSpan UnsureShieldTime = TimeSpan.FromMinutes(2);

    private readonly BattleSetup battleSetup;
    private readonly BattleReports battleReports;
    private readonly BattleEnding battleEnding;
    private readonly BattleSuspendSavaData suspendedBattle;
    private BattleContext battle = new();
    private bool hasModeSettled;

    /// <summary>None outside of battles.</summary>
    public BattleMode? BattleMode
    {
        get => battle.Mode;
        set => battle.Mode = value;
    }

    /// <summary>Whom the battle is for: the stage in the story.</summary>
    public int TargetUser
    {
        get => battle.TargetUser;
        set => battle.TargetUser = value;
    }

    /// <summary>Whose base is visited, scouted or attacked.</summary>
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

    /// <summary>Also the frozen time of the rules while <see cref="NeedFixedTime"/> is set.</summary>
    public DateTime BattleStartTime
    {
        get => battle.StartTime;
        set => battle.StartTime = value;
    }

    /// <summary>When the opponent was found.</summary>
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

    public bool IsLastBattleDefeated { get; set; }

    public bool IsTestBattle
    {
        get => battle.IsTest;
        set => battle.IsTest = value;
    }

    /// <summary>One list for each medal of the stage; none without medals.</summary>
    public BattleMedalRewardSet[][]? BattleMedalRewards
    {
        get => battle.MedalRewards;
        set => battle.MedalRewards = value;
    }

    /// <summary>What leagues and tournaments put up in place of the defender's own.</summary>
    public Dictionary<ResourceType, int>? LeagueAllocatedResources
    {
        get => battle.LeagueAllocatedResources;
        set => battle.LeagueAllocatedResources = value;
    }

    public EvolutionMaterialKind SelectedEvolutionMaterialKind { get; set; }

    public CampaignData.PlaySingleStageInfo? SingleStageInfo { get; set; }

    /// <summary>The stage that the selection shows again after the battle.</summary>
    public int ReturnSingleStageId { get; set; }

    public List<BattleTargetInfo>? BattleTargetInfos { get; set; }

    public IRaidBossResult? LatestRaidBossResults { get; set; }

    public DateTime? ShieldEndDate { get; set; }

    /// <summary>The pace of battles and replays.</summary>
    public FixedPoint LogicSpeed { get; set; } = FixedPoint.ONE;

    /// <summary>A battle in the story.</summary>
    public bool IsSinglePlayer => BattleMode == Tovari.BattleMode.Single;

    public int? StoryStage => IsSinglePlayer ? TargetUser : null;

    public bool IsLeagueBattle
        => currentMode is GameMode.PREBATTLE or GameMode.BATTLE or GameMode.REPLAY && BattleMode == Tovari.BattleMode.League;

    public bool IsUseLeagueAllocatedResources
        => !IsReplayMode && BattleMode is Tovari.BattleMode.Tournament or Tovari.BattleMode.League;

    /// <summary>Whether the server keeps the opponent until the assault, or until it hears that there is none. In a league he is attacked already.</summary>
    internal bool IsOpponentKept => UseNetwork() && BattleMode is (Tovari.BattleMode.Multi or Tovari.BattleMode.Tournament);

    internal bool IsPreLoading => battleSetup.IsPreLoading;

    public bool IsShielded => ShieldEndDate >= TimeService.UtcNow;

    /// <summary>Runs the action, which sets the battle up, when the server has an opponent. Who sleeps until then misses the battle, too.</summary>
    internal void WhenOpponentIsFound<T>(IFunctionFuture<T>? answer, Action<T> action)
    {
        if (!UseNetwork())
            return;
        suspendedBattle.Ask();
        AddFutureBlockingObservers(answer, () =>
        {
            UnlessFailed(answer, action)();
            suspendedBattle.EndQuestion();
        });
    }

    /// <summary>Opens a battle against the chosen target.</summary>
    public void SetupBattle(BattleMode battleMode, bool isRevenge)
    {
        if (battleMode != Tovari.BattleMode.Single)
            suspendedBattle.Begin();
        battleSetup.Begin(battleMode, isRevenge);
    }

    /// <inheritdoc cref="BattleSetup.BeginAgain"/>
    internal bool SetupStageAgain() => battleSetup.BeginAgain();

    /// <summary>The player is home: nothing of his last battle may reach into the next.</summary>
    internal void ForgetBattle() => battle = new BattleContext();

    /// <summary>Takes over an opponent that the server chose.</summary>
    public void SetBattleData(Player targetPlayer, int rngSeed, DateTime startTime)
        => (TargetPlayer, RngSeed, BattleStartTime) = (targetPlayer, rngSeed, startTime);

    /// <summary>The same with all that the server told about him.</summary>
    public void SetBattleData(BattleTargetDetails details)
    {
        SetBattleData(details.Player!, details.RngSeed, details.StartTime);
        // Who plays alone has his helpers for good.
        if (UseNetwork())
            Player.Instance!.ChangeReinforcementsState(details.Reinforcements, details.ReinforcementUnitCounts, false, details.StartTime);
        BattleMedalRewards = details.MedalRewards?.Select(static reward => reward.GetBattleMedalRewardSets()).ToArray();
        LeagueAllocatedResources = details.LeagueAllocatedResources;
        BattleSearchedTime = details.SearchedTime;
    }

    /// <summary>The stage of a score event that is fought or replayed.</summary>
    internal CampaignData.Stage? TryGetScoreEventStage()
        => IsSinglePlayer && !Player.Instance!.TutorialData.IsNotOver && AllStoryData.GetStageById(ReturnSingleStageId) is { stageCategory: CampaignData.StageCategory.ScoreEvent } stage
            ? stage
            : null;

    /// <summary>Runs the one or the other. Close to the shield's end only the server knows.</summary>
    public void TryCheckBattleShield(Action actionShield, Action actionNoShield)
    {
        if (!UseNetwork() || ShieldEndDate is { } end && (end - TimeService.UtcNow).Duration() >= UnsureShieldTime)
        {
            (ShieldEndDate > TimeService.UtcNow ? actionShield : actionNoShield)();
            return;
        }
        AskForShield(status => (status.IsShielded ? actionShield : actionNoShield)());
    }

    /// <summary>Only the server knows who has attacked the player. Without one the action never runs.</summary>
    internal void AskForShield(Action<ShieldStatus> action) => WhenAnswered(ExecuteBattleService(new CheckShieldCommand()), status =>
    {
        ShieldEndDate = status.ShieldEndDate;
        action(status);
    });

    /// <summary>Takes an input of the attacker in: the battle performs it from its record, as a replay will.</summary>
    public void SendAddReplayStep(ControlEvent controlEvent)
    {
        LogService.LogOnClient("バトル操作 " + controlEvent);
        var driver = Field!.BattlePlayer!;
        if (driver.BattleStatus.IsBattleOver)
            return;
        var player = Player.Instance!;
        (controlEvent as IRegisterEvent)?.OnRegister(player, driver.EventRecorder);
        driver.EventRecorder.Add(controlEvent);
        if (!player.TutorialData.IsNotOver && !IsSinglePlayer)
            driver.PushBattleEventQueue(controlEvent);
    }

    public void DestroyBattleScreenUIActionCache()
    {
        ClearBattleSuspendSaveData();
        battleSetup.DestroyScreen();
    }

    /// <summary>For whoever is led home from a battle before its assault.</summary>
    internal void LetOpponentGo()
    {
        // In a league, too, there is no battle any more that he could sleep through.
        ClearBattleSuspendSaveData();
        if (!IsOpponentKept)
            return;
        OnAnswered(ExecuteBattleService(new BattleCancelCommand()), static _ => { });
        BattleMode = null;
    }

    internal void SetupBattleSuspendSaveData() => suspendedBattle.Open();

    internal void ClearBattleSuspendSaveData() => suspendedBattle.Clear();

    /// <summary>Whoever closes the program in a battle gives it up: it costs what it does, and what was won until then counts.</summary>
    private void GiveUpBattle()
    {
        // A server has the inputs, and ends the battle by itself.
        if (!UseNetwork() && !IsInLesson && IsFighting)
        {
            var (opponent, status) = (GetOpponentName(), Field!.BattlePlayer!.BattleStatus);
            status.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
            UnfinishedBattle.GiveUp(opponent, status);
        }
        battleLog.FinishSaving();
    }

    internal void StartBattle()
    {
        battleSetup.Start();
        if (IsReplayMode || IsInLesson)
            return;
        if (IsSinglePlayer)
            UntoldStory.Begin(Player.Instance!, TargetUser);
        if (UseNetwork())
        {
            UnfinishedBattle.BeginOnline(GetOpponentName(), BattleMode!.Value, IsSinglePlayer ? AllStoryData.GetCategory(TargetUser) : null);
            return;
        }
        // A server charges at the end, however that comes. Here a killed program would have lost its battle for free.
        battleEnding.Charge();
        ForceSaveAll();
        UnfinishedBattle.Begin(GetOpponentName());
    }

    /// <summary>The tutorial's battle costs and leaves nothing; whoever closes the program in it begins it again.</summary>
    private static bool IsInLesson => Player.Instance!.TutorialData.IsNotOver;

    private bool IsFighting
        => currentMode == GameMode.BATTLE && Field?.BattlePlayer?.BattleStatus is { IsStartedBattle: true, IsBattleOver: false };

    /// <summary>From the opponent's town to the result, once that is on its way: nothing there needs what is asked beside it.</summary>
    private bool IsSafelyInBattle => currentMode switch
    {
        GameMode.PREBATTLE or GameMode.REPLAY => !Loader.IsLoading && Field?.BattlePlayer != null,
        GameMode.BATTLE => IsFighting || battleEnding.IsPaid,
        _ => false,
    };

    private string GetOpponentName() => IsSinglePlayer ? AllStoryData.GetStageById(TargetUser).name : Field?.User?.Name ?? "";

    internal void InitializeBattle(Player attackPlayer) => battleSetup.Prepare(attackPlayer, null);

    /// <summary>The same for a battle that the player is about to fight: the server is asked first what the stage holds.</summary>
    internal void AskAndInitializeBattle(Player attackPlayer) => battleSetup.AskAndPrepare(attackPlayer);

    internal void InitializeTutorialBattle(Player attackPlayer, Player targetPlayer) => battleSetup.PrepareTutorial(attackPlayer, targetPlayer);

    /// <summary>The result shows what the player has from here on: a server's battle must have cost him by then.</summary>
    internal void OnBattleEnding()
    {
        if (UseNetwork())
            battleEnding.Charge();
    }

    internal void OnBattleEnd() => battleEnding.Report();

    /// <summary>What friends send during a stage is left to the server, which tells of it when it is asked.</summary>
    internal void ReceiveReinforcementsAgain()
    {
        if (IsSinglePlayer && Player.Instance!.IsShouldIgnoreReinforcement)
            ExecuteReinforcementService(new SyncReinforcementCommand());
    }

    /// <summary>Runs the action once the battle has paid; at once without a server, and never if that refuses.</summary>
    internal void WaitForBattleRewards(Action action) => StartCoroutine(SessionWaits.Until(() => battleEnding.IsPaid, action));

    /// <summary>A new mode begins at the usual pace.</summary>
    internal void ResetBattlePace() => (LogicSpeed, hasModeSettled) = (FixedPoint.ONE, false);
}

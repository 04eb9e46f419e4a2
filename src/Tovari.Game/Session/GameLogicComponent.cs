using Tovari.Engine;

namespace Tovari;

/// <summary>The session. Updates the game in each frame, and forwards calls to the classes that each handle one part of the session.</summary>
public partial class GameLogicComponent : CoStopperMonoBehaviour, IFieldSession
{
    private static readonly Color OfflineLabelColor = new(0, 1, 1);

    private readonly AdjustableClock adjustableClock;

    /// <summary>The clock that was set before this session; null for the system clock.</summary>
    private readonly TimeService.IClock? deviceClock = TimeService.Clock;
    private readonly SessionStart start;
    private readonly ServerVersionCheck versionCheck;

    /// <summary>Whether the session waits for the content, in order to log the player in or to start his game.</summary>
    private bool waitingLoad = true;

    public GameLogicComponent()
    {
        adjustableClock = new AdjustableClock(() => deviceClock?.UtcNow ?? DateTime.UtcNow);
        fieldViews = new FieldViewManager(this);
        transitions = new ModeTransitions(this);
        strollingUnits = new StrollingUnits(this);
        start = new SessionStart(this);
        versionCheck = new ServerVersionCheck(this);
        serviceCalls = new ServiceCalls(this);
        suspendedBattle = new BattleSuspendSavaData(this);
        battleLog = new BattleLog(this);
        battleReporter = new BattleReporter(this);
        battleSetup = new BattleSetup(this, battleLog, battleReporter);
        battleEnding = new BattleEnding(this, battleLog, battleReporter);
    }

    /// <summary>Raised when <see cref="Cleanup"/> ends the session.</summary>
    public event Action ReStartGameObservers = static () => { };

    /// <summary>Null until the content is loaded or a server is contacted, and in code that runs without a <see cref="World"/>.</summary>
    public static GameLogicComponent? Instance
    {
        get => World.HasCurrent ? World.Current.State<WorldState>().Instance : null;
        protected set => World.Current.State<WorldState>().Instance = value;
    }

    /// <summary>Whether all objects that a session needs are in the scene.</summary>
    public static bool IsSceneBuilt
    {
        get => World.Current.State<WorldState>().IsSceneBuilt;
        set => World.Current.State<WorldState>().IsSceneBuilt = value;
    }

    internal static ISessionScreens Screens { get; set; } = null!;

    public VokSettings VokSettings => GameEnvironment.GetVokSettings();

    /// <summary>Whether the first field of the session is complete. No logic steps run before.</summary>
    public bool IsInitialized { get; internal set; }

    /// <summary>Whether the content is loaded and, with a server, the version check has succeeded.</summary>
    internal bool IsContentReady => GameEnvironment.IsCompletedDLCComponent && (!UseNetwork() || versionCheck.IsAccepted);

    /// <summary>
    /// Whether the tutorial or the remaining time of an attack is shown before the town. The loading screen then doesn't wait for the town.
    /// </summary>
    internal bool IsStartInterrupted { get; set; }

    /// <summary>Whether the next change of mode must rebuild the field from the player's record.</summary>
    internal bool MustResetField { get; set; }

    /// <summary>The field of the current mode.</summary>
    public Field? Field { get; set; }

    /// <summary>The owner of <see cref="Field"/>.</summary>
    public Player? CampaignPlayer { get; set; }

    /// <summary>The opponent whose base the player scouts in a tournament.</summary>
    public TournamentRoundUser? TournamentEnemy
    {
        get => battle.TournamentEnemy;
        set => battle.TournamentEnemy = value;
    }

    /// <summary>Returns whether the game uses a server. If not, it only uses files on this machine.</summary>
    public bool UseNetwork() => VokSettings.UseNetWork;

    public bool EnableSupportTools() => VokSettings.EnableSupportTools;

    /// <summary>Makes the player's field the current one.</summary>
    public void Initialize(Player player)
    {
        // No units stroll until the new field is built.
        strollingUnits.Stop();
        if (player.Field != null)
            (Field, CampaignPlayer) = (player.Field, player);
        else
        {
            LogService.LogWarning("Null field! Creating sample");
            Field = Field.CreateInitialField(-1);
        }
        var isBattle = currentMode is GameMode.PREBATTLE or GameMode.BATTLE or GameMode.REPLAY or GameMode.TUTORIAL_PREBATTLE;
        Field.InitializeCommonContext(player, isBattle, player.MapElementMasterType);
        if (player == Player.Instance && currentMode == GameMode.BUILD && Field.GetCompletedObstacles().Count > 0)
            ExecutePlayerCommand(new RemoveObstacleCommand(), localOnly: true);
    }

    public void ResetAndInitialize(Player player)
    {
        Initialize(player);
        ResetField(player);
        if (player == Player.Instance)
            SetServerdateTimeAddFutureBlockingObservers(time => CurrentServerTime = time);
    }

    /// <summary>Starts the game with the player's record: in the tutorial if the player hasn't finished it, otherwise in his town.</summary>
    public void StartNormalGame() => start.StartNormalGame();

    public void StartNormalGameWithResetField()
    {
        MustResetField = true;
        StartNormalGame();
    }

    /// <summary>Starts a map of the tutorial, as the player's base or as the target of a battle.</summary>
    public void ForceStartGame(int tutorialMapId, bool battle, Action? callback) => start.StartTutorialMap(tutorialMapId, battle, callback);

    /// <summary>Opens the town of the current player, even if he hasn't finished the tutorial.</summary>
    public void ForceStartGame(Action? callback) => start.StartWithCurrentPlayer(callback);

    public void SetPlayerInstance(Player? player)
    {
        if (Player.Instance is { } previous)
            previous.StorageData.OnNewData -= OnNewStorageData;
        Player.Instance = player;
        if (player == null)
            return;
        player.StorageData.OnNewData += OnNewStorageData;
        OnNewStorageData(player.StorageData.NewCount);
    }

    public void OnNewStorageData(int amount) => BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.NewStorageCount, amount);

    protected override void OnCreate()
    {
        // Only a server sends times to which the clock can be adjusted.
        if (UseNetwork())
        {
            TimeService.Clock = adjustableClock;
            new ServerNotificationHandler(this).RegisterMaintenanceHandler();
        }
        SessionState.Current.ServerTime = () => CurrentServerTime;
        TimeService.CommandTime = TimeService.UtcNow;
        SceneObject.GetOrAddComponent<MonoBehaviourManager>();
        SceneObject.GetOrAddComponent<RoutineLauncher>();
        // Reset before the loading begins, because a background thread sets this to true when it has loaded the masters.
        Masters.IsLoaded = false;
        if (FileUtils.GetDocumentsFolder().Length == 0)
        {
            ShowRestartDialog("エラー",
                "セーブデータの保存先が見つかりません。SDカードが挿入されていないか認識していない可能性があります。", native: true, isMaint: false);
            return;
        }
        if (UseNetwork())
            StartNetwork();
        else
            GameEnvironment.GetDLCComponent()!.StartDLC();
    }

    protected override void OnStart() => StartIntroduction();

    protected override void OnUpdate()
    {
        LogReachability();
        Time.AllowsLowFrameRate = IsBuildMode;
        if (GameEnvironment.SetFieldVisibility is { } isVisible)
        {
            if (FieldComponent.Exists())
                FieldComponent.SetVisible(isVisible);
            GameEnvironment.SetFieldVisibility = null;
        }
        GameEnvironment.UpdateAverageDeltaTime(Time.Delta);
        if (UseNetwork())
            UpdateNetwork();
        GameEnvironment.GetCameraSwipe()?.ContinueMovement();
        GameEnvironment.GetCameraPinch()?.ContinueZoom();
        if (waitingLoad)
            TryFinishLoading();
        else
            UpdateTouches();
        LocalNotificationUtilities.TryRegisterComebackAlert();
    }

    /// <summary>
    /// Updates the camera of the ground after all other updates, because these can switch on the main camera, for example when a window closes.
    /// Otherwise, the ground would be black for a frame.
    /// </summary>
    protected override void OnLateUpdate()
    {
        if (GameEnvironment.GetFloorCameraComponent() is { } floorCamera)
            floorCamera.VariableLateUpdate();
    }

    protected override void OnFixedUpdate()
    {
        if (!IsInitialized)
            return;
        LogicUpdate(Player.Instance!);
        // Catches up on the battle time that the player has missed while the machine was suspended.
        suspendedBattle.CollectionSuspend();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        CloseConnections();
        GameEnvironment.ResetServerType();
        IsSceneBuilt = false;
        Instance = null;
        SessionState.Current.ServerTime = null;
        if (TimeService.Clock == adjustableClock)
            TimeService.Clock = deviceClock;
    }

    /// <summary>
    /// Starts the music, and the introduction that the player reads while the game is loaded. Sessions for an account transfer or a refund don't have
    /// this introduction.
    /// </summary>
    internal void StartIntroduction()
    {
        SoundManager.SceneManagerComp?.ChangeScene(SoundScene.TITLE, false, false);
        if (TryInheritingAccountCallback == null)
            StartCoroutine(start.ShowIntroduction());
    }

    /// <summary>Runs one fixed step of the game rules. A faster battle has more steps per second, but not longer ones.</summary>
    internal void LogicUpdate(Player player)
    {
        HandleClockSetBack();
        TimeService.CommandTime = GetCommandTime();
        player.Resources.LogicUpdate();
        var battlePlayer = Field!.BattlePlayer;
        battlePlayer?.BattleStatus.LogicUpdate();
        strollingUnits.LogicUpdate();
        if (battlePlayer != null && CanContinueBattle(battlePlayer))
        {
            Time.Scale = LogicSpeed.ToFloat();
            SimulateBattleFrame(battlePlayer);
        }
        else
            Time.Scale = 1;
        floatingTextLabel?.LogicUpdate();
    }

    private bool CanContinueBattle(BattlePlayer battlePlayer)
        => IsBattleMode
            && !battlePlayer.BattleStatus.IsBattleOver
            && !BackgroundMode.IsEnabled
            && LogicSpeed > FixedPoint.ZERO
            && !(IsReplayMode && battlePlayer.Scheduler.IsOver)
            && FieldComponent.Exists() && !FieldComponent.IsLoadingMapElements
            && !Loader.IsLoading;

    private void SimulateBattleFrame(BattlePlayer battlePlayer)
    {
        // Skip the first step, because existing recordings began one step late.
        if (!hasSkippedFirstBattleStep)
        {
            hasSkippedFirstBattleStep = true;
            return;
        }
        battlePlayer.LogicUpdate();
        if (IsReplayMode && (battlePlayer.Scheduler.IsOver || battlePlayer.BattleStatus.IsBattleOver))
            ReturnToBuildMode(false, null);
    }

    /// <summary>When the content is ready, logs the player in or, without a server, starts his game.</summary>
    private void TryFinishLoading()
    {
        if (!IsContentReady)
            return;
        waitingLoad = false;
        BattleMode = null;
        // Only a default: the id is set before each battle for a stage or tutorial map.
        TargetUser = 1;
        AllStoryData.CreateAll();
        StartCoroutine(Screens.CacheStoryScenes());
        Instance = this;
        RuntimeEnvironment.Current.RuntimeMode = RuntimeMode.Client;
        if (UseNetwork())
        {
            new ServerLogin(this).BeginCertification();
            return;
        }
        new NotificationLabelUIAction("■オフラインモード中■", OfflineLabelColor).Perform();
        StartNormalGame();
    }

    private static void UpdateTouches()
    {
        TouchSystem.VariableUpdate();
        var swipe = GameEnvironment.GetCameraSwipe();
        if (GameEnvironment.GetCameraPinch() is { } pinch)
        {
            pinch.VariableUpdate();
            swipe?.VariableUpdate();
            TouchSystem.VariableLateUpdate();
        }
        swipe?.VariableLateUpdate();
    }

    /// <summary>State that outlives the component.</summary>
    private class WorldState
    {
        public ServerConnector ServerConnector { get; set; } = new();

        public GameLogicComponent? Instance { get; set; }

        public bool IsSceneBuilt { get; set; }

        /// <summary>Whether the server has rejected this machine's credentials.</summary>
        public bool IsCertificationRejected { get; set; }
    }
}

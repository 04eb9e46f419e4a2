using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Changes the game mode and prepares the field for it. The caller opens the new mode's screen.</summary>
internal sealed class ModeTransitions(GameLogicComponent session)
{
    /// <summary>Share of the distance to the default zoom that remains after each 1/50 s.</summary>
    private const float ZoomRate = 0.95f;

    private Coroutine? runningChange;

    /// <summary>
    /// Number of changes so far. Used to ignore late answers for an earlier change, for example after an error has returned the player home.
    /// </summary>
    private int changeCount;
    private bool isGoingHome;

    /// <summary>Runs a change of mode. An error in it ends the change, and the player sees a message.</summary>
    public void Begin(GameMode mode, IEnumerator change)
    {
        isGoingHome = mode == GameMode.BUILD;
        runningChange = session.StartCoroutine(SessionRoutines.RunGuarded(change, OnError));
    }

    /// <summary>Runs a coroutine that belongs to a change of mode. An error in it also ends the change.</summary>
    public void StartPart(IEnumerator routine) => session.StartCoroutine(SessionRoutines.RunGuarded(routine, OnError));

    /// <summary>Wraps an action for a server's answer, so that it does nothing if another change of mode has begun in the meantime.</summary>
    public Action<T> IgnoreAfterModeChange<T>(Action<T> action)
    {
        var changeNumber = changeCount;
        return answer =>
        {
            if (changeNumber == changeCount)
                action(answer);
        };
    }

    /// <param name="startCallback">Runs before the field changes.</param>
    /// <param name="endCallback">Runs when the new field is complete, before the loading ends.</param>
    /// <param name="internalCallback">Runs when the model of the new field exists, but its view may be incomplete.</param>
    /// <param name="freezeTime">Fixed time for the game rules while a base is scouted; otherwise null.</param>
    public IEnumerator Change(
        GameMode mode, bool disableLoader, Action? startCallback, Action? endCallback, Action? internalCallback, DateTime? freezeTime)
    {
        if (mode == GameMode.PREBATTLE && session.IsMaintenanceCountdown)
        {
            // The maintenance was announced after the player had selected the battle.
            session.ReleaseOpponent();
            GameLogicComponent.ShowMaintenanceMessage(ReturnHomeAfterError);
            yield break;
        }
        var (changeNumber, assets) = (++changeCount, World.Current.Module<AssetStore>());
        Loader.IsDisableLoader = disableLoader;
        try
        {
            using var load = Loader.StartLoad(mode == GameMode.BATTLE ? LoadingMode.Normal : LoadingMode.FullScreen);
            while (!Loader.IsReady)
                yield return null;
            if (session.IsInitialized && mode is not (GameMode.PREBATTLE or GameMode.BATTLE))
            {
                // If the town stays, its selected building must be deselected, because the buttons for it close with the screens.
                if (mode == GameMode.BUILD && session.IsBuildMode && session.FieldComponent.Exists())
                    session.FieldComponent.Deselect();
                GUIView.CloseAll(false);
            }
            startCallback?.Invoke();
            if (mode != GameMode.BATTLE)
                ResetCamera();
            if (!session.IsInitialized || session.MustResetField)
            {
                session.MustResetField = false;
                session.ResetAndInitialize(Player.Instance!);
                yield return BuildFieldView();
            }
            if (session.IsInitialized && !IsBattleStart(session.currentMode, mode))
            {
                if (mode == GameMode.BUILD && session.IsBattleMode)
                {
                    // Destroy the field in a separate frame, because it contains many objects.
                    session.DestroyField(true);
                    yield return null;
                }
                assets.ReleaseUnusedBeforeLoading();
                yield return null;
            }
            if (mode == GameMode.BUILD)
            {
                SoundManager.PreLoad(SoundManager.TownMusic);
                if (!IsInTutorial())
                {
                    session.ResetBattle();
                    yield return GameLogicComponent.Screens.CollectNewsWindows();
                }
            }
            // The loop below must not wait for answers to earlier requests.
            var others = session.AwaitedAnswers.ToHashSet();
            var lastBattle = session.currentMode == mode ? null : session.Field?.BattlePlayer;
            EnterOrRefreshMode(mode, freezeTime);
            // Continue in the next frame, because creating the field takes long.
            yield return null;
            while (Loader.IsPlayerAwaitingAnswer && session.AwaitedAnswers.Any(answer => !others.Contains(answer)))
                yield return null;
            if (changeNumber != changeCount)
                yield break;
            // The server has rejected the battle, and the message about it returns the player home. The current field may still be that of the last
            // battle.
            if (mode == GameMode.PREBATTLE && (session.Field!.BattlePlayer ?? lastBattle) == lastBattle)
                yield break;
            internalCallback?.Invoke();
            while (!session.FieldComponent.Exists() || session.FieldComponent.IsLoadingMapElements || session.IsPreLoading || assets.HasPendingUploads)
                yield return null;
            if (changeNumber != changeCount)
                yield break;
            endCallback?.Invoke();
            session.IsCreatedField = true;
            session.IsInitialized = true;
        }
        finally
        {
            // Also after an error. Otherwise, the loading indicators would stay hidden.
            Loader.IsDisableLoader = false;
        }
    }

    /// <summary>Builds the player's own field if no field exists. Doesn't change the mode.</summary>
    public IEnumerator CreateField(GameMode mode, bool disableLoader, LoadingMode loadingMode)
    {
        Loader.IsDisableLoader = disableLoader;
        try
        {
            using var load = Loader.StartLoad(loadingMode);
            while (!Loader.IsReady)
                yield return null;
            if (mode == GameMode.BUILD)
            {
                session.ResetBattle();
                session.DestroyBattleScreenUIActionCache();
            }
            if (session.IsCreatedField)
                yield break;
            session.ResetAndInitialize(Player.Instance!);
            yield return BuildFieldView();
            ReleaseUnusedAssets();
            if (mode == GameMode.BUILD && !IsInTutorial())
                yield return GameLogicComponent.Screens.CollectNewsWindows();
            session.IsCreatedField = true;
            session.IsInitialized = true;
        }
        finally
        {
            Loader.IsDisableLoader = false;
        }
    }

    public void ReturnHome(Action? callback)
    {
        if (session.ModeChangePreAction is { } canLeave)
        {
            session.ModeChangePreAction = null;
            if (!canLeave())
                return;
        }
        session.CheckReplayEnd();
        if (session.IsBattleMode)
            session.DestroyBattleScreenUIActionCache();
        else
            session.ReleaseOpponent();
        GameLogicComponent.Screens.GoHome(null, callback);
    }

    private void OnError(Exception error)
    {
        LogService.LogError(error.ToString());
        session.CancelReplayStart();
        // This also closes the loading screen.
        session.StopCoroutine(runningChange);
        if (session.TryStartWithOlderRecord())
            return;
        var message = error is VokCommonException ? error.Message : "画面を開けませんでした。";
        if (isGoingHome || !session.IsInitialized)
        {
            session.ShowRestartDialog("エラー", message, native: false, isMaint: false);
            return;
        }
        GameLogicComponent.TryShowMessageBox("エラー", message, ReturnHomeAfterError, visibleCloseButton: false);
    }

    /// <summary>
    /// Returns home after a change of mode has failed or was refused. Also closes the screen of the last battle, which may still be open.
    /// </summary>
    private void ReturnHomeAfterError()
    {
        session.DestroyBattleScreenUIActionCache();
        session.ModeChangePreAction = null;
        session.ReturnToBuildMode(false, null);
    }

    private static bool IsBattleStart(GameMode previousMode, GameMode mode) => (previousMode, mode) == (GameMode.PREBATTLE, GameMode.BATTLE);

    // Also true before the player's record is loaded.
    private static bool IsInTutorial() => Player.Instance is not { TutorialData.IsNotOver: false };

    private static void ReleaseUnusedAssets() => World.Current.Module<AssetStore>().ReleaseUnused();

    private static void ResetCamera()
    {
        GameEnvironment.GetCameraSwipe()?.SetDefaultPosition();
        GameEnvironment.GetCameraPinch()?.SetDefault(null, ZoomRate);
    }

    private void EnterOrRefreshMode(GameMode mode, DateTime? freezeTime)
    {
        session.NeedFixedTime = freezeTime != null;
        session.BattleStartTime = freezeTime ?? session.BattleStartTime;
        TimeService.CommandTime = session.GetCommandTime();
        session.DisposeBgMode();
        var previousMode = session.currentMode;
        if (previousMode != mode)
            EnterMode(previousMode, mode);
        else if (previousMode == GameMode.VISITOR)
            RebuildField(session.TargetPlayer!);
        // BattleEnding.ShowHome returns the player home from a battle without building the town.
        else if (mode == GameMode.BUILD && !session.FieldComponent.Exists())
            RebuildField(Player.Instance!);
        if (session.FieldComponent.Exists() && !IsBattleStart(previousMode, mode))
            ResetCamera();
        LogService.LogOnClient($"モード遷移 {previousMode}→{session.currentMode}");
    }

    private void EnterMode(GameMode previousMode, GameMode mode)
    {
        session.currentMode = mode;
        session.ResetBattleSpeed();
        if (IsBattleStart(previousMode, mode))
        {
            session.StartBattle();
            // In a battle against another player, the current time for the game rules is fixed.
            session.NeedFixedTime = session.BattleMode != BattleMode.Single;
        }
        else if (mode == GameMode.PREBATTLE)
            session.QueryServerAndInitializeBattle(Player.Instance!);
        else if (mode == GameMode.TUTORIAL_PREBATTLE)
        {
            session.currentMode = GameMode.PREBATTLE;
            session.InitializeTutorialBattle(Player.Instance!, session.LoadTutorialUser(session.TargetUser));
        }
        else if (mode == GameMode.REPLAY)
            session.InitializeReplay();
        else
            RebuildField(session.IsVisitorMode ? session.TargetPlayer! : Player.Instance!);
    }

    private void RebuildField(Player player)
    {
        session.DestroyField(false);
        session.ResetAndInitialize(player);
        StartPart(session.FieldComponent!.CreateAllObjectsCoRoutine());
    }

    private IEnumerator BuildFieldView()
    {
        StartPart(session.FieldComponent!.CreateAllObjectsCoRoutine());
        while (session.FieldComponent.IsLoadingMapElements)
            yield return null;
    }
}

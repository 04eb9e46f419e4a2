using Tovari.Engine;

namespace Tovari;

/// <summary>Ends and restarts the session, and handles the suspension and the end of the program.</summary>
public partial class GameLogicComponent
{
    internal const string ToTitleButtonText = "タイトルへ";

    /// <summary>Hides and pauses the field until this object is disposed. Currently never set.</summary>
    private BackgroundMode? bgMode;

    /// <summary>Ends the session: closes its connections and all screens except the title, and destroys the field.</summary>
    public void Cleanup()
    {
        LogService.LogOnClient("Cleanup");
        if (SceneObject.GetComponent<RoutineLauncher>() is { } launcher)
            launcher.StopAllCoroutines();
        ignoreDisconnectionError = true;
        StopWork();
        StoryDatabase = null;
        Screens.CloseAllButTitle();
        // Again, because closing the screens has called their callbacks, which may have started new work.
        StopWork();
        fieldViews.Destroy(isClearCaches: true);
        DestroyBattleScreenUIActionCache();
        DisposeBgMode();
        foreach (var observer in Delegate.EnumerateInvocationList(ReStartGameObservers))
            Guard.Run(observer);
        TouchSystem.PauseTouchSystem(false);
        TouchSystem.UnlockAll();
        TutorialBackupPlayer = null;
        RemainingCampaignResources = null;
        campaignResourcesObservers = null;
        FinishBuildMainUIOnlyOnceObservers = StartTransitionToModeInternalOnlyOnceObservers = static () => { };
        ModeChangePreAction = null;
        // Otherwise the ended session would log in or start the game as soon as the content is loaded.
        IsFinishedLogin = waitingLoad = false;
        // Stops the logic steps, because the field is gone.
        IsInitialized = false;
        // Otherwise the speed of a replay would remain until the next logic step.
        Time.Scale = 1;
        MoveSceneKPIManager.Instance.Cleanup();
    }

    /// <summary>Starts again with a new connection to the server. Offline, or if the content isn't loaded yet, returns to the title screen.</summary>
    public void ReStartGame()
    {
        if (!IsFinishedBuildMainUI)
            ClientLogManager.SendLog();
        Cleanup();
        if (!UseNetwork() || !GameEnvironment.IsCompletedDLCComponent)
            Restart();
        else if (TryEndSession())
            RestartNetwork();
    }

    public void DisposeBgMode()
    {
        bgMode?.Dispose();
        bgMode = null;
    }

    private void StopWork()
    {
        Loader.AwaitedAnswerCount = 0;
        Loader.Reset();
        StopAllCoroutines();
        CloseConnections();
        CleanCaches();
    }

    protected override void OnPause(bool paused)
    {
        LogService.LogOnClient((paused ? "サスペンド開始 " : "サスペンド復帰 ") + currentMode);
        MoveSceneKPIManager.Instance.OnMomentView("サスペンド");
        ignoreDisconnectionError = paused;
        // The sample's age is measured with a stopwatch, which may stop during a suspension.
        serverTimeSample = null;
        if (!paused && UseNetwork() && IsDisconnection(true))
        {
            // The dialog may show an outdated message about the lost connection.
            DialogManager.Instance.CloseDialog();
            ReStartGame();
            return;
        }
        if (!IsInitialized)
            return;
        if (paused)
        {
            ForceSaveAll();
            return;
        }
        // CurrentServerTime may have stopped during the suspension. It is also used offline, for example for events.
        if (IsFinishedLogin || !UseNetwork())
        {
            ignoreServerTime = true;
            SetServerdateTimeAddFutureBlockingObservers(time => (CurrentServerTime, ignoreServerTime) = (time, false));
        }
        ResumeBattleOrRestart(DateTime.UtcNow - Time.LastFrameEnd);
    }

    /// <summary>Continues the game. If a battle against another player would be over by now, gives it up and restarts the game.</summary>
    /// <param name="missedTime">Time for which the machine was suspended.</param>
    internal void ResumeBattleOrRestart(TimeSpan missedTime)
    {
        if (suspendedBattle.TryResume(missedTime))
            return;
        GiveUpBattle();
        ReStartGame();
    }

    protected override void OnQuit()
    {
        LogService.LogOnClient("アプリ終了");
        Guard.Run(CheckMonitoringClientLog);
        // Each step runs even if an earlier one fails. Otherwise an error could prevent the saving of the record and the log.
        if (IsInitialized)
        {
            Guard.Run(GiveUpBattle);
            Guard.Run(Screens.CloseWindowsWithUnsavedChanges);
        }
        Guard.Run(ForceSaveAll);
        Guard.Run(() => SaveUnsavedFiles());
        Guard.Run(static () => ClientLogManager.GetRecorder().Save());
        Guard.Run(UnregisterNotificationReceiverAll);
        Guard.Run(ThreadUtils.KillAllThreads);
        GameEnvironment.IsApplicationQuit = true;
        Guard.Run(CloseConnections);
    }

    private void Restart()
    {
        if (TryEndSession())
            GameEnvironment.LoadCurrentScene();
    }

    /// <returns>False if files that must be saved still can't be written.</returns>
    private bool TryEndSession()
    {
        // Allows the next restart dialog, even if the previous one is still closing.
        restartDialog = null;
        if (!SaveUnsavedFiles())
            return false;
        CheckMonitoringClientLog();
        IsInitialized = IsFinishedBuildMainUI = false;
        TargetPlayer = null;
        return true;
    }
}

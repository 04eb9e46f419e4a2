using Tovari.Engine;

namespace Tovari;

/// <summary>The ends of a session: errors, the program standing still, and leaving it.</summary>
public partial class GameLogicComponent
{
    internal const string ToTitle = "タイトルへ";

    /// <summary>Keeps the field in the background while the session needs that.</summary>
    private BackgroundMode? bgMode;

    /// <summary>Takes down everything that the session has put up. The title stays.</summary>
    public void Cleanup()
    {
        LogService.LogOnClient("Cleanup");
        if (SceneObject.GetComponent<RoutineLauncher>() is { } launcher)
            launcher.StopAllCoroutines();
        ignoreDisconnectionError = true;
        StopWork();
        StoryDatabase = null;
        Screens.CloseAllButTitle();
        // What closes leads on, as if the player had closed it.
        StopWork();
        fields.Destroy(isClearCaches: true);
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
        // Content that is still on its way leads nowhere without a connection.
        IsFinishedLogin = waitingLoad = false;
        // No game time for a field that has gone.
        IsInitialized = false;
        MoveSceneKPIManager.Instance.Cleanup();
    }

    /// <summary>Starts over: with a server by another connection, else from the title.</summary>
    public void ReStartGame()
    {
        if (!IsFinishedBuildMainUI)
            ClientLogManager.SendLog();
        Cleanup();
        if (!UseNetwork() || !GameEnvironment.IsCompletedDLCComponent)
            Restart();
        else if (TryForgetSession())
            StartNetworkAgain();
    }

    public void DisposeBgMode()
    {
        bgMode?.Dispose();
        bgMode = null;
    }

    /// <summary>Nothing goes on, and nothing is left of what the server said.</summary>
    private void StopWork()
    {
        Loader.AwaitedAnswers = 0;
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
        // Nobody counts how long a machine sleeps: what was heard before it says nothing about now.
        heardTime = null;
        if (!paused && UseNetwork() && IsDisconnection(true))
        {
            // What it says of the lost connection is out of date.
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
        // The clock that events follow stood still, also without a server.
        if (IsFinishedLogin || !UseNetwork())
        {
            isTimeUncertain = true;
            SetServerdateTimeAddFutureBlockingObservers(time => (CurrentServerTime, isTimeUncertain) = (time, false));
        }
        ResumeAfter(DateTime.UtcNow - Time.LastFrameEnd);
    }

    internal void ResumeAfter(TimeSpan missed)
    {
        if (suspendedBattle.TryResume(missed))
            return;
        GiveUpBattle();
        ReStartGame();
    }

    protected override void OnQuit()
    {
        LogService.LogOnClient("アプリ終了");
        Guard.Run(CheckMonitoringClientLog);
        // There is no second chance: whatever fails, the record and the log are still written.
        if (IsInitialized)
        {
            Guard.Run(GiveUpBattle);
            Guard.Run(Screens.KeepSettings);
        }
        Guard.Run(ForceSaveAll);
        Guard.Run(() => SaveRefusedFiles());
        Guard.Run(static () => ClientLogManager.GetRecorder().Save());
        Guard.Run(UnregisterNotificationReceiverAll);
        Guard.Run(ThreadUtils.KillAllThreads);
        GameEnvironment.IsApplicationQuit = true;
        Guard.Run(CloseConnections);
    }

    private void Restart()
    {
        if (TryForgetSession())
            GameEnvironment.LoadCurrentScene();
    }

    /// <returns>False while the disk refuses what must be kept.</returns>
    private bool TryForgetSession()
    {
        // Its answer has come: another one may show.
        restartDialog = null;
        if (!SaveRefusedFiles())
            return false;
        CheckMonitoringClientLog();
        IsInitialized = IsFinishedBuildMainUI = false;
        TargetPlayer = null;
        return true;
    }
}

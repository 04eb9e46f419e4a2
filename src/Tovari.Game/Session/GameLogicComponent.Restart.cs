using Tovari.Engine;

namespace Tovari;

/// <summary>The ends of a session: errors, the program standing still, and leaving it.</summary>
public partial class GameLogicComponent
{
    internal const string ToTitle = "タイトルへ";

    private MessageBoxUIView? restartDialog;

    /// <summary>Keeps the field in the background while the session needs that.</summary>
    private BackgroundMode? bgMode;

    public bool IsVisibledRestartDialog => DialogManager.Instance.IsDisplay || restartDialog is { Visible: true };

    public static void TryShowMessageBox(
        string title,
        string message,
        Action? okAction = null,
        MessageBoxType type = MessageBoxType.Ok,
        bool visibleCloseButton = true,
        GUIPopupView.PopupWindowType popupType = GUIPopupView.PopupWindowType.Small,
        bool isIncludeIcon = false,
        Pivot? textPivot = null)
        => new MessageBoxUIAction(title, message, okAction, type, visibleCloseButton, popupType, isIncludeIcon, textPivot).Perform();

    /// <summary>Ends the session with a message whose only answer leads back to the title. Only the first of several errors shows.</summary>
    /// <param name="native">Needs no content, for the time before that is there.</param>
    /// <param name="isMaint">The server is closed.</param>
    /// <param name="buttonText">Where another connection wouldn't help.</param>
    public void ShowRestartDialog(string title, string message, bool native, bool isMaint, string? buttonText = null)
    {
        World.State<Lasting>().WaitingFutureCount = 0;
        Loader.FixActive();
        if (IsVisibledRestartDialog)
            return;
        LogService.LogOnClient($"title:{title}, message:{message}, native:{native}");
        if (!IsFinishedBuildMainUI)
            ClientLogManager.SendLog();
        // The player must hear of the error, whatever it has broken.
        Guard.Run(Cleanup);
        Guard.Run(BackdropUIView.Open);
        if (native || !isMaint && !GameEnvironment.IsCompletedDLCComponent)
        {
            DialogManager.Instance.ShowSubmitDialog(title, message, "OK", _ => Restart());
            return;
        }
        var dialog = isMaint
            ? new MaintenanceUIAction(title, message, Restart)
            : new MessageBoxUIAction(title, message, Restart, MessageBoxType.Restart, visibleCloseButton: false) { OkSpriteName = buttonText ?? (UseNetwork() ? null : ToTitle) };
        dialog.Perform(SceneObject);
        restartDialog = dialog.View;
    }

    /// <summary>Tells why a request failed. With a message of the game's rules the player can go on from home.</summary>
    internal void ShowRequestError(Exception error)
    {
        LogService.LogWarning(error.ToString());
        var (title, message) = ("エラー", error is VokCommonException ? error.Message : "現在この機能はメンテナンス中です。");
        if (error is VokCommonException { IsLogout: false } && IsFinishedBuildMainUI && Player.Instance is { TutorialData.IsNotOver: false })
            TryShowMessageBox(title, message, () => ReturnToBuildMode(false, null));
        else
            ShowRestartDialog(title, message, native: false, isMaint: false);
    }

    /// <summary>Tells of an error in what an answer led to.</summary>
    internal void ShowUnexpectedError(Exception error)
    {
        if (Player.Instance != null)
            TryShowMessageBox("Exception", error.Message, () => ReturnToBuildMode(false, null));
        else
            ShowRestartDialog("Exception", error.Message, native: false, isMaint: false);
    }

    /// <summary>Takes down everything that the session has put up. The title stays.</summary>
    public void Cleanup()
    {
        LogService.LogOnClient("Cleanup");
        if (SceneObject.GetComponent<RoutineLauncher>() is { } launcher)
            launcher.StopAllCoroutines();
        ignoreDisconnectionError = true;
        World.State<Lasting>().WaitingFutureCount = 0;
        Loader.Reset();
        StopAllCoroutines();
        CloseConnections();
        CleanCaches();
        StoryDatabase = null;
        BattleHintSequencer.StopHint();
        BattlePause.EndAll();
        GUIView.CloseByPredicate(static view => view is not TitleScreenUIView, destroyImmediate: true);
        fields.Destroy(isClearCaches: true);
        DestroyBattleScreenUIActionCache();
        DisposeBgMode();
        foreach (var observer in Delegate.EnumerateInvocationList(ReStartGameObservers))
            Guard.Run(observer);
        TouchSystem.PauseTouchSystem(false);
        TouchSystem.SwipeEnabled = true;
        TutorialBackupPlayer = null;
        RemainingCampaignResources = null;
        campaignResourcesObservers = null;
        FinishBuildMainUIOnlyOnceObservers = StartTransitionToModeInternalOnlyOnceObservers = static () => { };
        ModeChangePreAction = null;
        IsFinishedLogin = false;
        // No game time for a field that has gone.
        IsInitialized = false;
        TutorialScenes.DestroyIndicator();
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
            StartNetwork();
    }

    public void DisposeBgMode()
    {
        bgMode?.Dispose();
        bgMode = null;
    }

    protected override void OnPause(bool paused)
    {
        LogService.LogOnClient((paused ? "サスペンド開始 " : "サスペンド復帰 ") + currentMode);
        MoveSceneKPIManager.Instance.OnMomentView("サスペンド");
        ignoreDisconnectionError = paused;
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
        if (IsFinishedLogin)
            SetServerdateTimeAddFutureBlockingObservers(time => CurrentServerTime = time);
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
            // What was switched there is kept only when the popup closes.
            Guard.Run(static () => GUIView.CloseByType(typeof(UserSettingsUIView), destroyImmediate: true));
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

using Tovari.Engine;

namespace Tovari;

/// <summary>Shows messages, and ends the session after errors with which it can't continue.</summary>
public partial class GameLogicComponent
{
    private const string NewGameButtonText = "新しく始める";

    private MessageBoxUIView? restartDialog;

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
        => MessageBoxUIAction.CreatePopup(title, message, okAction, type, visibleCloseButton, popupType, isIncludeIcon, textPivot);

    /// <summary>Shows a notification after the current loading, because a change of the game mode can close it.</summary>
    internal void ShowNotificationAfterLoad(NotificationLabelUIAction notification) => RegisterLoadEndAction(() => notification.Perform());

    /// <summary>Shows that no battle can begin before the maintenance.</summary>
    internal static void ShowMaintenanceMessage(Action? onClosed)
        => TryShowMessageBox("情報", UIUtils.ConversionBattleTargetErrorType(SelectBattleTargetErrorType.MAINTENANCE), onClosed, visibleCloseButton: false);

    /// <summary>Ends the session with a message, after which the title screen opens. Further errors aren't shown while the message is open.</summary>
    /// <param name="native">Whether to use the engine's built-in dialog even if the game's content is loaded.</param>
    /// <param name="isMaint">Whether to use the maintenance window, which can have a button for the official website.</param>
    /// <param name="buttonText">The text of the button in a normal message box; null for the default.</param>
    /// <param name="newGameAction">The action of a second button, with which the player starts a new game; null if there is no such button.</param>
    public void ShowRestartDialog(string title, string message, bool native, bool isMaint, string? buttonText = null, Action? newGameAction = null)
    {
        Loader.AwaitedAnswerCount = 0;
        Loader.FixActive();
        if (IsVisibledRestartDialog)
            return;
        LogService.LogOnClient($"title:{title}, message:{message}, native:{native}");
        if (!IsFinishedBuildMainUI)
            ClientLogManager.SendLog();
        // The message must appear even if the error has broken one of these steps.
        Guard.Run(Cleanup);
        Guard.Run(Screens.OpenBackground);
        if (native || !isMaint && !GameEnvironment.IsCompletedDLCComponent)
        {
            DialogManager.Instance.ShowSubmitDialog(title, message, "OK", _ => Restart());
            return;
        }
        var dialog = isMaint
            ? new MaintenanceUIAction(title, message, Restart)
            : newGameAction != null ? new MessageBoxUIAction(title, message, Restart, newGameAction) { OkSpriteName = buttonText, CancelSpriteName = NewGameButtonText }
            : new MessageBoxUIAction(title, message, Restart, MessageBoxType.Restart, visibleCloseButton: false) { OkSpriteName = buttonText ?? (UseNetwork() ? null : ToTitleButtonText) };
        dialog.Perform(SceneObject);
        restartDialog = dialog.View;
    }

    /// <summary>
    /// Ends the session because the town couldn't be built from any saved record. The cause may be elsewhere, so the records stay where they are until
    /// the player decides to start a new game.
    /// </summary>
    private void ShowTownFailure()
        => ShowRestartDialog("エラー", "街を開けませんでした。\n記録は、そのまま残っています。", native: false, isMaint: false, "もう一度", ConfirmNewGame);

    /// <summary>Asks for confirmation, because Escape also clicks the button for a new game.</summary>
    private void ConfirmNewGame() => new MessageBoxUIAction(
        "確認", "新しく始めますか？\n今までの街には戻れなくなりますが、\n記録は消さずに残しておきます。", StartNewGame, Restart) { OkSpriteName = NewGameButtonText }.Perform();

    private void StartNewGame()
    {
        FileUtils.RenameUnreadable(userFilenames);
        Restart();
    }

    /// <summary>
    /// Shows a message about an error in the communication with the server. If the server has rejected a request and no logout is necessary, the
    /// player can continue. Otherwise, and always during the start and the tutorial, the session ends.
    /// </summary>
    internal void ShowRequestError(Exception error)
    {
        LogService.LogWarning(error.ToString());
        if (error is VokCommonException { IsLogout: false } && IsFinishedBuildMainUI && Player.Instance is { TutorialData.IsNotOver: false })
            ShowMessageAndReturnHome("エラー", error);
        else
            EndSession(error);
    }

    /// <summary>
    /// Shows a message about the error and ends the session. The next login loads the server's record, which may differ from the local one.
    /// </summary>
    internal void EndSession(Exception error)
        => ShowRestartDialog("エラー", error is VokCommonException ? error.Message : "現在この機能はメンテナンス中です。", native: false, isMaint: false);

    /// <summary>Shows an error that occurred while an answer was being handled, or a <see cref="VokServiceException"/> from the server.</summary>
    internal void ShowUnexpectedError(Exception error)
    {
        if (Player.Instance != null)
            ShowMessageAndReturnHome("Exception", error);
        else
            ShowRestartDialog("Exception", error.Message, native: false, isMaint: false);
    }

    /// <summary>
    /// Shows the message, and then returns to the home screen. A battle continues instead, because the failed request doesn't concern it.
    /// </summary>
    private void ShowMessageAndReturnHome(string title, Exception error) => TryShowMessageBox(title, error.Message, CanStayInBattle ? null : ReturnHomeAfterError);

    private void ReturnHomeAfterError()
    {
        // Don't rebuild the home screen: if one of its own requests has failed, the same error would appear again, endlessly.
        if (!IsAtHome)
            ReturnToBuildMode(false, null);
    }

    /// <summary>Whether the player's town is complete and no menu window is open.</summary>
    private bool IsAtHome => IsBuildMode && IsCreatedField && !Loader.IsLoading && GUIStackableView.IsWindowStackEmpty;
}

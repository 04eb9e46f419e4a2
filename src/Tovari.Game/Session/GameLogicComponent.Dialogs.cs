using Tovari.Engine;

namespace Tovari;

/// <summary>How the player hears of errors, and of the end of a session.</summary>
public partial class GameLogicComponent
{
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

    /// <summary>For news that come at any time: what closes on the way to another place takes all lines with it.</summary>
    internal void ShowLineAfterLoad(NotificationLabelUIAction line) => RegisterLoadEndAction(() => line.Perform());

    /// <summary>Tells that no battle can begin any more.</summary>
    internal static void RefuseBeforeMaintenance(Action? then)
        => TryShowMessageBox("情報", UIUtils.ConversionBattleTargetErrorType(SelectBattleTargetErrorType.MAINTENANCE), then, visibleCloseButton: false);

    /// <summary>Ends the session with a message whose only answer leads back to the title. Only the first of several errors shows.</summary>
    /// <param name="native">Needs no content, for the time before that is there.</param>
    /// <param name="isMaint">The server is closed.</param>
    /// <param name="buttonText">Where another connection wouldn't help.</param>
    public void ShowRestartDialog(string title, string message, bool native, bool isMaint, string? buttonText = null)
    {
        Loader.AwaitedAnswers = 0;
        Loader.FixActive();
        if (IsVisibledRestartDialog)
            return;
        LogService.LogOnClient($"title:{title}, message:{message}, native:{native}");
        if (!IsFinishedBuildMainUI)
            ClientLogManager.SendLog();
        // The player must hear of the error, whatever it has broken.
        Guard.Run(Cleanup);
        Guard.Run(Screens.OpenBackdrop);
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
        if (error is VokCommonException { IsLogout: false } && IsFinishedBuildMainUI && Player.Instance is { TutorialData.IsNotOver: false })
            TellAndLeadHome("エラー", error);
        else
            EndAfter(error);
    }

    /// <summary>For a request that the player's record was ahead of: another login brings it as the server has it.</summary>
    internal void EndAfter(Exception error)
        => ShowRestartDialog("エラー", error is VokCommonException ? error.Message : "現在この機能はメンテナンス中です。", native: false, isMaint: false);

    /// <summary>Tells of an error in what an answer led to.</summary>
    internal void ShowUnexpectedError(Exception error)
    {
        if (Player.Instance != null)
            TellAndLeadHome("Exception", error);
        else
            ShowRestartDialog("Exception", error.Message, native: false, isMaint: false);
    }

    /// <summary>A battle needs nothing of what is asked beside it, and would be lost with the way home.</summary>
    private void TellAndLeadHome(string title, Exception error) => TryShowMessageBox(title, error.Message, IsSafelyInBattle ? null : LeadHome);

    private void LeadHome()
    {
        // Built anew, his home would ask for the same again, and he would never get past the message.
        if (!IsAtHome)
            ReturnToBuildMode(false, null);
    }

    private bool IsAtHome => IsBuildMode && IsCreatedField && !Loader.IsLoading && GUIStackableView.IsWindowStackEmpty;
}

using Tovari.Engine;

namespace Tovari;

public partial class GameLogicComponent
{
    /// <summary>Whether the player waits for an answer of the server.</summary>
    public static bool IsWaitingFuture => false;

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

    public void ShowRestartDialog(string title, string message, bool native, bool isMaint) => throw new NotImplementedException();
}

using Tovari.Engine;

namespace Tovari;

public enum MessageBoxType
{
    Ok,
    OkCancel,

    /// <summary>An OK button with a caption for reconnecting to the server.</summary>
    Restart,
    YesNo,

    /// <summary>No buttons except the close button.</summary>
    Empty,

    /// <summary>Asks whether to cancel something. The OK button cancels it, and the cancel button lets it continue.</summary>
    CancelConfirm,
}

/// <summary>Shows a message in a popup. The OK and cancel buttons close the popup before they call their action.</summary>
public class MessageBoxUIAction : GUISharedViewAction<MessageBoxUIView>
{
    public MessageBoxUIAction(
        string title,
        string message,
        Action? okAction = null,
        MessageBoxType type = MessageBoxType.Ok,
        bool visibleCloseButton = true,
        GUIPopupView.PopupWindowType popupType = GUIPopupView.PopupWindowType.Small,
        bool isIncludeIcon = false,
        Pivot? textPivot = null)
    {
        View.WindowType = popupType;
        if (type == MessageBoxType.Ok && okAction != null && visibleCloseButton)
        {
            LogService.LogWarning("okAction won't be called for close button, overriding as probable error");
            visibleCloseButton = false;
        }
        View.IsVisibleCloseButton = visibleCloseButton;
        View.Initialize(title, message, type, isIncludeIcon, textPivot);
        View.OkAction = okAction;
        SetClickHandler("OkButton", okAction);
    }

    public MessageBoxUIAction(
        string title,
        string message,
        Action? okAction,
        Action? cancelAction,
        MessageBoxType type = MessageBoxType.OkCancel,
        bool visibleCloseButton = false,
        bool isIncludeIcon = false,
        Pivot textPivot = Pivot.Center)
        : this(title, message, okAction, type, visibleCloseButton, GUIPopupView.PopupWindowType.Small, isIncludeIcon, textPivot)
        => SetClickHandler("CancelButton", cancelAction);

    /// <summary>The caption of the OK button, or its key in the table of texts.</summary>
    public string? OkSpriteName
    {
        set => SetCaption("OkButton", value);
    }

    /// <summary>The caption of the cancel button, or its key in the table of texts.</summary>
    public string? CancelSpriteName
    {
        set => SetCaption("CancelButton", value);
    }

    /// <summary>
    /// Shows a message, unless the same one is already open, because errors often occur several times in a row. Callers that must close the message
    /// or need to know when it closes should create a <see cref="MessageBoxUIAction"/> instead.
    /// </summary>
    /// <param name="isIncludeIcon">Whether names of resources in the message are shown as icons.</param>
    public static void CreatePopup(
        string title,
        string message,
        Action? okAction = null,
        MessageBoxType type = MessageBoxType.Ok,
        bool visibleCloseButton = true,
        GUIPopupView.PopupWindowType popupType = GUIPopupView.PopupWindowType.Small,
        bool isIncludeIcon = false,
        Pivot? textPivot = null)
    {
        if (!MessageBoxUIView.IsOpen(title, message, type, okAction))
            new MessageBoxUIAction(title, message, okAction, type, visibleCloseButton, popupType, isIncludeIcon, textPivot).Perform();
    }

    private void SetClickHandler(string button, Action? action)
    {
        if (action != null)
            OnClick(button, action);
    }

    private void SetCaption(string button, string? caption)
    {
        if (!string.IsNullOrEmpty(caption))
            Properties.Add(Text(button, caption));
    }
}

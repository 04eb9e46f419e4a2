using Tovari.Engine;

namespace Tovari;

/// <summary>A dialog in front of the open windows. They stay visible, but the player can't touch them until the dialog is closed.</summary>
public class GUIPopupView : GUIWindowedView
{
    private const string TemplatePathPrefix = "LocalData/UI/Prefabs/PopupWindow/PopupWindow_";

    public enum PopupWindowType
    {
        Small,
        Large,

        /// <summary>Has a glow instead of a frame. A tap anywhere confirms it.</summary>
        Reward,
    }

    public PopupWindowType WindowType { get; set; }

    public bool IsVisibleCloseButton { get; set; } = true;

    public VKUIPopupWindowComponent? PopupWindowComponent { get; private set; }

    /// <summary>Whether the popup only informs the player, so that an accidental click does no harm.</summary>
    internal virtual bool IsInformationOnly => WindowType == PopupWindowType.Reward;

    public string GetTemplatePath() => TemplatePathPrefix + WindowType;

    /// <summary>Adds an OK button for the current <see cref="WindowType"/>. Must be called before the view is created.</summary>
    /// <param name="okSpriteName">The caption, or its key in the table of texts; null for "OK".</param>
    public void SetOkButton(string? okSpriteName = null)
    {
        TemplatePathList.Add(GetTemplatePath() + (WindowType == PopupWindowType.Large ? "_OkButton" : "_OKButton"));
        SetCaption("OkButton", okSpriteName);
    }

    public void SetOKCancelButton(string? okSpriteName = null, string? cancelSpriteName = null)
    {
        TemplatePathList.Add(GetTemplatePath() + "_OKCancelButton");
        SetCaption("OkButton", okSpriteName);
        SetCaption("CancelButton", cancelSpriteName);
    }

    /// <summary>
    /// Called when another popup covers this one. Keeps the modal collider enabled, because a second popup of the same <see cref="WindowType"/>
    /// doesn't enable its own. Otherwise the player could touch the town behind the popups.
    /// </summary>
    public override void HideByPopupView()
    {
        base.HideByPopupView();
        if (PopupWindowComponent?.ModalCollider is { } collider)
            collider.Enabled = true;
    }

    protected override SceneObject[] CreateInternal()
    {
        IsHideMainCamera = false;
        var instances = base.CreateInternal();
        CreateWindow(GetTemplatePath(), RootObject!);
        PerformWindowUIEffect(true, null);
        PopupWindowComponent = RootObject!.GetComponentInChildren<VKUIPopupWindowComponent>()
            ?? throw new InvalidOperationException($"The frame of {GetType().Name} has no {nameof(VKUIPopupWindowComponent)}");
        if (PopupWindowComponent.CloseUIButton is { } closeButton && closeButton.Exists())
            closeButton.RootObjectOrSelf.SetActive(IsVisibleCloseButton);
        // An empty title would still show its background.
        PopupWindowComponent.SceneObject.FindInChildren("WindowTitle", includeInactive: true)?.SetActive(PopupWindowComponent.Text.Length > 0);
        PopupWindowComponent.SetActiveModalCollider(GetCountByType<GUIPopupView>(popup => popup.WindowType == WindowType) == 1);
        return instances;
    }

    protected virtual void OnStartAnimation(bool isPlayFoward)
    {
    }

    protected override void PerformWindowUIEffect(bool isPlayFoward, Action? finishAction)
    {
        OnStartAnimation(isPlayFoward);
        PlayWindowClip("Window", isPlayFoward, finishAction);
    }

    protected override void OnFinishedAnimation(bool isPlayFoward)
    {
    }

    protected override void HidePreviousView()
    {
        foreach (var view in GetCreatedViewsArray())
        {
            if (view is GUIGroupButtonView row)
                row.Hide();
            else if (view is GUIFullScreenView or GUISafeFixedView && view != this && view.Visible)
                ((GUIViewNGUI)view).HideByPopupView();
        }
        SetActivePreviewCameraScroll(false);
    }

    protected override void ShowPreviousView()
    {
        base.ShowPreviousView();
        if (GetCountByType<GUIFullScreenView>() > 0)
        {
            if (GetCountByType<GUIPopupView>() == 0)
                ForeachView<GUIFullScreenView>(static view => view.ShowByPopupView());
            else
                GetFrontView<GUIFullScreenView>()?.ShowByPopupView();
        }
        SetActivePreviewCameraScroll(true);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // If the collider of the closed popup covered the screen, another popup must enable its own.
        FirstordefaultView<GUIPopupView>(popup => popup.WindowType == WindowType && popup.Visible)?.PopupWindowComponent?.SetActiveModalCollider(true);
        if (!ExistsByType<GUIPopupView>())
            ForeachView<GUISafeFixedView>(static view => view.ShowByPopupView());
    }

    private void SetCaption(string button, string? caption)
    {
        if (!string.IsNullOrEmpty(caption))
            Properties.Add(new GUIControllerInfo { Name = button, Text = caption });
    }
}

/// <summary>
/// A popup that closes when a button is clicked, unless <see cref="CancelAutoClose"/> is set. Buttons with a
/// <see cref="VKUIActionCallerComponent"/> only perform their action.
/// </summary>
public class GUISinglePopupView : GUIPopupView
{
    /// <summary>Whether the buttons leave the popup open. Must be set before the view is created.</summary>
    public bool CancelAutoClose { get; set; }

    /// <summary>Returns the text of an input field, or an empty string if the field contains only a hint.</summary>
    public string GetInputText(string name)
        => FastFindInChildrenCache(name)?.GetComponent<TextInput>() is { ClearsOnFocus: false } input ? input.Text ?? "" : "";

    /// <summary>
    /// Adds the handler that closes the popup. It is added before the handlers from <see cref="GUIView.Properties"/>, so that the popup is already
    /// closing when a button performs its action.
    /// </summary>
    protected override void SetPropertiesAfterCreate()
    {
        if (!CancelAutoClose)
        {
            foreach (var button in RootObject!.GetComponentsInChildren<VKUIBaseButtonComponent>())
            {
                if (button.SceneObject.GetComponent<VKUIActionCallerComponent>() == null)
                    button.ClickEvent += _ => Close();
            }
        }
        base.SetPropertiesAfterCreate();
    }
}

[UIAction(UIActionType.CloseAllPopupViewUIAction)]
public class CloseAllPopupViewUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender) => GUIView.CloseByType<GUIPopupView>(false);
}

/// <summary>Closes the popup that contains the sender.</summary>
[UIAction(UIActionType.CloseThisPopupWindowUIAction)]
public class CloseThisPopupWindowUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender)
    {
        if (sender.Exists())
            sender.GetComponentInParent<VKUIPopupWindowComponent>()?.View?.Close();
    }
}

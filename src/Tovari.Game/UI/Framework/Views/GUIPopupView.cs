using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A dialog in front of everything. What lies behind stays visible but takes no touches until it is gone.
/// </summary>
public class GUIPopupView : GUIWindowedView
{
    private const string Folder = "LocalData/UI/Prefabs/PopupWindow/PopupWindow_";

    public enum PopupWindowType
    {
        Small,
        Large,

        /// <summary>Light instead of a frame; a tap anywhere is its OK button.</summary>
        Reward,
    }

    public PopupWindowType WindowType { get; set; }

    /// <summary>Whether the frame's own close button shows.</summary>
    public bool IsVisibleCloseButton { get; set; } = true;

    public VKUIPopupWindowComponent? PopupWindowComponent { get; private set; }

    /// <summary>Whatever the player answers, he only reads on.</summary>
    internal virtual bool OnlyTells => WindowType == PopupWindowType.Reward;

    public string GetTemplatePath() => Folder + WindowType;

    /// <summary>Adds an OK button in the present size, before the view is created.</summary>
    /// <param name="okSpriteName">The name of the word on it; without one it says OK.</param>
    public void SetOkButton(string? okSpriteName = null)
    {
        TemplatePathList.Add(GetTemplatePath() + (WindowType == PopupWindowType.Large ? "_OkButton" : "_OKButton"));
        SetWord("OkButton", okSpriteName);
    }

    public void SetOKCancelButton(string? okSpriteName = null, string? cancelSpriteName = null)
    {
        TemplatePathList.Add(GetTemplatePath() + "_OKCancelButton");
        SetWord("OkButton", okSpriteName);
        SetWord("CancelButton", cancelSpriteName);
    }

    /// <summary>Its barrier stays: a second popup of the same size has none of its own, and the town lies behind both.</summary>
    public override void HideByPopupView()
    {
        base.HideByPopupView();
        if (PopupWindowComponent?.ModalCollider is { } barrier)
            barrier.Enabled = true;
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
            closeButton.RootOrOwn.SetActive(IsVisibleCloseButton);
        // A question without a title needs no ribbon for it.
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
        // An answer may close the lower one first.
        FirstordefaultView<GUIPopupView>(popup => popup.WindowType == WindowType && popup.Visible)?.PopupWindowComponent?.SetActiveModalCollider(true);
        if (!ExistsByType<GUIPopupView>())
            ForeachView<GUISafeFixedView>(static view => view.ShowByPopupView());
    }

    private void SetWord(string button, string? word)
    {
        if (!string.IsNullOrEmpty(word))
            Properties.Add(new GUIControllerInfo { Name = button, Text = word });
    }
}

/// <summary>A popup that any of its buttons closes, unless the button has an action of its own.</summary>
public class GUISinglePopupView : GUIPopupView
{
    /// <summary>Set before the view is created: its buttons leave it open.</summary>
    public bool CancelAutoClose { get; set; }

    /// <summary>What stands in a field before the player has touched it is a hint, not an answer.</summary>
    public string GetInputText(string name)
        => FastFindInChildrenCache(name)?.GetComponent<TextInput>() is { ClearsOnFocus: false } input ? input.Text ?? "" : "";

    /// <summary>The closing comes first, so that what a button does next meets no old popup.</summary>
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

/// <summary>Closes the popup in which the sender lies.</summary>
[UIAction(UIActionType.CloseThisPopupWindowUIAction)]
public class CloseThisPopupWindowUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender)
    {
        if (sender.Exists())
            sender.GetComponentInParent<VKUIPopupWindowComponent>()?.View?.Close();
    }
}

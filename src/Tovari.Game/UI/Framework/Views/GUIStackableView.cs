using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A window on the window stack. Opening it hides the window below, which reappears when the player goes back. <see cref="Close"/> closes the whole
/// stack. Properties such as <see cref="IsEnableFooter"/> select the visible parts of the common frame.
/// </summary>
public class GUIStackableView : GUIWindowedView
{
    private const string NormalFramePath = "UI/Prefabs/VKUIBase/Window";

    public enum StackableWindowType
    {
        Normal,

        /// <summary>No frame: the topmost object of the contents is the window itself.</summary>
        None,
        Fullscreen,
        HalfWindow,
        WebView,
    }

    /// <summary>Raised once when the window has been destroyed.</summary>
    public event Action DestroyedObservers = DoNothing;

    /// <summary>The open windows, the top one last.</summary>
    public static ClearableList<GUIStackableView> ViewStack
    {
        get
        {
            var stack = World.Current.State<Stack>().Windows;
            // When the scene is reloaded, the objects of the windows are destroyed, but the windows aren't closed.
            for (var i = stack.size - 1; i >= 0; i--)
            {
                if (!stack[i].RootObject.Exists())
                    stack.RemoveAt(i);
            }
            return stack;
        }
    }

    public static bool IsWindowStackEmpty => ViewStack.size == 0;

    /// <summary>Whether <see cref="SetBackButtonActive"/> has hidden the back button.</summary>
    public bool IsDisableBackButton { get; private set; }

    protected virtual StackableWindowType WindowType => StackableWindowType.Normal;
    protected virtual bool IsEnableWindowTitle => true;
    protected virtual bool IsEnableHeader => true;
    protected virtual bool IsEnableFooter => true;
    protected virtual bool IsEnableFooterGauges => true;
    protected virtual bool IsEnableBackground => true;

    /// <summary>Whether the close button only goes back one window.</summary>
    protected virtual bool IsChangeCloseToBack => false;

    /// <summary>Whether the close button closes all windows and has the picture of the town.</summary>
    protected virtual bool IsChangeCloseToHome => false;

    protected virtual string BackgroundTexturePath => "";

    /// <summary>Music of the window; null to continue the music of the windows below.</summary>
    protected virtual BGMClips? Music => null;

    /// <summary>Returns the top window. The stack must not be empty.</summary>
    public static GUIStackableView LastViewStack() => ViewStack[ViewStack.size - 1];

    public static void HideCurrentWindow()
    {
        // A closing window isn't hidden: its closing animation would never end, so the window would stay in the stack and block the town.
        if (!IsWindowStackEmpty && LastViewStack() is { IsDestroying: false } window)
            window.Hide();
    }

    /// <summary>Closes the top window and shows the one below. Does nothing while the top window is still loading its contents.</summary>
    public static void BackWindow()
    {
        if (IsWindowStackEmpty)
        {
            DebugLog.LogError("Stack empty");
            return;
        }
        var window = LastViewStack();
        if (window.RootObject!.GetComponentsInChildren<DelayLoadComponent>().Exists(static l => l is { IsUseDelayLoading: true, IsRunning: true }))
        {
            DebugLog.Log("遅延ロード中なので BackWindow() はキャンセルされた");
            return;
        }
        ViewStack.Remove(window);
        window.PerformWindowUIEffect(false, window.BackWindowInternal);
    }

    public static void CloseAllWindows(bool destroyImmediate = false) => CloseByType<GUIStackableView>(destroyImmediate);

    /// <summary>Closes the top window, even if this isn't the top one.</summary>
    public void Back() => BackWindow();

    /// <summary>Closes only this window, without showing the one below.</summary>
    public void CloseSelf() => DestroyOrConfirm(true);

    /// <summary>Closes this window and opens another one without its opening animation, so that the tabs that both windows have stay visible.</summary>
    public void ReplaceBy(Action openWindow)
    {
        CloseSelf();
        openWindow();
        LastViewStack().Window!.SceneObject.GetComponentInChildren<WindowOpenAnimation>()?.Enabled = false;
    }

    /// <summary>Closes all windows of the stack.</summary>
    public override void Close() => CloseAllWindows();

    public void SetBackButtonActive(bool enable)
    {
        if (enable != IsDisableBackButton || FastFindInChildrenCache("BackButton") is not { } button)
            return;
        button.SetActive(enable);
        IsDisableBackButton = !enable;
    }

    public void ShowLastViewStack()
    {
        if (IsWindowStackEmpty)
            return;
        var top = LastViewStack();
        top.MoveBehindPopups();
        top.Show();
        top.OnReturn();
        top.PerformWindowUIEffect(true, top.OnReturenCameraScrollSubview);
    }

    protected override SceneObject[] CreateInternal()
    {
        if (ExistsByType(GetType()))
            CloseByType(GetType(), true);
        if (ExistsByType<GUIPopupView>())
            CloseByType<GUIPopupView>(false);
        HideCurrentWindow();
        var instances = base.CreateInternal();
        CreateWindow(FramePath, RootObject!);
        PerformWindowUIEffect(true, null);
        ConfigureFrame();
        ViewStack.Add(this);
        PlayMusic();
        return instances;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var closeButton = FastFindInChildrenCache("CloseButton");
        if (IsChangeCloseToBack)
            closeButton!.GetComponentInChildren<VKUIActionCallerComponent>()!.action = UIActionType.BackWindowUIAction;
        if (IsChangeCloseToHome)
        {
            closeButton!.GetComponentInChildren<VKUIActionCallerComponent>()!.action = UIActionType.CloseAllWindowUIAction;
            closeButton.GetComponentInChildren<SpriteWidget>()!.SpriteName = "town_button";
        }
        if (IsDisableBackButton)
            FastFindInChildrenCache("BackButton")?.SetActive(false);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ViewStack.Remove(this);
        PlayMusic();
        var handlers = DestroyedObservers;
        DestroyedObservers = DoNothing;
        handlers();
    }

    protected override void PerformWindowUIEffect(bool isPlayFoward, Action? finishAction)
    {
        if (isPlayFoward)
            PlayOpeningAnimation();
        finishAction.Call();
    }

    /// <summary>Plays the common opening animation. Does nothing for windows without a frame.</summary>
    protected void PlayOpeningAnimation()
    {
        if (Window.Exists() && Window.WindowObject is { } windowObject && windowObject != Window.SceneObject && windowObject.Transform.Children.FirstOrDefault() is { } contents)
            WindowOpenAnimation.Play(contents.SceneObject);
    }

    protected override void OnFinishedAnimation(bool isPlayFoward)
    {
    }

    /// <summary>Called when the player goes back from this window, while it still exists.</summary>
    protected virtual void OnBack()
    {
    }

    /// <summary>Called when the player has gone back from this window and it is closed.</summary>
    protected virtual void OnBackAndClosed()
    {
    }

    /// <summary>Called when the player has returned to this window from the one above it.</summary>
    protected virtual void OnReturn()
    {
    }

    /// <summary>Plays the music of the topmost window that has any. If none has, plays the music of the town.</summary>
    internal static void PlayMusic()
    {
        var windows = ViewStack;
        BGMClips? music = null;
        for (var i = windows.size - 1; i >= 0 && music == null; i--)
            music = windows[i].Music;
        SoundManager.PlayTownBGM(music);
    }

    private string FramePath => WindowType switch
    {
        StackableWindowType.None => "",
        StackableWindowType.Fullscreen => NormalFramePath + "_Fullscreen",
        StackableWindowType.WebView => NormalFramePath + "_WebView",
        _ => NormalFramePath,
    };

    private void ConfigureFrame()
    {
        if (!IsEnableWindowTitle)
        {
            UpdateProperty(Visible("WindowTitle", false), ignoreEnableProperty: true);
            UpdateProperty(Visible("Label", false), ignoreEnableProperty: true);
        }
        if (!IsEnableHeader)
            UpdateProperty(Visible("Header", false), ignoreEnableProperty: true);
        if (!IsEnableFooter)
            UpdateProperty(Visible("Footer", false), ignoreEnableProperty: true);
        if (BackgroundTexturePath.Length > 0)
            UpdateProperty(Picture("BackGround", Resources2.Load<Texture>(BackgroundTexturePath, false)));
        if (!IsEnableBackground)
            Window!.BackgroundTexture?.SceneObject.SetActive(false);
        if (IsEnableFooterGauges && FastFindInChildrenCache("GaugesAnchor") is { } anchor)
            AddFooterGauges(anchor);
    }

    private void AddFooterGauges(SceneObject anchor)
    {
        // Windows without a frame would use the gauges of the normal frame, but currently none has a "GaugesAnchor".
        var path = (FramePath.Length > 0 ? FramePath : NormalFramePath) + "FooterGauges";
        AddChild(anchor, Resources2.LoadPrefab(path, allowNull: false)!);
        RefreshCaches();
        SetSortingOrder(SortOrder);
    }

    /// <summary>Puts the window behind all visible popups. Called when it becomes the top window again.</summary>
    private void MoveBehindPopups()
    {
        var popups = CreatedViews.OfType<GUIPopupView>().Where(static popup => popup.Visible).ToArray();
        if (popups.Length == 0)
            return;
        SetSortingOrder(Math.Min(SortOrder, popups.Min(static popup => popup.SortOrder) - 1));
        HideByPopupView();
    }

    private void BackWindowInternal()
    {
        OnBack();
        ShowLastViewStack();
        DestroyOrConfirm(true);
        OnBackAndClosed();
    }

    private class Stack
    {
        public ClearableList<GUIStackableView> Windows { get; } = new();
    }
}

/// <summary>
/// A window that has no frame by default. When it opens, popups disappear immediately, without their closing animation.
/// </summary>
public class GUIFullScreenStackableView : GUIStackableView
{
    protected override StackableWindowType WindowType => StackableWindowType.None;

    /// <summary>Shows all open popups. Popups that closed when the window opened don't return.</summary>
    public static void ShowViews() => ForeachView<GUIPopupView>(static popup => popup.Show());

    protected override SceneObject[] CreateInternal()
    {
        ForeachView<GUIPopupView>(static popup => popup.Hide());
        return base.CreateInternal();
    }

    protected override void OnBack()
    {
        base.OnBack();
        ShowViews();
    }

    protected override void OnDestroyed()
    {
        ShowViews();
        base.OnDestroyed();
    }
}

/// <summary>A window that fills the screen, with its frame drawn over the contents.</summary>
public class GUIFullScreenWindowStackableView : GUIFullScreenStackableView
{
    protected override StackableWindowType WindowType => StackableWindowType.Fullscreen;

    protected override void CreateWindow(string path, SceneObject child)
    {
        CreateWindowInternal(path, child);
        SetContentDepth(child, 0);
        var frame = RootObject!.GetComponent<Panel>();
        if (frame != null && RootObject != child)
            frame.Depth = child.GetComponentsInChildren<Panel>(includeInactive: true).Max(static p => p.Depth) + 1;
        SetSortingOrder(0);
    }
}

[UIAction(UIActionType.BackWindowUIAction)]
public class BackWindowUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender) => GUIStackableView.BackWindow();
}

/// <summary>Returns to the title screen.</summary>
[UIAction(UIActionType.MaintCloseButton)]
public class LoadCurrentSceneUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender) => GameEnvironment.LoadCurrentScene();
}

using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A menu window on the one stack: opening it hides the window below, going back shows that again, and closing closes the
/// whole stack. The flags choose the parts of the common frame.
/// </summary>
public class GUIStackableView : GUIWindowedView
{
    private const string WindowPath = "UI/Prefabs/VKUIBase/Window";

    public enum StackableWindowType
    {
        Normal,

        /// <summary>No frame: the contents' topmost object is the window itself.</summary>
        None,
        Fullscreen,
        HalfWindow,
        WebView,
    }

    /// <summary>Raised once when the window has been destroyed.</summary>
    public event Action DestroyedObservers = Nothing;

    /// <summary>The open windows, the top one last.</summary>
    public static ClearableList<GUIStackableView> ViewStack
    {
        get
        {
            var stack = World.Current.State<Stack>().Windows;
            // A reload of the scene takes the windows' objects without closing them.
            for (var i = stack.size - 1; i >= 0; i--)
            {
                if (!stack[i].RootObject.Exists())
                    stack.RemoveAt(i);
            }
            return stack;
        }
    }

    public static bool IsWindowStackEmpty => ViewStack.size == 0;

    public bool IsDisableBackButton { get; private set; }

    protected virtual StackableWindowType WindowType => StackableWindowType.Normal;
    protected virtual bool IsEnableWindowTitle => true;
    protected virtual bool IsEnableHeader => true;
    protected virtual bool IsEnableFooter => true;
    protected virtual bool IsEnableFooterGauges => true;
    protected virtual bool IsEnableBackground => true;

    /// <summary>The close button goes back one window.</summary>
    protected virtual bool IsChangeCloseToBack => false;

    /// <summary>The close button closes all windows and shows the town.</summary>
    protected virtual bool IsChangeCloseToHome => false;

    protected virtual string BackgroundTexturePath => "";

    /// <summary>What is heard while the window is open; null leaves it to those below.</summary>
    protected virtual BGMClips? Music => null;

    public static GUIStackableView LastViewStack() => ViewStack[ViewStack.size - 1];

    public static void HideCurrentWindow()
    {
        // Out of sight, a menu that is closing would stay in the stack, and the town deaf behind it.
        if (!IsWindowStackEmpty && LastViewStack() is { IsDestroying: false } window)
            window.Hide();
    }

    /// <summary>Closes the top window and shows the one below. Refused while the window still fills itself.</summary>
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

    public void Back() => BackWindow();

    public void CloseSelf() => DestroyOrConfirm(true);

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
        top.StayBelowPopups();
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
        ShowFrameParts();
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
        var told = DestroyedObservers;
        DestroyedObservers = Nothing;
        told();
    }

    protected override void PerformWindowUIEffect(bool isPlayFoward, Action? finishAction)
    {
        if (isPlayFoward)
            PlayEntrance();
        finishAction.Call();
    }

    /// <summary>Windows without a frame have entrances of their own.</summary>
    protected void PlayEntrance()
    {
        if (Window.Exists() && Window.WindowObject is { } place && place != Window.SceneObject && place.Transform.Children.FirstOrDefault() is { } contents)
            WindowEntrance.Play(contents.SceneObject);
    }

    protected override void OnFinishedAnimation(bool isPlayFoward)
    {
    }

    /// <summary>Going back from this window; it still exists.</summary>
    protected virtual void OnBack()
    {
    }

    /// <summary>The player went back from this window, and it is gone.</summary>
    protected virtual void OnBackAndClosed()
    {
    }

    /// <summary>The player came back to this window.</summary>
    protected virtual void OnReturn()
    {
    }

    /// <summary>That of the foremost window with music of its own, or else the town's.</summary>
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
        StackableWindowType.Fullscreen => WindowPath + "_Fullscreen",
        StackableWindowType.WebView => WindowPath + "_WebView",
        _ => WindowPath,
    };

    private void ShowFrameParts()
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
        // Windows without a frame have room for the plain frame's gauges.
        var path = (FramePath.Length > 0 ? FramePath : WindowPath) + "FooterGauges";
        AddChild(anchor, Resources2.LoadPrefab(path, allowNull: false)!);
        RefreshCaches();
        SetSortingOrder(SortOrder);
    }

    /// <summary>What was told before the player was led back lies over this window too.</summary>
    private void StayBelowPopups()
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

/// <summary>A window without a frame that fills the screen. Popups stay behind it and come back with it gone.</summary>
public class GUIFullScreenStackableView : GUIStackableView
{
    protected override StackableWindowType WindowType => StackableWindowType.None;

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

/// <summary>Contents that fill the screen with the frame drawn over them.</summary>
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

/// <summary>Back to the title.</summary>
[UIAction(UIActionType.MaintCloseButton)]
public class LoadCurrentSceneUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender) => GameEnvironment.LoadCurrentScene();
}

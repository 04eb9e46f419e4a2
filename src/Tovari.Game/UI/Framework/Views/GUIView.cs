using Tovari.Engine;

namespace Tovari;

public enum CloseReason
{
    Normal,
    ApplicationQuitCall,
}

/// <summary>Passed to the view before it is destroyed.</summary>
public class ClosingEventArgs(CloseReason closeReason)
{
    /// <summary>Whether the view destroys itself later, after its closing animation. Ignored if the view must close immediately.</summary>
    public bool Cancel { get; set; }

    public CloseReason CloseReason { get; } = closeReason;
}

/// <summary>Marks views that are hidden and reused instead of being destroyed. No class implements this interface.</summary>
public interface IPooledGUIView
{
    void OnRestoreFromPool();

    void OnPooled();

    /// <summary>Whether closing destroys the view, as if it weren't pooled.</summary>
    bool IgnorePoolFlag { get; set; }
}

/// <summary>
/// The base class of windows, dialogs, effects and other views, which are created from templates. Each <see cref="GUIInfo"/> contains settings for
/// some objects of a view.
/// </summary>
public abstract partial class GUIView
{
    protected static readonly Action DoNothing = static () => { };

    /// <summary>Whether <see cref="DestroyOrConfirm"/> has been called. Only <see cref="Restore"/> resets this field.</summary>
    private bool isDestroyOrConfirm;

    /// <summary>
    /// Whether <see cref="DestroyInternal"/> must still run. Prevents a second run, because both <see cref="DestroyOrConfirm"/> and the end of the
    /// closing animation can call it.
    /// </summary>
    private bool isDestructionPending;

    protected GUIView() => RemoveLostViews();

    /// <summary>Raised when the view has been destroyed or put into the pool.</summary>
    public event Action CloseObservers = DoNothing;

    /// <summary>Additional information for the screen statistics.</summary>
    public string? LogOption { get; set; }

    /// <summary>Name for log messages.</summary>
    public string Name { get; protected set; } = "";

    public Player Player => GameEnvironment.GetCurrentPlayer()!;

    public bool IsCreated { get; protected set; }

    public bool IsPooled { get; private set; }

    /// <summary>Whether the view stays hidden when the views above it have closed.</summary>
    public bool IgnoreReturnToShow { get; set; }

    /// <summary>Whether <see cref="DestroyOrConfirm"/> has been called. Never reset, even if the view opens again.</summary>
    public bool IsDestroying { get; private set; }

    /// <summary>Whether the home screen has opened the view automatically.</summary>
    public bool IsAutoPerformOnBuildMainUI { get; set; }

    /// <summary>Records to apply when the view is created.</summary>
    public ClearableList<GUIInfo> Properties { get; } = new();

    public ClearableList<string> TemplatePathList { get; } = new();

    public SceneObject? RootObject { get; protected set; }

    public bool Visible => RootObject.Exists() && RootObject.ActiveSelf;

    /// <summary>Whether the view is a screen, window, popup or story scene. <see cref="GUIFullScreenView.Count"/> counts the visible ones.</summary>
    internal virtual bool CoversField => false;

    protected bool IsPooledGUIView => this is IPooledGUIView { IgnorePoolFlag: false };

    /// <summary>Builds the view and shows it.</summary>
    public void Create()
    {
        CreatingView = this;
        try
        {
            CreateInternal();
        }
        finally
        {
            CreatingView = null;
        }
        OnCreated();
        LogCreate();
        VKUIElementComponentNGUI.PauseClick(false);
    }

    public virtual void Close() => DestroyOrConfirm(false);

    /// <summary>Closes the view, after its closing animation or immediately.</summary>
    public void DestroyOrConfirm(bool destroyImmediate)
    {
        if (isDestroyOrConfirm && IsPooledGUIView)
            return;
        isDestroyOrConfirm = true;
        IsDestroying = true;
        isDestructionPending = true;
        if (!IsPooledGUIView)
        {
            Registry.CreatedViews.Remove(this);
            Registry.PooledViews.Remove(this);
        }
        Registry.AddClosing(this);

        var args = new ClosingEventArgs(GameEnvironment.IsApplicationQuit ? CloseReason.ApplicationQuitCall : CloseReason.Normal);
        OnDestroying(args);
        if (!args.Cancel || args.CloseReason != CloseReason.Normal || destroyImmediate)
            DestroyInternal();
    }

    /// <summary>Shows a view from the pool again.</summary>
    public void Restore() => SafeCallMethod(() =>
    {
        if (this is not IPooledGUIView pooled)
        {
            LogService.LogWarning("IPooledGUIView ではないのにRestoreしようとした. : " + Name);
            return;
        }
        Show();
        IsPooled = false;
        isDestroyOrConfirm = false;
        pooled.OnRestoreFromPool();
    });

    public virtual void Show() => SafeCallMethod(() => RootObject!.SetActive(true));

    public virtual void Hide() => SafeCallMethod(() => RootObject!.SetActive(false));

    /// <summary>Creates the objects and returns the topmost one of each template.</summary>
    protected virtual SceneObject[] CreateInternal()
    {
        CheckTemplates();
        var top = TemplatePathList.size > 1 ? new SceneObject(GetType().Name) : null;
        var instances = InstantiateTemplates(top);
        RootObject = top ?? instances[^1];
        Name = RootObject.Name + " : " + GetType().Name;
        IsCreated = true;
        RefreshCaches();
        Registry.AddCreated(this);
        CreatingView = null;
        return instances;
    }

    protected virtual void OnCreated()
    {
    }

    /// <summary>
    /// Called before the view is destroyed. Overrides that set <see cref="ClosingEventArgs.Cancel"/> must call <see cref="DestroyInternal"/>.
    /// </summary>
    protected abstract void OnDestroying(ClosingEventArgs e);

    protected virtual void OnDestroyed() => LogDestory();

    protected virtual void DestroyRootObject()
    {
        Scene.Destroy(RootObject);
        RootObject = null;
    }

    /// <summary>
    /// Destroys the view or puts it into the pool, as the last step of closing. Further calls have no effect until <see cref="DestroyOrConfirm"/> is
    /// called again.
    /// </summary>
    protected void DestroyInternal()
    {
        if (!isDestructionPending)
            return;
        isDestructionPending = false;
        Registry.ClosingViews.Remove(this);
        if (this is IPooledGUIView { IgnorePoolFlag: false } pooled)
        {
            IsPooled = true;
            Hide();
            if (!GameEnvironment.IsApplicationQuit)
                pooled.OnPooled();
        }
        else if (RootObject.Exists())
        {
            DestroyRootObject();
            ReleaseCaches();
            if (!GameEnvironment.IsApplicationQuit)
                OnDestroyed();
            IsCreated = false;
        }
        CloseObservers();
    }

    /// <summary>Runs the action if the root object of the view exists. Otherwise logs a warning and returns false.</summary>
    protected bool SafeCallMethod(Action action)
    {
        if (!RootObject.Exists())
        {
            LogService.LogWarning("UIの操作中にViewのルートオブジェクトが存在しない. : " + Name);
            return false;
        }
        action();
        return true;
    }

    protected void CheckTemplates()
    {
        if (TemplatePathList.size == 0)
            throw new InvalidOperationException("読み込むプレハブを指定せずにViewを生成しようとした: " + GetType().Name);
    }

    protected SceneObject[] InstantiateTemplates(SceneObject? parent)
    {
        var instances = new SceneObject[TemplatePathList.size];
        for (var i = 0; i < instances.Length; i++)
        {
            instances[i] = AddChild(parent, LoadTemplateByOption(TemplatePathList[i]));
            instances[i].Name = instances[i].Name.Replace("(Clone)", "");
        }
        return instances;
    }
}

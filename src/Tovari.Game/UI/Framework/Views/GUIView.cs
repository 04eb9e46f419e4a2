using Tovari.Engine;

namespace Tovari;

public enum CloseReason
{
    Normal,
    ApplicationQuitCall,
}

/// <summary>Handed to the closing hook, which cancels when it ends the view itself later.</summary>
public class ClosingEventArgs(CloseReason closeReason)
{
    public bool Cancel { get; set; }

    public CloseReason CloseReason { get; } = closeReason;
}

/// <summary>Marks a view that is hidden and used again instead of destroyed.</summary>
public interface IPooledGUIView
{
    void OnRestoreFromPool();

    void OnPooled();

    /// <summary>Set, the next close destroys the view like any other.</summary>
    bool IgnorePoolFlag { get; set; }
}

/// <summary>
/// A screen, dialog or floating panel: built from its templates when it is created, filled through records that name its
/// objects, and closed by one fixed sequence.
/// </summary>
public abstract partial class GUIView
{
    protected static readonly Action Nothing = static () => { };

    private bool isDestroyOrConfirm;

    /// <summary>A view whose closing effect has ended, or that was ended without waiting for it, must not end again.</summary>
    private bool isFinalStepDue;

    protected GUIView() => ForgetLostViews();

    /// <summary>Raised when the view has been destroyed or put into the pool.</summary>
    public event Action CloseObservers = Nothing;

    /// <summary>Told to the screen statistics with the view's name.</summary>
    public string? LogOption { get; set; }

    /// <summary>For messages to engineers.</summary>
    public string Name { get; protected set; } = "";

    public Player Player => GameEnvironment.GetCurrentPlayer()!;

    public bool IsCreated { get; protected set; }

    public bool IsPooled { get; private set; }

    /// <summary>Stays hidden when the screens above it have closed.</summary>
    public bool IgnoreReturnToShow { get; set; }

    /// <summary>Set once a close has begun, for good.</summary>
    public bool IsDestroying { get; private set; }

    /// <summary>Whether the home screen opened it by itself, one after another from its list.</summary>
    public bool IsAutoPerformOnBuildMainUI { get; set; }

    /// <summary>What the view's objects show and do from the beginning.</summary>
    public ClearableList<GUIInfo> Properties { get; } = new();

    public ClearableList<string> TemplatePathList { get; } = new();

    public SceneObject? RootObject { get; protected set; }

    public bool Visible => RootObject.Exists() && RootObject.ActiveSelf;

    /// <summary>Nothing of the field can be seen beside it.</summary>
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

    /// <summary>Closes the view; it waits for its closing effect unless that is to be cut off.</summary>
    public void DestroyOrConfirm(bool destroyImmediate)
    {
        if (isDestroyOrConfirm && IsPooledGUIView)
            return;
        isDestroyOrConfirm = true;
        IsDestroying = true;
        isFinalStepDue = true;
        if (!IsPooledGUIView)
        {
            Registry.Created.Remove(this);
            Registry.Pooled.Remove(this);
        }
        Registry.AddClosing(this);

        var args = new ClosingEventArgs(GameEnvironment.IsApplicationQuit ? CloseReason.ApplicationQuitCall : CloseReason.Normal);
        OnDestroying(args);
        if (!args.Cancel || args.CloseReason != CloseReason.Normal || destroyImmediate)
            DestroyInternal();
    }

    /// <summary>Takes a view back from the pool.</summary>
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

    /// <summary>Builds the objects and gives the topmost one of each template.</summary>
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

    /// <summary>Runs before the end of the view, which it may take over by cancelling.</summary>
    protected abstract void OnDestroying(ClosingEventArgs e);

    protected virtual void OnDestroyed() => LogDestory();

    protected virtual void DestroyRootObject()
    {
        Scene.Destroy(RootObject);
        RootObject = null;
    }

    /// <summary>The last step of closing. Who cancelled in the closing hook calls it; only the first call counts.</summary>
    protected void DestroyInternal()
    {
        if (!isFinalStepDue)
            return;
        isFinalStepDue = false;
        Registry.Closing.Remove(this);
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

    /// <summary>False, with a warning, when the view has no objects to do it with.</summary>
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

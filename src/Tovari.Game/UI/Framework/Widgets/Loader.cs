using Tovari.Engine;

namespace Tovari;

public enum LoadingMode
{
    /// <summary>A small loading indicator.</summary>
    Normal,

    /// <summary>An opaque loading screen. The scene can change behind it.</summary>
    FullScreen,
}

/// <summary>
/// Shows a loading indicator while the player must wait for an answer from the server, and during other long operations. Such an operation begins
/// with <see cref="StartLoad"/> and ends when the returned object is disposed.
/// </summary>
public static class Loader
{
    private static readonly Action DoNothing = static () => { };

    /// <summary>Raised when the last running operation has ended. Each handler is called only once.</summary>
    public static event Action OnLoadedObservers
    {
        add => State.LoadedHandlers += value;
        remove => State.LoadedHandlers = State.LoadedHandlers - value ?? DoNothing;
    }

    /// <summary>Raised by <see cref="FixActive"/> if the player needn't wait for an answer.</summary>
    public static event Action NonWaitingFutureObservers
    {
        add => State.NotWaitingHandlers += value;
        remove => State.NotWaitingHandlers = State.NotWaitingHandlers - value ?? DoNothing;
    }

    public static bool IsLoading => State.RunningLoads.Count > 0;

    /// <summary>Whether the indicators stay hidden, even while operations are running.</summary>
    public static bool IsDisableLoader
    {
        get => State.IsDisabled;
        set => State.IsDisabled = value;
    }

    /// <summary>False while the loading screen fades in. Until the fade has ended, nothing behind the loading screen may change.</summary>
    public static bool IsReady => Manager?.IsReady ?? true;

    /// <summary>Whether the loading screen replaces the small indicator.</summary>
    public static bool IsFullScreen => Manager?.IsFullScreen ?? false;

    /// <summary>Whether an indicator blocks touches, even if it is still invisible.</summary>
    public static bool IsActiveEffect => State.Manager.Exists() && State.Manager.IsActiveEffect;

    /// <summary>Whether the player must wait for an answer from the server.</summary>
    public static bool IsPlayerAwaitingAnswer => AwaitedAnswerCount > 0;

    internal static int AwaitedAnswerCount
    {
        get => State.AwaitedAnswerCount;
        set => State.AwaitedAnswerCount = Math.Max(0, value);
    }

    internal static bool IsIndicatorNeeded => IsLoading || IsPlayerAwaitingAnswer;

    private static LoaderState State => World.Current.State<LoaderState>();

    /// <summary>Created on first use; null if its template doesn't exist.</summary>
    private static LoadingEffectManager? Manager
    {
        get
        {
            if (State.Manager.Exists())
                return State.Manager;
            if (Resources2.LoadPrefab(GUITemplatePaths.LOADING_EFFECT_MANAGER, allowNull: true) is not { } template)
                return null;
            State.Manager = Scene.Instantiate(template).GetComponent<LoadingEffectManager>();
            State.Manager?.SetActive(false, false);
            return State.Manager;
        }
    }

    public static LoadInstance StartLoad(LoadingMode mode = LoadingMode.Normal)
    {
        var load = new LoadInstance();
        State.RunningLoads.Add(load);
        if (mode == LoadingMode.FullScreen && Manager is { } manager)
            manager.IsFullScreen = true;
        FixActive();
        return load;
    }

    public static void EndLoad(LoadInstance load)
    {
        if (State.RunningLoads.Remove(load) && !IsLoading)
        {
            var wasFullScreen = IsFullScreen;
            // Before the event, because a handler can start another load.
            Manager?.IsFullScreen = false;
            RaiseLoaded();
            if (wasFullScreen)
            {
                // Skips the next frame, which is already slow, because it is the first to draw everything behind the loading screen.
                var world = World.Current;
                world.Post(() => world.Post(world.Module<AssetStore>().ReleaseUnused));
            }
        }
        FixActive();
    }

    /// <summary>Updates the loading indicators.</summary>
    public static void FixActive()
    {
        if (Manager is not { } manager)
            return;
        manager.FixActive();
        if (!IsPlayerAwaitingAnswer)
            State.NotWaitingHandlers();
    }

    /// <summary>Hides the indicators, or shows them again if something is still loading.</summary>
    public static void SetVisibleEffect(bool isVisible)
    {
        if (isVisible)
            Manager?.FixActive();
        else
            Manager?.SetActive(false, isImmediate: true);
    }

    /// <summary>Ends all operations, raises <see cref="OnLoadedObservers"/> and removes all handlers.</summary>
    public static void Reset()
    {
        State.RunningLoads.Clear();
        RaiseLoaded();
        State.NotWaitingHandlers = DoNothing;
        if (State.Manager.Exists())
            State.Manager.Reset();
    }

    /// <summary>Runs the action at the end of this frame, unless the object has been destroyed or deactivated by then.</summary>
    public static void DelayedPerform(SceneObject sceneObject, Action action) => DelayLoadComponent.GetOrAddComponent(sceneObject).Perform(sceneObject, action);

    private static void RaiseLoaded()
    {
        var handlers = State.LoadedHandlers;
        State.LoadedHandlers = DoNothing;
        handlers();
    }

    /// <summary>An operation that lasts until this object is disposed.</summary>
    public sealed class LoadInstance : IDisposable
    {
        public void Dispose()
        {
            if (State.RunningLoads.Contains(this))
                EndLoad(this);
        }
    }

    private class LoaderState
    {
        public HashSet<LoadInstance> RunningLoads { get; } = [];

        public LoadingEffectManager? Manager { get; set; }

        public bool IsDisabled { get; set; }

        public int AwaitedAnswerCount { get; set; }

        public Action LoadedHandlers { get; set; } = DoNothing;

        public Action NotWaitingHandlers { get; set; } = DoNothing;
    }
}

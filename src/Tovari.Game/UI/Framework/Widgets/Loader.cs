using Tovari.Engine;

namespace Tovari;

public enum LoadingMode
{
    /// <summary>A small sign that something is on its way.</summary>
    Normal,

    /// <summary>An opaque cover, behind which a whole scene can change.</summary>
    FullScreen,
}

/// <summary>
/// Long work stands in <c>using (Loader.StartLoad(mode))</c>. The player sees an indicator while any such work runs, or the
/// session waits for an answer.
/// </summary>
public static class Loader
{
    private static readonly Action Nothing = static () => { };

    /// <summary>Raised once when the last load has ended.</summary>
    public static event Action OnLoadedObservers
    {
        add => State.Loaded += value;
        remove => State.Loaded = State.Loaded - value ?? Nothing;
    }

    /// <summary>Raised whenever the indicators are brought up to date and no answer is waited for.</summary>
    public static event Action NonWaitingFutureObservers
    {
        add => State.NotWaiting += value;
        remove => State.NotWaiting = State.NotWaiting - value ?? Nothing;
    }

    public static bool IsLoading => State.Running.Count > 0;

    /// <summary>While true, loads are counted but nothing of them shows.</summary>
    public static bool IsDisableLoader
    {
        get => State.IsDisabled;
        set => State.IsDisabled = value;
    }

    /// <summary>False while the cover comes or goes: what lies behind it mustn't change yet.</summary>
    public static bool IsReady => Manager?.IsReady ?? true;

    public static bool IsFullScreen => Manager?.IsFullScreen ?? false;

    public static bool IsActiveEffect => State.Manager.Exists() && State.Manager.IsActiveEffect;

    /// <summary>The session waits for the server, and the player with it.</summary>
    public static bool IsAwaitingAnswer => AwaitedAnswers > 0;

    internal static int AwaitedAnswers
    {
        get => State.AwaitedAnswers;
        set => State.AwaitedAnswers = Math.Max(0, value);
    }

    internal static bool IsWanted => IsLoading || IsAwaitingAnswer;

    private static LoaderState State => World.Current.State<LoaderState>();

    /// <summary>Made when it is first needed; null without its template.</summary>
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
        State.Running.Add(load);
        if (mode == LoadingMode.FullScreen && Manager is { } manager)
            manager.IsFullScreen = true;
        FixActive();
        return load;
    }

    public static void EndLoad(LoadInstance load)
    {
        if (State.Running.Remove(load) && !IsLoading)
        {
            TellLoaded();
            if (Manager is { IsFullScreen: true } manager)
            {
                manager.IsFullScreen = false;
                // The next frame draws all that the cover has hidden; the one after it has time for this.
                var world = World.Current;
                world.Post(() => world.Post(world.Module<AssetStore>().ReleaseUnused));
            }
        }
        FixActive();
    }

    /// <summary>Brings the indicators up to date.</summary>
    public static void FixActive()
    {
        if (Manager is not { } manager)
            return;
        manager.FixActive();
        if (!IsAwaitingAnswer)
            State.NotWaiting();
    }

    /// <summary>Dialogs take the indicators away while they ask something.</summary>
    public static void SetVisibleEffect(bool isVisible)
    {
        if (isVisible)
            Manager?.FixActive();
        else
            Manager?.SetActive(false, isImmediate: true);
    }

    /// <summary>Forgets everything, for a new scene.</summary>
    public static void Reset()
    {
        State.Running.Clear();
        TellLoaded();
        State.NotWaiting = Nothing;
        if (State.Manager.Exists())
            State.Manager.Reset();
    }

    /// <summary>Runs the action at the end of this frame, unless the object is gone by then.</summary>
    public static void DelayedPerform(SceneObject it, Action action) => DelayLoadComponent.GetOrAddComponent(it).Perform(it, action);

    private static void TellLoaded()
    {
        var told = State.Loaded;
        State.Loaded = Nothing;
        told();
    }

    /// <summary>One load that runs until it is disposed of.</summary>
    public sealed class LoadInstance : IDisposable
    {
        public void Dispose()
        {
            if (State.Running.Contains(this))
                EndLoad(this);
        }
    }

    private class LoaderState
    {
        public HashSet<LoadInstance> Running { get; } = [];

        public LoadingEffectManager? Manager { get; set; }

        public bool IsDisabled { get; set; }

        public int AwaitedAnswers { get; set; }

        public Action Loaded { get; set; } = Nothing;

        public Action NotWaiting { get; set; } = Nothing;
    }
}

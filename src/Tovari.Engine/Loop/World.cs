using System.Collections.Concurrent;

namespace Tovari.Engine;

/// <summary>
/// Everything alive, and the frame that moves it. One world belongs to the thread that made it; it needs neither a
/// window nor a sound device and can be stepped by hand.
/// </summary>
public sealed partial class World : IDisposable
{
    [ThreadStatic]
    private static World? current;

    private static volatile World? newest;

    private readonly Dictionary<Type, WorldModule> modules = [];
    private readonly List<WorldModule> moduleOrder = [];
    private readonly ConcurrentDictionary<Type, object> states = [];
    private readonly List<Action>[] stages = Enum.GetValues<FrameStage>().Select(_ => new List<Action>()).ToArray();

    /// <param name="isAside">Threads without a world go on writing into the log of the one before.</param>
    public World(bool isAside = false)
    {
        current = this;
        if (!isAside)
            newest = this;
        Coroutines = new CoroutineRunner();
        Calls = new DelayedCalls(this);
    }

    /// <summary>The world of this thread; code outside the main thread has none.</summary>
    public static World Current => current ?? throw new InvalidOperationException("This thread has no world");

    public static bool HasCurrent => current != null;

    /// <summary>From now on this thread works for that world.</summary>
    public static void Use(World? world) => current = world;

    /// <summary>The world of this thread, or the newest one for threads without: those of connections write into its log.</summary>
    public static World? Nearest => current ?? newest;

    public Clock Clock { get; } = new();

    internal List<Transform> Roots { get; } = [];
    internal TagIndex Tags { get; } = new();
    internal CoroutineRunner Coroutines { get; }
    internal DelayedCalls Calls { get; }

    public IReadOnlyList<Transform> RootTransforms => Roots;

    public T Module<T>() where T : WorldModule, new()
    {
        if (modules.TryGetValue(typeof(T), out var known))
            return (T)known;
        var module = new T { World = this };
        modules.Add(typeof(T), module);
        moduleOrder.Add(module);
        module.Attach();
        return module;
    }

    /// <summary>
    /// What lives as long as the world and belongs to no scene, made when it is first asked for. Keep session state here
    /// and not in static fields: two worlds in one process, as in tests, must not meet.
    /// </summary>
    public T State<T>() where T : class, new() => (T)states.GetOrAdd(typeof(T), static _ => new T());

    /// <summary>Runs the action in that stage of every frame, after those that were added before.</summary>
    public void At(FrameStage stage, Action action) => stages[(int)stage].Add(action);

    public void Dispose()
    {
        DestroyRoots(static _ => true);
        for (var i = moduleOrder.Count - 1; i >= 0; i--)
            Guard.Run(moduleOrder[i], static m => m.Detach());
        if (current == this)
            current = null;
        if (newest == this)
            newest = null;
    }

    private void Run(FrameStage stage)
    {
        var actions = stages[(int)stage];
        for (var i = 0; i < actions.Count; i++)
            Guard.Run(actions[i]);
    }
}

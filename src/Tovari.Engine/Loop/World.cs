using System.Collections.Concurrent;

namespace Tovari.Engine;

/// <summary>
/// All objects of a running game, updated frame by frame. Each world may only run on one thread at a time. A world needs neither a window nor a sound
/// device, so tests can run it, too.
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

    /// <summary>Creates a world and makes it the world of this thread.</summary>
    /// <param name="isSecondary">If true, threads without a world keep writing to the log of the previous world.</param>
    public World(bool isSecondary = false)
    {
        current = this;
        if (!isSecondary)
            newest = this;
        Coroutines = new CoroutineRunner();
        DelayedCalls = new DelayedCalls(this);
    }

    /// <summary>The world of this thread. Throws an exception if the thread has none.</summary>
    public static World Current => current ?? throw new InvalidOperationException("This thread has no World. Create one here, or assign one with World.SetCurrent.");

    public static bool HasCurrent => current != null;

    /// <summary>Sets the world of this thread; null for none.</summary>
    public static void SetCurrent(World? world) => current = world;

    /// <summary>
    /// The world of this thread. Without one, the newest world that isn't secondary, so that network threads can write to its log. Null after that
    /// world is disposed.
    /// </summary>
    public static World? CurrentOrNewest => current ?? newest;

    public Clock Clock { get; } = new();

    internal List<Transform> Roots { get; } = [];
    internal TagIndex Tags { get; } = new();
    internal CoroutineRunner Coroutines { get; }
    internal DelayedCalls DelayedCalls { get; }

    public IReadOnlyList<Transform> RootTransforms => Roots;

    /// <summary>Returns the world's module of this type, created on first use.</summary>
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
    /// Returns the world's single instance of this type, created on first use. For state that outlives scenes: static fields would be
    /// shared by several worlds in one process, as in tests.
    /// </summary>
    public T State<T>() where T : class, new() => (T)states.GetOrAdd(typeof(T), static _ => new T());

    /// <summary>Runs the action whenever the stage runs, after the actions that were added to this stage before.</summary>
    public void AddToStage(FrameStage stage, Action action) => stages[(int)stage].Add(action);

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

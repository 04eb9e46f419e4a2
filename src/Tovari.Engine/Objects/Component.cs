using System.Collections;

namespace Tovari.Engine;

/// <summary>
/// One behaviour of a scene object. Hooks come in this order: create, enable (both inside instantiation, or when the
/// object first becomes active), start (once, before the first step), updates, disable, destroy.
/// </summary>
public abstract class Component : EngineObject
{
    private SceneObject? sceneObject;
    private bool enabled = true;

    public SceneObject SceneObject => sceneObject ?? throw new InvalidOperationException($"{GetType().Name} is on no object yet");

    public Transform Transform => SceneObject.Transform;

    public World World => SceneObject.World;

    public override string Name
    {
        get => sceneObject?.Name ?? "";
        set => SceneObject.Name = value;
    }

    /// <summary>The component's own switch; the object's active flag is another. A disabled component gets no updates.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (sceneObject != null)
                Sync();
        }
    }

    /// <summary>Whether the component gets its updates: enabled, on an active object, not destroyed.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>Between its creation hook and its last one.</summary>
    internal bool Created { get; private set; }

    internal bool Started { get; private set; }

    internal ComponentTraits Traits { get; private set; } = ComponentTraits.None;

    protected virtual void OnCreate()
    {
    }

    protected virtual void OnEnable()
    {
    }

    protected virtual void OnStart()
    {
    }

    protected virtual void OnFixedUpdate()
    {
    }

    protected virtual void OnUpdate()
    {
    }

    protected virtual void OnLateUpdate()
    {
    }

    protected virtual void OnDisable()
    {
    }

    /// <summary>Runs for every component that was created, on hidden objects too. The component still exists in it.</summary>
    protected virtual void OnDestroy()
    {
    }

    /// <summary>
    /// The program really stands still between pause and resume; losing the focus is no pause. A machine that slept tells
    /// both after it: the time that was missed began at <see cref="Clock.LastFrameEnd"/>.
    /// </summary>
    protected virtual void OnPause(bool paused)
    {
    }

    protected virtual void OnQuit()
    {
    }

    internal void Attach(SceneObject owner)
    {
        sceneObject = owner;
        Traits = ComponentTraits.Of(GetType());
    }

    /// <summary>Runs the hooks that lead from the component's last known state to the present one.</summary>
    internal void Sync()
    {
        // On an object that runs its last hooks, or has run them, nothing wakes any more.
        if (Lifetime != Lifetime.Alive || SceneObject.Lifetime >= Lifetime.Ending)
            return;
        if (!Created && SceneObject.ActiveInHierarchy)
        {
            Created = true;
            Guard.Run(this, static c => c.OnCreate());
        }
        // The creation hook may have switched the component or its object off, or destroyed it.
        var run = Created && enabled && SceneObject.ActiveInHierarchy && Lifetime == Lifetime.Alive;
        if (run == IsRunning)
            return;
        IsRunning = run;
        if (run)
        {
            World.Register(this);
            Guard.Run(this, static c => c.OnEnable());
        }
        else
        {
            World.Unregister(this);
            Guard.Run(this, static c => c.OnDisable());
        }
    }

    internal void Start()
    {
        Started = true;
        Guard.Run(this, static c => c.OnStart());
    }

    internal void FixedUpdate() => OnFixedUpdate();

    internal void Update() => OnUpdate();

    internal void LateUpdate() => OnLateUpdate();

    internal void Pause(bool paused) => OnPause(paused);

    internal void Quit() => OnQuit();

    /// <summary>Runs the last hooks. The owner has set the lifetime so that the component counts as existing in them.</summary>
    internal void End()
    {
        if (IsRunning)
        {
            IsRunning = false;
            World.Unregister(this);
            Guard.Run(this, static c => c.OnDisable());
        }
        if (!Created)
            return;
        Created = false;
        Guard.Run(this, static c => c.OnDestroy());
    }

    /// <summary>
    /// Runs the routine on this component: its first step inside this call, then one step a frame. It ends when the
    /// object is switched off or destroyed; disabling the component alone doesn't stop it.
    /// </summary>
    public Coroutine StartCoroutine(IEnumerator routine) => World.Coroutines.Start(this, routine);

    public void StopCoroutine(Coroutine? routine) => routine?.Stop();

    public void StopAllCoroutines() => World.Coroutines.StopAll(this);

    /// <summary>Calls a method of this component in so many scaled seconds; cancel it by the method's name.</summary>
    public void Invoke(Action method, float seconds) => Invoke(method.Method.Name, method, seconds);

    public void Invoke(string name, Action action, float seconds) => World.Calls.Add(this, name, action, seconds, 0);

    public void InvokeRepeating(Action method, float seconds, float period)
        => World.Calls.Add(this, method.Method.Name, method, seconds, period);

    public void CancelInvoke(string name) => World.Calls.Cancel(this, name);

    public void CancelInvoke() => World.Calls.CancelAll(this);

    public bool IsInvoking(string name) => World.Calls.IsPending(this, name);
}

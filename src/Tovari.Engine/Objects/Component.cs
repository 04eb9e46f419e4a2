using System.Collections;

namespace Tovari.Engine;

/// <summary>
/// A component of a scene object. The engine calls its hooks in this order: OnCreate and OnEnable (when the component is added to an active object,
/// or when its object first becomes active), OnStart (once, before the first update), the updates, OnDisable, OnDestroy.
/// </summary>
public abstract class Component : EngineObject
{
    private SceneObject? sceneObject;
    private bool enabled = true;

    public SceneObject SceneObject => sceneObject ?? throw new InvalidOperationException($"{GetType().Name} can't access its SceneObject before it is added to one");

    public Transform Transform => SceneObject.Transform;

    public World World => SceneObject.World;

    /// <summary>The name of the component's object; empty before the component is added to one.</summary>
    public override string Name
    {
        get => sceneObject?.Name ?? "";
        set => SceneObject.Name = value;
    }

    /// <summary>Whether the component itself is enabled, regardless of its object. A disabled component gets no updates.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (sceneObject != null)
                CallDueHooks();
        }
    }

    /// <summary>Whether the component is enabled on an active object. Stays true while the component is only marked for destruction.</summary>
    public bool IsEnabledInScene { get; private set; }

    /// <summary>True from <see cref="OnCreate"/> until <see cref="OnDestroy"/>.</summary>
    internal bool IsCreated { get; private set; }

    internal bool HasStarted { get; private set; }

    /// <summary>Specifies which update methods the component overrides. Only these are called.</summary>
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

    /// <summary>Called every <see cref="Time.FixedDelta"/> seconds of scaled time: once, several times or not at all in a frame.</summary>
    protected virtual void OnFixedUpdate()
    {
    }

    protected virtual void OnUpdate()
    {
    }

    /// <summary>Called each frame after the updates, tweens and animations, but before drawing.</summary>
    protected virtual void OnLateUpdate()
    {
    }

    protected virtual void OnDisable()
    {
    }

    /// <summary>Called if <see cref="OnCreate"/> was called, even on an inactive object. The component still counts as existing.</summary>
    protected virtual void OnDestroy()
    {
    }

    /// <summary>
    /// Called when the program continues after a suspension, such as a sleep of the machine: first with true, then immediately with false. The
    /// suspension began at <see cref="Clock.LastFrameEnd"/>. Not called when the window loses the focus.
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
        Traits = ComponentTraits.GetFor(GetType());
    }

    /// <summary>Calls the hooks that are due after the component was added, enabled or disabled, or its object became active or inactive.</summary>
    internal void CallDueHooks()
    {
        // A component gets no more hooks here once it is marked for destruction, or once its object runs its last hooks.
        if (Lifetime != Lifetime.Alive || SceneObject.Lifetime >= Lifetime.RunningLastHooks)
            return;
        if (!IsCreated && SceneObject.ActiveInHierarchy)
        {
            IsCreated = true;
            Guard.Run(this, static c => c.OnCreate());
        }
        // OnCreate may have disabled or destroyed the component or its object.
        var run = IsCreated && enabled && SceneObject.ActiveInHierarchy && Lifetime == Lifetime.Alive;
        if (run == IsEnabledInScene)
            return;
        IsEnabledInScene = run;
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
        HasStarted = true;
        Guard.Run(this, static c => c.OnStart());
    }

    internal void FixedUpdate() => OnFixedUpdate();

    internal void Update() => OnUpdate();

    internal void LateUpdate() => OnLateUpdate();

    internal void CallOnPause(bool paused) => OnPause(paused);

    internal void CallOnQuit() => OnQuit();

    /// <summary>Calls the last hooks. The caller has set the lifetime so that the component counts as existing in them.</summary>
    internal void CallLastHooks()
    {
        if (IsEnabledInScene)
        {
            IsEnabledInScene = false;
            World.Unregister(this);
            Guard.Run(this, static c => c.OnDisable());
        }
        if (!IsCreated)
            return;
        IsCreated = false;
        Guard.Run(this, static c => c.OnDestroy());
    }

    /// <summary>
    /// Starts a coroutine on this component and runs its first step before the call returns. The coroutine ends when the component is destroyed or
    /// its object becomes inactive, but not when the component is disabled.
    /// </summary>
    public Coroutine StartCoroutine(IEnumerator routine) => World.Coroutines.Start(this, routine);

    public void StopCoroutine(Coroutine? routine) => routine?.Stop();

    public void StopAllCoroutines() => World.Coroutines.StopAll(this);

    /// <summary>Calls a method of this component after a delay in scaled time. <see cref="CancelInvoke(string)"/> cancels it by name.</summary>
    public void Invoke(Action method, float seconds) => Invoke(method.Method.Name, method, seconds);

    public void Invoke(string name, Action action, float seconds) => World.DelayedCalls.Add(this, name, action, seconds, 0);

    public void InvokeRepeating(Action method, float delaySeconds, float periodSeconds)
        => World.DelayedCalls.Add(this, method.Method.Name, method, delaySeconds, periodSeconds);

    public void CancelInvoke(string name) => World.DelayedCalls.Cancel(this, name);

    public void CancelInvoke() => World.DelayedCalls.CancelAll(this);

    public bool IsInvokePending(string name) => World.DelayedCalls.IsPending(this, name);
}

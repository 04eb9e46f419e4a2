namespace Tovari.Engine;

public sealed partial class World
{
    private readonly UpdateList<Component> fixedUpdates = new(static c => c.FixedUpdate());
    private readonly UpdateList<Component> updates = new(static c => c.Update());
    private readonly UpdateList<Component> lateUpdates = new(static c => c.LateUpdate());
    private readonly Queue<Component> componentsToStart = new();

    /// <summary>The value that was last passed to <see cref="SetPaused"/>.</summary>
    public bool IsPaused { get; private set; }

    /// <summary>Set by <see cref="RequestQuit"/>; the window closes after the frame.</summary>
    public bool QuitRequested { get; private set; }

    /// <summary>Runs one frame that counts as this many seconds of real time.</summary>
    public void Step(float seconds = 1 / 60f)
    {
        current = this;
        var began = DateTime.UtcNow;
        Clock.Advance(seconds);
        RunPostedActions();
        Run(FrameStage.Input);
        Run(FrameStage.Touches);
        Run(FrameStage.BackKey);
        StartNewComponents();
        Run(FrameStage.Start);
        while (Clock.TryTakeFixedStep())
        {
            fixedUpdates.Run();
            Run(FrameStage.FixedStep);
            StartNewComponents();
        }
        updates.Run();
        Run(FrameStage.Update);
        Coroutines.Step();
        DelayedCalls.Step();
        Run(FrameStage.Tweens);
        Run(FrameStage.Animation);
        Run(FrameStage.Particles);
        Run(FrameStage.Sound);
        lateUpdates.Run();
        Run(FrameStage.LateUpdate);
        Run(FrameStage.Draw);
        Coroutines.StepEndOfFrame();
        Run(FrameStage.EndOfFrame);
        DestroyMarkedObjects();
        ReloadIfRequested();
        DebugLog.DeliverPendingEntries();
        Clock.EndFrame(began);
    }

    /// <summary>
    /// Calls <c>OnPause</c> of all components whose <c>OnCreate</c> was called, even if they are inactive now. Doesn't stop the frames. After the
    /// machine has slept, this method is called twice, first with true, then immediately with false. <see cref="Clock.LastFrameEnd"/> is then the
    /// time when the sleep began.
    /// </summary>
    public void SetPaused(bool paused)
    {
        if (IsPaused == paused)
            return;
        IsPaused = paused;
        ForEachCreatedComponent(c => c.CallOnPause(paused));
    }

    public void RequestQuit() => QuitRequested = true;

    /// <summary>
    /// Calls <c>OnQuit</c> of all components whose <c>OnCreate</c> was called. This is their last chance to write files before their objects are
    /// destroyed or the process ends.
    /// </summary>
    public void CallQuitHooks() => ForEachCreatedComponent(static c => c.CallOnQuit());

    internal void Register(Component component)
    {
        if (component.HasStarted)
            AddToUpdateLists(component);
        else
            componentsToStart.Enqueue(component);
    }

    internal void Unregister(Component component)
    {
        if (component.HasStarted)
            ForEachUpdateList(component, static (list, c) => list.Remove(c));
    }

    private void StartNewComponents()
    {
        // OnStart may create objects. Their OnStart runs in the same loop, before the next update of any component.
        while (componentsToStart.TryDequeue(out var component))
        {
            // A component that was disabled and enabled again before its start is queued twice.
            if (!component.IsEnabledInScene || component.HasStarted || component.Lifetime != Lifetime.Alive)
                continue;
            // Added to the update lists before OnStart: if OnStart disables the component, it is removed from them again.
            AddToUpdateLists(component);
            component.Start();
        }
    }

    private void AddToUpdateLists(Component component) => ForEachUpdateList(component, static (list, c) => list.Add(c));

    /// <summary>Calls the action for the list of each update method that the component overrides.</summary>
    private void ForEachUpdateList(Component component, Action<UpdateList<Component>, Component> action)
    {
        if (component.Traits.OverridesFixedUpdate)
            action(fixedUpdates, component);
        if (component.Traits.OverridesUpdate)
            action(updates, component);
        if (component.Traits.OverridesLateUpdate)
            action(lateUpdates, component);
    }

    private void ForEachCreatedComponent(Action<Component> action)
    {
        var all = new List<Component>();
        foreach (var root in Roots)
            root.SceneObject.GetComponentsInChildren(all, includeInactive: true);
        foreach (var component in all)
        {
            if (component.IsCreated && component.Exists())
                Guard.Run(component, action);
        }
    }
}

namespace Tovari.Engine;

public sealed partial class World
{
    private readonly UpdateList<Component> fixedUpdates = new(static c => c.FixedUpdate());
    private readonly UpdateList<Component> updates = new(static c => c.Update());
    private readonly UpdateList<Component> lateUpdates = new(static c => c.LateUpdate());
    private readonly Queue<Component> toStart = new();

    /// <summary>True between a pause and its resume; no frame may be stepped then.</summary>
    public bool IsPaused { get; private set; }

    /// <summary>Set by <see cref="RequestQuit"/>; the window closes after the frame.</summary>
    public bool QuitRequested { get; private set; }

    /// <summary>One frame that took so many real seconds.</summary>
    public void Step(float seconds = 1 / 60f)
    {
        current = this;
        var began = DateTime.UtcNow;
        Clock.Advance(seconds);
        RunPosted();
        Run(FrameStage.Input);
        Run(FrameStage.Touches);
        Run(FrameStage.BackKey);
        StartNew();
        Run(FrameStage.Start);
        while (Clock.TakeFixedStep())
        {
            fixedUpdates.Run();
            Run(FrameStage.FixedStep);
            StartNew();
        }
        updates.Run();
        Run(FrameStage.Update);
        Coroutines.Step();
        Calls.Step();
        Run(FrameStage.Tweens);
        Run(FrameStage.Animation);
        Run(FrameStage.Particles);
        Run(FrameStage.Sound);
        lateUpdates.Run();
        Run(FrameStage.LateUpdate);
        Run(FrameStage.Draw);
        Coroutines.StepEndOfFrame();
        Run(FrameStage.EndOfFrame);
        DestroyMarked();
        ReloadIfRequested();
        DebugLog.Deliver();
        Clock.EndFrame(began);
    }

    /// <summary>
    /// Tells all components, hidden ones too, that the program really stood still or goes on. After a sleep both come at
    /// once: since when it stood still is <see cref="Clock.LastFrameEnd"/>.
    /// </summary>
    public void SetPaused(bool paused)
    {
        if (IsPaused == paused)
            return;
        IsPaused = paused;
        ForEachComponent(c => c.Pause(paused));
    }

    public void RequestQuit() => QuitRequested = true;

    /// <summary>The last notice, with time to write files; objects are destroyed after it.</summary>
    public void Quit() => ForEachComponent(static c => c.Quit());

    internal void Register(Component component)
    {
        if (component.Started)
            Join(component);
        else
            toStart.Enqueue(component);
    }

    internal void Unregister(Component component)
    {
        if (component.Started)
            ForEachList(component, static (list, c) => list.Remove(c));
    }

    private void StartNew()
    {
        // Start hooks create objects; theirs run in the same go, before anybody's next step.
        while (toStart.TryDequeue(out var component))
        {
            // Switched off and on again before its start, a component stands here twice.
            if (!component.IsRunning || component.Started || component.Lifetime != Lifetime.Alive)
                continue;
            // First into the lists: the hook may switch the component off and on again.
            Join(component);
            component.Start();
        }
    }

    private void Join(Component component) => ForEachList(component, static (list, c) => list.Add(c));

    /// <summary>The lists of those updates that the component asks for.</summary>
    private void ForEachList(Component component, Action<UpdateList<Component>, Component> action)
    {
        if (component.Traits.FixedUpdates)
            action(fixedUpdates, component);
        if (component.Traits.Updates)
            action(updates, component);
        if (component.Traits.LateUpdates)
            action(lateUpdates, component);
    }

    private void ForEachComponent(Action<Component> action)
    {
        var all = new List<Component>();
        foreach (var root in Roots)
            root.SceneObject.GetComponentsInChildren(all, includeInactive: true);
        foreach (var component in all)
        {
            if (component.Created && component.Exists())
                Guard.Run(component, action);
        }
    }
}

namespace Tovari.Engine;

public sealed partial class Animator
{
    // One per state. Created when the state is first entered, so that unused states cost nothing.
    private ClipPlayback?[] runs = [];
    private StateDefinition? current;
    private double startTime;

    // Changes of which the behaviours must still be notified.
    private StateDefinition? leaving;
    private bool entersMachine;
    private bool entersState;

    private bool hasLeft;

    /// <summary>Incremented whenever a state begins, so that a step notices when a hook has started another state.</summary>
    private int version;

    /// <summary>The current state, which <see cref="Play"/> changes immediately. The default value without a plan.</summary>
    public AnimatorState CurrentState
    {
        get
        {
            CatchUp();
            return current == null ? default : Describe(current, entersState ? startTime : runs[current.Index]!.Time);
        }
    }

    /// <summary>
    /// Switches to a state. <see cref="CurrentState"/> changes immediately; hooks and the clip's method calls follow in the next animation stage.
    /// Calls before the normalized time are skipped.
    /// </summary>
    public void Play(string state, float normalizedTime = 0)
    {
        CatchUp();
        if (plan?.FindState(state) is not { } next)
        {
            plan?.RemarkOnce($"there is no state {state}");
            return;
        }
        if (!entersState && !hasLeft)
            leaving = current;
        entersMachine |= hasLeft;
        hasLeft = false;
        Begin(next, normalizedTime * (double)next.Clip.Length);
    }

    /// <summary>Jumps to the end of the current state's clip without leaving the state. Method calls before the end are skipped.</summary>
    public void SkipToEnd()
    {
        CatchUp();
        if (entersState)
            startTime = current!.Clip.Length;
        else if (current != null)
            runs[current.Index]!.Seek(current.Clip.Length);
    }

    /// <summary>Enters a pending state and shows its clip at the start time. Returns false if no state is pending.</summary>
    internal bool Enter()
    {
        CatchUp();
        if (!entersState)
            return false;
        Settle();
        return true;
    }

    internal void Step(Clock clock)
    {
        if (Enter() || current == null || hasLeft)
            return;
        var at = version;
        var seconds = clock.DeltaFor(IgnoreTimeScale);
        var run = runs[current.Index]!;
        run.Advance(seconds * Math.Max(Speed, 0) * current.Speed);
        run.Show();
        if (!Call(run, at) || !Tell(Updated, current, at))
            return;
        // Only one transition per step, because the enter hooks run after it and may reset a parameter that the next step tests.
        if (FindTransition(current, run.Time / run.Clip.Length) is not { } transition)
            return;
        UseTriggers(transition);
        if (transition.To == null)
        {
            Leave();
            return;
        }
        leaving = current;
        Begin(transition.To, 0);
        Settle();
    }

    private void Leave()
    {
        hasLeft = true;
        if (Tell(Exited, current, version))
            Tell(MachineExited, null, version);
    }

    private void Begin(StateDefinition? state, double time)
    {
        version++;
        (current, startTime, entersState) = (state, time, state != null);
    }

    private TransitionDefinition? FindTransition(StateDefinition from, double normalizedTime)
    {
        foreach (var transition in plan!.FromAnyState)
        {
            // A bool that stays true must not restart its state in every frame.
            if ((transition.To != from || transition.UsesTrigger) && transition.IsOpen(values, normalizedTime))
                return transition;
        }
        foreach (var transition in from.Transitions)
        {
            if (transition.IsOpen(values, normalizedTime))
                return transition;
        }
        return null;
    }

    /// <summary>Calls the pending hooks and shows the new state's clip at its start time.</summary>
    private void Settle()
    {
        var (at, old, enters) = (version, leaving, entersMachine);
        (leaving, entersMachine) = (null, false);
        if (enters && !Tell(MachineEntered, null, at))
            return;
        entersState = false;
        var run = runs[current!.Index] ??= new ClipPlayback(current.Clip, SceneObject);
        run.Seek(startTime);
        run.Show();
        if (!IsStill(at))
            return;
        Tell(Entered, current, at);
        // After the enter hook of the new state: code that counts active states must not see zero in between.
        if (old != null && IsStill(version))
            Tell(Exited, old, version);
        Call(run, at);
    }

    /// <summary>Makes the clip's method calls that are due. Returns false once one of them has ended the state, see <see cref="IsStill"/>.</summary>
    private bool Call(ClipPlayback run, int at)
    {
        while (IsStill(at))
        {
            if (run.TakeCall() is not { } call)
                return true;
            call.Run(SceneObject);
        }
        return false;
    }

    /// <summary>Returns false if a hook or a method call has deactivated or destroyed the object, or started another state.</summary>
    private bool IsStill(int at)
    {
        if (!this.Exists() || !SceneObject.ActiveInHierarchy)
            return false;
        CatchUp();
        return at == version;
    }

    private static AnimatorState Describe(StateDefinition state, double time)
        => new(state.NameHash, state.FullNameHash, state.Clip.Length / state.Speed, (float)(time / state.Clip.Length));
}

namespace Tovari.Engine;

public sealed partial class Animator
{
    // Bound when a state is first entered, so that states never seen cost nothing.
    private ClipRun?[] runs = [];
    private PlannedState? current;
    private double startTime;

    // What the behaviours haven't been told yet.
    private PlannedState? leaving;
    private bool entersMachine;
    private bool entersState;

    private bool hasLeft;

    /// <summary>Rises whenever another state begins: a step that finds it changed has nothing left to do.</summary>
    private int version;

    /// <summary>Where it stands, at once after <see cref="Play"/>; nothing without a plan.</summary>
    public AnimatorState CurrentState
    {
        get
        {
            CatchUp();
            return current == null ? default : Describe(current, entersState ? startTime : runs[current.Index]!.Time);
        }
    }

    /// <summary>
    /// Goes to a state. That counts at once for whoever asks; hooks and calls follow in the next animation stage, except
    /// the calls that lie before the normalised time.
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

    /// <summary>Jumps to the end of the present state's clip without leaving the state. Calls before the end are left out.</summary>
    public void SkipToEnd()
    {
        CatchUp();
        if (entersState)
            startTime = current!.Clip.Length;
        else if (current != null)
            runs[current.Index]!.Seek(current.Clip.Length);
    }

    /// <summary>Shows the first moment of a state that has yet to begin; false without one. What has begun doesn't move on.</summary>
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
        // Entry hooks come after this, so a parameter that they reset moves the machine on by one state only.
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

    private void Begin(PlannedState? state, double time)
    {
        version++;
        (current, startTime, entersState) = (state, time, state != null);
    }

    private PlannedTransition? FindTransition(PlannedState from, double normalizedTime)
    {
        foreach (var transition in plan!.FromAnyState)
        {
            // A flag that stays set must not begin its state again and again.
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

    /// <summary>Tells what is still to be told, and shows the first moment of a new state.</summary>
    private void Settle()
    {
        var (at, old, enters) = (version, leaving, entersMachine);
        (leaving, entersMachine) = (null, false);
        if (enters && !Tell(MachineEntered, null, at))
            return;
        entersState = false;
        var run = runs[current!.Index] ??= new ClipRun(current.Clip, SceneObject);
        run.Seek(startTime);
        run.Show();
        if (!IsStill(at))
            return;
        Tell(Entered, current, at);
        // Who counts the states that are on, and rests at none, must not come to none on the way from one to the next.
        if (old != null && IsStill(version))
            Tell(Exited, old, version);
        Call(run, at);
    }

    /// <summary>Makes the calls that are due; false when one of them ended what plays.</summary>
    private bool Call(ClipRun run, int at)
    {
        while (IsStill(at))
        {
            if (run.TakeCall() is not { } call)
                return true;
            call.Run(SceneObject);
        }
        return false;
    }

    /// <summary>False once a hook or a call has closed the object or begun something else.</summary>
    private bool IsStill(int at)
    {
        if (!this.Exists() || !SceneObject.ActiveInHierarchy)
            return false;
        CatchUp();
        return at == version;
    }

    private static AnimatorState Describe(PlannedState state, double time)
        => new(state.NameHash, state.FullNameHash, state.Clip.Length / state.Speed, (float)(time / state.Clip.Length));
}

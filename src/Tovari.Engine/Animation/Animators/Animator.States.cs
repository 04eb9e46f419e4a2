namespace Tovari.Engine;

public sealed partial class Animator
{
    // One per state; null until the state is entered, so that unused states cost nothing.
    private ClipPlayback?[] playbacks = [];
    private StateDefinition? current;

    /// <summary>Position in the clip at which the current state begins, in seconds.</summary>
    private double startTime;

    // Changes of which the behaviours must still be notified.
    private StateDefinition? stateToExit;
    private bool isMachineEnterPending;
    private bool isStateEnterPending;

    /// <summary>Whether a transition has exited the machine, which then does nothing until <see cref="Play"/> or <see cref="Rebind"/>.</summary>
    private bool hasExitedMachine;

    /// <summary>Incremented by <see cref="SetState"/>, so that a step notices when a hook has started a state.</summary>
    private int version;

    /// <summary>The current state, which <see cref="Play"/> changes immediately. The default value if there is no plan, or no state in it.</summary>
    public AnimatorState CurrentState
    {
        get
        {
            RebindIfNeeded();
            return current == null ? default : CreateAnimatorState(current, isStateEnterPending ? startTime : playbacks[current.Index]!.Time);
        }
    }

    /// <summary>
    /// Switches to a state. <see cref="CurrentState"/> changes immediately; hooks and the clip's method calls follow when the animator is
    /// updated next. Method calls before the normalized time are skipped.
    /// </summary>
    public void Play(string state, float normalizedTime = 0)
    {
        RebindIfNeeded();
        if (plan?.FindState(state) is not { } next)
        {
            plan?.WarnOnce($"there is no state {state}");
            return;
        }
        if (!isStateEnterPending && !hasExitedMachine)
            stateToExit = current;
        isMachineEnterPending |= hasExitedMachine;
        hasExitedMachine = false;
        SetState(next, normalizedTime * (double)next.Clip.Length);
    }

    /// <summary>Jumps to the end of the current state's clip without leaving the state. Method calls before the end are skipped.</summary>
    public void SkipToEnd()
    {
        RebindIfNeeded();
        if (isStateEnterPending)
            startTime = current!.Clip.Length;
        else if (current != null)
            playbacks[current.Index]!.Seek(current.Clip.Length);
    }

    /// <summary>Enters a pending state and shows its clip at the start time. Returns false if no state is pending.</summary>
    internal bool TryEnterPendingState()
    {
        RebindIfNeeded();
        if (!isStateEnterPending)
            return false;
        EnterPendingState();
        return true;
    }

    internal void Step(Clock clock)
    {
        if (TryEnterPendingState() || current == null || hasExitedMachine)
            return;
        var startVersion = version;
        var seconds = clock.GetDelta(IgnoreTimeScale);
        var playback = playbacks[current.Index]!;
        playback.Advance(seconds * Math.Max(Speed, 0) * current.Speed);
        playback.Show();
        if (!RunDueCalls(playback, startVersion) || !CallBehaviours(CallStateUpdate, current, startVersion))
            return;
        // Only one transition per step, because the enter hooks run after it and may reset a parameter that the next step tests.
        if (FindTransition(current, playback.Time / playback.Clip.Length) is not { } transition)
            return;
        ResetUsedTriggers(transition);
        if (transition.To == null)
        {
            ExitMachine();
            return;
        }
        stateToExit = current;
        SetState(transition.To, 0);
        EnterPendingState();
    }

    private void ExitMachine()
    {
        hasExitedMachine = true;
        if (CallBehaviours(CallStateExit, current, version))
            CallBehaviours(CallMachineExit, null, version);
    }

    private void SetState(StateDefinition? state, double time)
    {
        version++;
        (current, startTime, isStateEnterPending) = (state, time, state != null);
    }

    private TransitionDefinition? FindTransition(StateDefinition from, double normalizedTime)
    {
        foreach (var transition in plan!.AnyStateTransitions)
        {
            // Only triggers can restart the current state here, because a bool parameter that stays true would restart it in every frame.
            if ((transition.To != from || transition.UsesTrigger) && transition.IsPossible(parameterValues, normalizedTime))
                return transition;
        }
        foreach (var transition in from.Transitions)
        {
            if (transition.IsPossible(parameterValues, normalizedTime))
                return transition;
        }
        return null;
    }

    /// <summary>Calls the pending hooks and shows the new state's clip at its start time.</summary>
    private void EnterPendingState()
    {
        var (startVersion, previousState, callsMachineEnter) = (version, stateToExit, isMachineEnterPending);
        (stateToExit, isMachineEnterPending) = (null, false);
        if (callsMachineEnter && !CallBehaviours(CallMachineEnter, null, startVersion))
            return;
        isStateEnterPending = false;
        var playback = playbacks[current!.Index] ??= new ClipPlayback(current.Clip, SceneObject);
        playback.Seek(startTime);
        playback.Show();
        if (!IsUnchangedSince(startVersion))
            return;
        CallBehaviours(CallStateEnter, current, startVersion);
        // After the enter hook of the new state: code that counts active states must not see zero in between.
        if (previousState != null && IsUnchangedSince(version))
            CallBehaviours(CallStateExit, previousState, version);
        RunDueCalls(playback, startVersion);
    }

    /// <summary>
    /// Makes the clip's method calls that are due. Returns false as soon as a state is started, or the object is deactivated or destroyed.
    /// </summary>
    private bool RunDueCalls(ClipPlayback playback, int startVersion)
    {
        while (IsUnchangedSince(startVersion))
        {
            if (playback.DequeueDueCall() is not { } call)
                return true;
            call.Run(SceneObject);
        }
        return false;
    }

    /// <summary>Returns false if the animator was destroyed, its object was deactivated, or a state was started since the given version.</summary>
    private bool IsUnchangedSince(int startVersion)
    {
        if (!this.Exists() || !SceneObject.ActiveInHierarchy)
            return false;
        RebindIfNeeded();
        return startVersion == version;
    }

    private static AnimatorState CreateAnimatorState(StateDefinition state, double time)
        => new(state.NameHash, state.FullNameHash, state.Clip.Length / state.Speed, (float)(time / state.Clip.Length));
}

namespace Tovari.Engine;

/// <summary>Play, stop, pause and clear take in the active emitters below this one.</summary>
public sealed partial class ParticleEmitter
{
    /// <summary>Long steps are taken in parts, so that particles end where they should.</summary>
    private const float LongestStep = 1 / 30f;

    private bool serves;
    private bool isAwake;
    private bool awaitsEnd;

    /// <summary>Started, and neither paused, stopped nor at its end.</summary>
    public bool IsPlaying { get; private set; }

    public bool IsPaused { get; private set; }

    public bool IsStopped => !IsPlaying && !IsPaused;

    /// <summary>Whether anything is to be seen or still to come, here or below.</summary>
    public bool IsAlive => Lives || HasLivingBelow(Transform);

    /// <summary>Plays and stops this emitter alone: clips switch it.</summary>
    public bool Playing
    {
        get => IsPlaying;
        set
        {
            if (value)
                PlayAlone();
            else
                StopAlone();
        }
    }

    /// <summary>Seconds since the start of the pass; below 0 during the delay.</summary>
    public float PlayTime { get; set; }

    private bool IsOver => !Loop && PlayTime >= PassLength;

    private float PassLength => Math.Max(Duration, LongestStep);

    private bool Lives => count > 0 || IsPaused || IsPlaying && !IsOver;

    /// <summary>Goes on after a pause, else begins a pass. While one is under way nothing changes.</summary>
    public void Play() => ForBranch(static e => e.PlayAlone());

    /// <summary>No more particles; those that are there live on.</summary>
    public void Stop() => ForBranch(static e => e.StopAlone());

    public void Pause() => ForBranch(static e =>
    {
        if (e.IsPlaying)
            (e.IsPlaying, e.IsPaused) = (false, true);
    });

    /// <summary>Takes all particles away; an emitter that plays goes on with new ones.</summary>
    public void Clear() => ForBranch(static e => e.SetCount(0));

    /// <summary>
    /// Moves on by so many seconds at once, also while time stands still or the emitter is paused. A restart first clears
    /// everything and begins a pass.
    /// </summary>
    public void Simulate(float seconds, bool withChildren = true, bool restart = true)
    {
        var all = TakeBranch();
        if (!withChildren)
            all.RemoveRange(1, all.Count - 1);
        foreach (var emitter in all)
        {
            if (!restart)
                break;
            emitter.StopAlone();
            emitter.SetCount(0);
            emitter.PlayAlone();
        }
        // Side by side, because they send particles to each other.
        for (var left = seconds; left > 0; left -= LongestStep)
        {
            foreach (var emitter in all)
                emitter.Advance(Math.Min(left, LongestStep));
        }
        ListPool<ParticleEmitter>.Give(all);
    }

    /// <summary>Drawn only while there are particles, see <see cref="SetCount"/>.</summary>
    protected override void OnEnable()
    {
        // One that serves another never begins a pass.
        Shuffle();
        if (PlayOnEnable)
            PlayAlone();
        else if (IsPlaying)
            Wake();
    }

    protected override void OnDisable()
    {
        awaitsEnd = false;
        StopAlone();
        SetCount(0);
    }

    /// <summary>One frame; false when there is nothing left to do until the emitter wakes again.</summary>
    internal bool Step(Clock clock)
    {
        if (!IsRunning)
            return isAwake = false;
        if (!IsPaused)
            Advance(clock.DeltaFor(IgnoreTimeScale));
        if (IsPlaying && IsOver && count == 0)
            IsPlaying = false;
        // Every building has a fire that waits for its damage: such an emitter sleeps until it is switched on.
        if (IsPlaying && Loop && !Emitting && count == 0)
            return isAwake = false;
        // What children still show belongs to the effect.
        isAwake = IsPlaying || Lives || awaitsEnd && AtEnd != ParticleEnd.Stay && HasLivingBelow(Transform);
        if (isAwake || !awaitsEnd)
            return isAwake;
        awaitsEnd = false;
        if (AtEnd == ParticleEnd.Destroy)
            Scene.Destroy(SceneObject);
        else if (AtEnd == ParticleEnd.Deactivate)
            SceneObject.SetActive(false);
        return false;
    }

    private void PlayAlone()
    {
        if (serves)
            return;
        if (!IsPaused && (!IsPlaying || IsOver))
            Restart();
        // Who plays an effect may place it only afterwards.
        if (!IsPlaying)
            lastPlace = null;
        (IsPlaying, IsPaused, awaitsEnd) = (true, false, true);
        Wake();
    }

    private void StopAlone() => IsPlaying = IsPaused = false;

    private void Wake()
    {
        if (isAwake || !IsRunning)
            return;
        isAwake = true;
        lastPlace = null;
        World.Module<ParticleRunner>().Add(this);
    }

    private void ForBranch(Action<ParticleEmitter> action)
    {
        var all = TakeBranch();
        foreach (var emitter in all)
            action(emitter);
        ListPool<ParticleEmitter>.Give(all);
    }

    /// <summary>This emitter and the active ones below it; give the list back.</summary>
    private List<ParticleEmitter> TakeBranch()
    {
        var all = ListPool<ParticleEmitter>.Take();
        all.Add(this);
        foreach (var child in Transform.Children)
            child.SceneObject.GetComponentsInChildren(all);
        return all;
    }

    private static bool HasLivingBelow(Transform at)
    {
        foreach (var child in at.Children)
        {
            if (child.SceneObject.GetComponent<ParticleEmitter>() is { Lives: true } || HasLivingBelow(child))
                return true;
        }
        return false;
    }
}

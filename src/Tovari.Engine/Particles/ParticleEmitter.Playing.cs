namespace Tovari.Engine;

/// <summary>Play, Stop, Pause and Clear also apply to the active emitters below this one.</summary>
public sealed partial class ParticleEmitter
{
    /// <summary>In seconds. <see cref="Simulate"/> divides longer times into several steps, so that particles end in the right place.</summary>
    private const float LongestStep = 1 / 30f;

    private bool serves;
    private bool isAwake;
    private bool awaitsEnd;

    /// <summary>Started, and neither paused, stopped nor at its end.</summary>
    public bool IsPlaying { get; private set; }

    public bool IsPaused { get; private set; }

    public bool IsStopped => !IsPlaying && !IsPaused;

    /// <summary>Whether this emitter or one below it has particles or will still emit some.</summary>
    public bool IsAlive => Lives || HasLivingBelow(Transform);

    /// <summary>Starts and stops this emitter without those below it. For animation clips.</summary>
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

    /// <summary>Continues after a pause, otherwise starts a new pass. Does nothing during a pass.</summary>
    public void Play() => ForBranch(static e => e.PlayAlone());

    /// <summary>Stops emitting. Existing particles stay until the end of their life.</summary>
    public void Stop() => ForBranch(static e => e.StopAlone());

    public void Pause() => ForBranch(static e =>
    {
        if (e.IsPlaying)
            (e.IsPlaying, e.IsPaused) = (false, true);
    });

    /// <summary>Removes all particles. An emitter that is playing continues with new ones.</summary>
    public void Clear() => ForBranch(static e => e.SetCount(0));

    /// <summary>
    /// Simulates this many seconds immediately, even if the time scale is 0 or the emitter is paused. A restart first removes all particles
    /// and starts a new pass.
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
        // All emitters advance together, because they emit particles for each other.
        for (var left = seconds; left > 0; left -= LongestStep)
        {
            foreach (var emitter in all)
                emitter.Advance(Math.Min(left, LongestStep));
        }
        ListPool<ParticleEmitter>.Give(all);
    }

    /// <summary>Doesn't call the base method, because an emitter is drawn only while it has particles, see <see cref="SetCount"/>.</summary>
    protected override void OnEnable()
    {
        // Initialises the random numbers of sub-emitters, too, which never start a pass.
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

    /// <summary>Simulates one frame. Returns false if there is nothing to do until the next call of <see cref="Wake"/>.</summary>
    internal bool Step(Clock clock)
    {
        if (!IsRunning)
            return isAwake = false;
        if (!IsPaused)
            Advance(clock.DeltaFor(IgnoreTimeScale));
        if (IsPlaying && IsOver && count == 0)
            IsPlaying = false;
        // Nothing to do until Emitting is set. For example, every building has an emitter for fire that emits nothing until the building is damaged.
        if (IsPlaying && Loop && !Emitting && count == 0)
            return isAwake = false;
        // The effect hasn't ended while emitters below still have particles.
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
        // Callers may move an effect right after starting it: that path must not be filled with particles.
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

    /// <summary>Returns this emitter and the active ones below it. The caller must return the list to the pool.</summary>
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

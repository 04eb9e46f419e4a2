namespace Tovari.Engine;

/// <summary>Play, Stop, Pause and Clear also apply to the emitters on active objects below this one.</summary>
public sealed partial class ParticleEmitter
{
    /// <summary>
    /// Maximum length of a step of <see cref="Simulate"/>, in seconds. Longer times are divided into several steps, so that particles move as they do
    /// frame by frame. Also the minimum length of a pass.
    /// </summary>
    private const float MaxStep = 1 / 30f;

    private bool isSubEmitter;
    private bool receivesUpdates;
    private bool isEndActionPending;

    /// <summary>
    /// Whether the emitter was started and is neither paused nor stopped. Without <see cref="Loop"/>, becomes false when the pass is over and its
    /// last particle has gone.
    /// </summary>
    public bool IsPlaying { get; private set; }

    public bool IsPaused { get; private set; }

    public bool IsStopped => !IsPlaying && !IsPaused;

    /// <summary>Whether this emitter or one below it has particles or may still emit some.</summary>
    public bool IsAlive => HasParticlesOrEmits || HasActiveEmitterBelow(Transform);

    /// <summary>Like <see cref="IsPlaying"/>, but can be set to start or stop this emitter without those below it. For animation clips.</summary>
    public bool Playing
    {
        get => IsPlaying;
        set
        {
            if (value)
                PlayWithoutChildren();
            else
                StopWithoutChildren();
        }
    }

    /// <summary>Seconds since the start of the pass; below 0 during the delay.</summary>
    public float PlayTime { get; set; }

    private bool IsOver => !Loop && PlayTime >= PassSeconds;

    /// <summary>The minimum prevents an endless loop in <see cref="EmitDuring"/> if <see cref="Duration"/> is 0.</summary>
    private float PassSeconds => Math.Max(Duration, MaxStep);

    private bool HasParticlesOrEmits => count > 0 || IsPaused || IsPlaying && !IsOver;

    /// <summary>Continues after a pause, otherwise starts a new pass. Does nothing during a pass.</summary>
    public void Play() => ForEachInBranch(static e => e.PlayWithoutChildren());

    /// <summary>Stops emitting. Existing particles stay until the end of their life.</summary>
    public void Stop() => ForEachInBranch(static e => e.StopWithoutChildren());

    public void Pause() => ForEachInBranch(static e =>
    {
        if (e.IsPlaying)
            (e.IsPlaying, e.IsPaused) = (false, true);
    });

    /// <summary>Removes all particles. An emitter that is playing continues with new ones.</summary>
    public void Clear() => ForEachInBranch(static e => e.SetCount(0));

    /// <summary>
    /// Simulates this many seconds immediately, even if the time scale is 0. A restart first removes all particles and starts a new pass.
    /// </summary>
    public void Simulate(float seconds, bool withChildren = true, bool restart = true)
    {
        var all = RentEmittersInBranch();
        if (!withChildren)
            all.RemoveRange(1, all.Count - 1);
        foreach (var emitter in all)
        {
            if (!restart)
                break;
            emitter.StopWithoutChildren();
            emitter.SetCount(0);
            emitter.PlayWithoutChildren();
        }
        // All emitters take each step together, because the particles of one can make another emit.
        for (var remainingSeconds = seconds; remainingSeconds > 0; remainingSeconds -= MaxStep)
        {
            foreach (var emitter in all)
                emitter.Advance(Math.Min(remainingSeconds, MaxStep));
        }
        ListPool<ParticleEmitter>.Return(all);
    }

    /// <summary>Doesn't call the base method, because an emitter is drawn only while it has particles, see <see cref="SetCount"/>.</summary>
    protected override void OnEnable()
    {
        // For sub-emitters, which never call Restart.
        SeedRandom();
        if (PlayOnEnable)
            PlayWithoutChildren();
        // The emitter was started while it was inactive, so it gets no updates yet.
        else if (IsPlaying)
            StartUpdates();
    }

    protected override void OnDisable()
    {
        isEndActionPending = false;
        StopWithoutChildren();
        SetCount(0);
    }

    /// <summary>Simulates one frame. Returns false if there is nothing to do until the next call of <see cref="StartUpdates"/>.</summary>
    internal bool Step(Clock clock)
    {
        if (!IsEnabledInScene)
            return receivesUpdates = false;
        if (!IsPaused)
            Advance(clock.GetDelta(IgnoreTimeScale));
        if (IsPlaying && IsOver && count == 0)
            IsPlaying = false;
        // Nothing to do until Emitting is set, as for the fire of a building that isn't damaged yet.
        if (IsPlaying && Loop && !Emitting && count == 0)
            return receivesUpdates = false;
        // The effect hasn't ended while emitters below still emit or have particles.
        receivesUpdates = IsPlaying || HasParticlesOrEmits || isEndActionPending && AtEnd != ParticleEnd.Stay && HasActiveEmitterBelow(Transform);
        if (receivesUpdates || !isEndActionPending)
            return receivesUpdates;
        isEndActionPending = false;
        if (AtEnd == ParticleEnd.Destroy)
            Scene.Destroy(SceneObject);
        else if (AtEnd == ParticleEnd.Deactivate)
            SceneObject.SetActive(false);
        return false;
    }

    private void PlayWithoutChildren()
    {
        if (isSubEmitter)
            return;
        if (!IsPaused && (!IsPlaying || IsOver))
            Restart();
        // Callers may move an effect right after starting it: that path must not be filled with particles.
        if (!IsPlaying)
            lastPosition = null;
        (IsPlaying, IsPaused, isEndActionPending) = (true, false, true);
        StartUpdates();
    }

    private void StopWithoutChildren() => IsPlaying = IsPaused = false;

    private void StartUpdates()
    {
        if (receivesUpdates || !IsEnabledInScene)
            return;
        receivesUpdates = true;
        // The emitter may have moved since its last update: that path must not be filled with particles.
        lastPosition = null;
        World.Module<ParticleRunner>().Add(this);
    }

    private void ForEachInBranch(Action<ParticleEmitter> action)
    {
        var all = RentEmittersInBranch();
        foreach (var emitter in all)
            action(emitter);
        ListPool<ParticleEmitter>.Return(all);
    }

    /// <summary>Returns this emitter and those on active objects below it. The caller must return the list to the pool.</summary>
    private List<ParticleEmitter> RentEmittersInBranch()
    {
        var all = ListPool<ParticleEmitter>.Rent();
        all.Add(this);
        foreach (var child in Transform.Children)
            child.SceneObject.GetComponentsInChildren(all);
        return all;
    }

    private static bool HasActiveEmitterBelow(Transform at)
    {
        foreach (var child in at.Children)
        {
            if (child.SceneObject.GetComponent<ParticleEmitter>() is { HasParticlesOrEmits: true } || HasActiveEmitterBelow(child))
                return true;
        }
        return false;
    }
}

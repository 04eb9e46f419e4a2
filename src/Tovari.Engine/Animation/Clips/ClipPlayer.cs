namespace Tovari.Engine;

/// <summary>
/// Plays single clips of a plan by name, forwards or backwards, even while the object's animator is disabled. The Play methods apply the first
/// values immediately, not in the next frame.
/// </summary>
public sealed class ClipPlayer : Component
{
    private readonly Dictionary<AnimationClip, ClipPlayback> playbacks = [];
    private AnimatorDefinition? plan;
    private ClipPlayback? current;
    private Action? onFinished;
    private float direction = 1;

    /// <summary>Whether a clip was just started. Its first step doesn't advance it, so that the start values are visible for a frame.</summary>
    private bool isFirstStep;

    /// <summary>Incremented when a clip is started or stopped, so that <see cref="RunDueCalls"/> notices when a method call has done so.</summary>
    private int version;

    /// <summary>The animator file that contains the clips. By default the file of the animator on the same object.</summary>
    public AnimatorDefinition? Plan
    {
        get => plan ?? SceneObject.GetComponent<Animator>()?.Plan;
        set => plan = value;
    }

    /// <summary>Name of the clip to start automatically when this component becomes active; empty for none.</summary>
    public string Clip { get; set; } = "";

    public ClipWrap Wrap { get; set; }

    public float Speed { get; set; } = 1;

    public bool IgnoreTimeScale { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Returns the object's clip player. Adds one if there is none.</summary>
    public static ClipPlayer GetOrAdd(SceneObject it) => it.GetComponent<ClipPlayer>() ?? it.AddComponent<ClipPlayer>();

    /// <summary>Plays a clip from the beginning, or from the current position if it is already playing.</summary>
    /// <param name="onFinished">
    /// Called when the clip has ended, and also if there is no such clip. Not called for a loop, or if one of the Play methods or
    /// <see cref="Stop"/> is called before the end.
    /// </param>
    public void Play(string clip, Action? onFinished = null) => Play(clip, 1, onFinished);

    /// <summary>Plays a clip backwards from its end, or from the current position if it is already playing. Its method calls are skipped.</summary>
    public void PlayBackwards(string clip, Action? onFinished = null) => Play(clip, -1, onFinished);

    /// <summary>Stops at the current position. Callers that wait for the end aren't notified.</summary>
    public void Stop()
    {
        version++;
        (IsPlaying, onFinished) = (false, null);
    }

    protected override void OnEnable()
    {
        World.Module<AnimationRunner>().Add(this);
        // Restarts the automatic clip, because the object may be a reused effect. But a clip whose caller waits for its end must not be replaced.
        if (Clip.Length == 0 || onFinished != null)
            return;
        Stop();
        Play(Clip);
    }

    protected override void OnDisable() => World.Module<AnimationRunner>().Remove(this);

    internal void Step(Clock clock)
    {
        if (!IsPlaying)
            return;
        if (current != null)
        {
            var seconds = clock.GetDelta(IgnoreTimeScale);
            Move(current, isFirstStep ? 0 : seconds * Math.Max(Speed, 0) * direction);
            isFirstStep = false;
            if (!RunDueCalls(current))
                return;
        }
        if (current != null && (current.Loop || (direction > 0 ? !current.IsAtEnd : current.Time > 0)))
            return;
        var finishedHandler = onFinished;
        Stop();
        if (finishedHandler != null)
            Guard.Run(finishedHandler);
    }

    private void Play(string name, float newDirection, Action? whenFinished)
    {
        var previous = IsPlaying ? current : null;
        version++;
        (direction, onFinished, IsPlaying, isFirstStep) = (newDirection, whenFinished, true, true);
        current = FindOrCreatePlayback(name);
        if (current == null)
            return;
        current.Loop = ShouldLoop(current.Clip);
        // Seeks even to the same position: after playing backwards, the method calls ahead are due again.
        current.Seek(current == previous ? current.Time : newDirection > 0 ? 0 : current.Clip.Length);
        current.Show();
    }

    private ClipPlayback? FindOrCreatePlayback(string name)
    {
        if (Plan?.FindClip(name) is not { } clip)
        {
            Plan?.WarnOnce($"there is no clip {name}");
            return null;
        }
        if (!playbacks.TryGetValue(clip, out var playback))
            playbacks.Add(clip, playback = new ClipPlayback(clip, SceneObject));
        return playback;
    }

    private bool ShouldLoop(AnimationClip clip) => Wrap == ClipWrap.Default ? clip.Loop : Wrap == ClipWrap.Loop;

    private void Move(ClipPlayback it, float seconds)
    {
        it.Loop = ShouldLoop(it.Clip);
        it.Advance(seconds);
        // A loop that plays backwards continues at its end.
        if (it.Time < 0)
            it.Seek(it.Loop ? it.Clip.Length + it.Time % it.Clip.Length : 0);
        it.Show();
    }

    /// <summary>
    /// Makes the clip's method calls that are due, unless it plays backwards. Returns false once one of them has started or stopped a clip, or
    /// deactivated or destroyed the object.
    /// </summary>
    private bool RunDueCalls(ClipPlayback it)
    {
        var startVersion = version;
        while (direction > 0 && it.DequeueDueCall() is { } call)
        {
            call.Run(SceneObject);
            if (startVersion != version || !this.Exists() || !SceneObject.ActiveInHierarchy)
                return false;
        }
        return true;
    }
}

namespace Tovari.Engine;

/// <summary>
/// Plays single clips of a plan by name, forwards or backwards, whether the object's animator is switched on or not. The
/// first moment shows inside the call.
/// </summary>
public sealed class ClipPlayer : Component
{
    private readonly Dictionary<AnimationClip, ClipRun> runs = [];
    private AnimatorPlan? plan;
    private ClipRun? run;
    private Action? finished;
    private float direction = 1;
    private bool isFresh;
    private int version;

    /// <summary>Without one of its own, that of the animator on the object.</summary>
    public AnimatorPlan? Plan
    {
        get => plan ?? SceneObject.GetComponent<Animator>()?.Plan;
        set => plan = value;
    }

    /// <summary>A clip that plays by itself whenever the player becomes active; empty for none.</summary>
    public string Clip { get; set; } = "";

    public ClipWrap Wrap { get; set; }

    public float Speed { get; set; } = 1;

    public bool IgnoreTimeScale { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>The object's player, made when it has none.</summary>
    public static ClipPlayer Of(SceneObject it) => it.GetComponent<ClipPlayer>() ?? it.AddComponent<ClipPlayer>();

    /// <summary>
    /// A clip that is still playing goes on from where it is. Whoever waits is told once at the end, or at once in the
    /// next step when there is no such clip; another play makes the player forget them.
    /// </summary>
    public void Play(string clip, Action? finished = null) => Play(clip, 1, finished);

    /// <summary>The same towards the clip's beginning. Methods are called on the way forwards only.</summary>
    public void PlayBackwards(string clip, Action? finished = null) => Play(clip, -1, finished);

    /// <summary>Leaves everything where it is; nobody is told.</summary>
    public void Stop()
    {
        version++;
        (IsPlaying, finished) = (false, null);
    }

    protected override void OnEnable()
    {
        World.Module<AnimationRunner>().Add(this);
        // An effect that is used again begins anew, but nobody waits in vain for an end.
        if (Clip.Length == 0 || finished != null)
            return;
        Stop();
        Play(Clip);
    }

    protected override void OnDisable() => World.Module<AnimationRunner>().Remove(this);

    internal void Step(Clock clock)
    {
        if (!IsPlaying)
            return;
        if (run != null)
        {
            var seconds = clock.DeltaFor(IgnoreTimeScale);
            Move(run, isFresh ? 0 : seconds * Math.Max(Speed, 0) * direction);
            isFresh = false;
            if (!Call(run))
                return;
        }
        if (run != null && (run.Loop || (direction > 0 ? !run.AtEnd : run.Time > 0)))
            return;
        var told = finished;
        Stop();
        if (told != null)
            Guard.Run(told);
    }

    private void Play(string name, float towards, Action? whenFinished)
    {
        var before = IsPlaying ? run : null;
        version++;
        (direction, finished, IsPlaying, isFresh) = (towards, whenFinished, true, true);
        run = Find(name);
        if (run == null)
            return;
        run.Loop = Loops(run.Clip);
        // What was called before the clip turned round comes again on the way forwards.
        run.Seek(run == before ? run.Time : towards > 0 ? 0 : run.Clip.Length);
        run.Show();
    }

    private ClipRun? Find(string name)
    {
        if (Plan?.FindClip(name) is not { } clip)
        {
            Plan?.RemarkOnce($"there is no clip {name}");
            return null;
        }
        if (!runs.TryGetValue(clip, out var known))
            runs.Add(clip, known = new ClipRun(clip, SceneObject));
        return known;
    }

    private bool Loops(AnimationClip clip) => Wrap == ClipWrap.Default ? clip.Loop : Wrap == ClipWrap.Loop;

    private void Move(ClipRun it, float seconds)
    {
        it.Loop = Loops(it.Clip);
        it.Advance(seconds);
        // Backwards a loop begins again at its end.
        if (it.Time < 0)
            it.Seek(it.Loop ? it.Clip.Length + it.Time % it.Clip.Length : 0);
        it.Show();
    }

    private bool Call(ClipRun it)
    {
        var at = version;
        while (direction > 0 && it.TakeCall() is { } call)
        {
            call.Run(SceneObject);
            if (at != version || !this.Exists() || !SceneObject.ActiveInHierarchy)
                return false;
        }
        return true;
    }
}

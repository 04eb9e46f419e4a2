namespace Tovari.Engine;

/// <summary>
/// Moves one value of its object from a start to an end. There is one of a kind on an object: beginning again goes on
/// from the present value. When it is done it stays, switched off; switching it on replays it from where it stands.
/// </summary>
public abstract class Tween : Component
{
    private float waited;
    private float direction = 1;

    /// <summary>Seconds; 0 lands at once.</summary>
    public float Duration { get; set; } = 1;

    /// <summary>Seconds before the first step.</summary>
    public float Delay { get; set; }

    public Ease Ease { get; set; } = Ease.Linear;

    /// <summary>Bends what the ease gives; read from 0 to 1.</summary>
    public Curve? Curve { get; set; }

    public TweenLoop Loop { get; set; } = TweenLoop.Once;

    public bool IgnoreTimeScale { get; set; }

    /// <summary>Tweens that are played together carry the same number.</summary>
    public int Group { get; set; }

    /// <summary>How far it has come, 0 to 1, before easing.</summary>
    public float Factor { get; private set; }

    /// <summary>
    /// Raised at the end of every way, after the value has landed and the tween is switched off, but not for a way that took
    /// no time. Handlers stay when it begins anew: who waits for one way only calls <see cref="ClearFinished"/> first or
    /// leaves again.
    /// </summary>
    public event Action? Finished;

    /// <summary>Forgets all who wait for the end.</summary>
    public void ClearFinished() => Finished = null;

    public void PlayForward() => Play(1);

    public void PlayReverse() => Play(-1);

    /// <summary>Turns round, or goes back from the end it has reached.</summary>
    public void Toggle() => Play(Factor > 0 ? -direction : 1);

    /// <summary>Puts the value back to the start of the way without playing.</summary>
    public void ResetToBeginning()
    {
        waited = 0;
        Sample(direction > 0 ? 0 : 1);
    }

    /// <summary>Shows the value at that factor; nobody is told.</summary>
    public void Sample(float factor)
    {
        Factor = Math.Clamp(factor, 0, 1);
        var eased = Ease.Apply(Factor);
        Apply(Curve?.At(eased) ?? eased);
    }

    /// <summary>Lands at the end now, also on an inactive object, and tells those who wait.</summary>
    public void Finish()
    {
        Sample(direction > 0 ? 1 : 0);
        Enabled = false;
        foreach (var handler in Finished?.GetInvocationList() ?? [])
            Guard.Run((Action)handler);
    }

    protected abstract void Apply(float value);

    protected override void OnEnable() => World.Module<TweenRunner>().Add(this);

    protected override void OnDisable() => World.Module<TweenRunner>().Remove(this);

    internal void Step(Clock clock)
    {
        var seconds = clock.DeltaFor(IgnoreTimeScale);
        if (waited < Delay)
        {
            waited += seconds;
            if (waited < Delay)
                return;
            seconds = waited - Delay;
        }
        var next = Duration <= 0 ? (direction > 0 ? 1 : 0) : Factor + direction * seconds / Duration;
        if (direction > 0 ? next < 1 : next > 0)
        {
            Sample(next);
            return;
        }
        if (Loop == TweenLoop.Once)
        {
            Finish();
            return;
        }
        if (Loop == TweenLoop.PingPong)
        {
            direction = -direction;
            next = next >= 1 ? 2 - next : -next;
        }
        else
        {
            next -= MathF.Floor(next);
        }
        Sample(next);
    }

    /// <summary>
    /// Goes a new way once from its beginning; a length of 0 lands inside the call. Ease, delay and loop of the last one are
    /// forgotten: a window that leaps open would turn over when it closes.
    /// </summary>
    protected void Restart(float duration, float delay = 0)
    {
        (Duration, Delay, Loop) = (duration, delay, TweenLoop.Once);
        (Ease, Curve) = (Ease.Linear, null);
        waited = 0;
        direction = 1;
        Factor = 0;
        Enabled = duration > 0 || delay > 0;
        // Who still waits here waited for an earlier way: the caller had no chance to clear them yet.
        if (!Enabled)
            Sample(1);
    }

    private void Play(float towards)
    {
        direction = towards;
        waited = 0;
        Enabled = true;
    }
}

namespace Tovari.Engine;

/// <summary>
/// Changes a value from a start to an end over time. The Begin methods of derived classes reuse the object's existing tween of their type. A
/// finished tween stays on the object, disabled. Enabling it continues from its current <see cref="Factor"/>.
/// </summary>
public abstract class Tween : Component
{
    private float elapsedDelay;
    private float direction = 1;

    /// <summary>In seconds; 0 jumps to the end.</summary>
    public float Duration { get; set; } = 1;

    /// <summary>In seconds, before the value begins to change.</summary>
    public float Delay { get; set; }

    public Ease Ease { get; set; } = Ease.Linear;

    /// <summary>Applied to the result of the ease. Null for none.</summary>
    public Curve? Curve { get; set; }

    public TweenLoop Loop { get; set; } = TweenLoop.Once;

    public bool IgnoreTimeScale { get; set; }

    /// <summary>Can be used to mark tweens that belong together. The engine ignores it.</summary>
    public int Group { get; set; }

    /// <summary>Progress from 0 to 1, before easing.</summary>
    public float Factor { get; private set; }

    /// <summary>
    /// Raised when the tween has reached its end and is disabled. Not raised if <see cref="Restart"/> is called without duration and
    /// delay. Handlers stay when the tween is started again, unless they unsubscribe or <see cref="ClearFinishedHandlers"/> is called.
    /// </summary>
    public event Action? Finished;

    public void ClearFinishedHandlers() => Finished = null;

    public void PlayForward() => Play(1);

    public void PlayReverse() => Play(-1);

    /// <summary>Resets the delay, and moves the value to the start of the current direction. Doesn't start the tween.</summary>
    public void ResetToBeginning()
    {
        elapsedDelay = 0;
        SetFactor(direction > 0 ? 0 : 1);
    }

    /// <summary>Sets the value for a factor from 0 to 1. Doesn't raise <see cref="Finished"/>.</summary>
    public void SetFactor(float factor)
    {
        Factor = Math.Clamp(factor, 0, 1);
        var eased = Ease.Apply(Factor);
        Apply(Curve?.At(eased) ?? eased);
    }

    /// <summary>Jumps to the end of the current direction, even on an inactive object, and raises <see cref="Finished"/>.</summary>
    public void Finish()
    {
        SetFactor(direction > 0 ? 1 : 0);
        Enabled = false;
        foreach (var handler in Finished?.GetInvocationList() ?? [])
            Guard.Run((Action)handler);
    }

    /// <summary>Sets the value that the tween changes.</summary>
    /// <param name="easedFactor">0 for the start value, 1 for the end value. Some eases and curves leave this range.</param>
    protected abstract void Apply(float easedFactor);

    /// <summary>Copies the <see cref="Factor"/> and the direction of another tween.</summary>
    protected void CopyProgress(Tween other) => (Factor, direction) = (other.Factor, other.direction);

    protected override void OnEnable() => World.Module<TweenRunner>().Add(this);

    protected override void OnDisable() => World.Module<TweenRunner>().Remove(this);

    internal void Step(Clock clock)
    {
        var seconds = clock.GetDelta(IgnoreTimeScale);
        if (elapsedDelay < Delay)
        {
            elapsedDelay += seconds;
            if (elapsedDelay < Delay)
                return;
            seconds = elapsedDelay - Delay;
        }
        var next = Duration <= 0 ? (direction > 0 ? 1 : 0) : Factor + direction * seconds / Duration;
        if (direction > 0 ? next < 1 : next > 0)
        {
            SetFactor(next);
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
        SetFactor(next);
    }

    /// <summary>
    /// Plays once from the start. Without duration and delay, the end value is set immediately. Resets ease, curve and loop, which may still be set
    /// from an earlier run.
    /// </summary>
    protected void Restart(float duration, float delay = 0)
    {
        (Duration, Delay, Loop) = (duration, delay, TweenLoop.Once);
        (Ease, Curve) = (Ease.Linear, null);
        elapsedDelay = 0;
        direction = 1;
        Factor = 0;
        Enabled = duration > 0 || delay > 0;
        // Doesn't raise Finished, because its handlers are still those of an earlier run.
        if (!Enabled)
            SetFactor(1);
    }

    private void Play(float newDirection)
    {
        direction = newDirection;
        elapsedDelay = 0;
        Enabled = true;
    }
}

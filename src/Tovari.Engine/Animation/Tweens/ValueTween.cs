namespace Tovari.Engine;

/// <summary>
/// Calls a handler in each frame, after an optional delay, with a number that changes from one value to another. If the owner is destroyed, the tween
/// stops without reporting the end.
/// </summary>
public sealed class ValueTween
{
    private readonly EngineObject owner;
    private readonly float from;
    private readonly float to;
    private readonly Action<float> setValue;
    private readonly Action? onFinished;

    private ValueTween(EngineObject owner, float from, float to, float seconds, Action<float> setValue, Action? onFinished)
    {
        (this.owner, this.from, this.to, this.setValue, this.onFinished) = (owner, from, to, setValue, onFinished);
        Duration = seconds;
    }

    public float Duration { get; }

    /// <summary>How long the tween has run, including the delay, in seconds.</summary>
    public float Elapsed { get; private set; }

    public Ease Ease { get; init; }

    public float Delay { get; init; }

    public bool IgnoreTimeScale { get; init; }

    public bool IsRunning { get; private set; } = true;

    /// <param name="onFinished">Called after the end value was set.</param>
    public static ValueTween Start(EngineObject owner, float from, float to, float seconds, Action<float> setValue, Action? onFinished = null,
        Ease ease = Ease.Linear, float delay = 0, bool ignoreTimeScale = false)
    {
        var tween = new ValueTween(owner, from, to, seconds, setValue, onFinished)
        {
            Ease = ease,
            Delay = delay,
            IgnoreTimeScale = ignoreTimeScale,
        };
        World.Current.Module<TweenRunner>().Add(tween);
        return tween;
    }

    /// <summary>Stops at the current value, without reporting the end.</summary>
    public void Stop() => IsRunning = false;

    internal void Step(Clock clock)
    {
        if (!IsRunning)
            return;
        if (!owner.Exists())
        {
            Stop();
            return;
        }
        Elapsed += clock.GetDelta(IgnoreTimeScale);
        if (Elapsed < Delay)
            return;
        var t = Duration <= 0 ? 1 : Math.Min((Elapsed - Delay) / Duration, 1);
        Guard.Run(from + (to - from) * Ease.Apply(t), setValue);
        if (t < 1 || !IsRunning)
            return;
        Stop();
        if (onFinished != null)
            Guard.Run(onFinished);
    }
}

namespace Tovari;

/// <summary>Raises one event at regular intervals and another one after a delay. Times are in seconds, affected by the time scale.</summary>
public class VKUITimerComponent : UniqueMonoBehaviour
{
    private static readonly Action<VKUITimerComponent> DoNothing = static _ => { };

    public event Action<VKUITimerComponent> IntervalEvent = DoNothing;
    public event Action<VKUITimerComponent> TimeoutEvent = DoNothing;

    public float Interval { get; set; }

    public float Delay { get; set; }

    /// <summary>Starts the timers whose time is above 0, in addition to any that are already running.</summary>
    public void Activate()
    {
        if (Interval > 0)
            InvokeRepeating(ActivateOnce, Interval, Interval);
        if (Delay > 0)
            Invoke(ActivateDelay, Delay);
    }

    /// <summary>Restarts the delay with the given number of seconds. With 0 or less, a running delay continues.</summary>
    public void ChangeInvokeByDelay(float delay)
    {
        Delay = delay;
        if (delay <= 0)
            return;
        CancelInvoke(nameof(ActivateDelay));
        Invoke(ActivateDelay, delay);
    }

    /// <summary>Raises <see cref="IntervalEvent"/> immediately.</summary>
    public void ActivateOnce() => IntervalEvent(this);

    /// <summary>Raises <see cref="TimeoutEvent"/> immediately.</summary>
    public void ActivateDelay() => TimeoutEvent(this);

    public void Deactivate() => CancelInvoke();

    public void Clear()
    {
        CancelInvoke();
        (Interval, Delay) = (0, 0);
        (IntervalEvent, TimeoutEvent) = (DoNothing, DoNothing);
    }
}

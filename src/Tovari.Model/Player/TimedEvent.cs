namespace Tovari;

/// <summary>
/// An event that <see cref="Execute"/> raises if the timer has run out, but only once for several elapsed periods. Then the timer restarts.
/// </summary>
public class TimedEvent(Timer timer)
{
    private event Action? TimedObservers;

    public void AddObserver(Action handler) => TimedObservers += handler;

    public void RemoveObserver(Action handler) => TimedObservers -= handler;

    public void Execute()
    {
        if (timer.ExtractCharge() <= 0)
            return;
        TimedObservers?.Invoke();
        timer.Clear();
    }
}

namespace Tovari;

/// <summary>
/// An event that <see cref="Execute"/> raises once if at least one period of the timer has elapsed. Then the timer restarts.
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

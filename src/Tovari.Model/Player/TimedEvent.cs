namespace Tovari;

/// <summary>Raises an event when a timer has run out, and restarts the timer. Several elapsed periods raise only one event.</summary>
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

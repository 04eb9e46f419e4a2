namespace Tovari;

/// <summary>Tells once that a timer has run out, however long ago, and starts it again.</summary>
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

namespace Tovari;

/// <summary>Holds at most one pending action. A new action replaces it only if the new one has a higher priority.</summary>
public class PriorityActionController
{
    private int priority;
    private Action? action;

    public void TryAdd(int priority, Action? action)
    {
        if (this.action != null && this.priority >= priority)
            return;
        this.priority = priority;
        this.action = action;
    }

    public void TryAction()
    {
        var pending = action;
        // Cleared before the call, because the action may throw an exception or add the next action.
        action = null;
        pending?.Invoke();
    }
}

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
        // The field is cleared before the call, so that an action that throws isn't repeated in every frame, and so that an action can add the next
        // one.
        action = null;
        pending?.Invoke();
    }
}

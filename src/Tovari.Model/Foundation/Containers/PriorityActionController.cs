namespace Tovari;

/// <summary>At most one pending action; another takes its place only with a higher priority.</summary>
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
        // Cleared first: an action that fails must not run again every frame, and one that adds its successor keeps it.
        action = null;
        pending?.Invoke();
    }
}

using System.Collections.Concurrent;

namespace Tovari.Engine;

public sealed partial class World
{
    private readonly ConcurrentQueue<Action> postedActions = new();

    /// <summary>Runs the action on this world's thread, at the start of its next frame. Can be called on any thread.</summary>
    public void Post(Action action) => postedActions.Enqueue(action);

    private void RunPostedActions()
    {
        // Actions that are posted by these actions wait for the next frame.
        for (var left = postedActions.Count; left > 0 && postedActions.TryDequeue(out var action); left--)
            Guard.Run(action);
    }
}

using System.Collections.Concurrent;

namespace Tovari.Engine;

public sealed partial class World
{
    private readonly ConcurrentQueue<Action> posted = new();

    /// <summary>Runs the action on this world's thread, at the start of its next frame. Can be called on any thread.</summary>
    public void Post(Action action) => posted.Enqueue(action);

    private void RunPosted()
    {
        // Actions that are posted by these actions wait for the next frame.
        for (var left = posted.Count; left > 0 && posted.TryDequeue(out var action); left--)
            Guard.Run(action);
    }
}

using System.Collections.Concurrent;

namespace Tovari.Engine;

public sealed partial class World
{
    private readonly ConcurrentQueue<Action> posted = new();

    /// <summary>Runs the action on this world's thread, at the start of its next frame. Any thread may ask for it.</summary>
    public void Post(Action action) => posted.Enqueue(action);

    private void RunPosted()
    {
        while (posted.TryDequeue(out var action))
            Guard.Run(action);
    }
}

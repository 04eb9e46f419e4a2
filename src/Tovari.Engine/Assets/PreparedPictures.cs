namespace Tovari.Engine;

/// <summary>
/// Pictures that are decoded beside the frames and handed to the graphics device one a frame, before anyone loads them.
/// </summary>
internal sealed class PreparedPictures
{
    /// <summary>Half of the cores: the frames go on meanwhile.</summary>
    private static readonly TaskFactory Workers =
        new(new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, Math.Max(Environment.ProcessorCount / 2, 1)).ConcurrentScheduler);

    private readonly Dictionary<(Type Type, AssetPack Pack, string Name), Task<Texture>> tasks = [];
    private readonly Queue<Task<Texture>> unsent = [];
    private List<Task<Texture>> old = [];

    public void Add((Type Type, AssetPack Pack, string Name) key)
    {
        if (tasks.ContainsKey(key))
            return;
        var task = Workers.StartNew(() => Pictures.Load(Path.GetFileNameWithoutExtension(key.Name), () => key.Pack.Read(key.Name)));
        tasks.Add(key, task);
        unsent.Enqueue(task);
    }

    /// <summary>Waits for one that is still being decoded; null for one that nobody prepared.</summary>
    public Texture? Take((Type Type, AssetPack Pack, string Name) key)
        => tasks.Remove(key, out var task) ? task.GetAwaiter().GetResult() : null;

    public void SendOne(GraphicsDevice device)
    {
        if (!unsent.TryPeek(out var next) || !next.IsCompleted)
            return;
        unsent.Dequeue();
        if (next.IsCompletedSuccessfully)
            device.Prepare(next.Result);
    }

    /// <summary>Lets go of those that were there at the last call already: nobody came for them.</summary>
    public void ForgetOld()
    {
        foreach (var (key, task) in tasks)
        {
            if (old.Contains(task))
                tasks.Remove(key);
        }
        old = [.. tasks.Values];
    }

    public void Clear()
    {
        tasks.Clear();
        unsent.Clear();
    }
}

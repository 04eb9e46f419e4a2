using System.Collections.Concurrent;

namespace Tovari.Engine;

/// <summary>Pictures that were decoded beside the frames and wait for the load that asks for them.</summary>
internal sealed class PreparedPictures
{
    /// <summary>Half of the cores: the frames go on meanwhile.</summary>
    private static readonly TaskFactory Workers =
        new(new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, Math.Max(Environment.ProcessorCount / 2, 1)).ConcurrentScheduler);

    private readonly Dictionary<(Type Type, AssetPack Pack, string Name), Task<Texture>> tasks = [];
    private CancellationTokenSource dropped = new();

    public void Add(AssetPack pack, string name)
    {
        var key = (typeof(Texture), pack, name);
        if (!tasks.ContainsKey(key))
            tasks.Add(key, Workers.StartNew(() => Pictures.DecodeWithMipMaps(Path.GetFileNameWithoutExtension(name), pack.Read(name)), dropped.Token));
    }

    /// <summary>Waits for one that is still being decoded; null for one that nobody prepared.</summary>
    public Texture? Take((Type Type, AssetPack Pack, string Name) key)
        => tasks.Remove(key, out var task) ? task.GetAwaiter().GetResult() : null;

    /// <summary>Forgets what nobody has taken.</summary>
    public void Clear()
    {
        dropped.Cancel();
        dropped = new CancellationTokenSource();
        tasks.Clear();
    }
}

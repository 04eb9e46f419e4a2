namespace Tovari.Engine;

/// <summary>
/// Pictures on their way to the graphics device, a few in each frame and most of them before they are first drawn, and those that are read
/// before anyone loads them.
/// </summary>
internal sealed class PreparedPictures
{
    /// <summary>About four megabytes.</summary>
    private const int PixelsInFrame = 1 << 20;

    private readonly FrameShare share = new(33);

    private readonly Dictionary<(Type Type, AssetPack Pack, string Name), Task<Texture>> tasks = [];
    private readonly Queue<Task<Texture>> unsent = [];
    private List<Task<Texture>> old = [];

    public bool IsSending => unsent.Count > 0;

    public void Add((Type Type, AssetPack Pack, string Name) key)
    {
        if (tasks.ContainsKey(key))
            return;
        var task = Pictures.Workers.StartNew(() => Pictures.Load(Path.GetFileNameWithoutExtension(key.Name), () => key.Pack.Read(key.Name)));
        tasks.Add(key, task);
        unsent.Enqueue(task);
    }

    /// <summary>Hands it over as soon as it is decoded and those before it have gone.</summary>
    public void Send(Texture texture) => unsent.Enqueue(Task.FromResult(texture));

    /// <summary>Waits for one that is still being read; null for one that nobody prepared.</summary>
    public Texture? Take((Type Type, AssetPack Pack, string Name) key)
        => tasks.Remove(key, out var task) ? task.GetAwaiter().GetResult() : null;

    public void SendSome(GraphicsDevice device)
    {
        for (var pixels = 0; (pixels == 0 || pixels < PixelsInFrame && !share.IsSpent) && unsent.TryPeek(out var next) && next.IsCompleted;)
        {
            // A damaged one throws where it is loaded.
            var texture = next.IsCompletedSuccessfully ? next.Result : null;
            if (texture?.Coming is { IsCompleted: false })
                return;
            unsent.Dequeue();
            if (texture?.Coming == null || !texture.Exists())
                continue;
            device.Prepare(texture);
            pixels += texture.Width * texture.Height;
        }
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

namespace Tovari.Engine;

/// <summary>Decodes pictures in advance, and sends a few per frame to the graphics device, usually before they are first drawn.</summary>
internal sealed class TextureUploadQueue
{
    /// <summary>No further picture is sent in a frame after this number of pixels, about four megabytes.</summary>
    private const int MaxPixelsPerFrame = 1 << 20;

    /// <summary>For frames of 33 milliseconds. Uploads may use the first half of a frame.</summary>
    private readonly FrameBudget budget = new(33);

    private readonly Dictionary<(Type Type, AssetPack Pack, string Name), Task<Texture>> preloadTasks = [];
    private readonly Queue<Task<Texture>> pendingUploads = [];
    private List<Task<Texture>> tasksAtLastCleanup = [];

    public bool HasPendingUploads => pendingUploads.Count > 0;

    public void Preload((Type Type, AssetPack Pack, string Name) key)
    {
        if (preloadTasks.ContainsKey(key))
            return;
        var task = Pictures.DecodingTaskFactory.StartNew(() => Pictures.Load(Path.GetFileNameWithoutExtension(key.Name), () => key.Pack.Read(key.Name)));
        preloadTasks.Add(key, task);
        pendingUploads.Enqueue(task);
    }

    /// <summary>Adds a texture to the queue. Textures are sent in this order, and only after they are decoded.</summary>
    public void Enqueue(Texture texture) => pendingUploads.Enqueue(Task.FromResult(texture));

    /// <summary>Returns the preloaded picture, or null if there is none. Waits if its file hasn't been read yet.</summary>
    public Texture? TakePreloadedTexture((Type Type, AssetPack Pack, string Name) key)
        => preloadTasks.Remove(key, out var task) ? task.GetAwaiter().GetResult() : null;

    public void UploadWithinFrameBudget(GraphicsDevice device)
    {
        // The first upload of a frame ignores the budget.
        for (var pixels = 0; (pixels == 0 || pixels < MaxPixelsPerFrame && !budget.IsSpent) && pendingUploads.TryPeek(out var next) && next.IsCompleted;)
        {
            // Ignores a damaged picture here: its exception is thrown when the game loads it.
            var texture = next.IsCompletedSuccessfully ? next.Result : null;
            if (texture?.DecodingTask is { IsCompleted: false })
                return;
            pendingUploads.Dequeue();
            // Needs no upload: damaged, destroyed, or its pixels were already taken, for example because it was drawn.
            if (texture?.DecodingTask == null || !texture.Exists())
                continue;
            device.Upload(texture);
            pixels += texture.Width * texture.Height;
        }
    }

    /// <summary>Removes pictures that were preloaded before the previous call and are still unused.</summary>
    public void RemoveStaleTasks()
    {
        foreach (var (key, task) in preloadTasks)
        {
            if (tasksAtLastCleanup.Contains(task))
                preloadTasks.Remove(key);
        }
        tasksAtLastCleanup = [.. preloadTasks.Values];
    }

    public void Clear()
    {
        preloadTasks.Clear();
        pendingUploads.Clear();
    }
}

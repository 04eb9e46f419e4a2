namespace Tovari.Engine;

/// <summary>Draws the world: camera by camera, each with one sorted list of everything that it sees.</summary>
public sealed class Drawing : WorldModule
{
    private readonly DrawableTable drawables = new();

    // Sorted by depth, then in the order of creation.
    private readonly List<Camera> cameras = [];

    // Index of the drawable that is being drawn.
    private int currentIndex;

    /// <summary>The code that sets a device must also dispose of it.</summary>
    public GraphicsDevice Device { get; set; } = new NullDevice();

    public IReadOnlyList<Camera> Cameras => cameras;

    internal HandlerList<Camera> CameraDrawn { get; } = new();

    /// <summary>The camera that is drawing, or for which <see cref="Camera.Drawn"/> is being raised.</summary>
    internal Camera? Current { get; private set; }

    public void Add(IDrawable drawable) => drawables.Add(drawable);

    public void Remove(IDrawable drawable) => drawables.Remove(drawable);

    /// <summary>Whether the world runs without drawing, for example while the window is hidden.</summary>
    internal bool IsPaused { get; set; }

    /// <summary>Whether a scene was closed and nothing has been drawn since.</summary>
    internal bool IsBetweenScenes { get; set; }

    protected internal override void Attach() => World.AddToStage(FrameStage.Draw, () =>
    {
        if (!IsPaused)
            DrawFrame();
    });

    /// <summary>
    /// Caches the geometry of the drawable that is being drawn. Cameras don't call the drawable again until <see cref="ClearCache"/>, which takes the
    /// returned index.
    /// </summary>
    internal int CacheCurrentDrawable(in CachedDrawable cachedDrawable)
    {
        drawables.SetCache(currentIndex, cachedDrawable);
        return currentIndex;
    }

    /// <summary>Discards the geometry that was cached by <see cref="CacheCurrentDrawable"/>, so that cameras call the drawable again.</summary>
    internal void ClearCache(IDrawable drawable, ref int index) => drawables.ClearCache(drawable, ref index);

    internal void Add(Camera camera)
    {
        var index = cameras.FindIndex(c => (c.Depth, c.InstanceId).CompareTo((camera.Depth, camera.InstanceId)) > 0);
        cameras.Insert(index < 0 ? cameras.Count : index, camera);
    }

    internal void Remove(Camera camera) => cameras.Remove(camera);

    /// <summary>Draws a frame without advancing the world.</summary>
    internal void DrawFrame()
    {
        Device.BeginFrame();
        var coveringCameraIndex = cameras.FindLastIndex(static camera => camera.CoversScreen);
        for (var i = 0; i < cameras.Count; i++)
        {
            if (i < coveringCameraIndex && cameras[i].Target == null)
                continue;
            Current = cameras[i];
            Draw(Current);
            CameraDrawn.Raise(Current);
        }
        Current = null;
        Device.EndFrame();
    }

    private void Draw(Camera camera)
    {
        var view = camera.View;
        Device.Begin(view);
        if (view.Area.Width == 0 || view.Area.Height == 0)
            return;
        var list = camera.List;
        list.Begin(camera);
        var all = drawables.Read();
        for (var next = 0; next < all.Length;)
            next = AddDrawablesUntilException(list, all, next);
        list.Finish();
        IsBetweenScenes &= list.Batches.IsEmpty;
        Device.Draw(list.Corners, list.Batches);
    }

    /// <summary>
    /// Adds drawables until one throws, and returns the index of the next one. A single <c>try</c> for many drawables saves time.
    /// </summary>
    private int AddDrawablesUntilException(DrawList list, Span<DrawableTable.Entry> all, int from)
    {
        currentIndex = from;
        try
        {
            for (; currentIndex < all.Length; currentIndex++)
            {
                ref var entry = ref all[currentIndex];
                if (entry.Cache.Quads == null)
                    entry.Drawable.Draw(list);
                else
                    list.Add(ref entry.Cache);
            }
        }
        catch (Exception error)
        {
            DebugLog.LogException(error, all[currentIndex].Drawable.ToString() ?? "");
            currentIndex++;
        }
        return currentIndex;
    }
}

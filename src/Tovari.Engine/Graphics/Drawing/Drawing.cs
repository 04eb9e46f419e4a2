namespace Tovari.Engine;

/// <summary>Draws the world: camera by camera, each with one sorted list of everything that it sees.</summary>
public sealed class Drawing : WorldModule
{
    // Both stand in order of creation; cameras by their depth first.
    private readonly List<IDrawable> drawables = [];
    private readonly List<Camera> cameras = [];

    /// <summary>Whoever sets a device disposes of it.</summary>
    public GraphicsDevice Device { get; set; } = new NullDevice();

    public IReadOnlyList<Camera> Cameras => cameras;

    internal HandlerList<Camera> CameraDrawn { get; } = new();

    /// <summary>The camera that is drawing, or has just drawn and is telling so.</summary>
    internal Camera? Current { get; private set; }

    public void Add(IDrawable drawable)
    {
        var index = Find(drawable);
        if (index < 0)
            drawables.Insert(~index, drawable);
    }

    public void Remove(IDrawable drawable)
    {
        var index = Find(drawable);
        if (index >= 0)
            drawables.RemoveAt(index);
    }

    protected internal override void Attach() => World.At(FrameStage.Draw, DrawFrame);

    internal void Add(Camera camera)
    {
        var index = cameras.FindIndex(c => (c.Depth, c.InstanceId).CompareTo((camera.Depth, camera.InstanceId)) > 0);
        cameras.Insert(index < 0 ? cameras.Count : index, camera);
    }

    internal void Remove(Camera camera) => cameras.Remove(camera);

    /// <summary>Draws everything as it stands; nothing in the world moves on.</summary>
    internal void DrawFrame()
    {
        Device.BeginFrame();
        for (var i = 0; i < cameras.Count; i++)
        {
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
        for (var next = 0; next < drawables.Count;)
            next = Collect(list, next);
        list.Finish();
        Device.Draw(list.Corners, list.Batches);
    }

    /// <summary>One guard around them all, because thousands of guards would cost more than the work.</summary>
    private int Collect(DrawList list, int from)
    {
        var i = from;
        try
        {
            for (; i < drawables.Count; i++)
                drawables[i].Draw(list);
        }
        catch (Exception error)
        {
            DebugLog.LogException(error, drawables[i].ToString() ?? "");
            i++;
        }
        return i;
    }

    /// <summary>The drawable's index, or the complement of the one it would get.</summary>
    private int Find(IDrawable drawable)
    {
        var id = drawable.InstanceId;
        var (low, high) = (0, drawables.Count - 1);
        // New ones mostly stand last.
        if (high >= 0 && drawables[high].InstanceId < id)
            return ~drawables.Count;
        while (low <= high)
        {
            var middle = (low + high) / 2;
            var other = drawables[middle].InstanceId;
            if (other == id)
                return middle;
            if (other < id)
                low = middle + 1;
            else
                high = middle - 1;
        }
        return ~low;
    }
}

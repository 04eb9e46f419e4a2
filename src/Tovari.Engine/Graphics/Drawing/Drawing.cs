namespace Tovari.Engine;

/// <summary>Draws the world: camera by camera, each with one sorted list of everything that it sees.</summary>
public sealed class Drawing : WorldModule
{
    private readonly DrawableTable drawables = new();

    // By their depth, then in order of creation.
    private readonly List<Camera> cameras = [];

    // The place of the drawable that is being asked.
    private int asked;

    /// <summary>Whoever sets a device disposes of it.</summary>
    public GraphicsDevice Device { get; set; } = new NullDevice();

    public IReadOnlyList<Camera> Cameras => cameras;

    internal HandlerList<Camera> CameraDrawn { get; } = new();

    /// <summary>The camera that is drawing, or has just drawn and is telling so.</summary>
    internal Camera? Current { get; private set; }

    public void Add(IDrawable drawable) => drawables.Add(drawable);

    public void Remove(IDrawable drawable) => drawables.Remove(drawable);

    /// <summary>Frames needn't be drawn while nobody can see them.</summary>
    internal bool IsUnseen { get; set; }

    /// <summary>A scene has gone, and the next one has drawn nothing yet.</summary>
    internal bool IsBetweenScenes { get; set; }

    protected internal override void Attach() => World.At(FrameStage.Draw, () =>
    {
        if (!IsUnseen)
            DrawFrame();
    });

    /// <summary>
    /// For a drawable that is being asked: takes what it shows from now on, so that it needn't be asked again until it
    /// calls <see cref="Wake"/>. Gives its index for that.
    /// </summary>
    internal int Rest(in RestingShape shape)
    {
        drawables.Rest(asked, shape);
        return asked;
    }

    /// <summary>Has a drawable asked again that was told to rest.</summary>
    internal void Wake(IDrawable drawable, ref int index) => drawables.Wake(drawable, ref index);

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
        var cover = cameras.FindLastIndex(static camera => camera.HidesOthers);
        for (var i = 0; i < cameras.Count; i++)
        {
            if (i < cover && cameras[i].Target == null)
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
            next = Collect(list, all, next);
        list.Finish();
        IsBetweenScenes &= list.Batches.IsEmpty;
        Device.Draw(list.Corners, list.Batches);
    }

    /// <summary>One guard around them all, because thousands of guards would cost more than the work.</summary>
    private int Collect(DrawList list, Span<DrawableTable.Entry> all, int from)
    {
        asked = from;
        try
        {
            for (; asked < all.Length; asked++)
            {
                ref var entry = ref all[asked];
                if (entry.Shape.Quads == null)
                    entry.Drawable.Draw(list);
                else
                    list.Add(ref entry.Shape);
            }
        }
        catch (Exception error)
        {
            DebugLog.LogException(error, all[asked].Drawable.ToString() ?? "");
            asked++;
        }
        return asked;
    }
}

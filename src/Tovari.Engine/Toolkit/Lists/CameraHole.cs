using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Keeps the camera on its object drawing into a rectangle of another camera's picture, in the same scale: a list with
/// its own camera seen through a hole in a window.
/// </summary>
public sealed class CameraHole : Component
{
    /// <summary>Soft edges blend into it, so it is near the usual ground of lists.</summary>
    private static readonly Color Clear = new(0.98f, 0.94f, 0.86f, 0);

    private int usualDepth;

    /// <summary>The camera that draws the window; null takes that of the interface in which the corners lie.</summary>
    public Camera? Source { get; set; }

    /// <summary>The object at the hole's upper left corner.</summary>
    public Transform? TopLeft { get; set; }

    public Transform? BottomRight { get; set; }

    /// <summary>Half the height in units of the world that the camera would show in the whole screen.</summary>
    public float FullSize { get; set; } = 1;

    /// <summary>
    /// A widget over the hole that shows the list instead, without touches. Other things can then lie before the list, which a
    /// camera of its own would cover.
    /// </summary>
    public TextureWidget? Picture
    {
        get;
        set
        {
            if (field == value || SceneObject.GetComponent<Camera>() is not { } camera)
                return;
            // The picture must be there when the window is drawn.
            if (field == null)
                (usualDepth, camera.Depth) = (camera.Depth, int.MinValue);
            if (value == null)
            {
                Scene.Destroy(camera.Target);
                (camera.Depth, camera.Target, camera.ClearColor) = (usualDepth, null, null);
            }
            field = value;
            Fit();
        }
    }

    /// <summary>Takes over the rectangle now; happens by itself at the end of every frame.</summary>
    public void Fit()
    {
        if (!TopLeft.Exists() || !BottomRight.Exists() || SceneObject.GetComponent<Camera>() is not { } camera)
            return;
        var source = Source.Exists() ? Source : TopLeft.SceneObject.GetComponentInParent<InterfaceRoot>(includeInactive: true)?.Camera;
        if (!source.Exists())
            return;
        var screen = new Vector2(Math.Max(Screen.Width, 1), Math.Max(Screen.Height, 1));
        var (a, b) = (source.WorldToScreen(TopLeft.Position), source.WorldToScreen(BottomRight.Position));
        var min = new Vector2(MathF.Round(a.X), MathF.Round(b.Y)) / screen;
        var size = Vector2.Max(new Vector2(MathF.Round(b.X), MathF.Round(a.Y)) / screen - min, Vector2.Zero);
        camera.Viewport = Picture.Exists() ? Viewport.Full : new Viewport(min.X, min.Y, size.X, size.Y);
        if (Picture.Exists())
            DrawTo(camera, Picture, size * screen);
        // A closed hole shows nothing, but a camera without a size couldn't even tell where.
        camera.Size = Math.Max(FullSize * size.Y, 0.0001f);
    }

    protected override void OnEnable()
    {
        World.Module<Interface>().Anchored += Fit;
        Fit();
    }

    protected override void OnDisable() => World.Module<Interface>().Anchored -= Fit;

    private static void DrawTo(Camera camera, TextureWidget picture, Vector2 size)
    {
        var (width, height) = (Math.Max((int)MathF.Round(size.X), 1), Math.Max((int)MathF.Round(size.Y), 1));
        if (camera.Target is { } present && present.Exists() && (present.Width, present.Height) == (width, height))
            return;
        Scene.Destroy(camera.Target);
        (camera.Target, camera.ClearColor) = (new Texture("List", width, height), Clear);
        picture.Texture = camera.Target;
    }
}

using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Keeps the camera on its object drawing into a rectangle of another camera's picture, in the same scale: a list with
/// its own camera seen through a hole in a window.
/// </summary>
public sealed class CameraHole : Component
{
    /// <summary>The camera that draws the window; null takes that of the interface in which the corners lie.</summary>
    public Camera? Source { get; set; }

    /// <summary>The object at the hole's upper left corner.</summary>
    public Transform? TopLeft { get; set; }

    public Transform? BottomRight { get; set; }

    /// <summary>Half the height in units of the world that the camera would show in the whole screen.</summary>
    public float FullSize { get; set; } = 1;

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
        camera.Viewport = new Viewport(min.X, min.Y, size.X, size.Y);
        // A closed hole shows nothing, but a camera without a size couldn't even tell where.
        camera.Size = Math.Max(FullSize * size.Y, 0.0001f);
    }

    protected override void OnEnable()
    {
        World.Module<Interface>().Anchored += Fit;
        Fit();
    }

    protected override void OnDisable() => World.Module<Interface>().Anchored -= Fit;
}

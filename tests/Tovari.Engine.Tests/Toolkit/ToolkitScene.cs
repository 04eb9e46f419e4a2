using System.Numerics;

namespace Tovari.Engine.Tests;

/// <summary>A user interface without a window. Tests can change the screen size and read what the camera draws.</summary>
public abstract class ToolkitScene : IDisposable
{
    private readonly RecordingDevice device = new();

    protected ToolkitScene()
    {
        World = new World();
        World.Module<Drawing>().Device = device;
        Root = new SceneObject("Root").AddComponent<InterfaceRoot>();
        Panel = Add<Panel>();
    }

    protected World World { get; }

    protected InterfaceRoot Root { get; }

    protected Panel Panel { get; }

    /// <summary>The quads of the last frame in drawing order, in pixels from the bottom left.</summary>
    protected IEnumerable<Vertex[]> DrawnQuads => device.Corners.Select(ToPixels).Chunk(4);

    public void Dispose() => World.Dispose();

    protected void Resize(int width, int height) => device.Size = (width, height);

    protected T Add<T>(Component? parent = null, string name = "Part") where T : Component, new()
        => new SceneObject(name, (parent ?? Root).Transform).AddComponent<T>();

    /// <summary>Adds a widget with a colour by which tests can identify it.</summary>
    protected TextureWidget AddColoredWidget(Component parent, Color color, float width = 100, float height = 100)
    {
        var widget = Add<TextureWidget>(parent, color.ToString());
        widget.Texture = new Texture("White", 1, 1, [255, 255, 255, 255]);
        widget.Color = color;
        widget.Size = new Vector2(width, height);
        return widget;
    }

    /// <summary>Returns the topmost colour of the last frame at a position in units from the screen's centre; null if nothing is there.</summary>
    protected Color? ColorAt(float x, float y)
    {
        var pixel = new Vector2(x, y) * device.Height / Root.Size.Y + new Vector2(device.Width, device.Height) / 2;
        if (DrawnQuads.LastOrDefault(q => IsInside(q, pixel)) is not { } quad)
            return null;
        var rgba = quad[0].Rgba;
        return new Color((rgba & 0xff) / 255f, (rgba >> 8 & 0xff) / 255f, (rgba >> 16 & 0xff) / 255f, (rgba >> 24) / 255f);
    }

    protected static void AssertNear(Vector3 wanted, Vector3 found)
        => Assert.True(Vector3.Distance(wanted, found) < 0.001f, $"{found} isn't {wanted}");

    private Vertex ToPixels(Vertex corner)
    {
        var clip = Vector3.Transform(corner.Position, device.Views[0].WorldToClip);
        return corner with { Position = new Vector3((clip.X + 1) / 2 * device.Width, (clip.Y + 1) / 2 * device.Height, 0) };
    }

    private static bool IsInside(Vertex[] quad, Vector2 at)
    {
        // A point inside lies on the same side of every edge: on the left or on the right, depending on the order of the corners.
        var (left, right) = (true, true);
        for (var i = 0; i < 4; i++)
        {
            var (a, b) = (quad[i].Position, quad[(i + 1) % 4].Position);
            var side = (b.X - a.X) * (at.Y - a.Y) - (b.Y - a.Y) * (at.X - a.X);
            left &= side >= 0;
            right &= side <= 0;
        }
        return left || right;
    }
}

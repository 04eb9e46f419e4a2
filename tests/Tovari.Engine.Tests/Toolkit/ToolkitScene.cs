using System.Numerics;

namespace Tovari.Engine.Tests;

/// <summary>An interface without a window, whose size can change, and what its camera draws.</summary>
public abstract class ToolkitScene : IDisposable
{
    protected ToolkitScene()
    {
        World = new World();
        Resize(1280, 720);
        Root = new SceneObject("Root").AddComponent<InterfaceRoot>();
        Panel = Add<Panel>();
    }

    protected World World { get; }

    protected InterfaceRoot Root { get; }

    protected Panel Panel { get; }

    protected RecordingDevice Device { get; private set; } = null!;

    public void Dispose() => World.Dispose();

    protected void Resize(int width, int height) => World.Module<Drawing>().Device = Device = new RecordingDevice(width, height);

    protected T Add<T>(Component? parent = null, string name = "Part") where T : Component, new()
        => new SceneObject(name, (parent ?? Root).Transform).AddComponent<T>();

    /// <summary>A widget in one colour, by which pictures tell it from others.</summary>
    protected TextureWidget AddPaint(Component parent, Color color, float width = 100, float height = 100)
    {
        var widget = Add<TextureWidget>(parent, color.ToString());
        widget.Texture = new Texture("White", 1, 1, [255, 255, 255, 255]);
        widget.Color = color;
        widget.Size = new Vector2(width, height);
        return widget;
    }

    /// <summary>The topmost colour of the last picture at a place in units from the screen's middle; null where nothing is.</summary>
    protected Color? ColorAt(float x, float y)
    {
        var pixel = new Vector2(x, y) * Device.Height / Root.Size.Y + new Vector2(Device.Width, Device.Height) / 2;
        return Device.ColorAt(pixel);
    }

    protected static void AssertNear(Vector3 wanted, Vector3 found)
        => Assert.True(Vector3.Distance(wanted, found) < 0.001f, $"{found} isn't {wanted}");
}

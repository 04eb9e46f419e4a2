using System.Numerics;

namespace Tovari.Engine.Tests;

/// <summary>A world with one camera that looks along z and sees 12.8 by 7.2 units.</summary>
internal sealed class SampleScene : IDisposable
{
    private static readonly Texture WhiteTexture = new("White", 4, 4);

    public SampleScene()
    {
        World.Module<Drawing>().Device = Device;
        Camera = new SceneObject("Camera").AddComponent<Camera>();
        Camera.Size = 3.6f;
    }

    public World World { get; } = new();

    public RecordingDevice Device { get; } = new();

    public Camera Camera { get; }

    /// <summary>Adds a sprite of 1 × 1 units, whose quad can be identified by its red value.</summary>
    public SpriteRenderer Add(int red, Vector3 position = default, Texture? texture = null)
    {
        var renderer = new SceneObject($"{red}").AddComponent<SpriteRenderer>();
        renderer.Sprite = new Sprite("Dot", texture ?? WhiteTexture, 0, 0, 4, 4) { PixelsPerUnit = 4 };
        renderer.Color = new Color(red / 255f, 0, 0);
        renderer.Transform.Position = position;
        return renderer;
    }

    public void Dispose() => World.Dispose();
}

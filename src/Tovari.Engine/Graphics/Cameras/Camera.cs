using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Draws the objects of its layers to a part of the screen, straight along its z axis and without perspective. Nothing
/// is too near or too far for it; what lies behind the camera is drawn as well.
/// </summary>
public sealed class Camera : Component
{
    private int depth;

    /// <summary>Raised after each camera has drawn. What is drawn with <see cref="Immediate"/> then lies over its picture.</summary>
    public static event Action<Camera> Drawn
    {
        add => World.Current.Module<Drawing>().CameraDrawn.Add(value);
        remove => World.Current.Module<Drawing>().CameraDrawn.Remove(value);
    }

    /// <summary>The active camera whose object has the tag "MainCamera".</summary>
    public static Camera? Main
    {
        get
        {
            // Asked many times a frame: an enumerator of the interface would be allocated each time.
            var cameras = All;
            for (var i = 0; i < cameras.Count; i++)
            {
                if (cameras[i].SceneObject.Tag == "MainCamera")
                    return cameras[i];
            }
            return null;
        }
    }

    /// <summary>The active cameras in the order in which they draw.</summary>
    public static IReadOnlyList<Camera> All => World.Current.Module<Drawing>().Cameras;

    /// <summary>Cameras of lower depth draw first; equal ones go by creation.</summary>
    public int Depth
    {
        get => depth;
        set
        {
            depth = value;
            if (!IsRunning)
                return;
            World.Module<Drawing>().Remove(this);
            World.Module<Drawing>().Add(this);
        }
    }

    /// <summary>Half the height of the view in units of the world.</summary>
    public float Size { get; set; } = 5;

    public Viewport Viewport { get; set; } = Viewport.Full;

    /// <summary>One bit for each render layer, see <see cref="RenderLayers.MaskOf"/>.</summary>
    public int LayerMask { get; set; } = -1;

    /// <summary>Null draws to the screen.</summary>
    public Texture? Target { get; set; }

    /// <summary>Null draws over what the cameras before have drawn.</summary>
    public Color? ClearColor { get; set; }

    /// <summary>Colours all that it shows, such as an evening; white shows it as it is.</summary>
    public Color Light { get; set; } = Color.White;

    /// <summary>Whether its picture hides the whole screen, so that the cameras before it needn't draw there.</summary>
    public bool HidesOthers { get; set; }

    internal DrawList List { get; } = new();

    public bool Sees(SceneObject it) => (LayerMask >> it.Layer & 1) != 0;

    protected override void OnEnable() => World.Module<Drawing>().Add(this);

    protected override void OnDisable() => World.Module<Drawing>().Remove(this);

    // From the world to the picture and back. Nothing is kept: a new place, size or window counts in the next call.
    // Depths are distances before the camera along its view.

    /// <summary>What lies so far behind the camera is drawn, so rays must meet it too.</summary>
    private const float RayLead = 1000;

    /// <summary>The camera's part of the screen or of its target, in pixels.</summary>
    public PixelArea PixelArea
    {
        get
        {
            var (width, height) = Target == null ? (Screen.Width, Screen.Height) : (Target.Width, Target.Height);
            var (left, bottom) = ((int)MathF.Round(Viewport.X * width), (int)MathF.Round(Viewport.Y * height));
            var right = (int)MathF.Round((Viewport.X + Viewport.Width) * width);
            var top = (int)MathF.Round((Viewport.Y + Viewport.Height) * height);
            return new PixelArea(left, bottom, Math.Max(right - left, 0), Math.Max(top - bottom, 0));
        }
    }

    /// <summary>Width by height of the picture.</summary>
    public float Aspect => PixelArea is { Height: > 0 } area ? (float)area.Width / area.Height : 1;

    /// <summary>For row vectors; z is the depth.</summary>
    public Matrix4x4 WorldToCamera
    {
        get
        {
            var rotation = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Transform.Rotation));
            return Matrix4x4.CreateTranslation(-Transform.Position) * rotation;
        }
    }

    /// <summary>From 0,0 at the camera's bottom left corner to 1,1 at its top right; z is the depth.</summary>
    public Vector3 WorldToViewport(Vector3 world)
    {
        var seen = Vector3.Transform(world, WorldToCamera);
        return new Vector3(seen.X / (Size * Aspect) / 2 + 0.5f, seen.Y / Size / 2 + 0.5f, seen.Z);
    }

    public Vector3 ViewportToWorld(Vector3 point)
    {
        var seen = new Vector3((point.X - 0.5f) * 2 * Size * Aspect, (point.Y - 0.5f) * 2 * Size, point.Z);
        return Transform.Position + Vector3.Transform(seen, Transform.Rotation);
    }

    /// <summary>Pixels from the bottom left of the screen; z is the depth.</summary>
    public Vector3 WorldToScreen(Vector3 world)
    {
        var (point, area) = (WorldToViewport(world), PixelArea);
        return new Vector3(area.X + point.X * area.Width, area.Y + point.Y * area.Height, point.Z);
    }

    public Vector3 ScreenToWorld(Vector3 pixel)
    {
        var area = PixelArea;
        return ViewportToWorld(new Vector3(
            (pixel.X - area.X) / Math.Max(area.Width, 1),
            (pixel.Y - area.Y) / Math.Max(area.Height, 1),
            pixel.Z));
    }

    /// <summary>The line of everything that shows at that pixel.</summary>
    public Ray ScreenRay(Vector2 pixel) => new(ScreenToWorld(new Vector3(pixel, -RayLead)), Transform.Forward);

    internal CameraView View
    {
        get
        {
            // Rows of textures count from the top, those of the screen from the bottom.
            var up = Target == null ? 1 : -1;
            var flat = Matrix4x4.CreateScale(1 / (Size * Aspect), up / Size, 0);
            return new CameraView(WorldToCamera * flat, Target, PixelArea, ClearColor, Light);
        }
    }
}

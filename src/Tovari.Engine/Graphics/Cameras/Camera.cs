using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Draws the objects of its layers to a part of the screen or of a texture, with an orthographic projection along its z axis. There is no near or far
/// plane: objects behind the camera are drawn as well.
/// </summary>
public sealed class Camera : Component
{
    private int depth;

    /// <summary>Raised for each camera after it has drawn. Handlers can draw over its picture with <see cref="Immediate"/>.</summary>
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
            // Not foreach, which would allocate an enumerator. This property is read many times per frame.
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

    /// <summary>Cameras with a lower depth draw first. Those with the same depth draw in the order of their creation.</summary>
    public int Depth
    {
        get => depth;
        set
        {
            depth = value;
            if (!IsEnabledInScene)
                return;
            World.Module<Drawing>().Remove(this);
            World.Module<Drawing>().Add(this);
        }
    }

    /// <summary>Half the height of the view, in world units.</summary>
    public float Size { get; set; } = 5;

    public Viewport Viewport { get; set; } = Viewport.Full;

    /// <summary>One bit for each render layer that the camera draws, see <see cref="RenderLayers.MaskOf"/>; -1 for all layers.</summary>
    public int LayerMask { get; set; } = -1;

    /// <summary>The texture to which the camera draws; null for the screen.</summary>
    public Texture? Target { get; set; }

    /// <summary>The background; null to keep what was drawn before.</summary>
    public Color? ClearColor { get; set; }

    /// <summary>The colours of all drawn objects are multiplied by this one, for example in the evening.</summary>
    public Color Light { get; set; } = Color.White;

    /// <summary>Whether the camera's picture covers the whole screen, so that earlier cameras needn't draw there.</summary>
    public bool CoversScreen { get; set; }

    internal DrawList List { get; } = new();

    public bool DrawsLayerOf(SceneObject it) => (LayerMask >> it.Layer & 1) != 0;

    protected override void OnEnable() => World.Module<Drawing>().Add(this);

    protected override void OnDisable() => World.Module<Drawing>().Remove(this);

    // Conversion between positions in the world and on the screen. Nothing is cached, so changes of the camera or the window take effect immediately.

    /// <summary>Rays start this far behind the camera, because objects there are drawn as well.</summary>
    private const float RayStartDistance = 1000;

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

    /// <summary>Width divided by height.</summary>
    public float Aspect => PixelArea is { Height: > 0 } area ? (float)area.Width / area.Height : 1;

    /// <summary>The matrix from world space to camera space, where z is the distance in front of the camera.</summary>
    public Matrix4x4 WorldToCamera
    {
        get
        {
            var rotation = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Transform.Rotation));
            return Matrix4x4.CreateTranslation(-Transform.Position) * rotation;
        }
    }

    /// <summary>Returns a position in the picture: 0,0 is the bottom left, 1,1 the top right. z is the distance in front of the camera.</summary>
    public Vector3 WorldToViewport(Vector3 world)
    {
        var cameraPoint = Vector3.Transform(world, WorldToCamera);
        return new Vector3(cameraPoint.X / (Size * Aspect) / 2 + 0.5f, cameraPoint.Y / Size / 2 + 0.5f, cameraPoint.Z);
    }

    public Vector3 ViewportToWorld(Vector3 point)
    {
        var cameraPoint = new Vector3((point.X - 0.5f) * 2 * Size * Aspect, (point.Y - 0.5f) * 2 * Size, point.Z);
        return Transform.Position + Vector3.Transform(cameraPoint, Transform.Rotation);
    }

    /// <summary>Returns a position in pixels from the bottom left of the screen; z is the distance in front of the camera.</summary>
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

    /// <summary>Returns a ray through everything that is drawn at a pixel.</summary>
    public Ray GetScreenRay(Vector2 pixel) => new(ScreenToWorld(new Vector3(pixel, -RayStartDistance)), Transform.Forward);

    internal CameraView View
    {
        get
        {
            // Textures count rows from the top, the screen from the bottom.
            var up = Target == null ? 1 : -1;
            var projection = Matrix4x4.CreateScale(1 / (Size * Aspect), up / Size, 0);
            return new CameraView(WorldToCamera * projection, Target, PixelArea, ClearColor, Light);
        }
    }
}

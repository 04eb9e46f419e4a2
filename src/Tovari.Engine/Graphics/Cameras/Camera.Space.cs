using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// From the world to the picture and back. Nothing is kept: a new place, size or window counts in the next call.
/// Depths are distances before the camera along its view.
/// </summary>
public sealed partial class Camera
{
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
            return new CameraView(WorldToCamera * flat, Target, PixelArea, ClearColor);
        }
    }
}

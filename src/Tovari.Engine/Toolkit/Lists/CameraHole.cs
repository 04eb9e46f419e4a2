using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Makes the camera on its object draw into a rectangle of another camera's picture, at the same scale. For example, a list inside a window can have
/// its own camera.
/// </summary>
public sealed class CameraHole : Component
{
    /// <summary>Transparent, but close to the usual background of lists, because soft edges blend into this colour.</summary>
    private static readonly Color Clear = new(0.98f, 0.94f, 0.86f, 0);

    private int depthWithoutPicture;

    /// <summary>The camera that draws the window; null for the camera of the UI that contains <see cref="TopLeft"/>.</summary>
    public Camera? WindowCamera { get; set; }

    /// <summary>The object at the upper left corner of the rectangle.</summary>
    public Transform? TopLeft { get; set; }

    public Transform? BottomRight { get; set; }

    /// <summary>Half the height, in world units, that the camera would show if it filled the whole screen.</summary>
    public float FullScreenCameraSize { get; set; } = 1;

    /// <summary>
    /// If set, the camera draws into a texture that this widget shows. Other widgets can then lie in front of the list, but the list receives
    /// no touches.
    /// </summary>
    public TextureWidget? Picture
    {
        get;
        set
        {
            if (field == value || SceneObject.GetComponent<Camera>() is not { } camera)
                return;
            // This camera must draw before the one that draws the window.
            if (field == null)
                (depthWithoutPicture, camera.Depth) = (camera.Depth, int.MinValue);
            if (value == null)
            {
                Scene.Destroy(camera.Target);
                (camera.Depth, camera.Target, camera.ClearColor) = (depthWithoutPicture, null, null);
            }
            field = value;
            Fit();
        }
    }

    /// <summary>Updates the rectangle immediately. Otherwise this happens automatically before every frame is drawn.</summary>
    public void Fit()
    {
        if (!TopLeft.Exists() || !BottomRight.Exists() || SceneObject.GetComponent<Camera>() is not { } camera)
            return;
        var source = WindowCamera.Exists() ? WindowCamera : TopLeft.SceneObject.GetComponentInParent<InterfaceRoot>(includeInactive: true)?.Camera;
        if (!source.Exists())
            return;
        var screen = new Vector2(Math.Max(Screen.Width, 1), Math.Max(Screen.Height, 1));
        var (a, b) = (source.WorldToScreen(TopLeft.Position), source.WorldToScreen(BottomRight.Position));
        var min = new Vector2(MathF.Round(a.X), MathF.Round(b.Y)) / screen;
        var size = Vector2.Max(new Vector2(MathF.Round(b.X), MathF.Round(a.Y)) / screen - min, Vector2.Zero);
        camera.Viewport = Picture.Exists() ? Viewport.Full : new Viewport(min.X, min.Y, size.X, size.Y);
        if (Picture.Exists())
            UpdateTargetTexture(camera, Picture, size * screen);
        // Not 0, even if the rectangle is empty: the camera couldn't convert positions then.
        camera.Size = Math.Max(FullScreenCameraSize * size.Y, 0.0001f);
    }

    protected override void OnEnable()
    {
        World.Module<UserInterface>().Anchored += Fit;
        Fit();
    }

    protected override void OnDisable() => World.Module<UserInterface>().Anchored -= Fit;

    private static void UpdateTargetTexture(Camera camera, TextureWidget picture, Vector2 size)
    {
        var (width, height) = (Math.Max((int)MathF.Round(size.X), 1), Math.Max((int)MathF.Round(size.Y), 1));
        if (camera.Target is { } currentTarget && currentTarget.Exists() && (currentTarget.Width, currentTarget.Height) == (width, height))
            return;
        Scene.Destroy(camera.Target);
        (camera.Target, camera.ClearColor) = (new Texture("List", width, height), Clear);
        picture.Texture = camera.Target;
    }
}

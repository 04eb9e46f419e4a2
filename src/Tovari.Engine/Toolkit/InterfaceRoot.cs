using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// The topmost area of a UI: a rectangle that fills the screen, with this object in its middle. The object scales itself so that the rectangle is two
/// units high in the world. In local coordinates, the rectangle has the size <see cref="Size"/>. A camera with the size 1 at the object's position
/// shows exactly this rectangle.
/// </summary>
public sealed class InterfaceRoot : Area
{
    /// <summary>Width for which the UI was designed, in units of this UI. Ignored if only <see cref="FitHeight"/> is set.</summary>
    public int ManualWidth { get; set => Set(ref field, value); } = 1280;

    /// <summary>Height for which the UI was designed, in units of this UI. Ignored if only <see cref="FitWidth"/> is set.</summary>
    public int ManualHeight { get; set => Set(ref field, value); } = 720;

    /// <summary>
    /// Whether the whole <see cref="ManualWidth"/> is visible, whatever the window's shape. If neither this nor <see cref="FitHeight"/> is set, the
    /// area of <see cref="ManualWidth"/> × <see cref="ManualHeight"/> fills the screen and is cut off at the edges.
    /// </summary>
    public bool FitWidth { get; set => Set(ref field, value); }

    /// <summary>Whether the whole <see cref="ManualHeight"/> is visible, whatever the window's shape.</summary>
    public bool FitHeight { get; set => Set(ref field, value); } = true;

    /// <summary>
    /// The camera that shows this UI. If it is null when the root is created, the root takes the first camera on or below it, even a disabled one. If
    /// there is none, the root creates one that draws only the root's layer and receives touches. To prevent that, for example because the cameras of
    /// lists already show the contents, give the root a disabled camera.
    /// </summary>
    public Camera? Camera { get; set; }

    public override float Alpha { get; set; } = 1;

    /// <summary>The current size of the screen in units of this UI.</summary>
    public Vector2 Size
    {
        get
        {
            var aspect = (float)Math.Max(Screen.Width, 1) / Math.Max(Screen.Height, 1);
            var heightForWidth = ManualWidth / aspect;
            var height = (FitWidth, FitHeight) switch
            {
                (false, true) => ManualHeight,
                (true, false) => heightForWidth,
                (true, true) => Math.Max(ManualHeight, heightForWidth),
                _ => Math.Min(ManualHeight, heightForWidth),
            };
            return new Vector2(height * aspect, height);
        }
    }

    public override Vector2 Min => -Size / 2;

    public override Vector2 Max => Size / 2;

    private protected override int Rank => 2;

    /// <summary>Adapts the scale to the window's size immediately. Otherwise this happens automatically in every frame.</summary>
    public void Refresh() => Transform.LocalScale = new Vector3(2 / Math.Max(Size.Y, 1));

    protected override void OnCreate()
    {
        Refresh();
        if (!Camera.Exists())
            Camera = SceneObject.GetComponentInChildren<Camera>(includeInactive: true) ?? MakeCamera();
    }

    protected override void OnEnable() => World.Module<UserInterface>().Add(this);

    protected override void OnDisable() => World.Module<UserInterface>().Remove(this);

    private Camera MakeCamera()
    {
        var camera = new SceneObject("Camera", Transform).AddComponent<Camera>();
        camera.Size = 1;
        camera.Depth = 10;
        camera.LayerMask = RenderLayers.MaskOf(SceneObject.Layer);
        camera.SceneObject.AddComponent<TouchCamera>();
        return camera;
    }

    private void Set<T>(ref T field, T value)
    {
        field = value;
        if (IsEnabledInScene)
            Refresh();
    }
}

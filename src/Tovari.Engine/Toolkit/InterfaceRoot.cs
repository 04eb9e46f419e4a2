using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// The top of an interface. It scales itself so that the screen is <see cref="ManualHeight"/> units high below it and
/// two units high in the world, with the root's place in the middle. It has a camera that sees just that.
/// </summary>
public sealed class InterfaceRoot : Area
{
    public int ManualWidth { get; set => Set(ref field, value); } = 1280;

    public int ManualHeight { get; set => Set(ref field, value); } = 720;

    /// <summary>
    /// Shows the whole manual width, whatever the window's shape. With both fits the whole manual area is seen, with
    /// none of them it fills the screen and is cut.
    /// </summary>
    public bool FitWidth { get; set => Set(ref field, value); }

    /// <summary>Shows the whole manual height.</summary>
    public bool FitHeight { get; set => Set(ref field, value); } = true;

    /// <summary>
    /// Null takes the first camera below the root, or makes one that draws the root's layer over all others and takes
    /// touches. A root whose contents only the cameras of lists should show needs a disabled one.
    /// </summary>
    public Camera? Camera { get; set; }

    public override float Alpha { get; set; } = 1;

    /// <summary>Width and height of the screen in units of this interface, as the window is now.</summary>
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

    /// <summary>Takes over the window's size now; happens by itself in every frame.</summary>
    public void Refresh() => Transform.LocalScale = new Vector3(2 / Math.Max(Size.Y, 1));

    protected override void OnCreate()
    {
        Refresh();
        if (!Camera.Exists())
            Camera = SceneObject.GetComponentInChildren<Camera>(includeInactive: true) ?? MakeCamera();
    }

    protected override void OnEnable() => World.Module<Interface>().Add(this);

    protected override void OnDisable() => World.Module<Interface>().Remove(this);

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
        if (IsRunning)
            Refresh();
    }
}

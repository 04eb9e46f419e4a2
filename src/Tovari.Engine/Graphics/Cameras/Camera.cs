using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Draws the objects of its layers to a part of the screen, straight along its z axis and without perspective. Nothing
/// is too near or too far for it; what lies behind the camera is drawn as well.
/// </summary>
public sealed partial class Camera : Component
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

    internal DrawList List { get; } = new();

    public bool Sees(SceneObject it) => (LayerMask >> it.Layer & 1) != 0;

    protected override void OnEnable() => World.Module<Drawing>().Add(this);

    protected override void OnDisable() => World.Module<Drawing>().Remove(this);
}

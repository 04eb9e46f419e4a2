using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Scrolls by moving the camera on its object over contents that lie outside the rest of the UI; a <see cref="CameraHole"/> shows them in a window.
/// So that drags on the contents scroll them, their root object needs a <see cref="DragForwarder"/> to this component.
/// </summary>
public class ScrollCamera : Scrollable
{
    /// <summary>The object that contains everything in the list. Without it the list counts as empty.</summary>
    public Transform? BoundsRoot { get; set; }

    public Camera Camera => SceneObject.GetComponent<Camera>() ?? throw new InvalidOperationException($"{Name} has no camera to move");

    public override (Vector2 Min, Vector2 Max) View
    {
        get
        {
            var half = new Vector2(Camera.Size * Camera.Aspect, Camera.Size) / Transform.WorldScale.Y;
            return (-half, half);
        }
    }

    protected internal override Transform Frame => Transform;

    protected override float UnitsPerPixel => 2 * Camera.Size / Math.Max(Camera.PixelArea.Height, 1) / Transform.WorldScale.Y;

    /// <summary>Returns the movement to the start of the list, which is the origin of the camera's parent.</summary>
    protected override Vector2 GetDistanceToStart()
    {
        var distance = -Transform.LocalPosition / Transform.LocalScale;
        return new Vector2(distance.X, distance.Y);
    }

    /// <summary>
    /// Includes the margin that is visible before the first item at the start of the list. Otherwise the list would scroll past this margin after the
    /// first touch.
    /// </summary>
    protected override (Vector2 Min, Vector2 Max)? MeasureContents()
    {
        if (!BoundsRoot.Exists() || Contents.Measure(BoundsRoot.SceneObject, Transform) is not var (low, high))
            return null;
        var (distance, (min, max)) = (GetDistanceToStart(), View);
        return (low with { X = Math.Min(low.X, min.X + distance.X) }, high with { Y = Math.Max(high.Y, max.Y + distance.Y) });
    }

    protected override void MoveView(Vector2 distance) => Transform.LocalPosition += new Vector3(distance, 0) * Transform.LocalScale;
}

using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Enlarges the widget on its object, in proportion, until it covers the target, so that a picture made for usual screens also fills wider
/// and higher ones.
/// </summary>
public sealed class CoverAnchor : Anchoring
{
    private Vector2? originalSize;

    /// <summary>The point that stays in place when the widget grows, relative to its middle and measured at its original size.</summary>
    public Vector2 Pin { get; set; }

    public override void Place()
    {
        if (SceneObject.GetComponent<Widget>() is not { } widget || !TryMeasureTarget(null, out var min, out var max))
            return;
        var size = originalSize ??= widget.Size;
        var (place, half) = (Transform.LocalPosition, size / 2);
        var pin = new Vector2(place.X, place.Y) + Pin * widget.Size / size;
        // For each axis, the scale at which both sides of the widget reach those of the target. The pin stays in place.
        var scaleToCover = Vector2.Max((max - pin) / (half - Pin), (pin - min) / (half + Pin));
        widget.Size = size * Math.Max(1, Math.Max(scaleToCover.X, scaleToCover.Y));
        Transform.LocalPosition = new Vector3(pin - Pin * widget.Size / size, place.Z);
    }
}

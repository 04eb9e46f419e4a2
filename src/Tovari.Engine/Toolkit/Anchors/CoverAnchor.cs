using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Enlarges the whole widget on its object where the target reaches beyond its left or right edge, so that a picture made for usual
/// screens fills wider ones, too.
/// </summary>
public sealed class CoverAnchor : Anchoring
{
    private Vector2? least;

    public override void Place()
    {
        if (SceneObject.GetComponent<Widget>() is not { } widget || !TryMeasure(null, out var min, out var max))
            return;
        least ??= widget.Size;
        var middle = Transform.LocalPosition.X;
        var width = 2 * Math.Max(max.X - middle, middle - min.X);
        widget.Size = least.Value * Math.Max(width / least.Value.X, 1);
    }
}

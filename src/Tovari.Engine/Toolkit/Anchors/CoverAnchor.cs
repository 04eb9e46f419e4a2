using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Enlarges the whole widget on its object where the target reaches beyond its edges, so that a picture made for usual screens fills
/// wider and higher ones, too.
/// </summary>
public sealed class CoverAnchor : Anchoring
{
    private Vector2? least;

    public override void Place()
    {
        if (SceneObject.GetComponent<Widget>() is not { } widget || !TryMeasure(null, out var min, out var max))
            return;
        least ??= widget.Size;
        var middle = new Vector2(Transform.LocalPosition.X, Transform.LocalPosition.Y);
        var share = 2 * Vector2.Max(max - middle, middle - min) / least.Value;
        widget.Size = least.Value * Math.Max(1, Math.Max(share.X, share.Y));
    }
}

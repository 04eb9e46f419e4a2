using System.Numerics;

namespace Tovari.Engine;

/// <summary>Puts its object at a side, a corner or the middle of a target, such as a button at the screen's top right.</summary>
public sealed class SideAnchor : Anchoring
{
    public Pivot Side { get; set; } = Pivot.Center;

    /// <summary>Offset from the target's side, corner or middle, in units of the object's parent.</summary>
    public Vector2 Offset { get; set; }

    public override void Place()
    {
        if (!TryMeasureTarget(null, out var min, out var max))
            return;
        var point = min + (max - min) * Side.ToFraction() + Offset;
        Transform.LocalPosition = new Vector3(point, Transform.LocalPosition.Z);
    }
}

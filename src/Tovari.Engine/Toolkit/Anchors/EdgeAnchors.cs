using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Anchors edges of the widget or clipped panel on its object to a target. Edges that aren't set stay where they are, so that a single
/// anchored edge stretches the widget.
/// </summary>
public sealed class EdgeAnchors : Anchoring
{
    public AnchoredEdge? Left { get; set; }

    public AnchoredEdge? Right { get; set; }

    public AnchoredEdge? Bottom { get; set; }

    public AnchoredEdge? Top { get; set; }

    /// <summary>The target of the left edge; null for <see cref="Anchoring.Target"/>. The other edges have their own targets, too.</summary>
    public Transform? LeftTarget { get; set; }

    public Transform? RightTarget { get; set; }

    public Transform? BottomTarget { get; set; }

    public Transform? TopTarget { get; set; }

    public override void Place()
    {
        Area? area = SceneObject.GetComponent<Widget>();
        area ??= SceneObject.GetComponent<Panel>();
        if (area == null)
            return;
        var (min, max) = area.RectangleInParent;
        // The last argument of GetPosition applies to edges without a Line: 0 is the target's left or bottom edge, 1 its right or top edge.
        if (Left is { } left && TryMeasureTarget(LeftTarget, out var low, out var high))
            min.X = left.GetPosition(low.X, high.X, 0);
        if (Right is { } right && TryMeasureTarget(RightTarget, out low, out high))
            max.X = right.GetPosition(low.X, high.X, 1);
        if (Bottom is { } bottom && TryMeasureTarget(BottomTarget, out low, out high))
            min.Y = bottom.GetPosition(low.Y, high.Y, 0);
        if (Top is { } top && TryMeasureTarget(TopTarget, out low, out high))
            max.Y = top.GetPosition(low.Y, high.Y, 1);
        area.FitInto(min, Vector2.Max(min, max));
    }

    private protected override void PlaceTargets(int frame, Vector2 screenSize)
    {
        base.PlaceTargets(frame, screenSize);
        FindNearestAnchoring(LeftTarget)?.PlaceIfDue(frame, screenSize);
        FindNearestAnchoring(RightTarget)?.PlaceIfDue(frame, screenSize);
        FindNearestAnchoring(BottomTarget)?.PlaceIfDue(frame, screenSize);
        FindNearestAnchoring(TopTarget)?.PlaceIfDue(frame, screenSize);
    }
}

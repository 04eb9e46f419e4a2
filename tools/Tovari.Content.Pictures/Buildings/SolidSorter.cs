namespace Tovari.Content;

/// <summary>Sorts solids for drawing: a solid that can hide another one is drawn after it.</summary>
internal static class SolidSorter
{
    /// <summary>Overlaps and differences in distance up to this size are ignored, in cells.</summary>
    private const float Tolerance = 0.02f;

    public static IEnumerable<(Solid Solid, SolidSvgWriter Pen)> Sort(List<(Solid Solid, SolidSvgWriter Pen)> drawn)
    {
        // By default, the farthest solid is drawn first.
        var remaining = drawn.OrderByDescending(static d => GetDistanceFromViewer(d.Solid)).ToList();
        while (remaining.Count > 0)
        {
            var next = remaining.FindIndex(one => remaining.TrueForAll(other => other.Solid == one.Solid || !OverlapOnScreen(one.Pen, other.Pen) || !IsBehind(other.Solid, one.Solid)));
            // If each remaining solid has another one behind it, the farthest is drawn next.
            next = Math.Max(0, next);
            yield return remaining[next];
            remaining.RemoveAt(next);
        }
    }

    private static float GetDistanceFromViewer(Solid solid) => solid.BaseCenter.X + solid.BaseCenter.Y - solid.BaseCenter.Z;

    private static bool OverlapOnScreen(SolidSvgWriter a, SolidSvgWriter b)
        => a.Min.X < b.Max.X && b.Min.X < a.Max.X && a.Min.Y < b.Max.Y && b.Min.Y < a.Max.Y;

    private static bool IsBehind(Solid one, Solid other)
    {
        if (one.DrawingOrder != other.DrawingOrder)
            return one.DrawingOrder < other.DrawingOrder;
        var (behind, inFront) = (IsCompletelyBehind(one, other), IsCompletelyBehind(other, one));
        return behind == inFront ? GetDistanceFromViewer(one) > GetDistanceFromViewer(other) + Tolerance : behind;
    }

    /// <summary>Returns whether the first solid is completely behind or below the second.</summary>
    private static bool IsCompletelyBehind(Solid one, Solid other)
        => one.Min.X >= other.Max.X - Tolerance || one.Min.Y >= other.Max.Y - Tolerance || one.Max.Z <= other.Min.Z + Tolerance;
}

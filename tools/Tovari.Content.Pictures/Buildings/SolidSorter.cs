namespace Tovari.Content;

/// <summary>Sorts solids for drawing: a solid that can hide another one is drawn after it.</summary>
internal static class SolidSorter
{
    private const float Touch = 0.02f;

    public static IEnumerable<(Solid Solid, SolidSvgWriter Pen)> Sort(List<(Solid Solid, SolidSvgWriter Pen)> drawn)
    {
        // By default, the farthest solid is drawn first.
        var left = drawn.OrderByDescending(static d => Distance(d.Solid)).ToList();
        while (left.Count > 0)
        {
            var next = left.FindIndex(one => left.TrueForAll(other => other.Solid == one.Solid || !Overlap(one.Pen, other.Pen) || !IsBehind(other.Solid, one.Solid)));
            next = Math.Max(0, next);
            yield return left[next];
            left.RemoveAt(next);
        }
    }

    private static float Distance(Solid solid) => solid.Foot.X + solid.Foot.Y - solid.Foot.Z;

    private static bool Overlap(SolidSvgWriter a, SolidSvgWriter b)
        => a.Min.X < b.Max.X && b.Min.X < a.Max.X && a.Min.Y < b.Max.Y && b.Min.Y < a.Max.Y;

    private static bool IsBehind(Solid one, Solid other)
    {
        if (one.Near != other.Near)
            return one.Near < other.Near;
        var (behind, before) = (IsApart(one, other), IsApart(other, one));
        return behind == before ? Distance(one) > Distance(other) + Touch : behind;
    }

    /// <summary>Returns whether the first solid is completely behind or below the second.</summary>
    private static bool IsApart(Solid one, Solid other)
        => one.Min.X >= other.Max.X - Touch || one.Min.Y >= other.Max.Y - Touch || one.Max.Z <= other.Min.Z + Touch;
}

namespace Tovari.Content;

/// <summary>
/// Finds traps that players could notice. The ground around most buildings is bare, but not around traps. If a trap is in a gap between buildings,
/// players see a patch of meadow there.
/// </summary>
internal static class ExposedTrapFinder
{
    /// <summary>Returns a trap that players could notice, or null.</summary>
    public static MapElement? Find(Field field)
    {
        var outside = FindOuterMeadow(field.Map.Width, field.Map.Height, field.IsPlaceable);
        return field.MapElements.Find(element => MapElementExtensions.IsTrap(element)
            && element.GetPositions().Any(cell => field.IsPlaceable(cell) && field.Map.GetXY(cell) is var (x, y) && !outside.Contains((x, y))));
    }

    /// <summary>Returns the cells of meadow that are connected to the edge of the field.</summary>
    private static HashSet<(int X, int Y)> FindOuterMeadow(int width, int height, Func<int, int, bool> isMeadow)
    {
        var found = new HashSet<(int, int)>();
        var next = new Stack<(int X, int Y)>();
        for (var x = 0; x < width; x++)
            VisitBoth(x, 0, x, height - 1);
        for (var y = 0; y < height; y++)
            VisitBoth(0, y, width - 1, y);
        while (next.TryPop(out var cell))
        {
            VisitBoth(cell.X - 1, cell.Y, cell.X + 1, cell.Y);
            VisitBoth(cell.X, cell.Y - 1, cell.X, cell.Y + 1);
        }
        return found;

        void VisitBoth(int x, int y, int otherX, int otherY)
        {
            foreach (var cell in new[] { (X: x, Y: y), (X: otherX, Y: otherY) })
            {
                if (cell.X >= 0 && cell.X < width && cell.Y >= 0 && cell.Y < height && isMeadow(cell.X, cell.Y) && found.Add(cell))
                    next.Push(cell);
            }
        }
    }
}

namespace Tovari.Content;

/// <summary>
/// A town stands on trodden ground, which lies around everything but traps. Where it leaves a gap within the town the meadow shows, and a trap
/// in such a gap is hidden from nobody.
/// </summary>
internal static class MeadowHoles
{
    /// <summary>A trap that can be seen so, if there is one.</summary>
    public static MapElement? Find(Field field)
    {
        var outside = FindOutside(field.Map.Width, field.Map.Height, field.IsPlaceable);
        return field.MapElements.Find(element => MapElementExtensions.IsTrap(element)
            && element.GetPositions().Any(cell => field.IsPlaceable(cell) && field.Map.GetXY(cell) is var (x, y) && !outside.Contains((x, y))));
    }

    /// <summary>The meadow around the town, as far as it reaches in.</summary>
    private static HashSet<(int X, int Y)> FindOutside(int width, int height, Func<int, int, bool> isMeadow)
    {
        var found = new HashSet<(int, int)>();
        var next = new Stack<(int X, int Y)>();
        for (var x = 0; x < width; x++)
            Enter(x, 0, x, height - 1);
        for (var y = 0; y < height; y++)
            Enter(0, y, width - 1, y);
        while (next.TryPop(out var cell))
        {
            Enter(cell.X - 1, cell.Y, cell.X + 1, cell.Y);
            Enter(cell.X, cell.Y - 1, cell.X, cell.Y + 1);
        }
        return found;

        void Enter(int x, int y, int otherX, int otherY)
        {
            foreach (var cell in new[] { (X: x, Y: y), (X: otherX, Y: otherY) })
            {
                if (cell.X >= 0 && cell.X < width && cell.Y >= 0 && cell.Y < height && isMeadow(cell.X, cell.Y) && found.Add(cell))
                    next.Push(cell);
            }
        }
    }
}

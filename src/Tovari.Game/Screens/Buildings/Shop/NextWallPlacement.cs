namespace Tovari;

/// <summary>Suggests a position for the next wall.</summary>
public static class NextWallPlacement
{
    private const int Step = 2;

    /// <summary>
    /// Returns a free position next to the wall: preferably one that continues a row, then one that leads around the centre of the map, then one
    /// nearer to the centre. If there is none, returns the position of the wall itself.
    /// </summary>
    /// <param name="getRandomNumber">Returns a number from the first argument up to, but excluding, the second.</param>
    public static int CalculateNextWallPosition(Field field, MapElement wall, Func<int, int, int> getRandomNumber)
    {
        var map = field.Map;
        var (x, y) = map.GetXY(wall.MapPosition);
        List<(int X, int Y)> cells = [(x, y + Step), (x, y - Step), (x + Step, y), (x - Step, y)];
        cells.RemoveAll(cell => !field.CheckEmptySpace(wall.Width, wall.Height, cell.X, cell.Y));
        if (cells.Count == 0)
            return wall.MapPosition;

        var (fromX, fromY) = (x - map.Width / 2, y - map.Height / 2);
        var isSideways = Math.Abs(fromX) > Math.Abs(fromY);
        if (cells.Count > 1
            && !Prioritize(ref cells, cell => IsWall(2 * x - cell.X, 2 * y - cell.Y))
            && (Math.Abs(fromX) == Math.Abs(fromY) || !Prioritize(ref cells, cell => isSideways != Math.Abs(cell.X - x) > Math.Abs(cell.Y - y)))
            && !Prioritize(ref cells, IsNearer))
            return ToPosition(cells[getRandomNumber(0, cells.Count)]);
        return ToPosition(cells[0]);

        bool IsWall(int atX, int atY) => map.IsOnBuildableMap(atX, atY) && field.GetMapElement(map.GetPosFromXY(atX, atY)) is Wall;

        bool IsNearer((int X, int Y) cell)
        {
            var (cellX, cellY) = (cell.X - map.Width / 2, cell.Y - map.Height / 2);
            return cellX * cellX + cellY * cellY < fromX * fromX + fromY * fromY;
        }

        int ToPosition((int X, int Y) cell) => map.GetPosFromXY(cell.X, cell.Y);
    }

    /// <summary>Keeps only the preferred cells, if there are any. Returns whether exactly one cell is left.</summary>
    private static bool Prioritize(ref List<(int X, int Y)> cells, Predicate<(int X, int Y)> isPreferred)
    {
        if (cells.FindAll(isPreferred) is { Count: > 0 } preferred)
            cells = preferred;
        return cells.Count == 1;
    }
}

namespace Tovari;

/// <summary>
/// Checks whether there is space for a rectangle of <c>w</c> × <c>h</c> cells with its upper left cell at (x, y), and searches for free
/// space.
/// </summary>
public partial class Field
{
    public bool CheckEmptySpace(int w, int h, int x, int y) =>
        AllCellsMatch(w, h, x, y, static (field, x, y) => field.Map.IsOnBuildableMap(x, y) && field.GetMapElementAt(x, y) == null);

    /// <summary>Like <see cref="CheckEmptySpace"/>, but cells near buildings don't count as free.</summary>
    public bool CheckEmptySpaceIncludingFloor(int w, int h, int x, int y) =>
        AllCellsMatch(w, h, x, y, static (field, x, y) =>
            field.Map.IsOnBuildableMap(x, y) && field.placements[y, x] <= 0 && field.GetMapElementAt(x, y) == null);

    /// <summary>Like <see cref="CheckEmptySpace"/>, but ignores walls.</summary>
    public bool CheckEmptySpaceFixPosition(int w, int h, int x, int y) =>
        AllCellsMatch(w, h, x, y, static (field, x, y) =>
            field.Map.IsOnBuildableMap(x, y) && field.GetMapElementAt(x, y) is null or Wall);

    /// <summary>Like <see cref="CheckEmptySpaceIncludingFloor"/>, but also accepts the border of the field.</summary>
    public bool CheckEmptySpaceHQ(int w, int h, int x, int y) =>
        AllCellsMatch(w, h, x, y, static (field, x, y) =>
            field.Map.IsOnMap(x, y) && field.placements[y, x] <= 0 && field.GetMapElementAt(x, y) == null);

    /// <summary>Returns whether units can stand on the cell at (x, y). Ignores the size.</summary>
    public bool CheckReachability(int w, int h, int x, int y) =>
        Map.IsOnMap(x, y) && ReachableMap![Map.GetPosFromXY(x, y)] != 0;

    /// <summary>
    /// Returns the nearest position, by Manhattan distance, at which <paramref name="checkFunc"/> returns true; −1 for none. Only checks cells with
    /// even coordinates, always in the same order.
    /// </summary>
    public int FindEmptySpace(int w, int h, int startPos, Func<int, int, int, int, bool> checkFunc)
    {
        var start = Map.GetXY(Map.GetEvenPos(startPos));
        var (x0, y0) = (start.t1, start.t2);
        var found = -1;
        var limit = Math.Max(x0, width - 1 - x0) + Math.Max(y0, height - 1 - y0);
        for (var n = 0; n <= limit; n += 2)
        {
            if (IsFree(0, n) || IsFree(0, -n) || IsFree(n, 0) || IsFree(-n, 0))
                return found;
            for (var c = 2; c < n; c += 2)
            {
                if (IsFree(c, n - c) || IsFree(-c, n - c) || IsFree(c, c - n) || IsFree(-c, c - n))
                    return found;
            }
        }
        return -1;

        bool IsFree(int dx, int dy)
        {
            if (!checkFunc(w, h, x0 + dx, y0 + dy))
                return false;
            found = Map.GetPosFromXY(x0 + dx, y0 + dy);
            return true;
        }
    }

    /// <summary>Returns whether all elements can be moved to the positions at the same time.</summary>
    public bool IsPositionAvailable(List<MapElement> elements, List<int> posArray)
    {
        var occupied = elements.Count > 1 ? new bool[height, width] : null;
        for (var i = 0; i < elements.Count; i++)
        {
            if (!IsPositionAvailable(elements, elements[i], posArray[i], occupied))
                return false;
        }
        return true;
    }

    private bool IsPositionAvailable(List<MapElement> movedElements, MapElement element, int position, bool[,]? occupied)
    {
        if (position < 0)
            return false;
        var isHQ = element.MapType == MapType.HQ;
        var anchor = Map.GetXY(position);
        var (right, bottom) = (anchor.t1 + element.Width - 1, anchor.t2 + element.Height - 1);
        if (!(isHQ ? Map.IsOnMap(anchor.t1, anchor.t2) && Map.IsOnMap(right, bottom)
                : Map.IsOnBuildableMap(anchor.t1, anchor.t2) && Map.IsOnBuildableMap(right, bottom)))
            return false;

        for (var x = anchor.t1; x <= right; x++)
        {
            for (var y = anchor.t2; y <= bottom; y++)
            {
                var occupant = GetMapElementAt(x, y);
                if (occupant != null && !movedElements.Contains(occupant)
                    && !(isHQ && (occupant.MapType == MapType.Obstacle || MapElementExtensions.IsTrap(occupant))))
                    return false;
                if (element.MustLimitPlacement() && !IsPlaceable(x, y))
                    return false;
                if (occupied == null)
                    continue;
                if (occupied[y, x])
                    return false;
                occupied[y, x] = true;
            }
        }
        return true;
    }

    private MapElement? GetMapElementAt(int x, int y) => GetMapElement(Map.GetPosFromXY(x, y));

    private bool AllCellsMatch(int w, int h, int x, int y, Func<Field, int, int, bool> condition)
    {
        for (var row = y; row < y + h; row++)
        {
            for (var column = x; column < x + w; column++)
            {
                if (!condition(this, column, row))
                    return false;
            }
        }
        return true;
    }
}

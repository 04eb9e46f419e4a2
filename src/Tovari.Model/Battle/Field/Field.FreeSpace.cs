namespace Tovari;

/// <summary>
/// Tests whether a rectangle of <c>w</c> × <c>h</c> cells fits with its upper left cell at (x, y), and the search that uses
/// them.
/// </summary>
public partial class Field
{
    public bool CheckEmptySpace(int w, int h, int x, int y) =>
        IsEveryCell(w, h, x, y, static (field, x, y) => field.Map.IsOnBuildableMap(x, y) && field.GetMapElementAt(x, y) == null);

    /// <summary>Keeps off the floors of the buildings, too.</summary>
    public bool CheckEmptySpaceIncludingFloor(int w, int h, int x, int y) =>
        IsEveryCell(w, h, x, y, static (field, x, y) =>
            field.Map.IsOnBuildableMap(x, y) && field.placements[y, x] <= 0 && field.GetMapElementAt(x, y) == null);

    /// <summary>Walls may give way.</summary>
    public bool CheckEmptySpaceFixPosition(int w, int h, int x, int y) =>
        IsEveryCell(w, h, x, y, static (field, x, y) =>
            field.Map.IsOnBuildableMap(x, y) && field.GetMapElementAt(x, y) is null or Wall);

    /// <summary>The headquarters may also stand on the border.</summary>
    public bool CheckEmptySpaceHQ(int w, int h, int x, int y) =>
        IsEveryCell(w, h, x, y, static (field, x, y) =>
            field.Map.IsOnMap(x, y) && field.placements[y, x] <= 0 && field.GetMapElementAt(x, y) == null);

    /// <summary>Looks at the single cell: somebody can walk there.</summary>
    public bool CheckReachability(int w, int h, int x, int y) =>
        Map.IsOnMap(x, y) && ReachableMap![Map.GetPosFromXY(x, y)] != 0;

    /// <summary>
    /// The anchor nearest to a cell that the test accepts, or −1. Goes outwards in diamonds over the even cells, always in
    /// the same order.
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

    /// <summary>Whether the elements, lifted together, can be put down at the positions.</summary>
    public bool IsPositionAvailable(List<MapElement> elements, List<int> posArray)
    {
        var claimed = elements.Count > 1 ? new bool[height, width] : null;
        for (var i = 0; i < elements.Count; i++)
        {
            if (!IsPositionAvailable(elements, elements[i], posArray[i], claimed))
                return false;
        }
        return true;
    }

    private bool IsPositionAvailable(List<MapElement> lifted, MapElement element, int position, bool[,]? claimed)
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
                if (occupant != null && !lifted.Contains(occupant)
                    && !(isHQ && (occupant.MapType == MapType.Obstacle || MapElementExtensions.IsTrap(occupant))))
                    return false;
                if (element.MustLimitPlacement() && !IsPlaceable(x, y))
                    return false;
                if (claimed == null)
                    continue;
                if (claimed[y, x])
                    return false;
                claimed[y, x] = true;
            }
        }
        return true;
    }

    private MapElement? GetMapElementAt(int x, int y) => GetMapElement(Map.GetPosFromXY(x, y));

    private bool IsEveryCell(int w, int h, int x, int y, Func<Field, int, int, bool> condition)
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

namespace Tovari;

public partial class GMap<T>
{
    /// <inheritdoc cref="NeighborDelta.Clockwise"/>
    public static NeighborDelta[] NeighborDeltas => NeighborDelta.Clockwise;

    /// <summary>Every cell that holds <paramref name="type"/>, ascending.</summary>
    public IEnumerable<int> Find(T type)
    {
        for (var pos = 0; pos < rawData.Length; pos++)
        {
            if (EqualityComparer<T>.Default.Equals(rawData[pos], type))
                yield return pos;
        }
    }

    /// <summary>Every cell whose index meets the condition, ascending.</summary>
    public IEnumerable<int> Find(Func<int, bool> condition)
    {
        for (var pos = 0; pos < rawData.Length; pos++)
        {
            if (condition(pos))
                yield return pos;
        }
    }

    /// <summary>The up to eight cells at a distance of at least 1.</summary>
    public NeighborCells GetNeighborPos(int pos, int distance) => new(pos, distance, width, height);

    /// <summary>The cells in the given directions, clockwise from above. Distance 1 is the next cell; each further one doubles it.</summary>
    public IEnumerable<Pair<int, Direction4>> GetNeighborPos(int pos, Direction4 directions, int distance)
    {
        var cell = GetXY(pos);
        for (var direction = Direction4.Up; direction <= Direction4.Left; direction = (Direction4)((int)direction << 1))
        {
            if ((directions & direction) == 0)
                continue;
            var step = GetStep(direction);
            var x = cell.t1 + (step.x << (distance - 1));
            var y = cell.t2 + (step.y << (distance - 1));
            if (IsOnMap(x, y))
                yield return new(GetPosFromXY(x, y), direction);
        }
    }

    /// <summary>The place in <paramref name="arr"/> of the cell nearest to <paramref name="p"/>; the earliest wins ties.</summary>
    public int GetClosestIndex(int p, IList<int> arr)
    {
        var (result, best) = (0, GetXY(arr[0]));
        var centre = GetXY(p);
        for (var k = 1; k < arr.Count; k++)
        {
            var candidate = GetXY(arr[k]);
            if (CompareDistance(centre, candidate, best) < 0)
                (result, best) = (k, candidate);
        }
        return result;
    }

    /// <inheritdoc cref="GetClosestIndex(int, IList{int})"/>
    public int GetClosestIndex(int p, IList<Pair<int, int>> arr) => GetExtremeIndex(p, arr, -1);

    /// <summary>The place in <paramref name="arr"/> of the cell furthest from <paramref name="p"/>; the earliest wins ties.</summary>
    public int GetFurthestIndex(int p, IList<Pair<int, int>> arr) => GetExtremeIndex(p, arr, 1);

    private int GetExtremeIndex(int p, IList<Pair<int, int>> arr, int wantedSign)
    {
        var (result, best) = (0, arr[0]);
        var centre = GetXY(p);
        for (var k = 1; k < arr.Count; k++)
        {
            if (MathUtils.Sign(CompareDistance(centre, arr[k], best)) == wantedSign)
                (result, best) = (k, arr[k]);
        }
        return result;
    }

    /// <summary>The squared distance of a from the centre, less that of b.</summary>
    private static int CompareDistance(Pair<int, int> centre, Pair<int, int> a, Pair<int, int> b) =>
        (a.t1 - b.t1) * (a.t1 + b.t1 - 2 * centre.t1) + (a.t2 - b.t2) * (a.t2 + b.t2 - 2 * centre.t2);

    private static VectorInt2 GetStep(Direction4 direction) => direction switch
    {
        Direction4.Up => new(0, -1),
        Direction4.Right => new(1, 0),
        Direction4.Down => new(0, 1),
        Direction4.Left => new(-1, 0),
        _ => throw new ArgumentException("Does not expected" + direction),
    };
}

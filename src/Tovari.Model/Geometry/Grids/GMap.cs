using System.Globalization;

namespace Tovari;

/// <summary>
/// A grid of cells in one row-major array: the index of a cell is x + y × width, x growing to the right, y downwards.
/// </summary>
public class GMap<T>
{
    /// <summary>Width of the border on which players can place no building except a headquarters, in cells.</summary>
    private const int BORDER_WIDTH = 6;

    /// <inheritdoc cref="NeighborDelta.AllClockwise"/>
    public static NeighborDelta[] NeighborDeltas => NeighborDelta.AllClockwise;

    /// <summary>Called by <see cref="Put"/> after writing a cell, even if its value is the same as before.</summary>
    public delegate void MapChangeListener(int position, T oldType, T newType);

    private readonly int width;
    private readonly int height;
    private readonly int halfWidth;
    private readonly T[] rawData;

    public event MapChangeListener? MapChangeObservers;

    public GMap(int width, int height)
        : this(new T[width * height], width, height)
    {
    }

    /// <summary>Uses the given array without copying it.</summary>
    public GMap(T[] rawData, int width, int height)
    {
        this.rawData = rawData;
        this.width = width;
        this.height = height;
        halfWidth = width >> 1;
    }

    /// <summary>Copies the cells, not the observers.</summary>
    public GMap(GMap<T> map)
        : this([.. map.rawData], map.width, map.height)
    {
    }

    public int Width => width;

    public int Height => height;

    public T this[int pos]
    {
        get => rawData[pos];
        set => Put(pos, value);
    }

    public T this[VectorInt2 pos]
    {
        get => rawData[GetPosFromVectorInt2(pos)];
        set => Put(GetPosFromVectorInt2(pos), value);
    }

    /// <summary>Returns the internal array. Changes in it don't raise <see cref="MapChangeObservers"/>.</summary>
    public T[] GetData() => rawData;

    public T At(int pos) => rawData[pos];

    public void Put(int position, T newType)
    {
        var old = rawData[position];
        rawData[position] = newType;
        MapChangeObservers?.Invoke(position, old, newType);
    }

    /// <summary>Doesn't raise <see cref="MapChangeObservers"/>.</summary>
    public void Clear() => Array.Clear(rawData);

    /// <inheritdoc cref="Clear()"/>
    public void Clear(T t) => Array.Fill(rawData, t);

    /// <summary>Doesn't check the coordinates: call <see cref="IsOnMap"/> first.</summary>
    public int GetPosFromXY(int x, int y) => x + y * width;

    public int GetPosFromVectorInt2(VectorInt2 v) => v.x + v.y * width;

    public Pair<int, int> GetXY(int pos)
    {
        var y = pos / width;
        return new(pos - y * width, y);
    }

    public string GetXYString(int pos) => GetXY(pos).ToString();

    public bool IsOnMap(int x, int y) => (uint)x < (uint)width && (uint)y < (uint)height;

    public bool IsOnBuildableMap(int x, int y) => x >= BORDER_WIDTH && x < width - BORDER_WIDTH && y >= BORDER_WIDTH && y < height - BORDER_WIDTH;

    public int GetSqrDistance(int p1, int p2)
    {
        var a = GetXY(p1);
        var b = GetXY(p2);
        var dx = a.t1 - b.t1;
        var dy = a.t2 - b.t2;
        return dx * dx + dy * dy;
    }

    public int GetPosFromFixedPointPosition(VectorFixedPoint2 fixedPointPosition) =>
        GetPosFromXY(fixedPointPosition.x.ToInt(), fixedPointPosition.y.ToInt());

    public Pair<int, int> GetXY(VectorFixedPoint2 fixedPointPosition) =>
        new(fixedPointPosition.x.ToInt(), fixedPointPosition.y.ToInt());

    /// <summary>Returns the upper left cell of the 2 × 2 block that contains a position.</summary>
    public int GetEvenPosFromFixedPointPosition(VectorFixedPoint2 fixedPointPosition) =>
        GetPosFromXY(fixedPointPosition.x.ToInt() & ~1, fixedPointPosition.y.ToInt() & ~1);

    public VectorFixedPoint2 GetLeftTopFixedPointPositionFromMapPosition(int pos)
    {
        var cell = GetXY(pos);
        return new(cell.t1, cell.t2);
    }

    /// <summary>Returns the centre of a cell.</summary>
    public VectorFixedPoint2 GetFixedPointPositionFromMapPosition(int pos) =>
        GetLeftTopFixedPointPositionFromMapPosition(pos) + VectorFixedPoint2.HALF;

    public bool IsFixedPointOnMap(VectorFixedPoint2 pos) => IsOnMap(pos.x.ToInt(), pos.y.ToInt());

    /// <summary>Returns the upper left cell of the 2 × 2 block that contains a cell.</summary>
    public int GetEvenPos(int baseMapPosition)
    {
        var cell = GetXY(baseMapPosition);
        return GetPosFromXY(cell.t1 & ~1, cell.t2 & ~1);
    }

    /// <summary>Returns the row-major index of the 2 × 2 block that contains a cell.</summary>
    public int GetDoubleSizePos(int pos)
    {
        var cell = GetXY(pos);
        return halfWidth * (cell.t2 >> 1) + (cell.t1 >> 1);
    }

    /// <summary>Returns the upper left cell of the 2 × 2 block with the given row-major index.</summary>
    public int GetNormalSizeFromDouble(int doublePos) =>
        GetPosFromXY(2 * (doublePos % halfWidth), 2 * (doublePos / halfWidth));

    public void Dump() => Dump("dump.csv");

    /// <summary>Writes the cells to a CSV file.</summary>
    public void Dump(string fileName)
    {
        using var file = new StreamWriter(fileName);
        for (var pos = 0; pos < rawData.Length; pos++)
        {
            file.Write(string.Format(CultureInfo.InvariantCulture, "{0,2},", rawData[pos]));
            if ((pos + 1) % width == 0)
                file.WriteLine();
        }
    }

    /// <summary>Returns the indices of all cells with this value, in ascending order.</summary>
    public IEnumerable<int> Find(T type)
    {
        for (var pos = 0; pos < rawData.Length; pos++)
        {
            if (EqualityComparer<T>.Default.Equals(rawData[pos], type))
                yield return pos;
        }
    }

    /// <summary>Returns the indices that meet the condition, in ascending order.</summary>
    public IEnumerable<int> Find(Func<int, bool> condition)
    {
        for (var pos = 0; pos < rawData.Length; pos++)
        {
            if (condition(pos))
                yield return pos;
        }
    }

    /// <summary>Returns the up to eight cells that are <paramref name="distance"/> cells away horizontally, vertically or diagonally.</summary>
    public NeighborCells GetNeighborPos(int pos, int distance) => new(pos, distance, width, height);

    /// <summary>
    /// Returns one cell for each of the given directions, clockwise from above, without cells outside the map. A <paramref name="distance"/> of 1, 2,
    /// 3, 4 … means 1, 2, 4, 8 … cells.
    /// </summary>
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

    /// <summary>
    /// Returns the index in <paramref name="arr"/> of the cell nearest to <paramref name="p"/>; if several are equally near, the first.
    /// </summary>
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
    public int GetClosestIndex(int p, IList<Pair<int, int>> arr) => GetClosestOrFurthestIndex(p, arr, -1);

    /// <summary>
    /// Returns the index in <paramref name="arr"/> of the cell furthest from <paramref name="p"/>; if several are equally far, the first.
    /// </summary>
    public int GetFurthestIndex(int p, IList<Pair<int, int>> arr) => GetClosestOrFurthestIndex(p, arr, 1);

    /// <param name="expectedSign">−1 for the closest cell, 1 for the furthest.</param>
    private int GetClosestOrFurthestIndex(int p, IList<Pair<int, int>> arr, int expectedSign)
    {
        var (result, best) = (0, arr[0]);
        var centre = GetXY(p);
        for (var k = 1; k < arr.Count; k++)
        {
            if (MathUtils.Sign(CompareDistance(centre, arr[k], best)) == expectedSign)
                (result, best) = (k, arr[k]);
        }
        return result;
    }

    /// <summary>Returns the squared distance between a and the centre, minus that between b and the centre.</summary>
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

namespace Tovari;

/// <summary>
/// The offsets of the cells within a radius or a ring. Callers must not change the returned sets and arrays, because these are cached and shared.
/// </summary>
public class RangeMatrix
{
    // Sizes of the caches: radii up to 83 cells, and inner radii of rings up to 41 cells.
    private const int RADIUS_COUNT = 84;
    private const int INNER_RADIUS_COUNT = 42;

    private static readonly RangeMatrix?[] array = new RangeMatrix?[RADIUS_COUNT];
    private static readonly RangeMatrix?[,] rangeArray = new RangeMatrix?[INNER_RADIUS_COUNT, RADIUS_COUNT];

    /// <summary>One quadrant of the area. The others are its mirror images.</summary>
    private readonly bool[,] matrix;

    private HashSet<VectorInt2>? xyCache;
    private HashSet<VectorInt2>? xyCacheDouble;
    private VectorInt2[]? xyCacheArr;
    private VectorInt2[]? xyCacheDoubleArr;

    public RangeMatrix(int r)
    {
        matrix = new bool[r + 1, r + 1];
        for (var i = 0; i <= r; i++)
        {
            // A radius of 1 includes the corners, so that units with this range can attack diagonally.
            for (var j = 0; j <= r; j++)
                matrix[i, j] = r == 1 || i * i + j * j <= r * r;
        }
    }

    public RangeMatrix(RangeMatrix a) => matrix = (bool[,])a.matrix.Clone();

    public static RangeMatrix Get(int r) => array[r] ??= new RangeMatrix(r);

    /// <summary>Returns the offsets within the radius <paramref name="maxR"/>, without those within <paramref name="minR"/> − 1.</summary>
    public static RangeMatrix Get(int minR, int maxR) =>
        minR == 0 ? Get(maxR) : rangeArray[minR, maxR] ??= Get(maxR) - Get(minR - 1);

    public static RangeMatrix Get(RangeCondition rangeCondition) => Get(rangeCondition.RangeMin, rangeCondition.RangeMax);

    /// <summary>Returns the offsets of <paramref name="a"/> without those of <paramref name="b"/>.</summary>
    public static RangeMatrix operator -(RangeMatrix a, RangeMatrix b)
    {
        var rest = new RangeMatrix(a);
        var size = Math.Min(a.matrix.GetLength(0), b.matrix.GetLength(0));
        for (var i = 0; i < size; i++)
        {
            for (var j = 0; j < size; j++)
                rest.matrix[i, j] &= !b.matrix[i, j];
        }
        return rest;
    }

    /// <summary>Returns the offsets from a cell. Their order affects battles, because some searches return the first target that they find.</summary>
    public IEnumerable<VectorInt2> CalculateInRangeXYs()
    {
        foreach (var (i, j) in GetQuadrantOffsets())
        {
            yield return new(i, j);
            if (i != 0)
                yield return new(-i, j);
            if (j != 0)
                yield return new(i, -j);
            if (i != 0 && j != 0)
                yield return new(-i, -j);
        }
    }

    /// <summary>Returns the offsets for a range around the upper left corner of a cell, for example around the centre of a map element.</summary>
    public IEnumerable<VectorInt2> CalculateDoubleSizeInRangeXYs()
    {
        foreach (var (i, j) in GetQuadrantOffsets())
        {
            yield return new(i, j);
            yield return new(-1 - i, j);
            yield return new(i, -1 - j);
            yield return new(-1 - i, -1 - j);
        }
    }

    public HashSet<VectorInt2> GetInRangeXYsSet() => xyCache ??= [.. CalculateInRangeXYs()];

    public HashSet<VectorInt2> GetDoubleSizeInRangeXYsSet() => xyCacheDouble ??= [.. CalculateDoubleSizeInRangeXYs()];

    public VectorInt2[] GetInRangeXYsArray() => xyCacheArr ??= [.. CalculateInRangeXYs()];

    public VectorInt2[] GetDoubleSizeInRangeXYsArray() => xyCacheDoubleArr ??= [.. CalculateDoubleSizeInRangeXYs()];

    private IEnumerable<(int I, int J)> GetQuadrantOffsets()
    {
        for (var i = 0; i < matrix.GetLength(0); i++)
        {
            for (var j = 0; j < matrix.GetLength(1); j++)
            {
                if (matrix[i, j])
                    yield return (i, j);
            }
        }
    }
}

namespace Tovari;

public partial class GMap<T>
{
    /// <summary>Nothing can be built on the outermost cells.</summary>
    private const int BORDER = 6;

    /// <summary>Not checked: ask <see cref="IsOnMap"/> first.</summary>
    public int GetPosFromXY(int x, int y) => x + y * width;

    public int GetPosFromVectorInt2(VectorInt2 v) => v.x + v.y * width;

    public Pair<int, int> GetXY(int pos)
    {
        var y = pos / width;
        return new(pos - y * width, y);
    }

    public string GetXYString(int pos) => GetXY(pos).ToString();

    public bool IsOnMap(int x, int y) => (uint)x < (uint)width && (uint)y < (uint)height;

    public bool IsOnBuildableMap(int x, int y) => x >= BORDER && x < width - BORDER && y >= BORDER && y < height - BORDER;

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

    /// <summary>The upper left cell of the 2 × 2 block that holds a position.</summary>
    public int GetEvenPosFromFixedPointPosition(VectorFixedPoint2 fixedPointPosition) =>
        GetPosFromXY(fixedPointPosition.x.ToInt() & ~1, fixedPointPosition.y.ToInt() & ~1);

    public VectorFixedPoint2 GetLeftTopFixedPointPositionFromMapPosition(int pos)
    {
        var cell = GetXY(pos);
        return new(cell.t1, cell.t2);
    }

    /// <summary>The centre of a cell.</summary>
    public VectorFixedPoint2 GetFixedPointPositionFromMapPosition(int pos) =>
        GetLeftTopFixedPointPositionFromMapPosition(pos) + VectorFixedPoint2.HALF;

    public bool IsFixedPointOnMap(VectorFixedPoint2 pos) => IsOnMap(pos.x.ToInt(), pos.y.ToInt());

    /// <summary>The upper left cell of the 2 × 2 block that holds a cell.</summary>
    public int GetEvenPos(int baseMapPosition)
    {
        var cell = GetXY(baseMapPosition);
        return GetPosFromXY(cell.t1 & ~1, cell.t2 & ~1);
    }

    /// <summary>The index of the 2 × 2 block that holds a cell, in the grid of half the size.</summary>
    public int GetDoubleSizePos(int pos)
    {
        var cell = GetXY(pos);
        return halfWidth * (cell.t2 >> 1) + (cell.t1 >> 1);
    }

    /// <summary>The upper left cell of a 2 × 2 block, given by its index in the grid of half the size.</summary>
    public int GetNormalSizeFromDouble(int doublePos) =>
        GetPosFromXY(2 * (doublePos % halfWidth), 2 * (doublePos / halfWidth));
}

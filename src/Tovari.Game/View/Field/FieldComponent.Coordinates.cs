using System.Numerics;

namespace Tovari;

/// <summary>
/// Converts between cells and world positions. A cell measures 2.5 world units. The field's x and y correspond to the world's X and Z, which
/// point to the upper right and the upper left of the screen. Fixed-point positions are in cells.
/// </summary>
public partial class FieldComponent
{
    public const float TILE_W = 2.5f;
    public const float TILE_H = 2.5f;
    public const float CENTER_X = 100;
    public const float CENTER_Y = 100;

    private const float INV_TILE_W = 0.4f;
    private const float INV_TILE_H = 0.4f;

    /// <summary>Offset from the origin of an element's view to the element's centre, in cells.</summary>
    private static readonly VectorFixedPoint2 OriginToCenter = VectorFixedPoint2.ONE;

    private Vector3 Origin => Transform.Position;

    /// <summary>Returns the centre of the cell.</summary>
    public Vector3 GetWorldPositionFromXY(int x, int y) => FromCells(x + 0.5f, y + 0.5f);

    /// <summary>Despite its name, returns the corner of the cell at which x and y are lowest, not the centre.</summary>
    public Vector3 GetWorldCenterPositionFromXY(int x, int y) => FromCells(x, y);

    /// <summary>Despite its name, returns the centre of the cell that is one lower in x and y.</summary>
    public Vector3 GetTopLeftWorldPositionFromXY(int x, int y) => FromCells(x - 0.5f, y - 0.5f);

    public Vector3 GetWorldPositionFromFixedPointPosition(VectorFixedPoint2 p) => FromCells(p.x.ToFloat(), p.y.ToFloat());

    /// <param name="p">x and z in cells, y in world units.</param>
    public Vector3 GetWorldPositionFromFixedPointPosition(VectorFixedPoint3 p)
        => FromCells(p.x.ToFloat(), p.z.ToFloat()) with { Y = p.y.ToFloat() };

    /// <summary>
    /// Returns the position half a cell lower in x and y than <see cref="GetWorldPositionFromFixedPointPosition(VectorFixedPoint2)"/>.
    /// </summary>
    public Vector3 GetHalfWorldPositionFromFixedPointPosition(VectorFixedPoint2 p) => FromCells(p.x.ToFloat() - 0.5f, p.y.ToFloat() - 0.5f);

    /// <summary>Returns the position for the view of an element whose centre is <paramref name="center"/>.</summary>
    public Vector3 GetMapElementWorldPosition(VectorFixedPoint2 center) => GetWorldPositionFromFixedPointPosition(center - OriginToCenter);

    /// <summary>Converts a world position to cells and clamps it to the field. Returns whether the position was on the field.</summary>
    public bool GetFixedPointPositionFromWorldPosition(Vector3 world, out VectorFixedPoint2 position)
    {
        var (x, y, isInside) = ToCells(world);
        position = ToFixedPoint(Math.Clamp(x, 0, Field.Map.Width - 0.1f), Math.Clamp(y, 0, Field.Map.Height - 0.1f));
        return isInside;
    }

    public bool GetFixedPointPositionFromWorldPositionWithoutClamp(Vector3 world, out VectorFixedPoint2 position)
    {
        var (x, y, isInside) = ToCells(world);
        position = ToFixedPoint(x, y);
        return isInside;
    }

    /// <summary>
    /// For the centre of a cell, returns the cell that is one lower in x and y. So this isn't the inverse of <see cref="GetWorldPositionFromXY"/>.
    /// </summary>
    public int GetMapPosFromWorldPosition(Vector3 world)
    {
        var x = (int)((world.X - (Origin.X + 1) + CENTER_X) * INV_TILE_W) - 1;
        var y = (int)((world.Z - (Origin.Z + 1) + CENTER_Y) * INV_TILE_H) - 1;
        return Field.Map.IsOnMap(x, y) ? Field.Map.GetPosFromXY(x, y) : throw new ArgumentOutOfRangeException(null, $"x:{x} y:{y}");
    }

    private static VectorFixedPoint2 ToFixedPoint(float x, float y) => new(FixedPoint.CreateFromFloat(x), FixedPoint.CreateFromFloat(y));

    private Vector3 FromCells(float x, float y) => new(x * TILE_W - CENTER_X + Origin.X, 0, y * TILE_H - CENTER_Y + Origin.Z);

    /// <summary>Nearly the inverse of <see cref="FromCells"/>: the returned coordinates are 0.1 cells higher.</summary>
    private (float X, float Y, bool IsInside) ToCells(Vector3 world)
    {
        var x = (world.X - (Origin.X + 1) + CENTER_X) * INV_TILE_W + 0.5f;
        var y = (world.Z - (Origin.Z + 1) + CENTER_Y) * INV_TILE_H + 0.5f;
        return (x, y, x >= 0 && y >= 0 && x < Field.Map.Width && y < Field.Map.Height);
    }
}

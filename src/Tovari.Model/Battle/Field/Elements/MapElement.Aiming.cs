namespace Tovari;

/// <summary>Target points of an element, and directions of turrets. The 16 directions are numbered in steps of π/8; 8 is along the x axis.</summary>
public abstract partial class MapElement
{
    private const int DIRECTION_COUNT = 16;

    /// <param name="rad">Angle to the x axis in radians, from −π to π.</param>
    public static int GetDirectionNumber(FixedPoint rad)
    {
        var eighths = (FixedPoint.THREE_HALVES_PI.GetRaw() - rad.GetRaw()) * DIRECTION_COUNT * 256 / FixedPoint.PI.GetRaw();
        var number = DIRECTION_COUNT / 4 - (((eighths + 256) >> 1) >> 8);
        return number >= 0 ? number : number + DIRECTION_COUNT;
    }

    public static FixedPoint GetAngleFromNumber(int n) =>
        (FixedPoint.TWO_PI * (n + DIRECTION_COUNT / 4) >> 4) - FixedPoint.THREE_HALVES_PI;

    public virtual VectorFixedPoint2 GetFirePosition() => GetCenterPosition();

    /// <summary>
    /// Returns the attacker's units that are at most <paramref name="maxRange"/> cells away. Ignores <paramref name="isFlying"/> and, if there are
    /// few units, also <paramref name="minRange"/>.
    /// </summary>
    public IEnumerable<Unit> GetUnitsInRange(bool isFlying, int minRange, int maxRange) =>
        Field.Units[BattleSide.Attacker].GetInRange(new RangeCondition { Position = Position, RangeMin = minRange, RangeMax = maxRange }, isFlying);

    /// <summary>Returns the column and the row of the matrix entry that covers a position.</summary>
    public void GetMatrixXY(VectorFixedPoint2 position, out int x, out int y)
    {
        var matrix = GetMatrix();
        var offset = position - GetLeftTopPosition();
        x = GetPartIndex(offset.x, Width, matrix.GetLength(1));
        y = GetPartIndex(offset.y, Height, matrix.GetLength(0));
    }

    public VectorFixedPoint2 GetMatrixCenterPosition(int x, int y)
    {
        var matrix = GetMatrix();
        return GetLeftTopPosition() + new VectorFixedPoint2(
            FixedPoint.CreateFromRaw(Width * (2 * x + 1) * 256 / (2 * matrix.GetLength(1))),
            FixedPoint.CreateFromRaw(Height * (2 * y + 1) * 256 / (2 * matrix.GetLength(0))));
    }

    /// <summary>Returns whether the part of the element at a position has a target point.</summary>
    /// <param name="position">A position within the element's rectangle.</param>
    public bool IsInTrueMatrix(VectorFixedPoint2 position)
    {
        GetMatrixXY(position, out var x, out var y);
        return GetMatrix()[y, x];
    }

    /// <summary>Returns whether one of the target points is within a range of distances from a position. The limits are squared.</summary>
    public bool IsInSqrRange(VectorFixedPoint2 position, FixedPoint sqrMin, FixedPoint sqrMax)
    {
        var matrix = GetMatrix();
        for (var i = 0; i < matrix.GetLength(0); i++)
        {
            for (var j = 0; j < matrix.GetLength(1); j++)
            {
                if (!matrix[i, j])
                    continue;
                var distance = (GetMatrixCenterPosition(j, i) - position).SqrMagnitude;
                if (distance >= sqrMin && distance < sqrMax)
                    return true;
            }
        }
        return false;
    }

    /// <summary>Divides a length into equal parts, and returns the index of the part that contains the coordinate.</summary>
    private static int GetPartIndex(FixedPoint coordinate, int size, int parts) =>
        Math.Min((coordinate.GetRaw() * 256 / (size * 256 / parts)) >> 8, parts - 1);
}

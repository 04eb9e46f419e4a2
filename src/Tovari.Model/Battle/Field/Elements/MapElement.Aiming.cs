namespace Tovari;

/// <summary>
/// What to aim at on an element, and where it looks itself. Turrets have sixteen pictures, one for each eighth of π; number 8
/// looks along the x axis.
/// </summary>
public abstract partial class MapElement
{
    private const int DIRECTIONS = 16;

    /// <param name="rad">From a little below −π up to nearly 3π.</param>
    public static int GetDirectionNumber(FixedPoint rad)
    {
        var eighths = (FixedPoint.THREE_HALVES_PI.GetRaw() - rad.GetRaw()) * DIRECTIONS * 256 / FixedPoint.PI.GetRaw();
        var number = DIRECTIONS / 4 - (((eighths + 256) >> 1) >> 8);
        return number >= 0 ? number : number + DIRECTIONS;
    }

    public static FixedPoint GetAngleFromNumber(int n) =>
        (FixedPoint.TWO_PI * (n + DIRECTIONS / 4) >> 4) - FixedPoint.THREE_HALVES_PI;

    /// <summary>Where shots come from.</summary>
    public virtual VectorFixedPoint2 GetFirePosition() => GetCenterPosition();

    /// <summary>The attacker's units around the element.</summary>
    public IEnumerable<Unit> GetUnitsInRange(bool isFlying, int minRange, int maxRange) =>
        Field.Units[BattleSide.Attacker].GetInRange(new RangeCondition { Position = Position, RangeMin = minRange, RangeMax = maxRange }, isFlying);

    /// <summary>The target point whose part of the rectangle holds a position.</summary>
    public void GetMatrixXY(VectorFixedPoint2 position, out int x, out int y)
    {
        var matrix = GetMatrix();
        var way = position - GetLeftTopPosition();
        x = GetPart(way.x, Width, matrix.GetLength(1));
        y = GetPart(way.y, Height, matrix.GetLength(0));
    }

    public VectorFixedPoint2 GetMatrixCenterPosition(int x, int y)
    {
        var matrix = GetMatrix();
        return GetLeftTopPosition() + new VectorFixedPoint2(
            FixedPoint.CreateFromRaw(Width * (2 * x + 1) * 256 / (2 * matrix.GetLength(1))),
            FixedPoint.CreateFromRaw(Height * (2 * y + 1) * 256 / (2 * matrix.GetLength(0))));
    }

    /// <param name="position">Inside of the rectangle.</param>
    public bool IsInTrueMatrix(VectorFixedPoint2 position)
    {
        GetMatrixXY(position, out var x, out var y);
        return GetMatrix()[y, x];
    }

    /// <summary>Some target point lies in the band around a position.</summary>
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

    /// <summary>The last part reaches to the edge, whatever the division left over.</summary>
    private static int GetPart(FixedPoint way, int size, int parts) =>
        Math.Min((way.GetRaw() * 256 / (size * 256 / parts)) >> 8, parts - 1);
}

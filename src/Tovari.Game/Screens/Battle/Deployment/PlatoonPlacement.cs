namespace Tovari;

/// <summary>
/// Finds a valid position for a platoon, at least three cells away from other platoons. If the position that the player wants is blocked,
/// <see cref="Adjust"/> searches in the direction away from the platoon's target, and <see cref="FindNearest"/> in all directions.
/// </summary>
/// <param name="others">Positions of the other platoons.</param>
public readonly struct PlatoonPlacement(Field field, IReadOnlyCollection<VectorFixedPoint2> others)
{
    /// <summary>Safety limit for the binary search in <see cref="MoveAwayFrom"/>, which always ends earlier.</summary>
    private const int MAX_BISECTIONS = 99;

    /// <summary>Squared minimum distance between platoons, in cells.</summary>
    private static readonly FixedPoint MinSquaredDistance = FixedPoint.Create(9);

    /// <summary>With longer directions, <see cref="EnterNextCell"/> would make larger rounding errors.</summary>
    private static readonly FixedPoint MaxSquaredDirectionLength = FixedPoint.Create(128);

    /// <summary>Returns whether neither the field nor another platoon blocks the position. Also true outside of the map.</summary>
    public bool IsPlaceable(VectorFixedPoint2 position)
        => field.IsPlaceable(position.x.ToInt(), position.y.ToInt()) && !others.Any(other => (other - position).SqrMagnitude < MinSquaredDistance);

    /// <returns>
    /// The position that the search found, or the start position if it found none. Callers must check the result with <see cref="IsPlaceable"/>.
    /// </returns>
    /// <param name="avoidUnits">If another platoon is in the way, true continues the search, and false returns the start position.</param>
    /// <param name="maxDisplacement">The squared distance from the start cell must be smaller than this, in cells.</param>
    public VectorFixedPoint2 Adjust(VectorFixedPoint2 start, VectorFixedPoint2 target, bool avoidUnits, int maxDisplacement)
    {
        var direction = ScaleDirection(start - target);
        var (firstX, firstY) = (start.x.ToInt(), start.y.ToInt());
        var (x, y, entry) = (firstX, firstY, start);
        while (true)
        {
            var hasFreePosition = HasFreePosition(x, y, out var neighbour);
            if (hasFreePosition && neighbour == null)
                return entry;
            if (neighbour != null && !avoidUnits)
                return start;
            if (hasFreePosition)
                return MoveAwayFrom(neighbour!.Value, entry, x, y) ?? start;
            entry = EnterNextCell(start, direction, ref x, ref y);
            if (!field.Map.IsOnMap(x, y) || (firstX - x) * (firstX - x) + (firstY - y) * (firstY - y) >= maxDisplacement)
                return start;
        }
    }

    /// <summary>
    /// Searches in steps of one cell and returns the nearest valid position, or the start position if there is none. The maximum distance is
    /// <paramref name="platoonLimit"/> if only other platoons block the start position, otherwise <paramref name="normalLimit"/>.
    /// </summary>
    /// <param name="normalLimit">Squared distance, in cells.</param>
    /// <param name="platoonLimit">Squared distance, in cells.</param>
    public VectorFixedPoint2 FindNearest(VectorFixedPoint2 start, int normalLimit, int platoonLimit)
    {
        var limit = field.IsPlaceable(start.x.ToInt(), start.y.ToInt()) ? platoonLimit : normalLimit;
        var reach = (int)Math.Sqrt(limit);
        var (best, bestDistance) = (start, limit);
        for (var y = -reach; y <= reach; y++)
        {
            for (var x = -reach; x <= reach; x++)
            {
                var position = start + new VectorFixedPoint2(x, y);
                if (x * x + y * y < bestDistance && field.Map.IsFixedPointOnMap(position) && IsPlaceable(position))
                    (best, bestDistance) = (position, x * x + y * y);
            }
        }
        return best;
    }

    /// <summary>Scales a direction to a length with which <see cref="EnterNextCell"/> makes only small rounding errors.</summary>
    private static VectorFixedPoint2 ScaleDirection(VectorFixedPoint2 direction)
    {
        // The start position is the target itself or almost the same point, so the search can go in any direction.
        if (direction.SqrMagnitude == FixedPoint.ZERO)
            return new VectorFixedPoint2(-1, -1);
        while (direction.SqrMagnitude > MaxSquaredDirectionLength)
            direction >>= 1;
        while (direction.SqrMagnitude < FixedPoint.ONE)
            direction <<= 1;
        return direction;
    }

    /// <summary>Sets x and y to the next cell in the direction, and returns the point at which the line from the start enters it.</summary>
    private static VectorFixedPoint2 EnterNextCell(VectorFixedPoint2 start, VectorFixedPoint2 direction, ref int x, ref int y)
    {
        var (borderX, borderY) = (FixedPoint.Create(direction.x > 0 ? x + 1 : x), FixedPoint.Create(direction.y > 0 ? y + 1 : y));
        var timeX = direction.x == 0 ? FixedPoint.MAX_VALUE : (borderX - start.x) / direction.x;
        var timeY = direction.y == 0 ? FixedPoint.MAX_VALUE : (borderY - start.y) / direction.y;
        var entry = start + direction * MathUtils.Min(timeX, timeY);
        if (timeX <= timeY)
            entry.x = CrossBorder(ref x, direction.x > 0, borderX);
        if (timeY <= timeX)
            entry.y = CrossBorder(ref y, direction.y > 0, borderY);
        return entry;
    }

    /// <summary>
    /// Changes one coordinate of a cell to that of the next cell. Returns the same coordinate of the point at which the line enters that cell.
    /// </summary>
    private static FixedPoint CrossBorder(ref int cell, bool isUpwards, FixedPoint border)
    {
        cell += isUpwards ? 1 : -1;
        // A border belongs to the cell with the higher coordinate.
        return isUpwards ? border : border - FixedPoint.SMALLEST_FRACTION;
    }

    /// <summary>Returns the points with the lowest and the highest coordinates that belong to the cell.</summary>
    private static (VectorFixedPoint2 Low, VectorFixedPoint2 High) GetCorners(int x, int y)
    {
        var low = new VectorFixedPoint2(x, y);
        return (low, low + VectorFixedPoint2.ONE - new VectorFixedPoint2(FixedPoint.SMALLEST_FRACTION, FixedPoint.SMALLEST_FRACTION));
    }

    /// <summary>Returns false if the field or another platoon blocks the whole cell, or if several platoons block parts of it.</summary>
    /// <param name="neighbour">
    /// The first platoon that is too close to a corner of the cell. Null if there is none, or if the field itself blocks the cell.
    /// </param>
    private bool HasFreePosition(int x, int y, out VectorFixedPoint2? neighbour)
    {
        neighbour = null;
        if (!field.IsPlaceable(x, y))
            return false;
        var (low, high) = GetCorners(x, y);
        var count = 0;
        foreach (var other in others)
        {
            var (a, b) = (new VectorFixedPoint2((other.x - low.x).Abs(), (other.y - low.y).Abs()), new VectorFixedPoint2((high.x - other.x).Abs(), (high.y - other.y).Abs()));
            if (new VectorFixedPoint2(MathUtils.Min(a.x, b.x), MathUtils.Min(a.y, b.y)).SqrMagnitude >= MinSquaredDistance)
                continue;
            neighbour ??= other;
            count++;
            if (new VectorFixedPoint2(MathUtils.Max(a.x, b.x), MathUtils.Max(a.y, b.y)).SqrMagnitude < MinSquaredDistance)
                return false;
        }
        return count < 2;
    }

    /// <summary>
    /// Searches from a point in the cell towards the corner that is farthest from the neighbour. Returns the first point that is far enough from the
    /// neighbour, or null if there is none.
    /// </summary>
    private static VectorFixedPoint2? MoveAwayFrom(VectorFixedPoint2 neighbour, VectorFixedPoint2 nearPoint, int x, int y)
    {
        if ((neighbour - nearPoint).SqrMagnitude >= MinSquaredDistance)
            return nearPoint;
        var (low, high) = GetCorners(x, y);
        var farPoint = new VectorFixedPoint2(
            (neighbour.x - low.x).Abs() > (high.x - neighbour.x).Abs() ? low.x : high.x,
            (neighbour.y - low.y).Abs() > (high.y - neighbour.y).Abs() ? low.y : high.y);
        if ((neighbour - farPoint).SqrMagnitude < MinSquaredDistance)
            return null;
        var bias = new VectorFixedPoint2(GetRoundingBias(nearPoint.x, farPoint.x), GetRoundingBias(nearPoint.y, farPoint.y));
        for (var i = 0; i < MAX_BISECTIONS; i++)
        {
            var middle = (nearPoint + farPoint + bias) >> 1;
            if (middle == farPoint)
                break;
            if ((neighbour - middle).SqrMagnitude < MinSquaredDistance)
                nearPoint = middle;
            else
                farPoint = middle;
        }
        return farPoint;
    }

    /// <summary>Returns the summand that makes <c>(from + to) >> 1</c> round towards <paramref name="to"/>.</summary>
    private static FixedPoint GetRoundingBias(FixedPoint from, FixedPoint to) => to > from ? FixedPoint.SMALLEST_FRACTION : FixedPoint.ZERO;
}

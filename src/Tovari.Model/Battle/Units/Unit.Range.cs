namespace Tovari;

/// <summary>Calculates what a unit can reach, where it can stand and where it aims, without changing the unit.</summary>
public partial class Unit
{
    private RangeCondition? rangeCondition;
    private RangeCondition? activationRangeCondition;

    /// <summary>The attack range. Callers must not store the object, because the next read changes it.</summary>
    public RangeCondition RangeCondition
    {
        get
        {
            rangeCondition ??= new() { RangeMin = MinRange };
            (rangeCondition.Position, rangeCondition.RangeMax) = (position, MaxRange);
            return rangeCondition;
        }
    }

    /// <summary>A little shorter than the attack range, so that a target that moves away is still in range when the unit attacks.</summary>
    public RangeCondition ActivationRangeCondition
    {
        get
        {
            activationRangeCondition ??= new() { RangeMin = MinRange };
            activationRangeCondition.Position = position;
            activationRangeCondition.RangeMax = Math.Max(MinRange, MaxRange > 4 ? MaxRange - 2 : MaxRange - 1);
            return activationRangeCondition;
        }
    }

    public RangeCondition SubRangeCondition => CreateArea(position, type.SubAbilityRange);

    public T? GetNearestInRangeMapElement<T>() where T : MapElement => Field.GetNearestMapElement<T>(RangeCondition);

    public T? GetNearestInRangeMapElement<T>(Func<T, bool> filter) where T : MapElement => Field.GetNearestMapElement(RangeCondition, filter);

    public bool IsInRange(VectorFixedPoint2 targetPos) => IsInRing(targetPos.x.ToInt(), targetPos.y.ToInt(), MinRange, MaxRange);

    /// <summary>Measures the distance from the unit, not from the centre of the condition.</summary>
    public bool IsInRange(VectorFixedPoint2 targetPos, RangeCondition rangeCondition) =>
        IsInRing(targetPos.x.ToInt(), targetPos.y.ToInt(), rangeCondition.RangeMin, rangeCondition.RangeMax);

    public bool IsInRange(int targetMapPosition)
    {
        var target = Field.Map.GetXY(targetMapPosition);
        return IsInRing(target.t1, target.t2, MinRange, MaxRange);
    }

    /// <summary>Measures the distance from the centre of the condition, not from the unit.</summary>
    public bool IsInRange(int targetMapPosition, RangeCondition rangeCondition)
    {
        var target = Field.Map.GetXY(targetMapPosition);
        var centre = Field.Map.GetXY(rangeCondition.Position);
        return RangeMatrix.Get(rangeCondition).GetInRangeXYsSet().Contains(new(target.t1 - centre.t1, target.t2 - centre.t2));
    }

    /// <summary>
    /// Like <see cref="IsInRange(int, RangeCondition)"/>, for a target of 2 × 2 cells, given by its cell with the highest x and y. The nearest cell
    /// counts.
    /// </summary>
    public bool IsInDoubleRange(int targetMapPosition, RangeCondition rangeCondition)
    {
        var target = Field.Map.GetXY(targetMapPosition);
        var centre = Field.Map.GetXY(rangeCondition.Position);
        return RangeMatrix.Get(rangeCondition).GetInRangeXYsSet().Contains(
            new(ToNearerCell(target.t1 - centre.t1), ToNearerCell(target.t2 - centre.t2)));

        static int ToNearerCell(int distance) => distance > 0 ? distance - 1 : distance;
    }

    /// <summary>Returns one of the nearest cells to the centre where the unit can stand, if necessary after breaking a wall; −1 for none.</summary>
    public int GetNearestStandableInRange(RangeCondition rangeCondition)
    {
        var map = Field.Map;
        var walkCosts = OwnWalkCostMap;
        var centre = map.GetXY(rangeCondition.Position);
        for (var r = rangeCondition.RangeMin; r < rangeCondition.RangeMax; r++)
        {
            foreach (var offset in RangeMatrix.Get(r, r + 1).GetDoubleSizeInRangeXYsArray())
            {
                var (x, y) = (centre.t1 + offset.x, centre.t2 + offset.y);
                if (map.IsOnMap(x, y) && walkCosts[map.GetPosFromXY(x, y)] is not (WalkCost.BLOCKED or WalkCost.JUMPABLE))
                    return map.GetPosFromXY(x, y);
            }
        }
        return -1;
    }

    /// <summary>Returns one of the nearest cells to the centre that the unit can walk to; −1 for none.</summary>
    public int GetNearestReachableInRange(RangeCondition rangeCondition, VectorFixedPoint2 basePos)
    {
        var map = Field.Map;
        var reachable = Field.ReachableMap!;
        var region = reachable[MapPosition];
        var centre = map.GetXY(rangeCondition.Position);
        var shift = rangeCondition.Position - basePos;
        var (dx, dy) = (shift.x.RoundToInt(), shift.y.RoundToInt());
        for (var r = rangeCondition.RangeMin; r < rangeCondition.RangeMax; r++)
        {
            var (best, bestCell) = (int.MaxValue, -1);
            foreach (var offset in RangeMatrix.Get(r, r + 1).GetDoubleSizeInRangeXYsArray())
            {
                var (x, y) = (centre.t1 + offset.x, centre.t2 + offset.y);
                if (!map.IsOnMap(x, y) || reachable[map.GetPosFromXY(x, y)] != region)
                    continue;
                var distance = (x + dx) * (x + dx) + (y + dy) * (y + dy);
                if (distance < best)
                    (best, bestCell) = (distance, map.GetPosFromXY(x, y));
            }
            if (bestCell != -1)
                return bestCell;
        }
        return -1;
    }

    /// <summary>
    /// Predicts where the unit will be after some frames, for the paths of units that approach it. Later frames add less movement than the first
    /// ones.
    /// </summary>
    public VectorFixedPoint2 GetPositionEstimate(int framesLater, int maxRange)
    {
        var map = Field.Map;
        var frames = DampenPrediction(framesLater);
        var estimate = position + VelocityVector * frames;
        if (!map.IsFixedPointOnMap(estimate))
            return position;

        var cell = MapPosition;
        while (!Field.ReachableMap!.IsReachable(cell, map.GetPosFromFixedPointPosition(estimate)))
        {
            var half = (frames + 1) >> 1;
            if (frames == half)
                return position;
            estimate -= VelocityVector * half;
            frames -= half;
        }

        var movement = estimate - position;
        var limit = FixedPoint.Create(maxRange);
        if (maxRange > 1 && algorithm.CurrentTarget is { } target)
        {
            var reach = (target.GetNearestMapPositionFixed(cell) - position).Dot(movement);
            if (reach < limit)
                limit = reach;
        }
        return movement.SqrMagnitude > limit * limit ? position + movement.Normalized * limit : estimate;
    }

    /// <summary>Returns the point that the unit aims at: the target's nearest one, or a farther one if that is too close.</summary>
    public VectorFixedPoint2 GetNearestAttackablePosition(FieldElement target)
    {
        var near = target.GetNearestMapPositionFixed(MapPosition);
        if (MinRange <= 0)
            return near;
        var sqrMinRange = FixedPoint.Create(MinRange * MinRange);
        var offset = near - position;
        if (offset.SqrMagnitude >= sqrMinRange)
            return near;
        var far = target.GetFurthestMapPositionFixed(MapPosition);
        if ((position - far).SqrMagnitude < sqrMinRange)
            return far;

        // Estimates where the line through the target crosses the circle of the minimum range.
        var line = far - near;
        var sqrLength = line.SqrMagnitude;
        var b = offset.Dot(line);
        var root = (b * b - (sqrLength * (offset.SqrMagnitude - sqrMinRange) << 2)).Sqrt();
        var end = sqrLength << 1;
        var solution = root - b;
        if (solution <= FixedPoint.ZERO || solution >= end)
            solution = -b - root;
        if (solution <= FixedPoint.ZERO || solution >= end || root == FixedPoint.ZERO)
            return far;
        return near + line * ((solution + (root >> FixedPoint.FP) - FixedPoint.SMALLEST_FRACTION) / root);
    }

    /// <summary>Returns how many frames of movement to predict: 10 frames count fully, the next 20 half, and later ones less and less.</summary>
    private static int DampenPrediction(int frames) => frames switch
    {
        <= 10 => frames,
        <= 30 => 10 + ((frames - 10) >> 1),
        <= 50 => 20 + ((frames - 30) >> 2),
        <= 100 => 25 + ((frames - 50) >> 3),
        _ => 31 + ((frames - 100) >> 4),
    };

    private static RangeCondition CreateArea(VectorFixedPoint2 centre, int radius) => new() { Position = centre, RangeMax = radius };

    private bool IsInRing(int x, int y, int min, int max) =>
        RangeMatrix.Get(min, max).GetInRangeXYsSet().Contains(new(x - position.x.ToInt(), y - position.y.ToInt()));
}

namespace Tovari;

/// <summary>Checks whether the target, or a wall on the path to it, is in range.</summary>
public abstract partial class AStarOrDirectMoveAlgorithm
{
    private const int TARGET_PREDICTION_FRAMES = 16;

    private int lastCheckedWallPos = -1;
    private Wall? wall;
    private Func<int, bool>? isEnabledWall;

    /// <summary>
    /// Returns the range in which the unit begins to attack. It is shorter for targets that move away, so that they are still in range when the
    /// attack hits.
    /// </summary>
    protected virtual RangeCondition GetActivationRangeCondition(FieldElement elem)
    {
        var range = unit.RangeCondition;
        if (elem is not Unit { IsMove: true } other || IsAttacking || range.RangeMax < 2)
            return range;
        var offset = other.Position - unit.Position;
        var laterOffset = offset + other.VelocityVector * TARGET_PREDICTION_FRAMES;
        return laterOffset.SqrMagnitude > offset.SqrMagnitude ? unit.ActivationRangeCondition : range;
    }

    protected virtual bool IsTargetInRange() => IsTargetInRange(target!);

    /// <summary>Returns whether the target is in range. Once it is, it counts as in range until the unit has used its ability.</summary>
    protected virtual bool IsTargetInRange(FieldElement elem)
    {
        if (unit.IsInGracePeriod(elem))
            return true;
        if (!IsTargetInRangeInternal(elem))
            return false;
        unit.SetGracePeriod(elem);
        return true;
    }

    protected bool IsTargetInRangeInternal(FieldElement elem)
    {
        if (unit.IsGlobalRange)
            return true;
        var point = unit.GetNearestAttackablePosition(elem);
        var activation = GetActivationRangeCondition(elem);
        // Restores the full range if BuffAlgorithm has halved it, because both variables then refer to the same object.
        var full = unit.RangeCondition;
        if (unit.IsInRange(point, activation))
            return true;
        return activation.RangeMax < full.RangeMax
            && unit.IsInRange(point, full)
            && path is { Count: > 0 }
            && !LeadsNearer(path, unit.Field.Map.GetPosFromFixedPointPosition(point));
    }

    /// <summary>Returns whether the path leads closer to the cell before it reaches a wall.</summary>
    private bool LeadsNearer(ITwoWayEnumerator<int> cells, int pos)
    {
        var map = unit.Field.Map;
        var own = unit.MapPosition;
        var distance = map.GetSqrDistance(own, pos);
        for (var i = cells.Index; i < cells.Count; i++)
        {
            var cell = cells.Get(i);
            if (cell == own)
                continue;
            if (unit.Field.IsEnabledWall(cell))
                return false;
            if (map.GetSqrDistance(cell, pos) < distance)
                return true;
        }
        return false;
    }

    protected virtual Wall? VerifyWallAttackable(Wall found) => found;

    /// <summary>
    /// Returns the next wall that the unit must break on its path, or null if none is in range. Only searches again if the unit enters another cell,
    /// stands still or has a new destination.
    /// </summary>
    protected virtual Wall? IsAttackWall(bool isMoveMapPosition)
    {
        if (unit.IsFlying || GetAStarCostMode() != CostMode.BreakableWall)
            return null;
        if (isMoveMapPosition || !unit.IsMove || unit.MapPosition != lastCheckedWallPos)
        {
            lastCheckedWallPos = unit.MapPosition;
            wall = SearchTargetWall(unit.MaxRange, isEnabledWall ??= unit.Field.IsEnabledWall);
        }
        return wall is { IsAlive: true } ? VerifyWallAttackable(wall) : null;
    }

    protected Wall? SearchTargetWall(int rangeLimit, Func<int, bool> isWallFunc)
    {
        var field = unit.Field;
        if (isWallFunc(unit.MapPosition))
            return field.GetMapElement(unit.MapPosition) as Wall;
        if (path is not { Count: > 0 })
            return null;
        for (var i = path.Index; i < path.Count && i - path.Index < rangeLimit; i++)
        {
            if (isWallFunc(path.Get(i)))
                return field.GetMapElement(path.Get(i)) as Wall;
        }
        return null;
    }
}

namespace Tovari;

/// <summary>What is in reach: the target, and walls that stand in the way.</summary>
public abstract partial class AStarOrDirectMoveAlgorithm
{
    private const int FLIGHT_FRAMES = 16;

    private int lastCheckedWallPos = -1;
    private Wall? wall;
    private Func<int, bool>? isEnabledWall;

    /// <summary>Who runs away is attacked from a little nearer, so that he doesn't escape before the blow.</summary>
    protected virtual RangeCondition GetActivationRangeCondition(FieldElement elem)
    {
        var range = unit.RangeCondition;
        if (elem is not Unit { IsMove: true } other || IsAttacking || range.RangeMax < 2)
            return range;
        var way = other.Position - unit.Position;
        var later = way + other.VelocityVector * FLIGHT_FRAMES;
        return later.SqrMagnitude > way.SqrMagnitude ? unit.ActivationRangeCondition : range;
    }

    protected virtual bool IsTargetInRange() => IsTargetInRange(target!);

    /// <summary>Once in range, a target counts as such until the unit has used its ability.</summary>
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
        // Helpers shorten the unit's own condition to approach their allies. This read gives it its length back: they help from afar.
        var full = unit.RangeCondition;
        if (unit.IsInRange(point, activation))
            return true;
        return activation.RangeMax < full.RangeMax
            && unit.IsInRange(point, full)
            && path is { Count: > 0 }
            && !LeadsNearer(path, unit.Field.Map.GetPosFromFixedPointPosition(point));
    }

    /// <summary>Whether walking on brings the unit closer before a wall stops it.</summary>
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

    /// <summary>The wall to break on the way. The search runs again only where something may have changed.</summary>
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
        // An empty way has no cell to begin at.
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

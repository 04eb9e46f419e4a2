namespace Tovari;

/// <summary>
/// Searches for the nearest units and for those in range. Some searches check each unit if there are few, otherwise each cell in range. The results
/// can differ, so changing the limit between the two changes the results of battles.
/// </summary>
public partial class Units
{
    /// <summary>Ignores <paramref name="isFlying"/>.</summary>
    public IEnumerable<Unit> GetInRange(RangeCondition rangeCondition, bool isFlying) => GetInRange(rangeCondition);

    public IEnumerable<Unit> GetInRange(RangeCondition rangeCondition)
    {
        if (rangeCondition.IsGlobal)
            return Public;
        var range = rangeCondition.RangeMax;
        return Count <= 4 * range * range ? GetInRangeInternal(rangeCondition) : field!.GetAllInRange(GetByPosition, rangeCondition);
    }

    /// <summary>Includes hidden units and ignores the minimum range.</summary>
    public IEnumerable<Unit> GetInRangeInternal(RangeCondition rangeCondition)
    {
        var limit = GetSqrRange(rangeCondition);
        foreach (var unit in list)
        {
            if ((unit.Position - rangeCondition.Position).SqrMagnitude <= limit)
                yield return unit;
        }
    }

    /// <summary>Also considers hidden units if the range is limited and there are few units. Ignores <paramref name="isFlying"/>.</summary>
    public Unit? GetNearestInRangePublic(RangeCondition rangeCondition, bool? isFlying = null)
    {
        if (rangeCondition.IsGlobal)
            return GetNearestPublic(rangeCondition.Position, false);
        var range = rangeCondition.RangeMax;
        if (Count <= 8 * range * range)
            return GetNearestInRangeInternal(rangeCondition);
        return field!.GetNearestsInRange(GetByPositionPublicNoUndying, rangeCondition).FirstOrDefault()
            ?? field.GetNearestsInRange(GetByPositionPublic, rangeCondition).FirstOrDefault();
    }

    public Unit? GetNearestInRangePublic(int mapPosition, IEnumerable<VectorInt2> rangePositions) =>
        field!.GetNearestsInRange(GetByPositionPublicNoUndying, mapPosition, rangePositions).FirstOrDefault()
        ?? field.GetNearestsInRange(GetByPositionPublic, mapPosition, rangePositions).FirstOrDefault();

    /// <inheritdoc cref="GetInRangeInternal"/>
    public Unit? GetNearestInRangeInternal(RangeCondition rangeCondition)
    {
        var limit = GetSqrRange(rangeCondition);
        var best = FixedPoint.MAX_VALUE;
        Unit? nearest = null;
        foreach (var unit in list)
        {
            var distance = (unit.Position - rangeCondition.Position).SqrMagnitude;
            if (distance <= limit && distance < best)
                (best, nearest) = (distance, unit);
        }
        return nearest;
    }

    public Unit? GetNearestPublic(VectorFixedPoint2 position, bool undying) => GetNearestPublic(null, position, undying);

    /// <summary>
    /// Returns the nearest unit that isn't hidden. If <paramref name="undying"/> is true, only considers units that can't lose more
    /// hit points at the moment. Otherwise, returns such a unit only if there is no other.
    /// </summary>
    public Unit? GetNearestPublic(Func<Unit, bool>? condition, VectorFixedPoint2 position, bool undying)
    {
        Unit? nearest = null;
        foreach (var unit in list)
        {
            if (unit.IsUntargetable || unit.IsUndying != undying || condition != null && !condition(unit))
                continue;
            if (nearest == null || VectorFixedPoint2.GetClosestToPoint(position, nearest.Position, unit.Position) < 0)
                nearest = unit;
        }
        return nearest == null && !undying ? GetNearestPublic(condition, position, true) : nearest;
    }

    /// <summary>Returns the strongest effect that reaches the target. Effects don't add up.</summary>
    public int GetPassiveBuffValue(BuffType type, Unit target)
    {
        if (!passiveBuffDictionary.TryGetValue(type, out var units))
            return 0;
        var best = 0;
        foreach (var unit in units)
        {
            if (!unit.IsStopped && unit.AbilityValue.Value > best && DoesPassiveBuffReach(unit, target))
                best = unit.AbilityValue.Value;
        }
        return best;
    }

    private static FixedPoint GetSqrRange(RangeCondition rangeCondition) =>
        rangeCondition.IsGlobal ? FixedPoint.MAX_VALUE : FixedPoint.Create(rangeCondition.RangeMax * rangeCondition.RangeMax);

    private bool DoesPassiveBuffReach(Unit source, Unit target)
    {
        var a = field!.Map.GetXY(source.MapPosition);
        var b = field.Map.GetXY(target.MapPosition);
        var distance = Math.Max(Math.Abs(a.t1 - b.t1), Math.Abs(a.t2 - b.t2));
        return source.TargetRange + 1 >= distance && source.IsEnabledPassiveBuff(target) && source.IsInRange(target.MapPosition);
    }
}

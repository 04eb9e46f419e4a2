namespace Tovari;

/// <summary>
/// The units in an area: the initial ones, and all that enter it except those of <paramref name="battleSide"/>. The creator of the cache must add
/// <see cref="OnMoveUnit"/> to <see cref="Field.UnitMoveObservers"/>, and remove it in the end.
/// </summary>
public class RangeUnitsCache(RangeCondition rangeCondition, BattleSide battleSide, List<Unit>? initUnits)
{
    private readonly FixedPoint sqrRangeMax = FixedPoint.Create(rangeCondition.RangeMax * rangeCondition.RangeMax);
    private readonly FixedPoint sqrRangeMin = FixedPoint.Create(rangeCondition.RangeMin * rangeCondition.RangeMin);

    public event Action<Unit>? AddUnitObservers;
    public event Action<Unit>? RemoveUnitObservers;

    /// <summary>The initial units, then the others in order of arrival.</summary>
    public List<Unit> Units { get; } = [.. initUnits ?? []];

    public void OnMoveUnit(Unit unit, int oldMapPos, int newMapPos)
    {
        if (unit.BattleSide != battleSide && newMapPos != -1 && unit.IsAlive && IsInRange(unit))
            Add(unit);
        else if (Units.Remove(unit))
            RemoveUnitObservers?.Invoke(unit);
    }

    public void OnDestroy()
    {
        AddUnitObservers = null;
        RemoveUnitObservers = null;
    }

    private void Add(Unit unit)
    {
        if (Units.Contains(unit))
            return;
        Units.Add(unit);
        AddUnitObservers?.Invoke(unit);
    }

    private bool IsInRange(Unit unit)
    {
        var distance = (unit.Position - rangeCondition.Position).SqrMagnitude;
        return distance >= sqrRangeMin && distance <= sqrRangeMax;
    }
}

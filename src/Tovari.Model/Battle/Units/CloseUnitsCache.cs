using System.Collections;

namespace Tovari;

/// <summary>
/// The visible units of one side in range of a defence building, sorted by distance, then by arrival. Units that can't lose more hit
/// points at the moment come last. Events of the field keep the list up to date.
/// </summary>
public class CloseUnitsCache
{
    private const int OUT_OF_RANGE = int.MaxValue;

    /// <summary>Added to the sort keys of units that have to come last. Larger than the squared distance of any cell in range.</summary>
    private const int PRIORITY_COST_STEP = Field.FIELD_AREA << FixedPoint.FP;

    private readonly Building parent;
    private readonly BattleSide battleSide;

    /// <summary>
    /// Squared distance between the building and each cell from <see cref="firstCell"/> on; <see cref="OUT_OF_RANGE"/> for cells out of range.
    /// </summary>
    private readonly int[] sqrDistances;
    private readonly int firstCell;

    // Sorted by key, then by arrival. The key is the squared distance, plus PRIORITY_COST_STEP for units that have to come last.
    private readonly List<(int Key, Unit Unit)> unitsWithinRange = [];

    /// <param name="flying">Ignored: buildings shoot at walking and flying units.</param>
    public CloseUnitsCache(Building parent, HashSet<int> rangePositions, BattleSide battleSide, bool? flying)
    {
        this.parent = parent;
        this.battleSide = battleSide;
        RangePositions = rangePositions;
        firstCell = rangePositions.DefaultIfEmpty().Min();
        sqrDistances = new int[rangePositions.DefaultIfEmpty().Max() - firstCell + 1];
        Array.Fill(sqrDistances, OUT_OF_RANGE);
        var map = parent.Field.Map;
        foreach (var pos in rangePositions)
            sqrDistances[pos - firstCell] = (parent.Position - map.GetFixedPointPositionFromMapPosition(pos)).SqrMagnitude.GetRaw();
    }

    public HashSet<int> RangePositions { get; }

    public bool IsEmpty => unitsWithinRange.Count == 0;

    public Unit? GetClosest() => IsEmpty ? null : unitsWithinRange[0].Unit;

    /// <summary>Units must not move, appear or disappear during the enumeration.</summary>
    public UnitEnumeratorCarrier<Enumerator> GetOrderedByDistance() => new(new Enumerator(unitsWithinRange.GetEnumerator()));

    /// <summary>
    /// Called when a unit moves, appears, disappears, is hidden or revealed. The old position is −1 if the unit appears or is revealed, the new one
    /// if it disappears or is hidden.
    /// </summary>
    public void OnMoveUnit(Unit unit, int oldMapPos, int newMapPos)
    {
        // Most moves are out of range and change nothing.
        var newKey = GetKey(newMapPos);
        var oldKey = GetKey(oldMapPos);
        if (newKey == oldKey || unit.BattleSide != battleSide || newMapPos != -1 && unit.IsUntargetable)
            return;
        if (unit.IsUndying)
            (newKey, oldKey) = (ToLowPriorityKey(newKey), ToLowPriorityKey(oldKey));
        Move(unit, oldKey, newKey);
    }

    /// <summary>Called when <see cref="FieldElement.IsUndying"/> of a unit has changed. Moves the unit to its new place in the list.</summary>
    public void OnUndyingUnit(Unit unit, int mapPos)
    {
        if (!unit.IsAlive || unit.BattleSide != battleSide || unit.IsUntargetable)
            return;
        var key = GetKey(mapPos);
        if (unit.IsUndying)
            Move(unit, key, ToLowPriorityKey(key));
        else
            Move(unit, ToLowPriorityKey(key), key);
    }

    public void Clear() => unitsWithinRange.Clear();

    private static int ToLowPriorityKey(int key) => key == OUT_OF_RANGE ? key : key + PRIORITY_COST_STEP;

    private int GetKey(int pos) => (uint)(pos - firstCell) < (uint)sqrDistances.Length ? sqrDistances[pos - firstCell] : OUT_OF_RANGE;

    private void Move(Unit unit, int oldKey, int newKey)
    {
        if (oldKey != OUT_OF_RANGE)
            Remove(unit, oldKey);
        if (newKey != OUT_OF_RANGE)
            unitsWithinRange.Insert(FindIndexAfter(newKey), (newKey, unit));
    }

    private void Remove(Unit unit, int key)
    {
        for (var i = FindIndexAfter(key - 1); i < unitsWithinRange.Count && unitsWithinRange[i].Key == key; i++)
        {
            if (unitsWithinRange[i].Unit != unit)
                continue;
            unitsWithinRange.RemoveAt(i);
            return;
        }
    }

    /// <summary>Returns the index after the last unit whose key is at most the given one.</summary>
    private int FindIndexAfter(int key)
    {
        var (low, high) = (0, unitsWithinRange.Count);
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (unitsWithinRange[middle].Key <= key)
                low = middle + 1;
            else
                high = middle;
        }
        return low;
    }

    public struct Enumerator(List<(int Key, Unit Unit)>.Enumerator e) : IEnumerator<Unit>
    {
        private List<(int Key, Unit Unit)>.Enumerator e = e;

        public readonly Unit Current => e.Current.Unit;

        readonly object IEnumerator.Current => Current;

        public bool MoveNext() => e.MoveNext();

        public readonly void Dispose()
        {
        }

        public readonly void Reset() => throw new NotSupportedException();
    }
}

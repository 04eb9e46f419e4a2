using System.Collections;

namespace Tovari;

/// <summary>A passive effect of a unit on itself and on allies near it.</summary>
public enum BuffType
{
    /// <summary>The chance that a hit causes no damage, in percent.</summary>
    InvalidDamage,
}

/// <summary>
/// The units of one side: a list in order of arrival, and one list per cell. Events of the field update these lists, so don't move, add or
/// remove units of this side while enumerating them.
/// </summary>
public partial class Units
{
    private static readonly Func<Unit, bool> isUntargetable = Unit.IsUnitUntargetable;

    private readonly Field? field;
    private readonly BattleSide battleSide;
    private readonly BattleStatus? battleStatus;
    private readonly LinkedList<Unit> list = [];

    /// <summary>The units on each cell. Null before the first access.</summary>
    private LinkedList<Unit>[]? positions;

    private readonly Dictionary<BuffType, LinkedList<Unit>> passiveBuffDictionary = [];
    private readonly Dictionary<Card, int> cardCounts = new(ReferenceEqualityComparer.Instance);

    public Units()
    {
    }

    public Units(Field field, BattleSide battleSide)
        : this()
    {
        (this.field, this.battleSide) = (field, battleSide);
        field.UnitMoveObservers += OnMoveUnit;
        battleStatus = field.BattlePlayer?.BattleStatus;
        if (battleStatus != null)
            battleStatus.BattleEndObservers += BattleEndEvent;
    }

    public int Count => list.Count;

    public UnitEnumeratorCarrier<LinkedList<Unit>.Enumerator> All => new(list.GetEnumerator());

    /// <summary>The units that aren't hidden.</summary>
    public UnitEnumeratorCarrier<UnitEnumerator> Public => new(GetPublicEnumerator());

    public bool AnyPublic => GetPublicEnumerator().MoveNext();

    public LinkedList<Unit>.Enumerator GetFullEnumerator() => list.GetEnumerator();

    public UnitEnumerator GetPublicEnumerator() => new(list.GetEnumerator(), isUntargetable);

    public UnitEnumerator WhereNotOnFull(Func<Unit, bool> rejectFunc) => new(list.GetEnumerator(), rejectFunc);

    public UnitEnumerator WhereOnPublic(Func<Unit, bool> acceptFunc) =>
        new(list.GetEnumerator(), unit => isUntargetable(unit) || !acceptFunc(unit));

    /// <summary>Returns the units on a cell. The list isn't a copy.</summary>
    public LinkedList<Unit> GetByPosition(int position) => (positions ??= CreateUnitLists())[position];

    public IEnumerable<Unit> GetByPositionPublic(int position) => GetByPosition(position).Where(static unit => !unit.IsUntargetable);

    public IEnumerable<Unit> GetByPositionPublicNoUndying(int position) =>
        GetByPosition(position).Where(static unit => !unit.IsUntargetable && !unit.IsUndying);

    /// <summary>Returns the unit's cell, −1 if the unit isn't in this collection.</summary>
    public int WhereIs(Unit unit) => positions == null ? -1 : Array.FindIndex(positions, units => units.Contains(unit));

    /// <summary>Returns how many units of this side belong to the card.</summary>
    public int GetCountBy(Card card) => cardCounts.GetValueOrDefault(card);

    /// <summary>Handles <see cref="Field.UnitMoveObservers"/>. The cell −1 means that the unit isn't on the field.</summary>
    public void OnMoveUnit(Unit unit, int oldMapPos, int newMapPos)
    {
        if (unit.BattleSide != battleSide)
            return;
        if (oldMapPos == -1)
        {
            list.AddLast(unit);
            GetByPosition(newMapPos).AddLast(unit);
            cardCounts[unit.OwnerCard] = GetCountBy(unit.OwnerCard) + 1;
        }
        else if (newMapPos == -1)
        {
            list.Remove(unit);
            GetByPosition(oldMapPos).Remove(unit);
            if (cardCounts.TryGetValue(unit.OwnerCard, out var count))
                cardCounts[unit.OwnerCard] = count - 1;
        }
        else if (GetByPosition(oldMapPos).Find(unit) is { } node)
        {
            GetByPosition(oldMapPos).Remove(node);
            GetByPosition(newMapPos).AddLast(node);
        }
    }

    public void BattleEndEvent(BattleResult.BattleEndCauseType causeType)
    {
        battleStatus!.BattleEndObservers -= BattleEndEvent;
        field!.UnitMoveObservers -= OnMoveUnit;
    }

    /// <summary>Returns the units that cause the effect, not those that benefit from it.</summary>
    public LinkedList<Unit> GetPassiveBuffUnits(BuffType type)
    {
        if (!passiveBuffDictionary.TryGetValue(type, out var units))
            passiveBuffDictionary[type] = units = [];
        return units;
    }

    public void AddPassiveBuffUnit(BuffType type, Unit unit) => GetPassiveBuffUnits(type).AddLast(unit);

    public void RemovePassiveBuffUnit(BuffType type, Unit unit) => GetPassiveBuffUnits(type).Remove(unit);

    /// <summary>Removes the card's units that live in the given building and walk around in the home base.</summary>
    /// <param name="home">Null for units without a home.</param>
    public void DestroyByCard(Card card, MapElement home) => DestroyWhere(unit => unit.Card == card && IsWalkerOf(unit, home));

    public void DestroyByHome(MapElement home) => DestroyWhere(unit => IsWalkerOf(unit, home));

    public void ForceDestroyAll() => DestroyWhere(static _ => true);

    private static LinkedList<Unit>[] CreateUnitLists()
    {
        var positions = new LinkedList<Unit>[Field.FIELD_AREA];
        for (var i = 0; i < positions.Length; i++)
            positions[i] = [];
        return positions;
    }

    private static bool IsWalkerOf(Unit unit, MapElement home) =>
        unit.Algorithm is BuildingModeAlgorithm walker && walker.Citizen.Home == home;

    private void DestroyWhere(Func<Unit, bool> condition)
    {
        for (var node = list.First; node != null;)
        {
            var unit = node.Value;
            node = node.Next;
            if (condition(unit))
                unit.Destroy();
        }
    }

    /// <summary>Enumerates units without allocations and skips those for which <paramref name="rejectFunc"/> returns true.</summary>
    public struct UnitEnumerator(LinkedList<Unit>.Enumerator e, Func<Unit, bool> rejectFunc) : IEnumerator<Unit>
    {
        private LinkedList<Unit>.Enumerator e = e;

        public Unit Current => e.Current;

        object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            while (e.MoveNext())
            {
                if (!rejectFunc(e.Current))
                    return true;
            }
            return false;
        }

        public void Dispose() => e.Dispose();

        public void Reset() => throw new NotSupportedException();
    }
}

/// <summary>Allows <c>foreach</c> over a unit enumerator without allocations. Each loop uses a copy of the enumerator.</summary>
public readonly struct UnitEnumeratorCarrier<T>(T e) : IEnumerable<Unit> where T : IEnumerator<Unit>
{
    public T GetEnumerator() => e;

    IEnumerator<Unit> IEnumerable<Unit>.GetEnumerator() => e;

    IEnumerator IEnumerable.GetEnumerator() => e;
}

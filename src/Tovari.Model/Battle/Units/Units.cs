using System.Collections;

namespace Tovari;

/// <summary>A lasting effect of a unit on those of its side.</summary>
public enum BuffType
{
    /// <summary>The chance, in percent, that a hit does nothing.</summary>
    InvalidDamage,
}

/// <summary>
/// The units of one side in the order of their arrival, and by cell. It follows the field's events. Don't move, add or
/// remove units of the side while walking over them.
/// </summary>
public partial class Units
{
    private static readonly Func<Unit, bool> isUntargetable = Unit.IsUnitUntargetable;

    private readonly Field? field;
    private readonly BattleSide battleSide;
    private readonly BattleStatus? battleStatus;
    private readonly LinkedList<Unit> list = [];

    /// <summary>One for each cell, so that walking units allocate nothing. None before the first unit: many sides never have any.</summary>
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

    /// <summary>Without those that are hidden.</summary>
    public UnitEnumeratorCarrier<UnitEnumerator> Public => new(GetPublicEnumerator());

    public bool AnyPublic => GetPublicEnumerator().MoveNext();

    public LinkedList<Unit>.Enumerator GetFullEnumerator() => list.GetEnumerator();

    public UnitEnumerator GetPublicEnumerator() => new(list.GetEnumerator(), isUntargetable);

    public UnitEnumerator WhereNotOnFull(Func<Unit, bool> rejectFunc) => new(list.GetEnumerator(), rejectFunc);

    public UnitEnumerator WhereOnPublic(Func<Unit, bool> acceptFunc) =>
        new(list.GetEnumerator(), unit => isUntargetable(unit) || !acceptFunc(unit));

    /// <summary>The live list of the units on a cell.</summary>
    public LinkedList<Unit> GetByPosition(int position) => (positions ??= CreatePositions())[position];

    public IEnumerable<Unit> GetByPositionPublic(int position) => GetByPosition(position).Where(static unit => !unit.IsUntargetable);

    public IEnumerable<Unit> GetByPositionPublicNoUndying(int position) =>
        GetByPosition(position).Where(static unit => !unit.IsUntargetable && !unit.IsUndying);

    /// <summary>The cell that the unit last entered; −1 for a unit that isn't here.</summary>
    public int WhereIs(Unit unit) => positions == null ? -1 : Array.FindIndex(positions, units => units.Contains(unit));

    /// <summary>The units on the field that belong to the card.</summary>
    public int GetCountBy(Card card) => cardCounts.GetValueOrDefault(card);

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

    public LinkedList<Unit> GetPassiveBuffUnits(BuffType type)
    {
        if (!passiveBuffDictionary.TryGetValue(type, out var units))
            passiveBuffDictionary[type] = units = [];
        return units;
    }

    public void AddPassiveBuffUnit(BuffType type, Unit unit) => GetPassiveBuffUnits(type).AddLast(unit);

    public void RemovePassiveBuffUnit(BuffType type, Unit unit) => GetPassiveBuffUnits(type).Remove(unit);

    /// <summary>Takes the walkers that a card has put out of one building from the home base.</summary>
    public void DestroyByCard(Card card, MapElement home) => DestroyWhere(unit => unit.Card == card && IsWalkerOf(unit, home));

    public void DestroyByHome(MapElement home) => DestroyWhere(unit => IsWalkerOf(unit, home));

    public void ForceDestroyAll() => DestroyWhere(static _ => true);

    private static LinkedList<Unit>[] CreatePositions()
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

    /// <summary>Walks the units of a side without allocating and passes over those that the test rejects.</summary>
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

/// <summary>Lets a range loop walk a copy of a cursor over units without allocating.</summary>
public readonly struct UnitEnumeratorCarrier<T>(T e) : IEnumerable<Unit> where T : IEnumerator<Unit>
{
    public T GetEnumerator() => e;

    IEnumerator<Unit> IEnumerable<Unit>.GetEnumerator() => e;

    IEnumerator IEnumerable.GetEnumerator() => e;
}

/*
 * Keeps one side's units in a linked list, and per cell in lists that GetByPosition creates on
 * demand. Loops go through struct enumerators to avoid allocation.
 */
namespace Tovari;

/// <summary>The units of one side.</summary>
public partial class Units
{
    private readonly LinkedList<Unit> list = [];
    private readonly Dictionary<int, LinkedList<Unit>> positionDictionary = [];

    public Units()
    {
    }

    public Units(Field field, BattleSide battleSide) => throw new NotImplementedException();

    public int Count => list.Count;

    /// <summary>
    /// Don't add or remove units during the loop: the list's enumerator throws at its next step.
    /// </summary>
    public UnitEnumeratorCarrier<LinkedList<Unit>.Enumerator> All => new(list.GetEnumerator());

    public UnitEnumeratorCarrier<UnitEnumerator> Public => throw new NotImplementedException();

    /// <summary>The live list of the units on a cell.</summary>
    public LinkedList<Unit> GetByPosition(int position)
    {
        // A new list is stored even for an empty cell, so later callers share it.
        if (!positionDictionary.TryGetValue(position, out var units))
            positionDictionary[position] = units = new LinkedList<Unit>();
        return units;
    }

    public IEnumerable<Unit> GetInRange(RangeCondition rangeCondition, bool isFlying) => throw new NotImplementedException();

    public void ForceDestroyAll() => throw new NotImplementedException();
}

namespace Tovari;

/// <summary>The units of one side.</summary>
public partial class Units
{
    private readonly Dictionary<int, LinkedList<Unit>> unitsByPosition = [];

    /// <summary>The live list of the units on a cell.</summary>
    public LinkedList<Unit> GetByPosition(int position)
    {
        if (!unitsByPosition.TryGetValue(position, out var units))
            unitsByPosition[position] = units = new LinkedList<Unit>();
        return units;
    }
}

/*
 * Writes the goals or the costs as a table by way of a Map and its Dump.
 */
namespace Tovari;

public partial class GridPathFinder
{
    public void DumpGoals() => DumpGoals("goals.csv");

    /// <summary>Writes a table with 1 at every goal.</summary>
    public void DumpGoals(string fileName)
    {
        var grid = new Map(map.Width, map.Height);
        foreach (var goal in goals)
            grid.Put(goal, 1);
        grid.Dump(fileName);
    }

    /// <summary>
    /// This Map shares costMap without copying; Dump only reads it.
    /// </summary>
    public void DumpCosts(string fileName) => new Map(costMap, map.Width, map.Height).Dump(fileName);
}

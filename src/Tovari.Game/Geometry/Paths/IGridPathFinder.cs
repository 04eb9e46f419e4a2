namespace Tovari;

/// <summary>Leads units from any cell to the nearest goal. −1 stands for no cell.</summary>
public interface IGridPathFinder
{
    bool HasGoal { get; }

    /// <summary>Changes whenever the costs were computed anew.</summary>
    int Version { get; }

    /// <summary>The next cell from <paramref name="pos"/>; the cell itself on a goal.</summary>
    int GetPath(int pos);

    /// <summary>As <see cref="GetPath(int)"/>, but passes by occupied cells where that costs nothing.</summary>
    int GetPath(int pos, Units? units);

    /// <summary>The goal that the steps from <paramref name="pos"/> lead to.</summary>
    int GetDestination(int pos, Units? units);

    bool HasGoalByPos(int pos);

    /// <summary>0 when no goal can be reached.</summary>
    int GetCost(int pos);
}

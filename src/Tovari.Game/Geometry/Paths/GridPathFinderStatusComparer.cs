/*
 * Lets sorted collections order path finder keys by the keys' own CompareTo.
 */
namespace Tovari;

public class GridPathFinderStatusComparer : IComparer<GridPathFinderStatus>
{
    public static readonly GridPathFinderStatusComparer Instance = new();

    public int Compare(GridPathFinderStatus x, GridPathFinderStatus y) => x.CompareTo(y);
}

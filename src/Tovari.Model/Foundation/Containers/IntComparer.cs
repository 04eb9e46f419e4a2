/*
 * Orders integers ascending, for collections that take a comparer object.
 */
namespace Tovari;

public class IntComparer : IComparer<int>
{
    public static readonly IntComparer Instance = new();

    public int Compare(int a, int b) => a.CompareTo(b);
}

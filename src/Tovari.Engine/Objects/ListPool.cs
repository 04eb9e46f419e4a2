namespace Tovari.Engine;

/// <summary>Reuses temporary lists instead of allocating new ones.</summary>
internal static class ListPool<T>
{
    [ThreadStatic]
    private static Stack<List<T>>? unusedLists;

    public static List<T> Rent() => unusedLists is { Count: > 0 } ? unusedLists.Pop() : [];

    public static void Return(List<T> list)
    {
        list.Clear();
        (unusedLists ??= new Stack<List<T>>()).Push(list);
    }
}

namespace Tovari.Engine;

/// <summary>Lists for the length of one call, so that walks over a changing tree cost no allocation.</summary>
internal static class ListPool<T>
{
    [ThreadStatic]
    private static Stack<List<T>>? free;

    public static List<T> Take() => free is { Count: > 0 } ? free.Pop() : [];

    public static void Give(List<T> list)
    {
        list.Clear();
        (free ??= new Stack<List<T>>()).Push(list);
    }
}

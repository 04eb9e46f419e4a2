namespace Tovari;

internal static class Allocations
{
    /// <summary>Bytes that the action allocates. A collection in another test adds to a count, so the least of some counts.</summary>
    public static long Of(Action action) => Enumerable.Range(0, 5).Min(_ =>
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        action();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    });
}

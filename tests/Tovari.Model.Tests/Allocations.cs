namespace Tovari;

internal static class Allocations
{
    /// <summary>Returns the bytes that the action allocates on the current thread: the minimum of five runs.</summary>
    public static long MeasureBytes(Action action) => Enumerable.Range(0, 5).Min(_ =>
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        action();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    });
}

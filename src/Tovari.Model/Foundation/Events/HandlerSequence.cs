namespace Tovari;

/// <summary>
/// Changes a sequence of handlers as a whole, so that a firing in progress never sees a change and none is lost
/// between threads.
/// </summary>
internal static class HandlerSequence
{
    public static void Add<T>(ref T sequence, T? handler) where T : Delegate
    {
        T seen, next;
        do
        {
            seen = sequence;
            next = (T)Delegate.Combine(seen, handler)!;
        }
        // Not `!=`: another sequence with equal handlers would count as the one seen.
        while (!ReferenceEquals(Interlocked.CompareExchange(ref sequence, next, seen), seen));
    }

    /// <summary>Takes out the equal handler that was added last.</summary>
    public static void Remove<T>(ref T sequence, T? handler) where T : Delegate
    {
        T seen, next;
        do
        {
            seen = sequence;
            next = (T)Delegate.Remove(seen, handler)!;
        }
        while (!ReferenceEquals(Interlocked.CompareExchange(ref sequence, next, seen), seen));
    }

    public static string Describe(Delegate sequence, bool withTarget)
        => "ActionWrapper[" + string.Join(", ", sequence.GetInvocationList()
            .Select(h => withTarget ? $"{h.Target} => {h.Method}" : h.Method.ToString())) + "]";
}

public static class MulticastDelegateExtensions
{
    /// <summary>A handler added twice counts twice; null has none.</summary>
    public static int GetActionCount(this MulticastDelegate? del) => del?.GetInvocationList().Length ?? 0;

    public static bool HasAction(this MulticastDelegate? del) => del != null;
}

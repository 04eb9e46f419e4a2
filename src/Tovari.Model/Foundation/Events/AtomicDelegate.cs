namespace Tovari;

/// <summary>Adds handlers to a delegate and removes them. No change is lost if several threads do so at the same time.</summary>
internal static class AtomicDelegate
{
    public static void Add<T>(ref T sequence, T? handler) where T : Delegate
    {
        T previous, changed;
        do
        {
            previous = sequence;
            changed = (T)Delegate.Combine(previous, handler)!;
        }
        // Not `!=`, because that compares the handlers, and a different delegate can contain the same ones.
        while (!ReferenceEquals(Interlocked.CompareExchange(ref sequence, changed, previous), previous));
    }

    /// <summary>Removes the last handler that equals <paramref name="handler"/>.</summary>
    public static void Remove<T>(ref T sequence, T? handler) where T : Delegate
    {
        T previous, changed;
        do
        {
            previous = sequence;
            changed = (T)Delegate.Remove(previous, handler)!;
        }
        while (!ReferenceEquals(Interlocked.CompareExchange(ref sequence, changed, previous), previous));
    }

    public static string ToText(Delegate sequence, bool withTarget)
        => "ActionWrapper[" + string.Join(", ", sequence.GetInvocationList()
            .Select(h => withTarget ? $"{h.Target} => {h.Method}" : h.Method.ToString())) + "]";
}

public static class MulticastDelegateExtensions
{
    /// <summary>Returns the number of handlers, counting duplicates; 0 for null.</summary>
    public static int GetActionCount(this MulticastDelegate? del) => del?.GetInvocationList().Length ?? 0;

    public static bool HasAction(this MulticastDelegate? del) => del != null;
}

using System.Collections.Concurrent;

namespace Tovari;

/// <summary>
/// Waits for other threads. The timeout is a number of rounds instead of a time, so that tests don't fail because the machine gives
/// the processor to other programs.
/// </summary>
public static class Polling
{
    /// <summary>Each round takes at least a millisecond, so the timeout is two minutes or more.</summary>
    private const int Rounds = 120_000;

    /// <param name="otherwise">Message of the failed assertion after the timeout.</param>
    public static void WaitUntil(Func<bool> isDone, string otherwise) => Assert.True(TryAwait(isDone), otherwise);

    /// <summary>Returns whether the condition was met before the timeout.</summary>
    public static bool TryAwait(Func<bool> isDone)
    {
        for (var round = new SpinWait(); !isDone(); round.SpinOnce())
        {
            if (round.Count >= Rounds)
                return false;
        }
        return true;
    }

    public static T Take<T>(BlockingCollection<T> from, string otherwise)
    {
        T? item = default;
        WaitUntil(() => from.TryTake(out item), otherwise);
        return item!;
    }
}

using System.Collections.Concurrent;

namespace Tovari;

/// <summary>
/// Waits for other threads. The timeout is a number of rounds instead of a time, so that tests don't fail because the machine gives
/// the processor to other programs.
/// </summary>
public static class Polling
{
    /// <summary>Almost every round takes at least a millisecond, so the timeout is about two minutes or more.</summary>
    private const int MaxRounds = 120_000;

    /// <param name="timeoutMessage">Message of the failed assertion after the timeout.</param>
    public static void WaitUntil(Func<bool> isDone, string timeoutMessage) => Assert.True(TryWaitUntil(isDone), timeoutMessage);

    /// <summary>Returns whether the condition was met before the timeout.</summary>
    public static bool TryWaitUntil(Func<bool> isDone)
    {
        for (var round = new SpinWait(); !isDone(); round.SpinOnce())
        {
            if (round.Count >= MaxRounds)
                return false;
        }
        return true;
    }

    public static T TakeItem<T>(BlockingCollection<T> collection, string timeoutMessage)
    {
        T? item = default;
        WaitUntil(() => collection.TryTake(out item), timeoutMessage);
        return item!;
    }
}

using System.Collections.Concurrent;

namespace Tovari;

/// <summary>
/// Waits for what other threads do. It counts its own rounds and not the time of day: a machine that takes the processor away stops
/// the count with it, so only what never comes ends a test.
/// </summary>
public static class Patience
{
    /// <summary>Each takes a millisecond or more, and so all of them two minutes or more.</summary>
    private const int Rounds = 120_000;

    /// <param name="otherwise">What the test says when it gives up.</param>
    public static void Await(Func<bool> isDone, string otherwise) => Assert.True(TryAwait(isDone), otherwise);

    /// <summary>For a test that can say more when it knows that nothing came.</summary>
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
        Await(() => from.TryTake(out item), otherwise);
        return item!;
    }
}

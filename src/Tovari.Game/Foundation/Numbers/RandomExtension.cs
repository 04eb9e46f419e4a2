/*
 * Draws a random element from a sequence, by index if it is a list.
 */
namespace Tovari;

public static class RandomExtension
{
    /// <summary>Picks an element with exactly one draw.</summary>
    public static T GetFromEnumerable<T>(this IRandom random, IEnumerable<T> sequence)
    {
        if (sequence is IList<T> list)
            return list[random.Range(0, list.Count)];

        // Walks the sequence twice, so it must yield the same elements again.
        var count = sequence.Count();
        if (count < 1)
            throw new InvalidOperationException("Tried to get random value from empty IEnumerable!");
        return sequence.ElementAt(random.Range(0, count));
    }
}

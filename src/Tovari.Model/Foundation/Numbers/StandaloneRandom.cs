namespace Tovari;

/// <summary>
/// An xorshift128+ generator that takes only as many bits from each output as it needs and keeps the rest for the next call. The results therefore
/// depend on the ranges of all previous calls. Without a seed, each result is the lower limit.
/// </summary>
public class StandaloneRandom : IRandom
{
    // Arbitrary, but must not change, because battles depend on the results.
    private const ulong SEED_MASK = 0xCA426F87788092DD;

    private ulong s1;
    private ulong s2;

    /// <summary>Random bits that are left for the next call, shifted to the upper end.</summary>
    private ulong cur;

    /// <summary>Number of bits of <see cref="cur"/> that were already used.</summary>
    private int bitCount;

    /// <summary>A hash of the state, to check whether two generators will return the same numbers.</summary>
    public ulong Fingerprint => s1 + 3 * s2 + 5 * cur + (ulong)bitCount;

    public void SetSeed(int seed)
    {
        cur = 0;
        bitCount = 64;

        // The upper 32 bits repeat the seed. For a negative seed, they are all ones.
        var upper = (uint)(seed | (seed >> 31));
        var small = new SmallStateRandom((((ulong)upper << 32) | (uint)seed) ^ SEED_MASK);
        small.Next();
        s1 = small.Next();
        s2 = small.Next();
    }

    public uint Next() => (uint)Range(int.MinValue, int.MaxValue);

    public int Range(int min, int max)
    {
        var range = (uint)(max - min);
        if (range < 2)
            return min;

        var bits = MathUtils.CeilLog2(range);
        uint value;
        do
            value = NextBits(bits);
        while (value >= range);
        return min + (int)value;
    }

    public ulong Next64()
    {
        var t = s1;
        var s0 = s2;
        s1 = s0;
        t ^= t << 23;
        s2 = t ^ s0 ^ (t >> 17) ^ (s0 >> 26);
        return s2 + s0;
    }

    /// <summary>Returns the next 1 to 32 random bits.</summary>
    private uint NextBits(int count)
    {
        var remainingBits = 64 - bitCount;
        if (count <= remainingBits)
        {
            var value = (uint)(cur >> (64 - count));
            cur <<= count;
            bitCount += count;
            return value;
        }

        var missingBits = count - remainingBits;
        var high = remainingBits == 0 ? 0 : cur >> bitCount;
        var word = Next64();
        cur = word << missingBits;
        bitCount = missingBits;
        return (uint)((high << missingBits) | (word >> (64 - missingBits)));
    }
}

public interface IRandom
{
    void SetSeed(int seed);

    uint Next();

    /// <summary>Returns a number from <paramref name="min"/> (inclusive) to <paramref name="max"/> (exclusive).</summary>
    int Range(int min, int max);
}

public static class RandomExtension
{
    /// <summary>Returns a random element. Calls <see cref="IRandom.Range"/> exactly once.</summary>
    public static T GetFromEnumerable<T>(this IRandom random, IEnumerable<T> sequence)
    {
        if (sequence is IList<T> list)
            return list[random.Range(0, list.Count)];

        var count = sequence.Count();
        if (count < 1)
            throw new InvalidOperationException("Tried to get random value from empty IEnumerable!");
        return sequence.ElementAt(random.Range(0, count));
    }
}

/// <summary>A SplitMix64 generator. Calculates the initial state of a <see cref="StandaloneRandom"/> from its seed.</summary>
internal struct SmallStateRandom(ulong x)
{
    private ulong x = x;

    public ulong Next()
    {
        x += 0x9E3779B97F4A7C15;
        var z = x;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }
}

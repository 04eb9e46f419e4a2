namespace Tovari;

/// <summary>
/// xorshift128+ whose output is spent bit by bit. Unused bits are kept for the next draw, so the sequence
/// depends on every range asked for. Without a seed each draw gives its lower limit.
/// </summary>
public class StandaloneRandom : IRandom
{
    private const ulong SEED_MASK = 0xCA426F87788092DD;

    private ulong s1;
    private ulong s2;
    private ulong cur;
    private int bitCount;

    /// <summary>Changes with every draw, and is the same for generators that will go on alike.</summary>
    public ulong Fingerprint => s1 + 3 * s2 + 5 * cur + (ulong)bitCount;

    public void SetSeed(int seed)
    {
        cur = 0;
        bitCount = 64;

        // The upper word repeats the seed, or is all ones for a negative one.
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
            value = TakeBits(bits);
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

    /// <summary>The next 1 … 32 bits, from the upper end of each output.</summary>
    private uint TakeBits(int count)
    {
        var left = 64 - bitCount;
        if (count <= left)
        {
            var value = (uint)(cur >> (64 - count));
            cur <<= count;
            bitCount += count;
            return value;
        }

        var missing = count - left;
        var high = left == 0 ? 0 : cur >> bitCount;
        var word = Next64();
        cur = word << missing;
        bitCount = missing;
        return (uint)((high << missing) | (word >> (64 - missing)));
    }
}

public interface IRandom
{
    void SetSeed(int seed);

    uint Next();

    /// <summary>A number from <paramref name="min"/> up to, but not, <paramref name="max"/>.</summary>
    int Range(int min, int max);
}

public static class RandomExtension
{
    /// <summary>Picks an element with exactly one draw.</summary>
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

/// <summary>SplitMix64: turns one number into well mixed ones. Only for making seeds.</summary>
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

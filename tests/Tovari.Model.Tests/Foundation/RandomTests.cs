/*
 * Pins the exact numbers that seeded generators produce and how many random bits each draw uses
 * up. Most tests work on their own generator from CreateRandom. The last one uses the static
 * RandomUtils, whose seeded sequence must not be disturbed by other threads or by draws outside
 * it.
 */
namespace Tovari;

public class RandomTests
{
    [Theory]
    [InlineData(0, new[] { 49, 65, 34, 57, 90, 61, 24, 22 })]
    [InlineData(1, new[] { 4, 16, 59, 50, 82, 61, 83, 94 })]
    [InlineData(-1, new[] { 86, 20, 66, 29, 48, 66, 29, 65 })]
    [InlineData(12345, new[] { 38, 83, 63, 3, 83, 39, 49, 84 })]
    public void A_seed_always_gives_the_same_sequence_of_draws(int seed, int[] draws)
    {
        var random = CreateRandom(seed);
        Assert.Equal(draws, draws.Select(_ => random.Range(0, 100)));
    }

    [Fact]
    public void Random_numbers_of_a_seed_have_their_fixed_values()
    {
        var random = CreateRandom(0);
        Assert.Equal(0x63DFCC1FFC916F73UL, random.Next64());
        Assert.Equal(0x69E982D76655DB7EUL, random.Next64());
        random.SetSeed(0);
        // Next takes 32 bits at a time, upper half first, and flips the top bit: 0x63DFCC1F
        // becomes 0xE3DFCC1F = 3823094815. The third value already comes from the second 64-bit
        // output.
        Assert.Equal([3823094815u, 2089906035u, 3924394711u], new[] { random.Next(), random.Next(), random.Next() });
        Assert.Equal(0xE220A8397B1DCDAFUL, new SmallStateRandom(0).Next());
    }

    [Fact]
    public void Draws_consume_random_bits_without_skipping_any()
    {
        var outputs = CreateRandom(77);
        var bits = "";
        // Padding to 64 digits keeps leading zeros, so positions in the text match the bits.
        for (var i = 0; i < 2000; i++)
            bits += outputs.Next64().ToString("b64");

        var random = CreateRandom(77);
        var ranges = new Random(5);
        var position = 0;
        for (var draw = 0; draw < 2000; draw++)
        {
            // The random shift spreads the sizes over all magnitudes, including 0 and 1, which use
            // no bits.
            var size = (uint)(ranges.NextInt64(1L << 32) >> ranges.Next(32));
            var width = size < 2 ? 0 : (size - 1).ToString("b").Length;
            uint expected = 0;
            // A draw takes just the bits that size - 1 needs and repeats while the result is too
            // large: size 10 reads 4 bits and rejects 10 to 15.
            while (width > 0)
            {
                expected = Convert.ToUInt32(bits.Substring(position, width), 2);
                position += width;
                if (expected < size)
                    break;
            }
            Assert.Equal(int.MinValue + (int)expected, random.Range(int.MinValue, int.MinValue + (int)size));
        }
    }

    [Fact]
    public void Without_a_seed_every_draw_gives_its_lower_limit()
    {
        var random = new StandaloneRandom();
        Assert.Equal([3, 3, 3], new[] { random.Range(3, 10), random.Range(3, 10), random.Range(3, 10) });
        // Zero bits with the top bit flipped give 2147483648.
        Assert.Equal(2147483648u, random.Next());
    }

    [Fact]
    public void Lists_and_enumerables_return_the_same_element_for_the_same_seed()
    {
        int[] list = [.. Enumerable.Range(0, 50)];
        // Where hides the list type, and the result must still be the same element.
        for (var seed = 0; seed < 20; seed++)
            Assert.Equal(CreateRandom(seed).GetFromEnumerable(list), CreateRandom(seed).GetFromEnumerable(list.Where(_ => true)));

        var error = Assert.Throws<InvalidOperationException>(() => CreateRandom(0).GetFromEnumerable(list.Where(n => n > 50)));
        Assert.Equal("Tried to get random value from empty IEnumerable!", error.Message);
    }

    [Fact]
    public void Other_threads_and_unsynchronized_draws_do_not_affect_battle_draws()
    {
        RandomUtils.SetSeed(12345);
        Assert.Equal(38, RandomUtils.Range(0, 100));
        var other = new Thread(() => RandomUtils.SetSeed(1));
        other.Start();
        other.Join();
        RandomUtils.RangeNonSync(0, 100);
        Assert.Equal(8, RandomUtils.GetPseudoRandomInt(0, 0, 0, 10));
        // 38 and 83 are the first two draws of seed 12345, so nothing in between advanced this
        // thread's sequence.
        Assert.Equal(83, RandomUtils.Range(0, 100));
    }

    private static StandaloneRandom CreateRandom(int seed)
    {
        var random = new StandaloneRandom();
        random.SetSeed(seed);
        return random;
    }
}

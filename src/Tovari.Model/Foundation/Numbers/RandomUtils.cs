namespace Tovari;

/// <summary>
/// The random numbers of the session. Battles are simulated with the synchronised generator, which starts with the battle's seed. Code that must not
/// influence a battle uses the members with "NonSync" in their names, which have their own generator. Neither generator is suitable for secrets.
/// </summary>
public static class RandomUtils
{
    // Arbitrary, but must not change, because battles depend on the results.
    private const int HASH_MASK = 0x64E9997A;

    /// <summary>The synchronised generator. Unseeded until <see cref="SetSeed"/> is called in this session.</summary>
    public static StandaloneRandom Random => SessionState.Current.Random;

    public static StandaloneRandom RandomNonSync => SessionState.Current.RandomNonSync;

    public static void SetSeed(int seed) => Random.SetSeed(seed);

    public static int Range(int start, int end) => Random.Range(start, end);

    public static int RangeNonSync(int start, int end) => RandomNonSync.Range(start, end);

    public static T GetFromEnumerable<T>(IEnumerable<T> sequence) => Random.GetFromEnumerable(sequence);

    public static T GetFromEnumerableNonSync<T>(IEnumerable<T> sequence) => RandomNonSync.GetFromEnumerable(sequence);

    /// <summary>
    /// Returns a hash of q1 and q2 instead of a random number, so no generator is changed. The result can be below <paramref name="min"/>, because
    /// the hash is signed: check it before using it as an index.
    /// </summary>
    public static int GetPseudoRandomInt(int q1, int q2, int min, int max) =>
        min + ((q1 + q1 * q1 + q2 * q2) ^ HASH_MASK) % (max - min);

    internal static StandaloneRandom CreateRandomNonSync()
    {
        var created = new StandaloneRandom();
        created.SetSeed(Guid.NewGuid().GetHashCode());
        return created;
    }
}

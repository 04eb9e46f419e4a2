namespace Tovari;

public interface IRandom
{
    void SetSeed(int seed);

    uint Next();

    /// <summary>A number from <paramref name="min"/> up to, but not, <paramref name="max"/>.</summary>
    int Range(int min, int max);
}

namespace Tovari;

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

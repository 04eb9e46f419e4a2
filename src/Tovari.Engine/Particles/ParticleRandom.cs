using System.Numerics;

namespace Tovari.Engine;

/// <summary>Random numbers for visual effects only.</summary>
internal struct ParticleRandom(uint seed)
{
    // Makes consecutive seeds start with different numbers, and avoids the state 0, which would never change.
    private uint state = (seed + 1) * 2654435761 | 1;

    /// <summary>From 0 to just below 1.</summary>
    public float Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (state >> 8) / (float)(1 << 24);
    }

    public float Next(RandomRange range) => range.Min + (range.Max - range.Min) * Next();

    public Vector3 NextDirection()
    {
        var z = Next() * 2 - 1;
        var (sin, cos) = MathF.SinCos(Next() * MathF.Tau);
        var radius = MathF.Sqrt(1 - z * z);
        return new Vector3(cos * radius, sin * radius, z);
    }

    /// <summary>Evenly spread over a disc of radius 1.</summary>
    public Vector2 NextInDisc()
    {
        var (sin, cos) = MathF.SinCos(Next() * MathF.Tau);
        return new Vector2(cos, sin) * MathF.Sqrt(Next());
    }
}

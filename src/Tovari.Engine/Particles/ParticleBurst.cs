namespace Tovari.Engine;

/// <summary>So many particles at once, so many seconds after the beginning of each pass.</summary>
public readonly record struct ParticleBurst(float Time, int Count);

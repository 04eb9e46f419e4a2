namespace Tovari.Engine;

/// <summary>Particles that are emitted together, some seconds after the start of each pass.</summary>
public readonly record struct ParticleBurst(float Time, int Count);

namespace Tovari.Engine;

/// <summary>Particles that are emitted together.</summary>
/// <param name="Time">Seconds since the start of each pass. Ignored if the emitter is used as a sub-emitter.</param>
public readonly record struct ParticleBurst(float Time, int Count);

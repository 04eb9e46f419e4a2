namespace Tovari.Engine;

/// <summary>Particles that are emitted together.</summary>
/// <param name="Time">Seconds since the start of each pass, see <see cref="ParticleEmitter.Duration"/>. Ignored for sub-emitters.</param>
public readonly record struct ParticleBurst(float Time, int Count);

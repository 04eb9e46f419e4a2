namespace Tovari.Engine;

/// <summary>What becomes of an emitter's object when all particles in its branch are gone.</summary>
public enum ParticleEnd
{
    Stay,
    Deactivate,
    Destroy,
}

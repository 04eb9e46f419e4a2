namespace Tovari.Engine;

/// <summary>The action on an emitter's object after all particles in its branch are gone.</summary>
public enum ParticleEnd
{
    Stay,
    Deactivate,
    Destroy,
}

namespace Tovari.Engine;

/// <summary>The action on an emitter's object when the emitter and all emitters below it have finished.</summary>
public enum ParticleEnd
{
    Stay,
    Deactivate,
    Destroy,
}

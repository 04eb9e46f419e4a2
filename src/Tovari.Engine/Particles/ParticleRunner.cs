/*
 * Steps each listed emitter once per pass and drops it when its Step returns false, until
 * StartUpdates adds it again.
 */
namespace Tovari.Engine;

/// <summary>Updates the active emitters each frame, after the animators, which can move them.</summary>
internal sealed class ParticleRunner : WorldModule
{
    private readonly List<ParticleEmitter> activeEmitters = [];

    protected internal override void Attach() => World.AddToStage(FrameStage.Particles, Step);

    /// <summary>
    /// Doesn't check for duplicates; StartUpdates calls it only if receivesUpdates was false.
    /// </summary>
    public void Add(ParticleEmitter emitter) => activeEmitters.Add(emitter);

    private void Step()
    {
        var kept = 0;
        // Count is reread because a step can add emitters, such as a sub-emitter getting its first
        // particle; they are stepped in this same pass.
        for (var i = 0; i < activeEmitters.Count; i++)
        {
            var emitter = activeEmitters[i];
            if (emitter.Step(World.Clock))
                activeEmitters[kept++] = emitter;
        }
        activeEmitters.RemoveRange(kept, activeEmitters.Count - kept);
    }
}

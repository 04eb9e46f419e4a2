namespace Tovari.Engine;

/// <summary>Updates the active emitters each frame, after the animators, which can move them.</summary>
internal sealed class ParticleRunner : WorldModule
{
    private readonly List<ParticleEmitter> awake = [];

    protected internal override void Attach() => World.At(FrameStage.Particles, Step);

    public void Add(ParticleEmitter emitter) => awake.Add(emitter);

    private void Step()
    {
        var kept = 0;
        for (var i = 0; i < awake.Count; i++)
        {
            var emitter = awake[i];
            if (emitter.Step(World.Clock))
                awake[kept++] = emitter;
        }
        awake.RemoveRange(kept, awake.Count - kept);
    }
}

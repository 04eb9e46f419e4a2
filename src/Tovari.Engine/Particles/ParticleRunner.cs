namespace Tovari.Engine;

/// <summary>Steps the emitters that have something to do, after everything that may have moved them.</summary>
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

/*
 * Times a frame of several worlds, each built from scratch and disposed after its measurement: an
 * empty one, one with idle emitters, one with idle and active emitters, and one with plain
 * sprites. The empty world's time is subtracted from the others, so the printed times leave out
 * the cost of the world and its camera.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Bench;

/// <summary>
/// Measures 30 active emitters with up to 40 particles each among 300 idle ones. Compared with one sprite for each particle. The sprites are separate
/// objects, which hand-written code moves and colours.
/// </summary>
public sealed class ParticleBench : IBench
{
    private const int IdleEmitterCount = 300;
    private const int ActiveEmitterCount = 30;
    private const int ParticlesPerEmitter = 40;

    /// <summary>
    /// Rate times life gives the number of particles alive at once: 40 per second, each for one
    /// second, are 40.
    /// </summary>
    private static readonly Template Fire = Template.Parse($"""
        <ParticleEmitter rate="{ParticlesPerEmitter}" life="1" loop="true" shape="Cone" shapeSize.x="3" angle="20" speed="2,4" gravity="-1" spin="-30,30"
          sizeOverLife="0:0.4 0.3:1 1:0.2" colorOverLife="0:fff3b8 0.3:f5a13c 0.7:d9583f 1:b6453f00"/>
        """);

    private readonly Sprite sprite = new("Flame", new Texture("Page", 64, 64), 0, 0, 32, 32);

    public void Run(TextWriter output)
    {
        var empty = Measure(() => { });
        var idle = Measure(() => Add(IdleEmitterCount, emitting: false)) - empty;
        // Includes the idle emitters again, so the active ones alone cost the difference between
        // the two printed results.
        var all = Measure(() =>
        {
            Add(IdleEmitterCount, emitting: false);
            Add(ActiveEmitterCount, emitting: true);
        }, out var bytes) - empty;

        var moved = MeasureSprites() - empty;
        output.WriteLine($"300 idle emitters:                {idle:0.000} ms per frame");
        output.WriteLine($"300 idle and 30 running emitters: {all:0.000} ms per frame, {bytes} bytes allocated in 100 frames");
        output.WriteLine($"a sprite for each particle:       {moved:0.000} ms per frame ({moved / all:0.0} times as long)");
    }

    private void Add(int number, bool emitting)
    {
        for (var i = 0; i < number; i++)
        {
            // Rows of 20: emitter 45 stands at X 5, Z 2. Each call starts at the origin again.
            var emitter = Scene.Instantiate(Fire, new Vector3(i % 20, 0, i / 20), Quaternion.Identity).GetComponent<ParticleEmitter>()!;
            (emitter.Sprites, emitter.Emitting) = ([sprite], emitting);
        }
    }

    private static double Measure(Action build) => Measure(build, out _);

    private static double Measure(Action build, out long bytes)
    {
        // The world must exist before build runs, because build creates its objects without naming
        // a world.
        using var world = MakeWorld();
        build();
        var best = BenchTimer.MeasureBestMilliseconds(() => world.Step());
        // Counted after the timed rounds, so what only the first frames allocate is left out. The
        // result is the sum of 100 frames, on this thread only.
        var start = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            world.Step();
        bytes = GC.GetAllocatedBytesForCurrentThread() - start;
        return best;
    }

    private double MeasureSprites()
    {
        using var world = MakeWorld();
        // 30 times 40 are 1,200 sprites, as many as the active emitters have particles at most.
        var sprites = Enumerable.Range(0, ActiveEmitterCount * ParticlesPerEmitter).Select(_ => new SceneObject("Sprite").AddComponent<SpriteRenderer>()).ToArray();
        foreach (var one in sprites)
            one.Sprite = sprite;
        var frame = 0;
        return BenchTimer.MeasureBestMilliseconds(() =>
        {
            frame++;
            for (var i = 0; i < sprites.Length; i++)
            {
                // The age of the particle, from 0 to 0.975, starting over every 40 frames. Adding
                // i spreads the ages: in frame 1, sprite 0 is at 0.025 and sprite 39 at 0. The
                // scale below therefore never reaches zero.
                var share = (frame + i) % ParticlesPerEmitter / (float)ParticlesPerEmitter;
                sprites[i].Transform.LocalPosition = new Vector3(i % 20, share * 3, i / 20);
                sprites[i].Transform.LocalScale = new Vector3(1 - share);
                sprites[i].Color = new Color(1, 1 - share, 0, 1 - share);
            }
            world.Step();
        });
    }

    private static World MakeWorld()
    {
        var world = new World();
        new SceneObject("Camera").AddComponent<Camera>().Size = 50;
        return world;
    }
}

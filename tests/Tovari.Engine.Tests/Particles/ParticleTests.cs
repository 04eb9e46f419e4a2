/*
 * Checks particle emitters without a window. Make builds an emitter from template text,
 * StepAndGetCounts steps the world and notes the number of particles after each frame, and the
 * tests compare these numbers with ones calculated from rate, lifetime and duration. Tests about
 * positions read the corners in the camera's draw list instead, four for each particle.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class ParticleTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The fixed seed makes random values repeat from run to run. Elements passed as children
    /// become child objects, which sub-emitter settings refer to by name, as in "#Sparks".
    /// </summary>
    private static ParticleEmitter Make(string attributes, string children = "")
        => Scene.Instantiate(Template.Parse($"<ParticleEmitter seed=\"1\" {attributes}>{children}</ParticleEmitter>")).GetComponent<ParticleEmitter>()!;

    /// <summary>
    /// Steps the whole world and not just the given emitter, so a test can watch a sub-emitter
    /// while its parent runs. The first number is the count after the first frame.
    /// </summary>
    private string StepAndGetCounts(ParticleEmitter emitter, int frames, float seconds = 0.1f)
    {
        var counts = new List<int>();
        for (var i = 0; i < frames; i++)
        {
            world.Step(seconds);
            counts.Add(emitter.ParticleCount);
        }
        return string.Join(' ', counts);
    }

    /// <summary>
    /// In the first case, a particle appears every 0.05 seconds until 0.37, which makes seven.
    /// After 0.4 seconds the two oldest have outlived their 0.27 seconds, so five remain. In the
    /// third case, the burst repeats every 0.3 seconds and is gone one frame later. In the fourth,
    /// the maximum cuts a burst of five to three.
    /// </summary>
    [Theory]
    [InlineData("rate=\"20\" life=\"0.27\" duration=\"0.37\"", "2 4 6 5 3 1 0")]
    [InlineData("bursts=\"0,5; 0.25,2\" life=\"0.17\" duration=\"0.3\"", "5 0 2 2 0 0 0")]
    [InlineData("bursts=\"0,5\" life=\"0.15\" duration=\"0.3\" loop=\"true\"", "5 0 0 5 0 0 5")]
    [InlineData("bursts=\"0,5\" life=\"9\" startDelay=\"0.25\" maximum=\"3\"", "0 0 3 3 3 3 3")]
    [InlineData("rate=\"21\" rateOverTime=\"0:1 =0.45:0\" life=\"9\"", "2 4 6 8 10 10 10")]
    public void Emitter_settings_determine_the_number_of_particles_over_time(string attributes, string expected)
        => Assert.Equal(expected, StepAndGetCounts(Make(attributes), 7));

    [Fact]
    public void The_number_of_particles_does_not_depend_on_the_frame_rate()
    {
        var coarse = Make("rate=\"50\" life=\"0.5\" loop=\"true\"");
        var fine = Make("rate=\"50\" life=\"0.5\" loop=\"true\" ignoreTimeScale=\"true\"");
        StepAndGetCounts(coarse, 12);
        // Stops the first emitter, while the second ignores the time scale and runs for another
        // 1.2 seconds in small steps. It also ran during the coarse frames, which does not matter,
        // because both hold about 50 * 0.5 = 25 particles once births and deaths balance.
        Time.Scale = 0;
        StepAndGetCounts(fine, 120, 0.01f);
        Assert.InRange(fine.ParticleCount - coarse.ParticleCount, -1, 1);
    }

    [Fact]
    public void Play_restarts_emission_only_after_the_previous_pass_has_ended()
    {
        var emitter = Make("bursts=\"0,3\" life=\"1\" duration=\"0.2\" playOnEnable=\"false\"");
        Assert.Equal("0", StepAndGetCounts(emitter, 1));
        emitter.Play();
        StepAndGetCounts(emitter, 1);
        // The pass lasts 0.2 seconds and is still running, so this call must not add a second
        // burst.
        emitter.Play();
        Assert.Equal("3 3", StepAndGetCounts(emitter, 2));
        // The pass is over but its particles live for a second, so the new burst of three adds to
        // them.
        emitter.Play();
        Assert.Equal("6", StepAndGetCounts(emitter, 1));

        emitter.Pause();
        // These two seconds exceed the particles' lifetime, so an unchanged count shows that they
        // do not age during a pause.
        Assert.Equal("6 6", StepAndGetCounts(emitter, 2, 1));
        Assert.Equal((true, false, true), (emitter.IsPaused, emitter.IsStopped, emitter.IsAlive));
        // Simulate works during a pause.
        emitter.Simulate(2, withChildren: true, restart: false);
        Assert.Equal(0, emitter.ParticleCount);
        // Without restart: false, Simulate begins a new pass. The burst is there again and the
        // emitter is playing, no longer paused.
        emitter.Simulate(0.1f);
        Assert.Equal((3, true), (emitter.ParticleCount, emitter.IsPlaying));
        emitter.Stop();
        // Stopping ends emission but leaves the particles, which keep the emitter alive until
        // Clear removes them.
        Assert.Equal((true, true), (emitter.IsStopped, emitter.IsAlive));
        emitter.Clear();
        Assert.False(emitter.IsAlive);
    }

    [Fact]
    public void Switching_emission_off_keeps_existing_particles()
    {
        var emitter = Make("rate=\"10\" life=\"0.35\" loop=\"true\" emitting=\"false\"");
        Assert.Equal("0 0", StepAndGetCounts(emitter, 2));
        emitter.Emitting = true;
        emitter.Rate = 30;
        // Three particles per frame from the start: the time with emission off is not made up for.
        Assert.Equal("3 6", StepAndGetCounts(emitter, 2));
        emitter.Emitting = false;
        Assert.Equal("6 5 2 0", StepAndGetCounts(emitter, 4));
        // Emitting is separate from the playing state, so a looping emitter goes on playing
        // without particles.
        Assert.True(emitter.IsPlaying);
    }

    [Fact]
    public void An_effect_is_destroyed_only_after_the_last_particle_of_sub_emitters()
    {
        var emitter = Make(
            "bursts=\"0,2\" life=\"0.25\" duration=\"0.1\" atEnd=\"Destroy\" deathEmitter=\"#Sparks\"",
            "<ParticleEmitter name=\"Sparks\" bursts=\"0,4\" life=\"0.3\"/>");
        var sparks = emitter.SceneObject.FindInChildren("Sparks")!.GetComponent<ParticleEmitter>()!;
        // The two particles die after 0.25 seconds, in the third frame, and each sets off a burst
        // of four.
        Assert.Equal("0 0 8", StepAndGetCounts(sparks, 3));
        Assert.Equal(0, emitter.ParticleCount);
        // The emitter has no particles of its own left, but the sparks still fly, so atEnd must
        // wait for them.
        Assert.True(emitter.Exists());
        StepAndGetCounts(sparks, 5);
        Assert.False(emitter.Exists());
    }

    [Fact]
    public void Particles_of_a_sub_emitter_have_different_lifetimes()
    {
        var rocket = Make("bursts=\"0,1\" life=\"0.15\" deathEmitter=\"#Sparks\"", "<ParticleEmitter name=\"Sparks\" bursts=\"0,40\" life=\"0.1,1.1\"/>");
        var sparks = rocket.SceneObject.FindInChildren("Sparks")!.GetComponent<ParticleEmitter>()!;
        StepAndGetCounts(sparks, 7);
        // Sparks start after 0.15 seconds and are 0.55 seconds old here. With lifetimes spread
        // over 0.1 to 1.1, about 22 of 40 remain, whereas a shared lifetime would leave 0 or 40.
        Assert.InRange(sparks.ParticleCount, 8, 32);
    }

    [Fact]
    public void Every_particle_emits_a_trail_until_sub_emitters_are_switched_off()
    {
        var rocket = Make(
            "bursts=\"0,2\" life=\"9\" trailEmitter=\"#Trail\"",
            "<ParticleEmitter name=\"Trail\" rate=\"20\" bursts=\"0,1\" life=\"9\" loop=\"true\"/>");
        var trail = rocket.SceneObject.FindInChildren("Trail")!.GetComponent<ParticleEmitter>()!;
        // Each of the rocket's two particles emits one trail particle at its start and two in each frame.
        Assert.Equal("6 10", StepAndGetCounts(trail, 2));
        rocket.UsesSubEmitters = false;
        Assert.Equal("10", StepAndGetCounts(trail, 1));
    }

    [Fact]
    public void Particles_follow_their_emitter_unless_they_use_world_space()
    {
        using var device = new NullDevice();
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.Size = 100;
        var sprite = new Sprite("dot", new Texture("dot", 2, 2, new byte[16]), 0, 0, 2, 2);
        foreach (var (stays, expected) in new[] { (false, 10f), (true, 0f) })
        {
            var emitter = Make($"bursts=\"0,1\" speed=\"0\" life=\"9\" startSize=\"2\" worldSpace=\"{stays}\"");
            emitter.Sprites = [sprite];
            world.Step(0.1f);
            emitter.Transform.Position = new Vector3(10, 0, 0);
            world.Step(0.1f);
            Assert.Equal(4, camera.List.Corners.Length);
            // Corners 0 and 2 are opposite ones, so they lie half the size of 2 on either side of
            // the particle's centre.
            Assert.Equal((expected - 1, expected + 1), (camera.List.Corners[0].Position.X, camera.List.Corners[2].Position.X));
            // Removes the emitter at once, so that the next pass finds a single particle in the
            // draw list.
            Scene.DestroyNow(emitter.SceneObject);
        }
        world.Step();
        Assert.Equal(0, camera.List.Corners.Length);
    }

    [Fact]
    public void Moving_an_effect_right_after_its_start_leaves_no_particles_behind()
    {
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.Size = 1000;
        var emitter = Make("rate=\"100\" speed=\"0\" life=\"9\" startSize=\"2\" loop=\"true\" worldSpace=\"true\"");
        emitter.Sprites = [new Sprite("dot", new Texture("dot", 2, 2, new byte[16]), 0, 0, 2, 2)];
        world.Step(0.1f);
        // As with effects from an object pool: the effect is stopped, cleared and restarted, and only then moved.
        emitter.Stop();
        emitter.Clear();
        emitter.Play();
        emitter.Transform.Position = new Vector3(100, 0, 0);
        world.Step(0.1f);
        // Without particles, the loop below would check nothing and pass.
        Assert.NotEqual(0, emitter.ParticleCount);
        foreach (var corner in camera.List.Corners)
            Assert.InRange(corner.Position.X, 99, 101);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Particles_scale_with_a_rotated_object_but_still_fall_downwards(bool worldSpace)
    {
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.Size = 1000;
        var sprite = new Sprite("dot", new Texture("dot", 2, 2, new byte[16]), 0, 0, 2, 2);
        var emitter = Make($"bursts=\"0,1\" speed=\"0\" gravity=\"10\" life=\"9\" startSize=\"2\" worldSpace=\"{worldSpace}\"");
        emitter.Sprites = [sprite];
        emitter.Transform.LocalScale = new Vector3(3);
        emitter.Transform.LocalEulerAngles = new Vector3(0, 0, 90);
        for (var i = 0; i < 10; i++)
            world.Step(0.1f);
        var middle = (camera.List.Corners[0].Position + camera.List.Corners[2].Position) / 2;
        // The object is turned by 90 degrees, so falling along its own axes would change x. The
        // size is the start size of 2 times the scale of 3.
        Assert.Equal((0, 6), (MathF.Round(middle.X, 3), MathF.Round(camera.List.Corners[2].Position.Y - camera.List.Corners[0].Position.Y, 3)));
        // In one second, a particle falls by half of the acceleration times the scale, and a little more because its speed changes in steps.
        Assert.InRange(middle.Y, -17, -15);
    }

    [Fact]
    public void A_clip_starts_and_stops_an_emitter()
    {
        var emitter = Make("rate=\"10\" life=\"9\" loop=\"true\" playOnEnable=\"false\"");
        var player = emitter.SceneObject.AddComponent<ClipPlayer>();
        player.Plan = AnimatorDefinition.Parse("<Animator><clip name=\"Puff\"><move playing=\"0.15:true 0.35:false\"/></clip></Animator>");
        player.Play("Puff");
        // The clip passes 0.15 in the second frame, and the first particle follows in the third.
        // It passes 0.35 in the fourth, and from the fifth frame on nothing is added.
        Assert.Equal("0 0 1 2 2 2", StepAndGetCounts(emitter, 6));
    }
}

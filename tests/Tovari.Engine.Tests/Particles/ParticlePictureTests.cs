/*
 * Draws particles in a real window and checks the colour of single pixels in the captured picture.
 * Each test creates the world before the window and its objects, steps it so that particles are
 * emitted and drawn, and then captures. The using declarations dispose the window before the
 * world.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

[Trait("Needs", "Window")]
[Collection("Window")]
public class ParticlePictureTests
{
    [WindowFact]
    public void Glowing_particles_blend_additively_and_others_cover_the_background()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Particles");
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.ClearColor = new Color(0, 0, 0.5f);
        // Particles face the camera even if it is rotated.
        camera.Transform.LocalEulerAngles = new Vector3(40, 45, 0);
        // Two by two white, opaque pixels of four bytes each, so the colour on screen comes from
        // StartColor.
        var pixels = Enumerable.Repeat((byte)255, 16).ToArray();
        var dot = new Sprite("dot", new Texture("dot", 2, 2, pixels), 0, 0, 2, 2);
        // The sorting order puts the covering particle between two glowing ones, so blending has
        // to switch in both directions within a frame.
        foreach (var (glows, order, x) in new[] { (true, 0, 0f), (false, 1, 4f), (true, 2, -4f) })
        {
            var emitter = new SceneObject("Emitter").AddComponent<ParticleEmitter>();
            emitter.Transform.Position = camera.Transform.Right * x;
            (emitter.Sprites, emitter.Glows, emitter.SortingOrder) = ([dot], glows, order);
            (emitter.Bursts, emitter.Speed, emitter.StartSize) = ([new ParticleBurst(0, 1)], 0, 2);
            emitter.StartColor = new Color(1, 0, 0);
        }

        // Several frames, because each one must leave the graphics card in the state that the next one needs.
        world.Step(0.1f);
        world.Step(0.1f);
        var picture = window.Capture();

        // Pixels per unit. Calculated, because the size of the window depends on the desktop.
        var unit = picture.Height / 10f;
        // Rows run from top to bottom, so y is subtracted. Read as a little-endian number, a pixel
        // has red in its lowest byte and alpha in its highest.
        uint At(float x, float y) => BitConverter.ToUInt32(picture.Pixels, ((int)(picture.Height / 2 - y * unit) * picture.Width + (int)(picture.Width / 2 + x * unit)) * 4);
        // Added to the half-blue background, red gives 0xff8000ff. Covering it leaves pure red,
        // 0xff0000ff.
        Assert.Equal((0xff8000ff, 0xff0000ff, 0xff8000ff), (At(0, 0), At(4, 0), At(-4, 0)));
        // A particle of size 2 reaches 1 unit from its centre, so 0.9 lies inside it and 1.1 shows
        // the background.
        Assert.Equal((0xff8000ff, 0xff800000), (At(0.9f, -0.9f), At(1.1f, 0)));
    }

    [WindowFact]
    public void PointsAhead_turns_particle_sprites_into_their_direction_of_flight()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Particles");
        new SceneObject("Camera").AddComponent<Camera>().ClearColor = new Color(0, 0, 0);
        var line = new Sprite("line", new Texture("line", 8, 1, Enumerable.Repeat((byte)255, 32).ToArray()), 0, 0, 8, 1);
        var emitter = new SceneObject("Emitter").AddComponent<ParticleEmitter>();
        (emitter.Sprites, emitter.PointsAhead, emitter.Shape) = ([line], true, ParticleShape.Cone);
        (emitter.Bursts, emitter.Speed, emitter.StartSize) = ([new ParticleBurst(0, 1)], 0.01f, 4);

        world.Step(0.1f);
        world.Step(0.1f);
        var picture = window.Capture();

        // Takes pixel offsets from the centre and returns the first byte of the pixel, which is
        // enough to tell white from black.
        byte At(int x, int y) => picture.Pixels[((picture.Height / 2 - y) * picture.Width + picture.Width / 2 + x) * 4];
        // The sprite is wide and flat. White above the centre and black beside it show that it was
        // turned upwards.
        Assert.Equal((255, 0), (At(0, 100), At(100, 0)));
    }
}

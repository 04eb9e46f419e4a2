/*
 * Measures what a scene costs when nothing in it changes. Run builds a grid of sprites that share
 * one texture, gives every tenth object a component with an update method, and then times world
 * steps and counts their allocated bytes in a second pass.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Bench;

/// <summary>Measures the frames of a scene with 5,000 objects that don't move, a tenth of which have an update method.</summary>
public sealed class IdleSceneBench : IBench
{
    private const int Count = 5_000;
    private const int FrameCount = 200;

    public void Run(TextWriter output)
    {
        using var world = new World();
        // If there is a display, the measurement includes drawing into a window.
        using var window = Environment.GetEnvironmentVariable("DISPLAY") == null ? null : new GameWindow(world, "Rest", 320, 180);
        new SceneObject("Camera").AddComponent<Camera>().Size = 90;
        var texture = new Texture("Square", 4, 4);
        var sprite = new Sprite("Square", texture, 0, 0, 4, 4);
        for (var i = 0; i < Count; i++)
        {
            var renderer = new SceneObject("Object").AddComponent<SpriteRenderer>();
            renderer.Sprite = sprite;
            // A grid of 100 columns and 50 rows in which each object has its own depth: object 250
            // is at (50, 2, 250).
            renderer.Transform.Position = new Vector3(i % 100, i / 100, i);
            if (i % 10 == 0)
                renderer.SceneObject.AddComponent<UpdatingComponent>();
        }

        var time = BenchTimer.MeasureBestMilliseconds(() => world.Step());
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < FrameCount; i++)
            world.Step();
        // Integer division: fewer than 200 bytes in all 200 frames are shown as 0.
        var bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / FrameCount;
        output.WriteLine($"{Count} objects that don't move: {bytes} bytes and {time:0.000} ms per frame{(window == null ? ", without a window" : "")}");
    }

    private sealed class UpdatingComponent : Component
    {
        private int lastFrame;

        /// <summary>
        /// Does next to nothing, so the measurement shows the cost of calling update methods rather
        /// than of their content.
        /// </summary>
        protected override void OnUpdate() => lastFrame = Time.FrameCount;
    }
}

/*
 * Compares two ways to animate the same 300 sprites in one world. Run first times Move followed by
 * a world step, then gives each sprite an animator with an equivalent plan and times the world
 * step alone. Both figures contain the cost of stepping the scene, so the printed ratio compares
 * whole frames.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Bench;

/// <summary>
/// Measures 300 animators, each of which changes position, scale, colour and rotation, and compares them with hand-written code that does the same.
/// </summary>
public sealed class AnimatorBench : IBench
{
    private const int Count = 300;

    private readonly List<SpriteRenderer> sprites = [];

    public void Run(TextWriter output)
    {
        using var world = new World();
        var definition = AnimatorDefinition.Parse("""
            <Animator>
              <bool name="Selected"/>
              <state name="Idle" loop="true">
                <move pos="0:0,0 ~0.5:4,2 ~1:0,0" scale="0:1 ~0.5:1.2 ~1:1" rot.z="0:0 ~1:90" color="0:808080 ~0.5:ff8080 ~1:808080"/>
                <to state="Selected" when="Selected"/>
              </state>
              <state name="Selected"/>
            </Animator>
            """);
        for (var i = 0; i < Count; i++)
            sprites.Add(new SceneObject("Unit").AddComponent<SpriteRenderer>());
        var time = 0f;
        var handWritten = BenchTimer.MeasureBestMilliseconds(() =>
        {
            time += 1 / 60f;
            Move(time % 1);
            world.Step();
        });

        // The animators are added after the hand-written measurement, or their work would be part
        // of it as well.
        foreach (var sprite in sprites)
            sprite.SceneObject.AddComponent<Animator>().Plan = definition;
        var animated = BenchTimer.MeasureBestMilliseconds(() => world.Step());
        var start = GC.GetAllocatedBytesForCurrentThread();
        // A separate pass after the timed rounds, so the byte count covers exactly 100 steps,
        // however many rounds the timer needed.
        for (var i = 0; i < 100; i++)
            world.Step();
        var bytes = GC.GetAllocatedBytesForCurrentThread() - start;
        output.WriteLine($"300 animators:     {animated:0.000} ms per frame, {bytes} bytes allocated in 100 frames");
        output.WriteLine($"hand-written code: {handWritten:0.000} ms (the animators take {animated / handWritten:0.0} times as long)");
    }

    private void Move(float time)
    {
        // Rises from 0 to 1 at half time and falls back to 0, like the three-point curves of the
        // plan. At time 0.25 it is 0.5, which gives position (2, 1), scale 1.1 and a rotation of
        // 22.5 degrees.
        var half = 1 - MathF.Abs(time - 0.5f) * 2;
        foreach (var sprite in sprites)
        {
            sprite.Transform.LocalPosition = new Vector3(4 * half, 2 * half, 0);
            sprite.Transform.LocalScale = new Vector3(1 + 0.2f * half);
            sprite.Transform.LocalEulerAngles = sprite.Transform.LocalEulerAngles with { Z = time * 90 };
            sprite.Color = Color.Lerp(new Color(0.5f, 0.5f, 0.5f), new Color(1, 0.5f, 0.5f), half);
        }
    }
}

using System.Numerics;
using Tovari.Engine;

namespace Tovari.Bench;

/// <summary>
/// Measures a screen with 1,000 widgets, of which 200 labels change in every frame. Compared with the same screen if every widget is
/// rebuilt each time, and if nothing changes.
/// </summary>
public sealed class ToolkitBench : IBench
{
    private const int LabelCount = 200;
    private const int SpriteCount = 800;

    private readonly string[][] texts = Enumerable.Range(0, 8)
        .Select(f => Enumerable.Range(0, LabelCount).Select(i => $"戦闘力 {i * 137 + f:N0} 残り{f}分").ToArray())
        .ToArray();

    private readonly List<Label> labels = [];
    private int frame;

    public void Run(TextWriter output)
    {
        using var world = new World();
        var panel = Build();
        // Only the fastest round counts, so the glyphs and buffers that the first rounds create aren't included.
        var changing = BenchTimer.MeasureBestMilliseconds(() => ChangeLabelsAndStep(world));
        var resting = BenchTimer.MeasureBestMilliseconds(() => world.Step());
        var start = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            world.Step();
        var bytes = GC.GetAllocatedBytesForCurrentThread() - start;
        var rebuilding = BenchTimer.MeasureBestMilliseconds(() => RebuildAll(world, panel));

        output.WriteLine($"200 of 1,000 widgets change: {changing:0.000} ms per frame, {changing / rebuilding:0.00} times as long as rebuilding all");
        output.WriteLine($"all 1,000 are rebuilt:       {rebuilding:0.000} ms");
        output.WriteLine($"none changes:                {resting:0.000} ms, {bytes} bytes allocated in 100 frames");
    }

    private Panel Build()
    {
        var root = new SceneObject("Root").AddComponent<InterfaceRoot>();
        var panel = new SceneObject("Panel", root.Transform).AddComponent<Panel>();
        var sprite = new Sprite("Button", new Texture("Page", 64, 64), 0, 0, 64, 64) { Border = new Vector4(16), PixelsPerUnit = 2 };
        for (var i = 0; i < SpriteCount; i++)
        {
            var widget = Add<SpriteWidget>(panel, i);
            (widget.Sprite, widget.Size) = (sprite, new Vector2(60, 24));
        }
        for (var i = 0; i < LabelCount; i++)
        {
            var label = Add<Label>(panel, i * 4);
            (label.Depth, label.FontSize) = (1, 16);
            labels.Add(label);
        }
        return panel;
    }

    private static T Add<T>(Panel panel, int number) where T : Widget, new()
    {
        var widget = new SceneObject("Widget", panel.Transform).AddComponent<T>();
        widget.Transform.LocalPosition = new Vector3(number % 20 * 62 - 600, number / 20 * 17 - 340, 0);
        return widget;
    }

    private void ChangeLabelsAndStep(World world)
    {
        var now = texts[frame++ % texts.Length];
        for (var i = 0; i < LabelCount; i++)
            labels[i].Text = now[i];
        world.Step();
    }

    /// <summary>Runs a frame in which all widgets are rebuilt, because their panel has moved.</summary>
    private void RebuildAll(World world, Panel panel)
    {
        panel.Transform.LocalPosition = new Vector3(frame % 2, 0, 0);
        ChangeLabelsAndStep(world);
    }
}

/*
 * Checks the order in which renderers are drawn and how their quads are batched, culled and kept
 * between frames. The first tests compare DrawKey values and sort them with DrawOrder directly.
 * The others fill a SampleScene, step its world and read the device's record, where each sprite is
 * recognised by the red value given to Add.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public class DrawListTests
{
    /// <summary>
    /// Each key sorts before the next, and each group of neighbours shows which part decides first.
    /// The fourth argument outranks the fifth: 90 with 2 comes before 300 with -100. Greater
    /// distances come first, and keys without a panel lie between those with -7 and 2 as their
    /// third argument.
    /// </summary>
    private static readonly DrawKey[] AscendingKeys =
    [
        DrawKey.Create(0, -32768).At(5),
        DrawKey.Create(0, -1).At(5),
        DrawKey.Create(0, 0, -7, 90, 3).At(5),
        DrawKey.Create(0, 0).At(5000),
        DrawKey.Create(0, 0).At(5),
        DrawKey.Create(0, 0).At(0),
        DrawKey.Create(0, 0).At(-0.5f),
        DrawKey.Create(0, 0).At(-300),
        DrawKey.Create(0, 0, 2, 90, 1).At(5),
        DrawKey.Create(0, 0, 2, 90, 2).At(5),
        DrawKey.Create(0, 0, 2, 300, -100).At(5),
        DrawKey.Create(0, 0, 2, 300, 4).At(1),
        DrawKey.Create(0, 0, 3, 20, 0).At(5),
        DrawKey.Create(0, 1, -50, 1, 0).At(5),
        DrawKey.Create(0, 32767).At(5),
    ];

    [Fact]
    public void Draw_keys_sort_by_order_panel_widget_and_distance()
    {
        for (var i = 1; i < AscendingKeys.Length; i++)
            Assert.True(AscendingKeys[i - 1].CompareTo(AscendingKeys[i]) < 0, $"Key {i - 1} doesn't sort before key {i}");
    }

    [Fact]
    public void DrawOrder_sorts_like_a_stable_sort_after_every_change()
    {
        // The fixed seed makes a failure repeatable.
        var random = new Random(5);
        var keys = new DrawKey[5000];
        foreach (ref var key in keys.AsSpan())
            key = DrawKey.Create(0, random.Next(-3, 3), random.Next(-2, 2), random.Next(1000), random.Next(-9, 9)).At(random.Next(-4, 4) / 3f);

        var order = new DrawOrder();
        AssertSorted();

        // First some keys change, then the last one becomes the first, then all are shuffled.
        for (var i = 0; i < keys.Length; i += 7)
            keys[i] = keys[(i + 1) % keys.Length];
        AssertSorted();
        // The order of -32768 is below all random ones, which start at -3, so this key has to move
        // from the very end to the front.
        keys[order.Sort(keys)[^1].Index] = AscendingKeys[0];
        AssertSorted();
        random.Shuffle(keys);
        AssertSorted();

        // LINQ's OrderBy is stable and serves as the reference. The same DrawOrder is used
        // throughout, so nothing it remembers from an earlier sort may spoil the next result.
        void AssertSorted() => Assert.Equal(
            Enumerable.Range(0, keys.Length).OrderBy(i => keys[i]),
            order.Sort(keys).ToArray().Select(e => e.Index));
    }

    [Fact]
    public void Farther_sprites_draw_first_and_equally_far_ones_in_order_of_creation()
    {
        using var scene = new SampleScene();
        scene.Add(1, new Vector3(0, 0, 5));
        var second = scene.Add(2, new Vector3(0, 0, 9));
        scene.Add(3, new Vector3(0, 0, 5));
        scene.Add(4, new Vector3(0, 0, -20)).SortingOrder = -1;
        scene.World.Step();
        // The lower sorting order puts sprite 4 first although it is the nearest. Sprites 1 and 3
        // are equally far.
        Assert.Equal([4, 2, 1, 3], scene.Device.RedValues);

        second.Enabled = false;
        scene.World.Step();
        Assert.Equal([4, 1, 3], scene.Device.RedValues);

        second.Enabled = true;
        second.Transform.Position = new Vector3(0, 0, 5);
        scene.World.Step();
        // The sprite returns to its place between 1 and 3, by its creation and not by the time at
        // which it was enabled.
        Assert.Equal([4, 1, 2, 3], scene.Device.RedValues);
    }

    [Fact]
    public void Sprites_with_the_same_texture_and_material_values_share_a_batch()
    {
        using var scene = new SampleScene();
        var (mask, other) = (new Texture("Mask", 1, 1), new Texture("Other", 1, 1));
        var masked = new Material("Sprites/SeparateAlpha Mip Bias Color");
        Texture[] masks = [mask, mask, other];
        var sprites = masks.Select((m, i) =>
        {
            var sprite = scene.Add(i);
            sprite.Material = masked;
            // Each sprite has its own object, so a batch can only be shared if the contents are
            // compared.
            sprite.Values = new MaterialValues();
            sprite.Values.SetTexture("_AlphaTex", m);
            return sprite;
        }).ToArray();
        scene.World.Step();
        Assert.Equal([(0, 2), (2, 1)], scene.Device.Batches.Select(b => (b.FirstQuad, b.QuadCount)));

        // A changed value takes effect in the next frame.
        sprites[0].Values!.SetTexture("_AlphaTex", other);
        scene.World.Step();
        // The masks are now other, mask, other. The first and the last match but aren't
        // neighbours, and joining them would change the drawing order.
        Assert.Equal([1, 1, 1], scene.Device.Batches.Select(b => b.QuadCount));
    }

    [Fact]
    public void Sprites_out_of_view_or_on_hidden_layers_are_not_drawn()
    {
        using var scene = new SampleScene();
        // The view reaches 6.4 units to each side. A sprite one unit wide at 6.8 starts at 6.3 and
        // is partly visible; at 7.5 it starts at 7.0 and is outside.
        scene.Add(1, new Vector3(6.8f, 0, 0));
        scene.Add(2, new Vector3(7.5f, 0, 0));
        var hidden = scene.Add(3);
        hidden.SceneObject.Layer = 4;
        // Being far behind the camera is no reason to leave a sprite out.
        scene.Add(4, new Vector3(0, 0, -100_000));
        scene.Camera.LayerMask = ~RenderLayers.MaskOf(4);
        scene.World.Step();
        Assert.Equal([1, 4], scene.Device.RedValues);

        hidden.SceneObject.Layer = 0;
        scene.World.Step();
        Assert.Equal([1, 3, 4], scene.Device.RedValues);
    }

    [Fact]
    public void Sprites_show_again_after_a_larger_sprite_replaced_them()
    {
        using var scene = new SampleScene();
        scene.Add(9).SortingOrder = 1;
        SpriteRenderer[] small = [scene.Add(1), scene.Add(2)];
        // Tiled over 3 × 1 units, the sprite needs three quads where the two small ones need two.
        // Each swap therefore changes the number of quads before sprite 9, which must still be
        // drawn last and unharmed.
        var large = scene.Add(3);
        (large.Mode, large.Size, large.Enabled) = (SpriteMode.Tiled, new Vector2(3, 1), false);
        scene.World.Step();
        Assert.Equal([1, 2, 9], scene.Device.RedValues);

        Swap();
        Assert.Equal([3, 3, 3, 9], scene.Device.RedValues);
        Swap();
        Assert.Equal([1, 2, 9], scene.Device.RedValues);

        void Swap()
        {
            large.Enabled = !large.Enabled;
            Array.ForEach(small, sprite => sprite.Enabled = !large.Enabled);
            scene.World.Step();
        }
    }

    [Fact]
    public void An_exception_in_a_renderer_does_not_stop_other_renderers()
    {
        using var scene = new SampleScene();
        scene.Add(1);
        new SceneObject("Broken").AddComponent<BrokenRenderer>();
        scene.Add(2);
        scene.World.Step();
        // The exception must not leave Step either, and the sprite created after the broken
        // renderer still has to appear.
        Assert.Equal([1, 2], scene.Device.RedValues);
    }

    [Fact]
    public void Drawing_an_unchanged_scene_allocates_no_memory()
    {
        using var scene = new SampleScene();
        for (var i = 0; i < 500; i++)
            scene.Add(i % 256, new Vector3(i % 10, i / 100, i));
        // The first frames may allocate, as lists grow and methods are compiled, so they aren't
        // counted.
        for (var i = 0; i < 50; i++)
            scene.World.Step();
        // The scene's device records what it draws, which would count as allocation. One step with
        // the new device runs before the measurement.
        scene.World.Module<Drawing>().Device = new NullDevice();
        scene.World.Step();

        // The runtime itself may allocate occasionally, but not in each of five runs.
        Assert.Contains(0, Enumerable.Range(0, 5).Select(_ => CountAllocatedBytes(100, scene.World)));
    }

    private static long CountAllocatedBytes(int frames, World world)
    {
        // Counting only this thread keeps out tests that run at the same time.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < frames; i++)
            world.Step();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    private sealed class BrokenRenderer : Renderer
    {
        protected override void Fill(Quads to) => throw new InvalidOperationException("No geometry");
    }
}

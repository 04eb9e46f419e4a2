/*
 * Checks which of several overlapping panels and widgets is in front, which parts clips leave
 * visible, and how renderers take a place among widgets. The tests build their objects under the
 * scene's root, let World.Step draw a frame, and read the topmost colour at a point with ColorAt.
 * Each widget has its own colour, so the colour tells which one won. A change to a depth, parent
 * or clip is read only after another step.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class PanelTests : ToolkitScene
{
    private static readonly Color Red = new(1, 0, 0);
    private static readonly Color Blue = new(0, 0, 1);

    /// <summary>
    /// Unmixed panels compare as wholes: in the second row the first widget's depth of 9 doesn't
    /// help, and the newer second panel wins. The fifth row has the same numbers with mixed depths,
    /// and there the 9 wins.
    /// </summary>
    [Theory]
    // Sorting order, panel depth and widget depth of the first and the second panel, whether panels mix depths, and which one is in front.
    [InlineData(0, 0, 0, 0, 0, 0, false, 2)]
    [InlineData(0, 0, 9, 0, 0, 0, false, 2)]
    [InlineData(0, 1, 0, 0, 0, 9, false, 1)]
    [InlineData(1, 0, 0, 0, 5, 9, false, 1)]
    [InlineData(0, 0, 9, 0, 0, 0, true, 1)]
    [InlineData(0, 0, 0, 0, 0, 0, true, 2)]
    [InlineData(0, 0, 9, 0, 1, 0, true, 2)]
    public void Panels_are_drawn_and_touched_by_sorting_order_then_depth(
        int order1, int depth1, int widget1, int order2, int depth2, int widget2, bool mixed, int front)
    {
        // The second panel is created last because the rows with equal numbers expect the newer
        // panel in front.
        var (first, second) = (Add<Panel>(), Add<Panel>());
        (first.SortingOrder, first.Depth, first.MixesDepths) = (order1, depth1, mixed);
        (second.SortingOrder, second.Depth, second.MixesDepths) = (order2, depth2, mixed);
        // The widget of the second panel is created first, so that it isn't in front just because it is newer.
        var blue = AddColoredWidget(second, Blue);
        var red = AddColoredWidget(first, Red);
        // If the depths are mixed and equal, the newer widget must be in front.
        if (mixed && widget1 == widget2)
            (red, blue) = (AddColoredWidget(first, Red), AddColoredWidget(second, Blue));
        (red.Depth, blue.Depth) = (widget1, widget2);
        World.Step();

        Assert.Equal(front == 1 ? Red : Blue, ColorAt(0, 0));
        // Touches must agree with the picture: a collider that compares as greater belongs to the
        // widget in front.
        var (a, b) = (red.SceneObject.AddComponent<BoxCollider>(), blue.SceneObject.AddComponent<BoxCollider>());
        Assert.Equal(front == 1, a.CompareTo(b) > 0);
    }

    /// <summary>
    /// The outer clip spans x from -100 to 100 and the inner one, moved by 100, from 0 to 200, so
    /// only 0 to 100 stays visible. The panel between them doesn't clip, but the outer clip must
    /// still reach through it.
    /// </summary>
    [Fact]
    public void Nested_clips_show_only_what_lies_in_both()
    {
        var outer = Add<Panel>();
        (outer.Clips, outer.ClipSize) = (true, new Vector2(200, 200));
        var between = Add<Panel>(outer);
        var inner = Add<Panel>(between);
        (inner.Clips, inner.ClipSize) = (true, new Vector2(200, 200));
        inner.Transform.LocalPosition = new Vector3(100, 0, 0);
        AddColoredWidget(inner, Red, 1000, 1000);

        World.Step();
        Assert.Equal([null, Red, null], [ColorAt(-5, 0), ColorAt(50, 0), ColorAt(105, 0)]);
        // Shows takes a point in world space, so the interface units are converted first.
        Assert.Equal([false, true, false], new[] { -5f, 50, 105 }.Select(x => inner.Shows(Root.Transform.LocalToWorldPoint(new Vector3(x, 0, 0)))));

        // Only the outer clip moves, but this changes the visible part of the inner panel.
        outer.ClipOffset = new Vector2(30, 0);
        World.Step();
        // The outer clip now ends at 130, which lies between the two points.
        Assert.Equal([Red, null], [ColorAt(125, 0), ColorAt(135, 0)]);

        // Rotated by 45 degrees, the outer clip reaches only 100 units towards the top right.
        outer.ClipOffset = Vector2.Zero;
        outer.Transform.LocalEulerAngles = new Vector3(0, 0, 45);
        World.Step();
        // The inner panel turns along with its parent. The point (95, 95) is about 134 units from
        // the centre, within the inner clip but beyond the outer one; (65, 65) is about 92 units
        // away and lies in both.
        Assert.Equal([null, Red], [ColorAt(95, 95), ColorAt(65, 65)]);
    }

    [Fact]
    public void Widgets_follow_their_object_into_another_panel()
    {
        var (low, high) = (Add<Panel>(), Add<Panel>());
        high.Depth = 5;
        var paint = AddColoredWidget(low, Red);
        AddColoredWidget(high, Blue);
        World.Step();
        Assert.Equal(Blue, ColorAt(0, 0));

        // Blue is the newer widget and would stay in front at an equal depth, so red needs a
        // higher one to be seen.
        paint.Depth = 1;
        paint.Transform.SetParent(high.Transform);
        World.Step();
        Assert.Equal((high, Red), (paint.Panel, ColorAt(0, 0)));

        // An empty picture proves that red is drawn by its new panel, as the low panel is still
        // enabled.
        high.Enabled = false;
        World.Step();
        Assert.Null(ColorAt(0, 0));
    }

    [Fact]
    public void PanelPlace_sorts_a_renderer_among_the_widgets_by_depth()
    {
        var (low, high) = (AddColoredWidget(Panel, Red), AddColoredWidget(Panel, Blue));
        high.Depth = 10;
        var renderer = Add<SpriteRenderer>(Panel);
        renderer.Sprite = new Sprite("Dot", new Texture("Dot", 100, 100), 0, 0, 100, 100) { PixelsPerUnit = 1 };
        var place = renderer.SceneObject.AddComponent<PanelPlace>();
        place.Depth = 5;
        World.Step();
        Assert.Equal(Blue, ColorAt(0, 0));

        place.Depth = 11;
        World.Step();
        Assert.Equal(Color.White, ColorAt(0, 0));
        // The colours alone don't show that the renderer is in front of the red widget, so the
        // keys are compared: the smaller one is behind.
        Assert.True(low.Key.CompareTo(renderer.Key) < 0);
    }

    /// <summary>
    /// The key must go whether the place is still active or already inactive when its child leaves.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Moving_a_renderer_out_of_a_PanelPlace_clears_its_KeyInPanel(bool deactivatesPlaceFirst)
    {
        var place = Add<PanelPlace>(Panel);
        var renderer = Add<SpriteRenderer>(place);
        World.Step();
        Assert.NotNull(renderer.KeyInPanel);
        if (deactivatesPlaceFirst)
            place.SceneObject.SetActive(false);
        renderer.Transform.SetParent(null);
        World.Step();
        Assert.Null(renderer.KeyInPanel);
    }

    [Fact]
    public void NearestInFront_puts_the_panel_nearer_to_the_camera_in_front()
    {
        var (near, far) = (Add<Panel>(), Add<Panel>());
        near.NearestInFront = far.NearestInFront = true;
        AddColoredWidget(near, Red);
        AddColoredWidget(far, Blue);
        // The blue panel is newer, so red can win only by its distance.
        far.Transform.Position = new Vector3(0, 0, 7);
        World.Step();
        Assert.Equal(Red, ColorAt(0, 0));

        near.Transform.Position = new Vector3(0, 0, 8);
        World.Step();
        Assert.Equal(Blue, ColorAt(0, 0));
    }
}

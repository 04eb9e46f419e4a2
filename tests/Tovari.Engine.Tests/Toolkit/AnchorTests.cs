/*
 * Checks how widgets, anchors and colliders derive their places and sizes from the window, a
 * target or a parent. A test builds a small tree under the Panel of the base scene, sets the
 * anchors, and then either calls Place for an immediate result or resizes the window and steps the
 * world once. The expected numbers are in interface units with the origin at the centre of the
 * Panel, which measures 1280 × 720 units before a resize. Several tests create dependents before
 * their targets or allow just one step, so the update order of the anchors matters to them.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class AnchorTests : ToolkitScene
{
    [Theory]
    [InlineData(1280, 720, false, true, 1280, 720)]
    [InlineData(960, 720, false, true, 960, 720)]
    [InlineData(960, 720, true, true, 1280, 960)]
    [InlineData(960, 720, true, false, 1280, 960)]
    [InlineData(2560, 720, true, true, 2560, 720)]
    [InlineData(2560, 720, false, false, 1280, 360)]
    public void The_root_scales_to_the_width_or_height_of_the_window(int width, int height, bool fitWidth, bool fitHeight, float unitsWide, float unitsHigh)
    {
        // The design size is 1280 × 720 units. Fitting the height keeps 720 units high, and
        // fitting the width keeps 1280 wide. With both flags, neither side falls below its design
        // size: 960 × 720 pixels give 1280 units across and therefore 1280 * 720 / 960 = 960 units
        // down.
        Resize(width, height);
        (Root.FitWidth, Root.FitHeight) = (fitWidth, fitHeight);
        var corners = Root.WorldCorners;

        Assert.Equal((unitsWide, unitsHigh), (Root.Size.X, Root.Size.Y));
        // The third corner is the top right one. The root is two world units high at any window
        // size, so this corner lies at y = 1 and at x = width / height, and the camera must map it
        // to the last corner of the window.
        AssertNear(new Vector3((float)width / height, 1, 0), corners[2]);
        AssertNear(new Vector3(width, height, 0), Root.Camera!.WorldToScreen(corners[2]) with { Z = 0 });
    }

    [Fact]
    public void Anchored_sides_and_edges_follow_the_window_size_in_the_same_frame()
    {
        var corner = Add<SideAnchor>(Panel);
        (corner.Side, corner.Offset) = (Pivot.TopRight, new Vector2(-10, -20));
        corner.Place();
        var strip = Add<Widget>(Panel);
        strip.Height = 40;
        var edges = strip.SceneObject.AddComponent<EdgeAnchors>();
        (edges.Left, edges.Right) = (new AnchoredEdge(5), new AnchoredEdge(-5));
        edges.Place();
        // The strip spans the 1280 units of the Panel less 5 at each end. The height is not
        // anchored and stays 40.
        Assert.Equal(new Vector2(1270, 40), strip.Size);

        Resize(960, 720);
        World.Step();

        // The Panel is now 960 × 720 units, with its top right corner at (480, 360). The offset of
        // (-10, -20) leads to (470, 340), and the strip becomes 960 - 10 = 950 wide.
        AssertNear(new Vector3(470, 340, 0), corner.Transform.LocalPosition);
        Assert.Equal(new Vector2(950, 40), strip.Size);
    }

    [Theory]
    [InlineData(1280, 0, 0, 1600, 800)]
    [InlineData(2400, 0, 0, 2400, 1200)]
    [InlineData(1280, 300, 0, 1880, 940)]
    [InlineData(1280, 0, 140, 2000, 1000)]
    public void CoverAnchor_scales_a_picture_until_it_covers_the_window(int windowWidth, float aside, float above, float width, float height)
    {
        // The picture keeps its 2:1 shape and grows around its own position until it reaches the
        // farthest window edge, but it does not get smaller than its first size. Moved 300 aside,
        // it must reach from 300 to -640, so half its width is 940 and the size 1880 × 940. Moved
        // 140 up, it must reach down to -360, which makes it 1000 high.
        var land = Add<Widget>(Panel);
        (land.Size, land.Transform.LocalPosition) = (new Vector2(1600, 800), new Vector3(aside, above, 0));
        land.SceneObject.AddComponent<CoverAnchor>().ToScreen = true;
        // The picture must also shrink again after the window was wider.
        Resize(2560, 720);
        World.Step();
        Resize(windowWidth, 720);
        World.Step();
        AssertNear(new Vector3(width, height, 0), new Vector3(land.Size, 0));
    }

    [Fact]
    public void CoverAnchor_keeps_the_pinned_point_in_place_when_the_picture_grows()
    {
        var land = Add<Widget>(Panel);
        (land.Size, land.Transform.LocalPosition) = (new Vector2(1280, 720), new Vector3(0, 10, 0));
        // All fields are set before the component is active, as in templates.
        land.SceneObject.SetActive(false);
        var cover = land.SceneObject.AddComponent<CoverAnchor>();
        (cover.ToScreen, cover.Pin) = (true, new Vector2(0, 110));
        land.SceneObject.SetActive(true);
        // The pinned point lies at y = 10 + 110 = 120, and 120 - 110 * grown keeps it there. At a
        // width of 1280, the bottom edge decides: the picture reaches 470 below the pin but the
        // window 480, hence 480 / 470. At 2560 and 1920, the width decides.
        foreach (var (windowWidth, grown) in (ReadOnlySpan<(int, float)>)[(2560, 2), (1280, 480 / 470f), (1920, 1.5f)])
        {
            Resize(windowWidth, 720);
            World.Step();
            AssertNear(new Vector3(1280 * grown, 720 * grown, 0), new Vector3(land.Size, 0));
            AssertNear(new Vector3(0, 120 - 110 * grown, 0), land.Transform.LocalPosition);
        }
    }

    [Fact]
    public void Anchors_are_correct_after_a_window_grows_from_zero_scale()
    {
        var window = Add<Widget>(Panel);
        (window.Size, window.Transform.LocalScale) = (new Vector2(300, 200), Vector3.Zero);
        var title = Add<SideAnchor>(window);
        title.Side = Pivot.Top;
        var picture = Add<Widget>(window);
        // NaN would survive any calculation that starts from the old size, so a correct result
        // proves that the size comes from the window's edges alone.
        picture.Size = new Vector2(float.NaN);
        var edges = picture.SceneObject.AddComponent<EdgeAnchors>();
        (edges.Left, edges.Right, edges.Bottom, edges.Top) = (new AnchoredEdge(10), new AnchoredEdge(-10), new AnchoredEdge(10), new AnchoredEdge(-10));
        // During this step the window has a scale of zero, so its corners coincide in world space
        // and no local distance can be derived from them. The next step, at full scale, must
        // recover.
        World.Step();
        window.Transform.LocalScale = Vector3.One;
        World.Step();
        AssertNear(new Vector3(0, 100, 0), title.Transform.LocalPosition);
        // The edges lie 10 units inside the 300 × 200 window on all sides, which leaves 280 × 180.
        AssertNear(new Vector3(280, 180, 0), new Vector3(picture.Size, 0));
    }

    [Fact]
    public void Anchors_with_ToScreen_use_the_screen_edge_instead_of_their_frame()
    {
        var frame = Add<Widget>(Panel);
        frame.Transform.LocalPosition = new Vector3(100, 0, 0);
        var anchor = Add<SideAnchor>(frame);
        anchor.Side = Pivot.Left;
        anchor.Place();
        AssertNear(new Vector3(-50, 0, 0), anchor.Transform.LocalPosition);
        anchor.ToScreen = true;
        anchor.Place();
        // The left screen edge is at -640 in the Panel. The frame stands at x = 100, so the same
        // edge is at -740 in the frame's coordinates.
        AssertNear(new Vector3(-740, 0, 0), anchor.Transform.LocalPosition);
    }

    [Fact]
    public void Anchoring_a_single_edge_stretches_the_widget_immediately()
    {
        var target = Add<Widget>(Panel);
        target.Size = new Vector2(300, 100);
        var back = Add<Widget>(target);
        (back.Size, back.Pivot) = (new Vector2(300, 100), Pivot.Top);
        back.Transform.LocalPosition = new Vector3(0, 50, 0);
        var edges = back.SceneObject.AddComponent<EdgeAnchors>();
        edges.Bottom = new AnchoredEdge(-80);
        edges.Place();

        // The target's bottom edge is at -50, and 80 below it is -130. The top stays at 50, so the
        // height becomes 180. The position does not change, because the pivot is at the top.
        Assert.Equal(new Vector2(300, 180), back.Size);
        AssertNear(new Vector3(0, 50, 0), back.Transform.LocalPosition);
    }

    [Fact]
    public void A_label_anchored_at_two_edges_grows_in_height_with_its_text()
    {
        var label = Add<Label>(Panel);
        var edges = label.SceneObject.AddComponent<EdgeAnchors>();
        (edges.Left, edges.Right) = (new AnchoredEdge(1), new AnchoredEdge(-1180));
        label.Text = "城";
        World.Step();
        label.Text = "城と町と川と森";
        // The width is 1280 - 1 - 1180 = 99. No step follows the second text, so reading the
        // height must already give the value for the wrapped text.
        Assert.Equal((99, 44), (label.Width, label.Height));
    }

    [Fact]
    public void Chained_anchors_follow_their_target_in_the_same_frame()
    {
        var target = Add<Widget>(Panel);
        // The last anchor of the chain is created first, because the order must not matter.
        var last = Add<SideAnchor>(Panel);
        var middle = Add<Widget>(Panel);
        var first = middle.SceneObject.AddComponent<SideAnchor>();
        (first.Target, first.Side, first.Timing) = (target.Transform, Pivot.Right, AnchorTiming.EveryFrame);
        (last.Target, last.Side, last.Timing) = (middle.Transform, Pivot.Right, AnchorTiming.EveryFrame);

        target.Width = 300;
        target.Transform.LocalPosition = new Vector3(20, 0, 0);
        World.Step();

        // The right edge of the target is at 20 + 150 = 170, where the middle widget is centred.
        // Half its width of 100 leads on to 220. If the last anchor were placed before the middle
        // one, it would lag a frame behind.
        AssertNear(new Vector3(20 + 150 + 50, 0, 0), last.Transform.LocalPosition);
    }

    [Fact]
    public void An_edge_follows_a_target_whose_parent_is_anchored_to_the_window()
    {
        // Created before its target, because the order must not matter.
        var strip = Add<Widget>(Panel);
        var edges = strip.SceneObject.AddComponent<EdgeAnchors>();
        var side = Add<SideAnchor>(Panel);
        side.Side = Pivot.Right;
        var mark = Add<Widget>(side);
        mark.Width = 20;
        (edges.Left, edges.Right, edges.RightTarget) = (new AnchoredEdge(0), new AnchoredEdge(0, 0), mark.Transform);
        World.Step();

        Resize(960, 720);
        World.Step();
        // The side anchor moves to the window's right edge at 480, so the 20 units wide mark
        // starts at 470. From -480 to 470 are 950 units.
        Assert.Equal(950, strip.Width, 0.01f);
    }

    [Fact]
    public void A_collider_without_its_own_size_covers_its_widget()
    {
        var widget = Add<Widget>(Panel);
        (widget.Size, widget.Pivot) = (new Vector2(72, 36), Pivot.BottomLeft);
        var collider = widget.SceneObject.AddComponent<BoxCollider>();
        // A unit is 1/360 in world space, since 720 units span two world units. From a pivot at
        // the bottom left, 72 × 36 units therefore reach (0.2, 0.1).
        AssertNear(new Vector3(0.2f, 0.1f, 0), collider.Bounds.Max);
        Assert.True(collider.TryHit(Root.Camera!.GetScreenRay(new Vector2(640 + 70, 360 + 2)), out _));

        // An explicit size replaces the widget's area and is centred on the object's origin: it
        // reaches 18 units to each side, so the same ray at 70 units misses.
        collider.Size = new Vector3(36, 36, 0);
        AssertNear(new Vector3(0.05f, 0.05f, 0), collider.Bounds.Max);
        Assert.False(collider.TryHit(Root.Camera!.GetScreenRay(new Vector2(640 + 70, 360 + 2)), out _));
    }
}

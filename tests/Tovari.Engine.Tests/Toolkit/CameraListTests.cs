/*
 * Checks a scrolling list that is drawn by a second camera into a hole of the main interface. The
 * constructor builds the hole with two corner marks, places the list's contents on their own layer
 * away from the interface, and connects camera, hole and drag forwarders. Scrolling moves the
 * list's camera and not its rows, so positions grow negative as the list advances. Ten rows at a
 * distance of 100 units make 1000 units of content in a view of 400, so the camera travels from 0
 * to -600.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

/// <summary>A list with its own camera, which draws into a rectangle of 300 × 400 units, right of the screen's centre.</summary>
public sealed class CameraListTests : TouchScene
{
    private const int ListLayer = 3;

    private readonly ScrollCamera list;
    private readonly InterfaceRoot contents;
    private readonly List<Probe> rows = [];

    public CameraListTests()
    {
        // The hole covers x from 50 to 350 and y from -200 to 200 on the Panel. Its corner marks
        // are children, so they move along with it when the layout changes.
        var hole = AddProbe(Panel, "Hole", 200, 0, 300, 400);
        var (topLeft, bottomRight) = (Add<Widget>(hole), Add<Widget>(hole));
        topLeft.Transform.LocalPosition = new Vector3(-150, 200, 0);
        bottomRight.Transform.LocalPosition = new Vector3(150, -200, 0);

        var place = new SceneObject("Lists") { Layer = ListLayer };
        // The contents stand 50 world units away from the interface, which is only two world units
        // high, so the two do not overlap in space.
        place.Transform.Position = new Vector3(50, 0, 0);
        var eye = new SceneObject("Eye", place.Transform).AddComponent<Camera>();
        (eye.LayerMask, eye.Depth) = (RenderLayers.MaskOf(ListLayer), 20);
        eye.SceneObject.AddComponent<TouchCamera>();
        contents = place.AddComponent<InterfaceRoot>();
        list = eye.SceneObject.AddComponent<ScrollCamera>();
        list.BoundsRoot = contents.Transform;
        var cameraHole = eye.SceneObject.AddComponent<CameraHole>();
        (cameraHole.TopLeft, cameraHole.BottomRight) = (topLeft.Transform, bottomRight.Transform);

        var panel = Add<Panel>(contents);
        // Both the rows' panel and the hole forward drags to the list, so it also scrolls when a
        // finger starts where there is no row.
        panel.SceneObject.AddComponent<DragForwarder>().Target = list;
        hole.SceneObject.AddComponent<DragForwarder>().Target = list;
        for (var i = 0; i < 10; i++)
            rows.Add(AddProbe(panel, $"Row{i}", 0, 150 - i * 100, 200));
        World.Step();
    }

    [Fact]
    public void The_list_fills_the_hole_and_has_the_scale_of_the_UI()
    {
        // The left edge is 640 + 50 and the lower edge 360 - 200, in pixels.
        Assert.Equal(new PixelArea(690, 160, 300, 400), list.Camera.PixelArea);
        Tap(200, 150);
        Assert.Equal("Row0 click", Log[^1]);

        // The list has the same scale as the UI around it, also at other screen sizes.
        Resize(1920, 1080);
        World.Step();
        var (a, b) = (list.Camera.WorldToScreen(rows[0].Transform.Position), list.Camera.WorldToScreen(rows[1].Transform.Position));
        Assert.Equal(150, a.Y - b.Y, 0.1f);
        // The window is 1.5 times as large, so the hole starts at 960 + 75 and 540 - 300, and rows
        // 100 units apart are 150 pixels apart.
        Assert.Equal(new PixelArea(1035, 240, 450, 600), list.Camera.PixelArea);
    }

    [Fact]
    public void The_list_can_be_dragged_by_its_rows_and_beside_them()
    {
        Drag(new Vector2(200, -50), new Vector2(200, 50));
        Run(2);
        var first = list.Transform.LocalPosition.Y;
        // The drag covers 100 units, and the wide range leaves room for the momentum that follows
        // it.
        Assert.InRange(first, -500, -80);
        Assert.DoesNotContain(Log, static l => l.EndsWith("click", StringComparison.Ordinal));

        // The rows are narrower than the visible area, so this drag begins beside them.
        Drag(new Vector2(330, -50), new Vector2(330, 50));
        Run(2);
        Assert.Contains("Hole down", Log);
        Assert.True(list.Transform.LocalPosition.Y < first - 80);
        // Six drags of 300 units would lead far beyond the content, so the list must come to rest
        // at its end, 1000 - 400 = 600 units down.
        for (var i = 0; i < 6; i++)
            Drag(new Vector2(200, -150), new Vector2(200, 150));
        Run(3);
        Assert.Equal(-600, list.Transform.LocalPosition.Y, 0.6f);

        list.ResetPosition();
        Assert.Equal(Vector3.Zero, list.Transform.LocalPosition);
    }

    [Fact]
    public void A_tap_does_not_scroll_away_the_margin_before_the_first_row()
    {
        // The first row now begins 8 units below the upper edge of the view. A tap without
        // movement must not pull the list to the row.
        rows[0].Transform.Parent!.LocalPosition = new Vector3(0, -8, 0);
        Tap(200, 100);
        Run(1);
        Assert.Equal(Vector3.Zero, list.Transform.LocalPosition);
    }

    [Fact]
    public void Disabling_CenterOnChild_keeps_the_centred_row_and_restores_DragsAlways()
    {
        var center = rows[0].Transform.Parent!.SceneObject.AddComponent<CenterOnChild>();
        center.CenterOn(rows[4].SceneObject, immediately: true);
        center.Enabled = false;
        World.Step();
        // Row 4 is centred at 150 - 400 = -250. The list stays there after the component is
        // disabled, even though a step has passed.
        Assert.Equal(-250, list.Transform.LocalPosition.Y, 0.1f);
        Assert.Equal((rows[4].SceneObject, false), (TouchDispatcher.Find(ToPixel(200, 0)), list.AlwaysAcceptsDrags));
    }

    [Fact]
    public void TouchEnded_reports_the_momentum_of_a_flick_but_none_after_a_pause()
    {
        var momentum = Vector2.Zero;
        // The list must accept sideways movement too, because the flick below is horizontal.
        list.DragScale = Vector2.One;
        list.TouchEnded += l => momentum = l.Momentum;
        Drag(new Vector2(300, 0), new Vector2(150, 0), frames: 6);
        // The camera moves in the direction opposite to the finger.
        Assert.True(momentum.X > 5, $"The momentum after the flick is too small: {momentum}");

        // A finger that rests before it is lifted leaves no momentum.
        Press(200, 0);
        Move(100, 0);
        // The event on lifting must report a new value. The variable still holds the momentum of
        // the flick until then.
        Run(0.4f);
        Lift();
        Assert.True(momentum.Length() < 0.5f, $"The momentum after the pause is too large: {momentum}");
    }

    [Fact]
    public void A_list_drawn_into_a_texture_keeps_its_view_but_ignores_touches()
    {
        var cameraHole = list.SceneObject.GetComponent<CameraHole>()!;
        var before = (list.Camera.Size, list.Camera.PixelArea, list.Camera.Depth);
        cameraHole.Picture = Add<TextureWidget>(Panel);
        // In a texture, the view starts at pixel (0, 0) and keeps its size of 300 × 400. The lower
        // depth lets the list be drawn before the interface that shows the texture.
        Assert.Equal((before.Size, new PixelArea(0, 0, 300, 400)), (list.Camera.Size, list.Camera.PixelArea));
        Assert.True(list.Camera.Depth < cameraHole.TopLeft!.SceneObject.GetComponentInParent<InterfaceRoot>()!.Camera!.Depth);
        Assert.NotNull(cameraHole.Picture.Texture);
        Tap(200, 150);
        Assert.DoesNotContain("Row0 click", Log);

        cameraHole.Picture = null;
        Assert.Equal(before, (list.Camera.Size, list.Camera.PixelArea, list.Camera.Depth));
        Tap(200, 150);
        Assert.Contains("Row0 click", Log);
    }

    [Fact]
    public void Rows_with_disabled_widgets_keep_their_space_in_the_list()
    {
        // Rows 4 to 9 are no longer drawn, but they must still count for the bounds. Otherwise the
        // list would end before row 9.
        foreach (var row in rows.Skip(4))
            row.SceneObject.GetComponent<Widget>()!.Enabled = false;
        list.Reveal(rows[9].SceneObject);
        list.MoveInsideEdges();
        Assert.Equal(-600, list.Transform.LocalPosition.Y, 0.6f);
        Assert.True(list.Shows(rows[9].SceneObject));
    }

    [Fact]
    public void After_rows_are_removed_any_scroll_returns_the_list_to_its_edge()
    {
        list.Reveal(rows[9].SceneObject);
        foreach (var row in rows.Skip(6))
            Scene.Destroy(row.SceneObject);
        Run(1);
        // Removing rows alone does not move the list. The six remaining rows need 600 units, so
        // the new limit is -(600 - 400) = -200, and even a tiny scroll makes the list return to
        // it.
        Assert.Equal(-600, list.Transform.LocalPosition.Y, 0.6f);
        list.ScrollByShare(0.001f);
        Run(1);
        Assert.Equal(-200, list.Transform.LocalPosition.Y, 0.6f);
    }
}

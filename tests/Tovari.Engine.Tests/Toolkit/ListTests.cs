/*
 * Checks how a list scrolls by drags, flicks, the wheel, a scroll bar and direct calls. The
 * constructor builds the same list for each test, since xUnit creates a new instance every time.
 * Ten rows make 1000 units of content in a view of 400, so the distance ranges from 0 to 600.
 * Tests simulate touches through TouchScene, let time pass with Run and then read ScrolledDistance
 * and the Log of the rows.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

/// <summary>A list of ten rows, each 100 units high, of which 400 units are visible.</summary>
public sealed class ListTests : TouchScene
{
    private readonly List<Probe> rows = [];
    private readonly ScrollView list;

    public ListTests()
    {
        var panel = Add<Panel>(name: "List");
        (panel.Clips, panel.ClipSize) = (true, new Vector2(300, 400));
        list = panel.SceneObject.AddComponent<ScrollView>();
        // The view reaches from y = -200 to 200. Row0 has its centre at 150 and touches the upper
        // edge, and Row3 at -150 touches the lower one. A row n can be hit at 150 - 100n plus the
        // scrolled distance.
        for (var i = 0; i < 10; i++)
            rows.Add(AddProbe(panel, $"Row{i}", 0, 150 - i * 100, 300));
        // Scrolling has to work while the scaled time stands still, so all tests run that way.
        World.Clock.Scale = 0;
        World.Step();
    }

    /// <summary>How far the list was scrolled from its start.</summary>
    private float ScrolledDistance => list.Transform.LocalPosition.Y;

    [Fact]
    public void Dragging_a_list_by_a_button_does_not_click_it()
    {
        // The press hits Row2, which covers -100 to 0. It still gets its "up" but no click,
        // because the movement became a scroll.
        Drag(new Vector2(0, -50), new Vector2(0, 50));
        Assert.DoesNotContain(Log, static l => l.EndsWith("click", StringComparison.Ordinal));
        Assert.Contains("Row2 up", Log);
        Assert.InRange(ScrolledDistance, 80, 130);

        // The visible area doesn't move, and rows outside it can't be touched.
        Run(2);
        Assert.Equal(-list.Panel.ClipOffset.Y, ScrolledDistance, 0.01f);
        Log.Clear();
        // After at least 80 units of scrolling, a row does lie at y = 250, but above the visible
        // edge at 200.
        Tap(0, 250);
        Assert.DoesNotContain(Log, static l => l.EndsWith("down", StringComparison.Ordinal));
    }

    [Fact]
    public void A_list_keeps_scrolling_after_a_drag_and_stops_within_its_edges()
    {
        var notices = new List<string>();
        list.Glided += _ => notices.Add("glide");
        list.Stopped += _ => notices.Add("stop");
        Drag(new Vector2(0, -100), new Vector2(0, 100));
        var released = ScrolledDistance;
        Assert.True(list.IsScrolling);
        Run(3);
        Assert.True(ScrolledDistance > released + 50);
        Assert.Equal(("glide", "stop", false), (notices[0], notices[^1], list.IsScrolling));

        // Six drags of 380 units follow each other without a pause, far more than the 600
        // available, so the list is pulled past its end and has to spring back.
        for (var i = 0; i < 6; i++)
            Drag(new Vector2(0, -190), new Vector2(0, 190));
        Assert.True(ScrolledDistance > 600);
        Run(3);
        Assert.Equal(600, ScrolledDistance, 0.6f);
        // One stop came from the first glide and only one from all six drags, so catching a
        // gliding list doesn't raise Stopped.
        Assert.Equal(1, notices.Count(static n => n == "stop") - 1);
    }

    [Fact]
    public void A_list_dragged_past_its_start_springs_back()
    {
        var arrived = 0;
        list.Arrived += _ => arrived++;
        Press(0, 0);
        Move(0, -20);
        Move(0, -150);
        // After a pause there is no momentum.
        Run(0.5f);
        // The finger moved 150 units, but the list follows by less than that beyond its edge.
        Assert.InRange(ScrolledDistance, -100, -30);
        Lift();
        Run(2);
        Assert.Equal(0, ScrolledDistance, 0.6f);
        Assert.Equal(1, arrived);
    }

    [Fact]
    public void The_wheel_scrolls_to_the_edge_and_no_further()
    {
        var glides = 0;
        list.Glided += _ => glides++;
        Devices.MoveMouse(ToPixel(0, 0));
        Devices.Scroll(-1);
        Run(1);
        // One notch of the wheel moves 80 units. The 30 notches below would make 2400 and are
        // limited to 600.
        Assert.Equal(80, ScrolledDistance, 0.6f);
        Assert.True(glides > 1);
        Devices.Scroll(-30);
        Run(2);
        Assert.Equal(600, ScrolledDistance, 0.6f);
        Devices.Scroll(40);
        Run(2);
        Assert.Equal(0, ScrolledDistance, 0.6f);
    }

    [Fact]
    public void IsGlidingFast_is_true_after_a_flick_but_not_after_the_wheel()
    {
        Devices.MoveMouse(ToPixel(0, 0));
        Devices.Scroll(-1);
        Run(0.1f);
        Assert.Equal((true, false), (list.IsScrolling, list.IsGlidingFast));
        Drag(new Vector2(0, -100), new Vector2(0, 100));
        Assert.True(list.IsGlidingFast);
        // The flick is still under way here, and the wheel must replace its fast glide with an
        // ordinary scroll.
        Devices.Scroll(-1);
        Run(0.1f);
        Assert.Equal((true, false), (list.IsScrolling, list.IsGlidingFast));
        Run(3);
        Devices.Scroll(1);
        Run(0.1f);
        Assert.Equal((true, false), (list.IsScrolling, list.IsGlidingFast));
    }

    [Fact]
    public void Dragging_a_list_that_fits_does_not_scroll_and_still_clicks_buttons()
    {
        // Four rows of 100 units fill the view exactly, which leaves nothing to scroll.
        foreach (var row in rows.Skip(4))
            row.SceneObject.SetActive(false);
        Drag(new Vector2(0, -40), new Vector2(0, 40));
        // Without scrolling, the gesture counts as drag and drop: it starts on Row2 and ends on
        // Row1, which covers 0 to 100. The second drag stays within Row1 and thus clicks it.
        Assert.Equal((0, "Row1 got Row2"), (ScrolledDistance, Log[^1]));
        Drag(new Vector2(0, 10), new Vector2(0, 40));
        Assert.Equal("Row1 click", Log[^1]);
    }

    [Theory]
    // How far the panel was pushed, and how many rows there are. The list always returns to its start.
    [InlineData(-1024, 10)]
    [InlineData(1024, 3)]
    public void MoveInsideEdges_immediately_returns_a_list_from_far_outside_its_edges(float push, int count)
    {
        foreach (var row in rows.Skip(count))
            row.SceneObject.SetActive(false);
        // The panel and its clip offset have to move by opposite amounts, or the visible area
        // would leave its place on the screen.
        list.Transform.LocalPosition += new Vector3(0, push, 0);
        list.Panel.ClipOffset -= new Vector2(0, push);
        list.MoveInsideEdges();
        Assert.Equal(0, ScrolledDistance, 0.01f);
    }

    [Fact]
    public void Reveal_scrolls_just_far_enough_to_show_a_row()
    {
        // Row3 ends exactly at the lower edge and counts as shown.
        Assert.Equal((true, false), (list.Shows(rows[3].SceneObject), list.Shows(rows[5].SceneObject)));
        list.Reveal(rows[6].SceneObject);
        // Row6 ends at -500 and has to rise by 300 to reach the edge at -200. Row2 then begins at
        // 300, which is 100 too high, so the list goes back to 200. There Row3 is already visible
        // and nothing moves.
        Assert.Equal(300, ScrolledDistance, 0.01f);
        Assert.True(list.Shows(rows[6].SceneObject));
        list.Reveal(rows[2].SceneObject);
        Assert.Equal(200, ScrolledDistance, 0.01f);
        list.Reveal(rows[3].SceneObject);
        Assert.Equal(200, ScrolledDistance, 0.01f);
        list.ResetPosition();
        Assert.Equal(0, ScrolledDistance, 0.01f);
    }

    [Fact]
    public void A_scroll_bar_shows_the_list_position_and_can_be_dragged()
    {
        var groove = AddColoredWidget(Panel, Color.White, 20, 400);
        groove.Transform.LocalPosition = new Vector3(300, 0, 0);
        groove.SceneObject.AddComponent<BoxCollider>();
        var bar = groove.SceneObject.AddComponent<ScrollBar>();
        (bar.List, bar.Thumb) = (list, AddColoredWidget(groove, Color.Black, 20));
        list.Reveal(rows[9].SceneObject);
        World.Step();
        World.Step();
        // The thumb takes the visible share of the groove, 400 * 400 / 1000 = 160. This leaves 240
        // units of travel, from 120 at the start to -120 at the end.
        AssertNear(new Vector3(160, -120, 1), new Vector3(bar.Thumb.Height, bar.Thumb.Transform.LocalPosition.Y, list.Position));

        // The thumb doesn't jump if it is pressed below its centre.
        Press(300, -170);
        Assert.Equal(1, list.Position, 0.001f);
        // The pointer rises by 120 units, half of the thumb's travel, which is half of the 600
        // units of the list.
        Move(300, -50);
        Assert.Equal(300, ScrolledDistance, 0.1f);
        // The pointer leaves the groove sideways and goes far above it. The drag continues and
        // stops at the start.
        Move(250, 500);
        Lift();
        AssertNear(new Vector3(0, 120, 0), new Vector3(ScrolledDistance, bar.Thumb.Transform.LocalPosition.Y, list.Position));
        foreach (var row in rows.Skip(4))
            row.SceneObject.SetActive(false);
        World.Step();
        Assert.False(bar.Thumb.Enabled);
    }

    [Fact]
    public void Gaps_between_rows_can_be_dragged_only_if_the_panel_has_a_collider()
    {
        rows[2].SceneObject.SetActive(false);
        // Hiding Row2 leaves a gap from -100 to 0, and the press at -50 falls into it.
        Drag(new Vector2(0, -50), new Vector2(0, 0));
        Assert.Equal(0, ScrolledDistance);
        list.SceneObject.AddComponent<BoxCollider>();
        Drag(new Vector2(0, -50), new Vector2(0, 0));
        Assert.True(ScrolledDistance > 30);
        Run(2);
        // The new collider of the panel must not keep touches from the rows.
        Tap(0, 0);
        Assert.EndsWith("click", Log[^1]);
    }

    [Fact]
    public void Handlers_of_Arrived_can_scroll_the_list_further()
    {
        var arrived = 0;
        list.Arrived += l =>
        {
            // Only the first arrival scrolls on, otherwise the list would continue until its edge.
            if (++arrived == 1)
                l.ScrollBy(new Vector2(0, -200));
        };
        list.ScrollBy(new Vector2(0, -100), immediately: true);
        // The immediate scroll raises Arrived within the call, so the handler has already started
        // the next 200 units.
        Assert.True(list.IsScrolling);
        Run(2);
        Assert.Equal(300, ScrolledDistance, 0.6f);
        Assert.Equal((2, false), (arrived, list.IsScrolling));
    }

    [Fact]
    public void A_list_hidden_while_scrolling_reaches_its_target_after_being_shown_again()
    {
        list.ScrollBy(new Vector2(0, -300));
        World.Step();
        Assert.InRange(ScrolledDistance, 1, 299);
        // No frame passes between hiding and showing, and the target must survive both.
        list.SceneObject.SetActive(false);
        list.SceneObject.SetActive(true);
        Run(1);
        Assert.Equal(300, ScrolledDistance, 0.6f);
    }

    [Fact]
    public void Disabling_a_list_during_a_drag_stops_it()
    {
        Press(0, 0);
        Move(0, 50);
        list.Enabled = false;
        // Read after disabling, so the later movement of the finger has to leave exactly this
        // distance.
        var distance = ScrolledDistance;
        Move(0, 150);
        Lift();
        Assert.Equal((distance, false), (ScrolledDistance, list.IsScrolling));
    }

    [Fact]
    public void Touching_a_scrolling_list_stops_it()
    {
        Drag(new Vector2(0, -100), new Vector2(0, 100));
        Press(0, 0);
        // The press catches the list in its glide. The comparisons allow no tolerance, as neither
        // holding nor lifting may bring back any momentum.
        var held = ScrolledDistance;
        Run(0.5f);
        Assert.Equal(held, ScrolledDistance);
        Lift();
        Run(0.5f);
        Assert.Equal(held, ScrolledDistance);
    }
}

/*
 * Checks paging in a scroll view whose CenterOnChild brings one page at a time to the middle. The
 * constructor builds a clipped strip 200 units wide with a grid of equally wide cells, and
 * AddPages fills it with probes named by their index. Input goes through simulated fingers and the
 * mouse wheel. Results are read from the page hit at the centre, the list's position, which is
 * -200 for each page turned, and the recorded events. Some tests add WrapContent, which moves
 * pages from one end to the other to make the strip endless.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

/// <summary>A strip of pages, of which one is visible.</summary>
public sealed class CenterOnChildTests : TouchScene
{
    private readonly List<string> events = [];
    private readonly ScrollView list;
    private readonly CenterOnChild centerOnChild;
    private readonly Grid pageGrid;

    public CenterOnChildTests()
    {
        var panel = Add<Panel>(name: "Strip");
        (panel.Clips, panel.ClipSize) = (true, new Vector2(200, 100));
        list = panel.SceneObject.AddComponent<ScrollView>();
        // Only horizontal movement of a finger scrolls the strip.
        list.DragScale = Vector2.UnitX;
        pageGrid = Add<Grid>(panel);
        pageGrid.CellWidth = 200;
        centerOnChild = pageGrid.SceneObject.AddComponent<CenterOnChild>();
        // The prefix "to" marks the start of centring and "at" its end, so the list shows the
        // order of the events as well as their pages.
        centerOnChild.Centering += it => events.Add($"to {it.Name}");
        centerOnChild.Reached += it => events.Add($"at {it.Name}");
        // The game clock stands still in all these tests, so turning pages must not depend on it.
        World.Clock.Scale = 0;
    }

    /// <summary>
    /// Asks the touch dispatcher what lies at the centre of the screen, so it also proves that the
    /// page can be touched. It is null if nothing is hit.
    /// </summary>
    private string? VisiblePageName => TouchDispatcher.Find(ToPixel(0, 0))?.Name;

    [Fact]
    public void Releasing_a_dragged_strip_centres_a_page()
    {
        AddPages(5);
        Assert.Equal(["to 0", "at 0"], events);

        events.Clear();
        // Less than half a page, but enough to turn it.
        Drag(new Vector2(40, 0), new Vector2(-30, 0));
        Run(1);
        Assert.Equal(["to 1", "at 1"], events);
        Assert.Equal((-200, "1"), (MathF.Round(list.Transform.LocalPosition.X), VisiblePageName));

        // A tap raises the events again, and so does centring the current page.
        events.Clear();
        Tap(0, 0);
        centerOnChild.CenterOn(centerOnChild.CenteredChild, immediately: true);
        Run(1);
        Assert.Equal(["to 1", "at 1", "to 1", "at 1"], events);
    }

    [Fact]
    public void A_strip_does_not_scroll_past_its_first_and_last_page()
    {
        AddPages(3);
        Drag(new Vector2(-80, 0), new Vector2(80, 0));
        Run(1);
        Assert.Equal("0", VisiblePageName);
        Devices.MoveMouse(ToPixel(0, 0));
        // Four notches are more than the two pages that are left, so the surplus must be dropped
        // at page 2.
        for (var i = 0; i < 4; i++)
        {
            Devices.Scroll(-1);
            World.Step();
        }
        Run(1);
        Assert.Equal(("2", "at 2"), (VisiblePageName, events[^1]));
    }

    /// <summary>Over the gap between two pages, the mouse points at the strip itself, not at a page.</summary>
    [Fact]
    public void The_wheel_turns_a_whole_page_even_over_a_gap_between_pages()
    {
        list.SceneObject.AddComponent<BoxCollider>();
        AddPages(5);
        // Page 0 ends at 95 and page 1 starts at 105, so 98 is in the gap. The collider on the
        // strip catches the mouse there.
        Devices.MoveMouse(ToPixel(98, 0));
        Devices.Scroll(-1);
        Run(1);
        Assert.Equal(-200, list.Transform.LocalPosition.X, 0.1f);
    }

    /// <summary>A touchpad sends a swipe as many small turns of the wheel, some of them after the fingers were lifted.</summary>
    [Fact]
    public void A_swipe_on_a_touchpad_turns_one_page()
    {
        AddPages(5);
        Devices.MoveMouse(ToPixel(0, 0));
        // The five events add up to only -0.15 notches, too little to turn a page. The next swipes
        // add up to -13.8 and -41.1, and each still turns just one.
        Assert.Equal("0", Swipe(-0.03f, 5));
        Assert.Equal("1", Swipe(-0.23f, 60));
        Assert.Equal("2", Swipe(-1.37f, 30));
        Assert.Equal("1", Swipe(0.125f, 8));
        // Here the sideways sum of 13.8 outweighs the vertical 1.2. It turns forward, although the
        // vertical part alone points back.
        Assert.Equal("2", Swipe(0.02f, 60, aside: 0.23f));
        // A swipe forward and, without a pause, one back.
        Swipe(-0.37f, 30, pause: 0);
        // The change of direction begins a new swipe even without a pause: the strip goes from
        // page 2 to 3 and back to 2.
        Assert.Equal("2", Swipe(0.37f, 30));
        // The first event of a swipe may be as large as a whole notch.
        Swipe(-1, 1, pause: 0);
        // The full notch and the smaller events after it count as one swipe, so the strip moves
        // from page 2 to 3 and not to 4.
        Assert.Equal("3", Swipe(-0.37f, 30));

        string? Swipe(float notches, int frames, float aside = 0, float pause = 1)
        {
            for (var i = 0; i < frames; i++)
            {
                Devices.Scroll(notches, aside);
                World.Step();
            }
            // With a pause of 0, the next swipe follows at once. Otherwise the movement can finish
            // and the swipe is over.
            Run(pause);
            return VisiblePageName;
        }
    }

    [Theory]
    [InlineData(5)]
    [InlineData(10)]
    [InlineData(1000)]
    public void The_wheel_turns_the_same_number_of_pages_at_any_frame_rate(int frameRate)
    {
        AddPages(9);
        Devices.MoveMouse(ToPixel(0, 0));
        for (var frame = 0; frame < frameRate; frame++)
        {
            // The same 4.1 notches are spread over one second, in steps of 0.82 at 5 frames per
            // second or 0.0041 at 1000. The number of events must not change the result.
            Devices.Scroll(-4.1f / frameRate);
            World.Step(1f / frameRate);
        }
        Run(1);
        Assert.Equal("1", VisiblePageName);
        // Several notches in a single frame, as when a frame takes long.
        Devices.Scroll(-3);
        Run(1);
        // Unlike a stream of small events, three whole notches after a rest turn three pages, from
        // 1 to 4.
        Assert.Equal("4", VisiblePageName);
    }

    /// <summary>In some events of a diagonal swipe, the vertical movement is larger than the horizontal one.</summary>
    [Fact]
    public void A_diagonal_swipe_turns_only_one_page()
    {
        AddPages(9);
        Devices.MoveMouse(ToPixel(0, 0));
        for (var frame = 0; frame < 40; frame++)
        {
            // In one of four frames, the vertical 0.3 exceeds the sideways 0.25 and points back.
            // Picking the larger axis anew for each event would reverse the direction again and
            // again.
            Devices.Scroll(frame % 4 == 0 ? 0.3f : 0.1f, notchesRight: 0.25f);
            World.Step();
        }
        Run(1);
        Assert.Equal("1", VisiblePageName);
    }

    [Theory]
    [InlineData(-1, "4", "3", "2")]
    [InlineData(1, "1", "2", "3")]
    public void An_endless_strip_wraps_around_in_both_directions(int direction, string first, string second, string third)
    {
        pageGrid.SceneObject.AddComponent<WrapContent>().ItemSize = 200;
        AddPages(5);
        foreach (var page in new[] { first, second, third })
        {
            Drag(new Vector2(50 * direction, 0), new Vector2(-50 * direction, 0));
            Run(1);
            Assert.Equal(page, VisiblePageName);
        }
        // With the three drags above, these make ten turns, which are two full rounds of five
        // pages and end at page 0 in both directions.
        for (var i = 0; i < 7; i++)
        {
            Drag(new Vector2(50 * direction, 0), new Vector2(-50 * direction, 0));
            Run(1);
        }
        Assert.Equal("0", VisiblePageName);
    }

    [Fact]
    public void WrapContent_stops_at_its_limits_and_reports_the_index_of_each_page()
    {
        var wrap = pageGrid.SceneObject.AddComponent<WrapContent>();
        (wrap.ItemSize, wrap.MinIndex, wrap.MaxIndex) = (200, 0, 6);
        var places = new Dictionary<string, int>();
        wrap.Placed += p => places[p.Child.Name] = p.Index;
        AddPages(4);
        // Six turns reach the last index, and the other four drags must have no effect.
        for (var i = 0; i < 10; i++)
        {
            Drag(new Vector2(50, 0), new Vector2(-50, 0));
            Run(1);
        }
        // The four objects show the last four of seven pages.
        Assert.Equal([4, 5, 6, 3], [places["0"], places["1"], places["2"], places["3"]]);
        Assert.Equal("2", VisiblePageName);
    }

    [Fact]
    public void WrapContent_can_place_the_first_page_after_the_last_one()
    {
        var wrap = pageGrid.SceneObject.AddComponent<WrapContent>();
        wrap.ItemSize = 200;
        AddPages(2);
        centerOnChild.CenterOn(pageGrid.Transform.Children[1].SceneObject, immediately: true);
        // Page 1 is at x = 200. Wrapping moves page 0 from 0 to 400, so centring it scrolls
        // forward to -400 instead of back to 0.
        wrap.Wrap(1);
        events.Clear();
        centerOnChild.CenterOn(pageGrid.Transform.Children[0].SceneObject);
        Run(1);
        Assert.Equal(-400, list.Transform.LocalPosition.X, 0.1f);
        Assert.Equal(["to 0", "at 0"], events);
    }

    [Fact]
    public void An_endless_strip_has_pages_on_both_sides_after_being_hidden()
    {
        pageGrid.SceneObject.AddComponent<WrapContent>().ItemSize = 200;
        AddPages(5);
        list.SceneObject.SetActive(false);
        list.SceneObject.SetActive(true);
        World.Step();
        // Two pages lie on each side of the visible one. The places are sorted, because wrapping
        // need not keep them in the order of the children.
        Assert.Equal([-400, -200, 0, 200, 400], pageGrid.Transform.Children.Select(static c => c.LocalPosition.X).Order());
    }

    [Fact]
    public void A_strip_created_outside_a_list_works_after_being_moved_into_it()
    {
        var wrap = pageGrid.SceneObject.AddComponent<WrapContent>();
        wrap.ItemSize = 200;
        pageGrid.Transform.SetParent(null, Parenting.KeepLocalTransform);
        AddPages(5);
        // Without content, the list has nothing to scroll and refuses drags.
        Assert.False(list.AcceptsDrags);

        pageGrid.Transform.SetParent(list.Transform, Parenting.Reset);
        // The pages were laid out while detached, so they have to be centred and placed again in
        // their new list. Dragging right from page 0 then shows page 4, which proves that it was
        // placed before the first.
        centerOnChild.Recenter(immediately: true);
        wrap.SortAndPlace();
        Drag(new Vector2(-50, 0), new Vector2(50, 0));
        Run(1);
        Assert.Equal("4", VisiblePageName);
    }

    private void AddPages(int count)
    {
        for (var i = 0; i < count; i++)
            // The pages are 10 units narrower than the cells of the grid, so that there are gaps between them.
            AddProbe(pageGrid, $"{i}", 0, 0, 190);
        // The probes are all created at the same point and reach their cells during these steps.
        // On return, the first page has been centred and its events raised, so tests that check
        // events clear the list first.
        World.Step();
        World.Step();
    }
}

/*
 * Checks how touches, mouse and Escape find their receiver, and how buttons and sliders react.
 * Most tests place probes, simulate input through the helpers of the base class, and compare the
 * log with the expected events in order. Tests clear the log where earlier events don't matter.
 * The back key tests use a counter instead, whose answer decides whether the key goes on to the
 * next handler.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class TouchTests : TouchScene
{
    public TouchTests() => World.Step();

    [Fact]
    public void A_tap_presses_releases_and_clicks()
    {
        AddProbe(Panel, "A");
        Tap(10, 10);
        Assert.Equal(["A select", "A down", "A up", "A click"], Log);
    }

    [Fact]
    public void The_release_goes_to_the_pressed_object()
    {
        AddProbe(Panel, "A", -100);
        AddProbe(Panel, "B", 100);
        Press(-100, 0);
        Move(100, 0);
        // The pressed object stays the same while the finger moves on; only the object under it
        // changes.
        Assert.Equal(("A", "B"), (TouchDispatcher.Current.Pressed?.Name, TouchDispatcher.Current.ObjectUnderFinger?.Name));
        Lift();

        // A gets the release but no click, because the finger was lifted over B, which receives A
        // as a drop instead.
        Assert.Equal(["A select", "A down", "A out", "B over", "A drag", "A up", "B got A"], Log);
        Assert.Null(TouchDispatcher.Current.Pressed);
    }

    [Fact]
    public void The_wheel_and_Control_do_not_zoom_while_over_the_interface()
    {
        AddProbe(Panel, "A");
        Devices.PressKey(Key.Control);
        // At x = 0 the mouse is over A, so the wheel with Control must create no pinch touches; at
        // 200 it is beside A, and two appear. The count must stay the same once a button is
        // pressed. That press beside A adds nothing to the log.
        foreach (var (x, fingers) in new[] { (0, 0), (200, 2) })
        {
            Devices.MoveMouse(ToPixel(x, 0));
            Devices.Scroll(1);
            World.Step();
            Assert.Equal(fingers, Input.MousePinchTouches.Count);
            Run(1);
            Devices.PressButton(0);
            World.Step();
            Assert.Equal(fingers, Input.MousePinchTouches.Count);
            Devices.ReleaseButton(0);
            World.Step();
            Run(1);
        }
        Assert.Equal(["A hover", "A select", "A down", "A up", "A click", "A leave"], Log);
    }

    [Fact]
    public void A_canceled_touch_releases_without_a_click()
    {
        AddProbe(Panel, "A");
        Press(0, 0);
        Devices.CancelFinger(0);
        World.Step();
        // The cancelled finger first leaves the object, so that the release that follows isn't a
        // click.
        Assert.Equal(["A select", "A down", "A out", "A up"], Log);
    }

    [Fact]
    public void Two_fingers_press_two_buttons()
    {
        AddProbe(Panel, "A", -100);
        AddProbe(Panel, "B", 100);
        Press(-100, 0);
        // Finger numbers needn't be consecutive. Each finger keeps its own pressed object, and
        // lifting one leaves the other's press untouched.
        Press(100, 0, finger: 3);
        Log.Clear();
        Lift();
        Lift(3);
        Assert.Equal(["A up", "A click", "B up", "B click"], Log);
    }

    [Fact]
    public void Moving_the_finger_still_clicks_if_nothing_can_be_dragged()
    {
        AddProbe(Panel, "A");
        // The finger moves 80 units but stays on the widget, which is 100 units wide. The drag is
        // reported, yet the click still follows.
        Drag(new Vector2(-40, 0), new Vector2(40, 0));
        Assert.Contains("A drag", Log);
        Assert.Equal("A click", Log[^1]);
    }

    [Theory]
    [InlineData("clipped")]
    [InlineData("faded")]
    [InlineData("hidden")]
    [InlineData("ignoring")]
    [InlineData("elsewhere")]
    public void Touches_pass_through_objects_that_are_invisible_or_ignore_hits(string why)
    {
        AddProbe(Panel, "Behind");
        var panel = Add<Panel>();
        var front = AddProbe(panel, "Front");
        // Proves that the front widget gets the touch at first; otherwise the check below could
        // pass for the wrong reason.
        Tap(0, 0);
        Assert.Contains("Front click", Log);

        Log.Clear();
        if (why == "clipped")
            (panel.Clips, panel.ClipSize, panel.ClipOffset) = (true, new Vector2(50, 50), new Vector2(40, 0));
        else if (why == "faded")
            panel.Alpha = 0;
        else if (why == "hidden")
            panel.Enabled = false;
        else if (why == "ignoring")
            front.SceneObject.AddComponent<IgnoreHit>();
        else
            front.SceneObject.Layer = 5;
        // The clip is 50 units wide and moved by 40, so it shows x from 15 to 65. This tap at 0
        // misses it, while the one at 30 hits.
        Tap(0, 0);
        Assert.Contains("Behind click", Log);
        Assert.DoesNotContain("Front click", Log);

        // The right side of the clipped widget is still visible.
        Tap(30, 0);
        // The log held no click of the front widget before the last tap, so one found here comes
        // from that tap.
        Assert.Equal(why == "clipped", Log.Contains("Front click"));
    }

    [Fact]
    public void Among_equal_widgets_the_newest_one_receives_the_touch()
    {
        AddProbe(Panel, "First");
        AddProbe(Panel, "Second");
        Tap(0, 0);
        Assert.Equal("Second click", Log[^1]);
    }

    [Fact]
    public void A_click_handler_can_close_its_window_and_open_another()
    {
        var window = Add<Panel>();
        var button = AddProbe(window, "Close");
        // A second component on the button. It must not receive the click after the first one has closed the window.
        var late = button.SceneObject.AddComponent<Probe>();
        late.Log = Log;
        // The window is destroyed at once, while the click is still being handed to the button's
        // components.
        button.Clicked = () =>
        {
            Scene.DestroyNow(window.SceneObject);
            AddProbe(Panel, "New");
        };
        Press(0, 0);
        Log.Clear();
        Lift();
        // Both probes share the object and its name, so "Close up" appears twice but the click
        // just once. The new widget under the finger gets nothing until it is pressed itself.
        Assert.Equal(["Close up", "Close up", "Close click"], Log);

        Tap(0, 0);
        Assert.Equal("New click", Log[^1]);
    }

    [Fact]
    public void A_window_that_opens_under_the_finger_gets_no_release()
    {
        var old = AddProbe(Panel, "Old");
        Press(0, 0);
        // The finger is still down when its object goes away. Neither the old object nor the new
        // one may receive anything from this touch, not even that the finger is over it.
        Scene.Destroy(old.SceneObject);
        AddProbe(Panel, "New");
        Log.Clear();
        Move(20, 0);
        Lift();
        Assert.Empty(Log);
    }

    [Fact]
    public void An_exception_in_a_click_handler_does_not_stop_other_handlers()
    {
        var first = AddProbe(Panel, "A");
        // The probe logs its click before it throws, so two entries mean that the second probe was
        // reached. The exception mustn't leave the step either, or Tap would throw.
        first.Clicked = () => throw new InvalidOperationException("Broken");
        var second = first.SceneObject.AddComponent<Probe>();
        second.Log = Log;
        Tap(0, 0);
        Assert.Equal(2, Log.Count(static l => l == "A click"));
    }

    [Fact]
    public void Touches_can_be_disabled_globally_or_for_one_camera()
    {
        AddProbe(Panel, "A");
        var camera = Root.Camera!.SceneObject.GetComponent<TouchCamera>()!;
        Press(0, 0);
        // Disabling in the middle of a touch must still release the pressed object, or it would
        // stay pressed. The last entry is "up", so no click follows.
        TouchDispatcher.Enabled = false;
        Lift();
        Assert.Equal("A up", Log[^1]);

        Log.Clear();
        Tap(0, 0);
        (TouchDispatcher.Enabled, camera.Enabled) = (true, false);
        Tap(0, 0);
        // Covers both taps: one with the dispatcher disabled, one with only the camera disabled.
        Assert.DoesNotContain("A down", Log);
        camera.Enabled = true;
        Tap(0, 0);
        Assert.Equal("A click", Log[^1]);
    }

    [Fact]
    public void StartedOnInterface_returns_whether_a_touch_began_on_the_interface()
    {
        AddProbe(Panel, "A");
        Press(0, 0);
        Press(300, 0, finger: 1);
        // A touch that began on the interface belongs to the interface until the touch ends.
        Move(300, 100);
        Assert.Equal((true, false), (TouchDispatcher.StartedOnInterface(0), TouchDispatcher.StartedOnInterface(1)));
        Lift();
        // The answer stays true in the frame in which the finger is lifted, so that code running
        // in that frame can still ask. The next step forgets the touch.
        Assert.True(TouchDispatcher.StartedOnInterface(0));
        World.Step();
        Assert.False(TouchDispatcher.StartedOnInterface(0));
        Assert.Equal(("A", null), (TouchDispatcher.Find(ToPixel(0, 0))?.Name, TouchDispatcher.Find(ToPixel(300, 0))?.Name));
    }

    [Fact]
    public void The_mouse_hovers_and_clicks()
    {
        AddProbe(Panel, "A", -100);
        AddProbe(Panel, "B", 100);
        Devices.MoveMouse(ToPixel(-100, 0));
        World.Step();
        Devices.PressButton(0);
        World.Step();
        Devices.ReleaseButton(0);
        World.Step();
        // The button is already released here, so B is only hovered and gets no drag or drop.
        Devices.MoveMouse(ToPixel(100, 0));
        World.Step();
        Assert.Equal(["A hover", "A select", "A down", "A up", "A click", "A leave", "B hover"], Log);
    }

    [Fact]
    public void A_camera_receives_touches_only_within_its_viewport()
    {
        AddProbe(Panel, "Window", 0, 0, 1000, 600);
        // The second camera covers the right half of the screen and sees only layer 3. The window
        // spans both halves, so a tap at -100 reaches it, while at 100 the camera with the
        // viewport goes first and finds the row.
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        (camera.Size, camera.Depth, camera.LayerMask, camera.Viewport) = (1, 20, RenderLayers.MaskOf(3), new Viewport(0.5f, 0, 0.5f, 1));
        camera.SceneObject.AddComponent<TouchCamera>();
        var row = new SceneObject("Row") { Layer = 3 };
        row.AddComponent<BoxCollider>().Size = new Vector3(10, 10, 0);
        row.AddComponent<Probe>().Log = Log;
        Tap(-100, 0);
        Tap(100, 0);
        Assert.Equal(["Window click", "Row click"], Log.Where(static l => l.EndsWith("click", StringComparison.Ordinal)));
    }

    [Fact]
    public void Escape_goes_to_the_handler_that_was_added_last()
    {
        var (low, high) = (Add<BackKeyCounter>(), Add<BackKeyCounter>());
        var back = World.Module<BackKey>();
        back.Add(low);
        back.Add(high);
        PressAndReleaseKey(Key.Escape);
        Assert.Equal((0, 1), (low.Count, high.Count));

        // The last handler is still asked first and counts the key, but now the key also reaches
        // the one before it.
        high.PassesKeyOn = true;
        PressAndReleaseKey(Key.Escape);
        Assert.Equal((1, 2), (low.Count, high.Count));

        // Adding a handler again moves it to the end, so low alone gets the next key. Once it is
        // destroyed, the key goes to high again, which gives 2 and 3.
        back.Add(low);
        PressAndReleaseKey(Key.Escape);
        Scene.Destroy(low.SceneObject);
        PressAndReleaseKey(Key.Escape);
        Assert.Equal((2, 3), (low.Count, high.Count));
    }

    [Fact]
    public void Holding_Escape_goes_back_only_one_step()
    {
        var window = Add<BackKeyCounter>();
        World.Module<BackKey>().Add(window);
        // The system repeats a key that is held.
        for (var stroke = 0; stroke < 3; stroke++)
        {
            // Three presses without a release count as one stroke; only the release makes the next
            // press count.
            Devices.PressKey(Key.Escape);
            World.Step();
        }
        Assert.Equal(1, window.Count);
        Devices.ReleaseKey(Key.Escape);
        World.Step();
        PressAndReleaseKey(Key.Escape);
        Assert.Equal(2, window.Count);
    }

    [Fact]
    public void A_button_shows_its_state_and_clicks_only_while_enabled()
    {
        var looks = AddColoredWidget(Panel, Color.White);
        looks.SceneObject.AddComponent<BoxCollider>();
        var button = looks.SceneObject.AddComponent<PlainButton>();
        var clicks = 0;
        button.Clicked += _ => clicks++;
        Press(0, 0);
        Assert.Equal(button.PressedColor, looks.Color);
        // A copy made while the button is pressed must have the normal colour, or it would keep
        // the pressed one for good.
        Assert.Equal(Color.White, Scene.Instantiate(looks.SceneObject).GetComponent<Widget>()!.Color);
        Lift();
        Assert.Equal((1, Color.White), (clicks, looks.Color));

        button.Enabled = false;
        Tap(0, 0);
        Assert.Equal((1, button.DisabledColor), (clicks, looks.Color));
        button.Enabled = true;
        // The colour returns as soon as the button is enabled, without a step.
        Assert.Equal(Color.White, looks.Color);
    }

    [Fact]
    public void A_slider_follows_the_finger()
    {
        var groove = AddColoredWidget(Panel, Color.White, 200, 20);
        groove.SceneObject.AddComponent<BoxCollider>();
        var slider = groove.SceneObject.AddComponent<Slider>();
        slider.Bar = Add<SpriteWidget>(groove);
        slider.Bar.Size = new Vector2(200, 20);
        Press(-50, 0);
        // The groove spans x from -100 to 100, so -50 gives 50 / 200 = 0.25.
        Assert.Equal(0.25f, slider.Value, 0.01f);
        // The finger is now above the groove, which is only 20 units high, but the slider keeps
        // following: 130 / 200 = 0.65. Beyond the end, the value stops at 1.
        Move(30, 50);
        Assert.Equal(0.65f, slider.Value, 0.01f);
        Move(500, 0);
        Assert.Equal(1, slider.Value);
    }

    private sealed class BackKeyCounter : Component, IBackHandler
    {
        public int Count { get; private set; }

        public bool PassesKeyOn { get; set; }

        /// <summary>
        /// Returning true uses the key up; false lets the handler added before get it. The call is
        /// counted either way.
        /// </summary>
        public bool OnBack()
        {
            Count++;
            return !PassesKeyOn;
        }
    }
}

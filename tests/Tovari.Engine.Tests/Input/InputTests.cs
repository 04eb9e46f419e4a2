/*
 * Checks how events from fingers, mouse, wheel and keyboard become the state that the game reads
 * from Input. Tests queue events on the InputDevices module, call World.Step and then look at
 * Input, which keeps its values until the next step. Events that don't fit into one frame are
 * spread over the following ones, so many tests count steps exactly. xUnit creates a new instance
 * for each case, so every case starts with a fresh world and no pressed buttons.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class InputTests : IDisposable
{
    private readonly World world = new();
    private readonly InputDevices devices;

    /// <summary>
    /// A field initializer can't read another instance field, so the module is fetched here.
    /// </summary>
    public InputTests() => devices = world.Module<InputDevices>();

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_touch_reports_every_phase_from_press_to_lift()
    {
        devices.PressFinger(3, new Vector2(10, 20));
        Assert.Equal([TouchPhase.Began], StepAndGetPhases());
        Assert.Equal([TouchPhase.Stationary], StepAndGetPhases());
        devices.MoveFinger(3, new Vector2(15, 20));
        Assert.Equal([TouchPhase.Moved], StepAndGetPhases());
        // Delta is the movement since the previous frame, from x = 10 to x = 15.
        Assert.Equal((3, new Vector2(15, 20), new Vector2(5, 0)), (Input.Touches[0].Id, Input.Touches[0].Position, Input.Touches[0].Delta));
        devices.LiftFinger(3);
        Assert.Equal([TouchPhase.Ended], StepAndGetPhases());
        Assert.Empty(StepAndGetPhases());

        devices.PressFinger(0, default);
        // The press needs a frame of its own before the cancellation.
        world.Step();
        devices.CancelFinger(0);
        Assert.Equal([TouchPhase.Canceled], StepAndGetPhases());
    }

    [Fact]
    public void A_tap_shorter_than_a_frame_begins_and_ends_in_separate_frames()
    {
        devices.PressFinger(0, default);
        // Both events are queued before the first step, so the lift has to wait for the second
        // one. Otherwise the game would never see the tap begin.
        devices.LiftFinger(0);
        Assert.Equal([TouchPhase.Began], StepAndGetPhases());
        Assert.Equal([TouchPhase.Ended], StepAndGetPhases());
        Assert.Empty(StepAndGetPhases());
    }

    /// <summary>If the end of the first click moved to the second one, two quick clicks would drag the view or the selected building.</summary>
    [Fact]
    public void A_second_click_does_not_move_the_end_of_the_previous_one()
    {
        var (first, second) = (new Vector2(10, 20), new Vector2(200, 20));
        devices.MoveMouse(first);
        devices.PressButton(0);
        world.Step();
        // The release, the move and the whole second click fall into a single frame. The three
        // steps below hand them out one at a time, and the first still reports the old position.
        devices.ReleaseButton(0);
        devices.MoveMouse(second);
        devices.PressButton(0);
        devices.ReleaseButton(0);
        foreach (var seen in new[] { (TouchPhase.Ended, first), (TouchPhase.Began, second), (TouchPhase.Ended, second) })
        {
            world.Step();
            Assert.Equal(seen, (Input.GetTouch(0).Phase, Input.GetTouch(0).Position));
        }
    }

    /// <summary>
    /// If positions or their order were lost, a card that is dragged from its bar during a slow frame would stay in the bar, and a button would miss
    /// its click.
    /// </summary>
    [Fact]
    public void Mouse_events_in_a_long_frame_keep_their_positions_and_order()
    {
        var (button, next, beyond) = (new Vector2(10, 20), new Vector2(200, 20), new Vector2(300, 300));
        devices.MoveMouse(button);
        devices.PressButton(0);
        devices.MoveMouse(next);
        // The press is reported where it happened, although the mouse has moved on since. That
        // move follows in the next frame.
        Assert.Equal((TouchPhase.Began, button), StepAndGetMouse());
        Assert.Equal((TouchPhase.Moved, next), StepAndGetMouse());
        devices.ReleaseButton(0);
        devices.MoveMouse(beyond);
        devices.PressButton(0);
        // The button was released before the move to the third point, so the click ends at the
        // second.
        Assert.Equal((TouchPhase.Ended, next), StepAndGetMouse());
        devices.ReleaseButton(0);
        devices.MoveMouse(button);
        Assert.Equal((TouchPhase.Began, beyond), StepAndGetMouse());
        Assert.Equal((TouchPhase.Ended, beyond), StepAndGetMouse());
        // No press is left, only the last move. The position changes while the phase stays Ended.
        Assert.Equal((TouchPhase.Ended, button), StepAndGetMouse());

        (TouchPhase Phase, Vector2 Position) StepAndGetMouse()
        {
            world.Step();
            // Code that reads the mouse position and code that reads the touch must see the same
            // point in each frame.
            Assert.Equal(Input.MousePosition, Input.GetTouch(0).Position);
            return (Input.GetTouch(0).Phase, Input.MousePosition);
        }
    }

    [Fact]
    public void GetTouch_returns_a_mouse_button_unless_a_finger_has_its_number()
    {
        devices.MoveMouse(new Vector2(5, 6));
        devices.PressButton(1);
        world.Step();
        Assert.Equal((TouchPhase.Began, new Vector2(5, 6)), (Input.GetTouch(1).Phase, Input.GetTouch(1).Position));
        // A button that isn't pressed reports Ended, not an error or a separate value.
        Assert.Equal(TouchPhase.Ended, Input.GetTouch(0).Phase);
        // Mouse buttons are available through GetTouch but don't appear in the list of fingers.
        Assert.Empty(Input.Touches);

        devices.ReleaseButton(1);
        world.Step();
        // The first step reports the release and the second shows that the phase remains Ended.
        world.Step();
        Assert.Equal(TouchPhase.Ended, Input.GetTouch(1).Phase);

        // A finger has priority over the mouse button of the same number.
        devices.PressFinger(1, new Vector2(50, 60));
        world.Step();
        Assert.Equal(new Vector2(50, 60), Input.GetTouch(1).Position);
    }

    /// <summary>
    /// The expected factors follow exp(0.12 × notches) within the tolerance: exp(0.12) ≈ 1.13 and
    /// exp(-0.24) ≈ 0.79.
    /// </summary>
    [Theory]
    [InlineData(1, 1.12f)]
    [InlineData(-2, 0.79f)]
    public void The_mouse_wheel_simulates_a_pinch_around_the_pointer(float notches, float zoom)
    {
        devices.MoveMouse(new Vector2(400, 300));
        devices.Scroll(notches);
        Assert.Equal([TouchPhase.Began, TouchPhase.Began], StepAndGetPinchPhases());
        var start = GetPinchDistance();
        var largest = 0f;
        var last = start;
        // The pinch ends by itself after the wheel stops. The limit of 60 frames keeps the test
        // from hanging if it doesn't.
        for (var i = 0; i < 60 && Input.MousePinchTouches.Count == 2; i++)
        {
            Assert.Equal(new Vector2(400, 300), (Input.MousePinchTouches[0].Position + Input.MousePinchTouches[1].Position) / 2);
            largest = Math.Max(largest, Math.Abs(GetPinchDistance() / last - 1));
            // Remembers the distance before each step, because it can't be measured any more once
            // the fingers are gone.
            last = GetPinchDistance();
            world.Step();
        }
        Assert.Empty(Input.MousePinchTouches);
        Assert.Equal(zoom, last / start, 0.02f);
        // If the simulated fingers moved less, the field might not recognise the pinch.
        Assert.True(largest > 0.02f);
    }

    /// <summary>Otherwise, the zoom would continue for seconds after the wheel has stopped.</summary>
    [Fact]
    public void Wheel_zoom_is_equally_fast_at_low_frame_rates()
    {
        devices.Scroll(8);
        for (var frame = 0; frame < 6; frame++)
            world.Step(0.1f);
        // The pinch starts at a distance of 200, and exp(0.12 × 8) ≈ 2.61. The full zoom must be
        // reached after 6 × 0.1 = 0.6 seconds.
        Assert.Equal(2.61f, GetPinchDistance() / 200, 0.01f);
    }

    /// <summary>The field ignores how far the fingers move in the frame in which they lift.</summary>
    [Fact]
    public void A_wheel_pinch_moves_fully_before_it_ends_after_a_long_frame()
    {
        devices.Scroll(-20);
        world.Step();
        world.Step(1);
        // One step of a whole second covers all the movement, 200 × exp(-2.4) ≈ 18, but still
        // reports Moved. The fingers lift only in the next frame.
        Assert.Equal((TouchPhase.Moved, 18), (Input.MousePinchTouches[0].Phase, MathF.Round(GetPinchDistance())));
        Assert.Equal([TouchPhase.Ended, TouchPhase.Ended], StepAndGetPinchPhases());
    }

    [Fact]
    public void Reversing_the_wheel_reverses_the_zoom_immediately()
    {
        devices.Scroll(50);
        for (var frame = 0; frame < 10; frame++)
            world.Step();
        var distance = GetPinchDistance();
        // Any movement still due from the 50 notches has to be dropped, because a single notch
        // back couldn't outweigh it.
        devices.Scroll(-1);
        world.Step();
        Assert.True(GetPinchDistance() < distance);
    }

    /// <summary>Fingers often move back slightly when they leave a touchpad.</summary>
    [Fact]
    public void Slight_backward_movement_after_a_swipe_does_not_reduce_the_zoom()
    {
        devices.Scroll(5);
        world.Step();
        // Unlike a real reversal, this tiny step back must not discard the rest of the zoom. All
        // five notches arrive: exp(0.6) ≈ 1.82.
        devices.Scroll(-0.01f);
        for (var frame = 0; frame < 16; frame++)
            world.Step();
        Assert.Equal(1.82f, GetPinchDistance() / 200, 0.01f);
    }

    [Fact]
    public void Two_pressed_mouse_buttons_report_the_same_position()
    {
        devices.PressButton(0);
        world.Step();
        devices.PressButton(1);
        // The move comes after the second press. Whichever position is reported for this frame,
        // both buttons must agree on it.
        devices.MoveMouse(new Vector2(30, 0));
        world.Step();
        Assert.Equal((TouchPhase.Began, Input.GetTouch(0).Position), (Input.GetTouch(1).Phase, Input.GetTouch(1).Position));
    }

    /// <summary>Otherwise, the field would miss the click, and a dragged building would jump to a simulated finger of the wheel.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_press_interrupts_the_simulated_pinch_of_the_wheel(bool isFinger)
    {
        // Collects the phase of touch 0 in frames without a simulated pinch. Three are expected:
        // one before the press is reported, the press itself and its release.
        var phases = new List<TouchPhase>();
        for (var frame = 0; frame < 10; frame++)
        {
            // The wheel keeps turning in every frame, even during the press, so the pinch would go
            // on if nothing stopped it.
            devices.Scroll(1);
            if (frame == 3 && isFinger)
                devices.PressFinger(0, default);
            else if (frame == 3)
                devices.PressButton(0);
            if (frame == 6)
            {
                // Both are released in either case. Releasing the one that was never pressed must
                // not add a phase.
                devices.LiftFinger(0);
                devices.ReleaseButton(0);
            }
            world.Step();
            if (Input.MousePinchTouches.Count == 0)
                phases.Add(Input.GetTouch(0).Phase);
        }
        Assert.Equal([TouchPhase.Ended, TouchPhase.Began, TouchPhase.Ended], phases);
    }

    [Fact]
    public void Dragging_with_Control_simulates_a_pinch_instead_of_a_button_press()
    {
        // The fingers lie opposite each other around the centre of the screen at (640, 360). The
        // pointer is 100 to the right of it, so they are 200 apart, and at x = 840 they are 400
        // apart.
        devices.MoveMouse(new Vector2(740, 360));
        devices.PressKey(Key.Control);
        devices.PressButton(0);
        world.Step();
        Assert.Equal(200, GetPinchDistance());
        Assert.False(Input.IsButtonHeld(0));
        Assert.Empty(Input.Touches);
        devices.MoveMouse(new Vector2(840, 360));
        world.Step();
        Assert.Equal(400, GetPinchDistance());
        // The simulated fingers must keep apart, because the game divides by their distance to calculate the zoom.
        devices.MoveMouse(new Vector2(Screen.Width, Screen.Height) / 2);
        world.Step();
        // With the pointer exactly at the centre the distance would be 0, but it stops at 20.
        Assert.Equal(20, GetPinchDistance());
        devices.ReleaseButton(0);
        Assert.Equal([TouchPhase.Ended, TouchPhase.Ended], StepAndGetPinchPhases());
    }

    [Fact]
    public void A_modifier_counts_as_held_if_released_together_with_its_key()
    {
        devices.PressKey(Key.Control);
        world.Step();
        devices.PressKey(Key.A);
        devices.ReleaseKey(Key.A);
        devices.ReleaseKey(Key.Control);
        world.Step();
        // All three events fall into one frame. If Control already counted as released, a shortcut
        // such as Control+A would look like a plain A.
        Assert.True(Input.WasKeyPressed(Key.A) && Input.IsKeyHeld(Key.Control));
        world.Step();
        Assert.False(Input.IsKeyHeld(Key.Control));
    }

    [Fact]
    public void Key_presses_and_typed_text_are_reported_for_one_frame()
    {
        devices.PressKey(Key.Enter);
        devices.ReleaseKey(Key.Enter);
        devices.Type("とば");
        devices.Type("り");
        world.Step();
        Assert.True(Input.WasKeyPressed(Key.Enter));
        // The key press makes an entry with empty text, followed by one entry for each typed piece
        // in its order.
        Assert.Equal(["", "とば", "り"], Input.KeyboardInputs.Select(static it => it.Text));
        world.Step();
        Assert.False(Input.WasKeyPressed(Key.Enter) || Input.IsKeyHeld(Key.Enter));
        Assert.Empty(Input.KeyboardInputs);
    }

    /// <summary>
    /// Needs a pinch in progress, since indexing an empty list throws.
    /// </summary>
    private static float GetPinchDistance() => Vector2.Distance(Input.MousePinchTouches[0].Position, Input.MousePinchTouches[1].Position);

    private TouchPhase[] StepAndGetPinchPhases()
    {
        world.Step();
        // Simulated fingers must stay out of the list of real ones, which is checked here for each
        // caller.
        Assert.Empty(Input.Touches);
        return [.. Input.MousePinchTouches.Select(t => t.Phase)];
    }

    /// <summary>
    /// Steps first, so the result describes the events queued since the previous call.
    /// </summary>
    private TouchPhase[] StepAndGetPhases()
    {
        world.Step();
        return [.. Input.Touches.Select(t => t.Phase)];
    }
}

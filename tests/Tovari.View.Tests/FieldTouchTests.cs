/*
 * Simulates fingers and a mouse on the home field of a running session and checks what the camera,
 * the selection, the resources and the windows do. The constructor waits until loading and the
 * initial zoom are over, so each test starts from a resting view with a finger as pointing device.
 * Tests act either through Input, whose gestures have durations, or through Devices, where they
 * set fingers and buttons themselves and then advance the world frame by frame. Results are mostly
 * read as positions of the camera or as screen positions of a fixed point of the land. Timing is
 * part of many tests, so changing a wait can change what is tested.
 */
using System.Numerics;

namespace Tovari;

/// <summary>Tests touches outside battles, such as taps on buildings and gestures that move or zoom the view.</summary>
[Collection("Shared state")]
public sealed class FieldTouchTests : SessionTest
{
    /// <summary>Default length of a frame, in seconds.</summary>
    private const float Frame = 0.02f;

    /// <summary>
    /// Centre of the screen in pixels, for a window of 1280 x 720. A camera that is centred on
    /// something shows it here.
    /// </summary>
    private static readonly Vector2 Middle = new(640, 360);

    private readonly Camera camera;

    public FieldTouchTests()
    {
        // The field and its camera are used below, so loading must have finished first.
        WaitUntil(() => !Loader.IsLoading);
        // Waits until the initial zoom has ended.
        Step(3);
        camera = Camera.Main!;
        // The default for all tests. Those about the mouse set the device again before their first
        // press.
        Input.Device = PointingDevice.Finger;
    }

    /// <summary>
    /// Direct access to single fingers and buttons by index. A change made here is followed by a
    /// step of the world, so that a frame gets to see it.
    /// </summary>
    private InputDevices Devices => World.Module<InputDevices>();

    [Fact]
    public void View_keeps_moving_after_a_flick_and_slows_down_exponentially()
    {
        // 160 pixels in 0.16 s, that is 1000 pixels per second, still moving when the finger is
        // lifted.
        Input.Flick(Middle, Middle + new Vector2(160, 0), 0.16f);
        var first = MeasureMovement(8);
        Assert.True(first > 1, $"After the flick, the view moved by only {first}");
        // Two equal periods of 8 frames are compared. A ratio of 0.5 means that the speed halves
        // every 0.16 s, or falls to about 92 % in each frame.
        Assert.Equal(0.5f, MeasureMovement(8) / first, 0.03f);
        Step(3);
        // After 3 s, the movement must have ended completely, not just become slow, so the
        // comparison has no tolerance.
        Assert.Equal(0, MeasureMovement(8));
    }

    /// <summary>If the player drags a card after the flick, the field must not continue to move when he releases the card.</summary>
    [Fact]
    public void Locking_the_camera_stops_its_movement_after_a_flick()
    {
        Input.Flick(Middle, Middle + new Vector2(160, 0), 0.16f);
        TouchSystem.Lock(this);
        // One frame passes under the lock. The remaining speed must be gone afterwards and not
        // merely paused until the camera is unlocked.
        World.Step(Frame);
        TouchSystem.Unlock(this);
        Assert.Equal(0, MeasureMovement(8));
    }

    [Theory]
    [InlineData(39, false)]
    [InlineData(90, true)]
    public void Slow_finger_drags_the_view_only_beyond_the_tap_distance(float distance, bool isDrag)
    {
        var castle = session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.Castle!)!;
        var before = camera.Transform.Position;
        // Starts 20 pixels left of the castle's centre, so that after a movement of 39 pixels the
        // finger is only 19 pixels right of it and still on the castle.
        var pixel = GetScreenPosition(castle) - new Vector2(20, 0);
        Input.Press(pixel);
        // The duration grows with the distance, so both cases move at 150 pixels per second (0.26
        // s and 0.6 s) and differ only in how far they go.
        Input.Move(pixel + new Vector2(distance, 0), distance / 150);
        Input.Wait(Frame);
        Assert.Equal(isDrag, Vector3.Distance(before, camera.Transform.Position) > 1);
        Input.Release();
        Input.Wait(2 * Frame);
        // A gesture is either a drag or a tap: the castle gets selected exactly when the view
        // stayed where it was.
        Assert.Equal(!isDrag, castle.IsSelected());
    }

    /// <summary>On a slow machine, a whole tap can happen between two frames.</summary>
    [Fact]
    public void Two_quick_taps_select_one_building_after_the_other()
    {
        var view = session.FieldComponent!;
        // With frames 0.1 s apart, a press of 0.07 s can begin and end without any frame in
        // between. Press and pause add up to 0.2 s, or two frames per tap.
        Input.FrameInterval = 0.1f;
        foreach (var type in new[] { VKBuildingType.Castle, VKBuildingType.GoldStorage })
        {
            var building = view.GetMapElementComponent(view.Field.GetBuildingByBuildingType(type)!)!;
            Input.Press(GetScreenPosition(building));
            Input.Wait(0.07f);
            Input.Release();
            Input.Wait(0.13f);
            // The list must hold this building alone, so the second tap also has to deselect the
            // castle.
            Assert.Equal([building], view.SelectedMapElements);
        }
    }

    /// <summary>Quick players already move towards their next target before they release.</summary>
    [Theory]
    [InlineData(PointingDevice.Mouse, 35, true)]
    [InlineData(PointingDevice.Mouse, 60, false)]
    [InlineData(PointingDevice.Finger, 35, true)]
    public void Tap_counts_although_the_pointer_moves_slightly_on_release(PointingDevice device, float distance, bool isTap)
    {
        var wall = session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.MapElements.First(static it => it is Wall))!;
        Input.Device = device;
        Input.Press(GetScreenPosition(wall));
        Input.Wait(2 * Frame);
        // The movement takes no time and the release follows at once, so the game learns of both
        // together. For the mouse, 35 pixels still count as a tap then, but 60 don't.
        Input.Move(GetScreenPosition(wall) + new Vector2(distance, 0), 0);
        Input.Release();
        Input.Wait(2 * Frame);
        Assert.Equal(isTap, wall.IsSelected());
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(240)]
    public void Tap_with_movement_before_release_counts_at_every_frame_rate(int rate)
    {
        var wall = session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.MapElements.First(static it => it is Wall))!;
        Input.FrameInterval = 1f / rate;
        Input.Press(GetScreenPosition(wall));
        // The pointer moves at 0.095 s and is released at 0.105 s. Counted from the press, all
        // three rates have a frame at 0.1 s (the 3rd, 6th and 24th), which sees the pointer moved
        // but still pressed.
        Input.Wait(0.095f);
        Input.Move(GetScreenPosition(wall) + new Vector2(35, 0), 0);
        Input.Wait(0.01f);
        Input.Release();
        Input.Wait(0.1f);
        Assert.True(wall.IsSelected());
    }

    /// <summary>A press is cancelled when the player switches to another program.</summary>
    [Fact]
    public void Cancelled_press_on_a_building_does_not_select_it()
    {
        Input.Device = PointingDevice.Mouse;
        Input.Press(GetScreenPosition(session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.Castle!)!));
        Input.Wait(2 * Frame);
        // Ends the press without a release. The frames afterwards give the field time to react, in
        // case it takes this for a tap.
        Devices.CancelButton(0);
        Input.Wait(2 * Frame);
        Assert.Empty(session.FieldComponent.SelectedMapElements);
    }

    [Theory]
    [InlineData(3, 0)]
    [InlineData(0, 0.3f)]
    public void View_follows_a_slowly_starting_drag_without_a_jump(float speed, float acceleration)
    {
        // The camera's initial position serves as a fixed point of the land. Its shift on the
        // screen shows how far the land has followed the finger.
        var (position, finger, distance, longestJump) = (camera.Transform.Position, Middle, 0f, 0f);
        Devices.PressFinger(0, finger);
        World.Step(Frame);
        // The first case moves 3 pixels in every frame, 90 in total. The second starts at 0 and
        // gains 0.3 per frame, which adds up to 0.3 * 435 = 130.5 pixels.
        for (var i = 0; i < 30; i++, speed += acceleration)
        {
            var before = camera.WorldToScreen(position).X;
            Devices.MoveFinger(0, finger += new Vector2(speed, 0));
            World.Step(Frame);
            var step = camera.WorldToScreen(position).X - before;
            (distance, longestJump) = (distance + step, Math.Max(longestJump, step - speed));
        }
        // In no frame may the land overtake the finger's own step by more than a pixel. That would
        // happen if the distance held back at the start of the drag were made up at once.
        Assert.InRange(longestJump, -1, 1);
        // The land may lag behind by up to 50 pixels, because a drag is recognised only after some
        // distance, but must not get ahead. For 90 pixels of the finger, 40 to 90 are accepted.
        Assert.InRange(distance, finger.X - Middle.X - 50, finger.X - Middle.X);
    }

    /// <summary>On a slow machine, the game receives only the start and the end of a quick drag.</summary>
    [Theory]
    [InlineData(PointingDevice.Finger)]
    [InlineData(PointingDevice.Mouse)]
    public void View_follows_a_drag_that_ends_between_two_frames(PointingDevice device)
    {
        var position = camera.Transform.Position;
        var before = camera.WorldToScreen(position).X;
        (Input.Device, Input.FrameInterval) = (device, 0.1f);
        Input.Press(Middle);
        Input.Wait(0.1f);
        // The jump and the release follow each other without a wait, so no frame sees the pointer
        // pressed at its new position.
        Input.Move(Middle + new Vector2(200, 0), 0);
        Input.Release();
        Input.Wait(2);
        // The land must cover the 200 pixels of the drag and may glide up to 250 further, as after
        // a flick. The wait of 2 s lets this glide end.
        Assert.InRange(camera.WorldToScreen(position).X - before, 200, 450);
        Assert.Empty(session.FieldComponent!.SelectedMapElements);
    }

    /// <summary>After a finger is lifted, the reported position is that of the mouse, which can be far away.</summary>
    [Fact]
    public void Finger_lifted_while_the_camera_is_locked_does_not_move_it()
    {
        Devices.PressFinger(0, Middle);
        World.Step(Frame);
        var before = camera.Transform.Position;
        TouchSystem.Lock(this);
        Devices.LiftFinger(0);
        World.Step(Frame);
        TouchSystem.Unlock(this);
        // Gives the camera a few frames after the unlock, in which a wrongly remembered finger
        // position would show up as a movement.
        Step(0.1f);
        Assert.Equal(before, camera.Transform.Position);
    }

    [Fact]
    public void Field_does_not_jump_to_a_finger_that_moved_while_the_camera_was_locked()
    {
        Input.Press(Middle);
        Input.Move(Middle + new Vector2(100, 0), 0.2f);
        TouchSystem.Lock(this);
        // The finger travels 200 pixels that the camera must ignore for good, not catch up on
        // later.
        Input.Move(Middle + new Vector2(-100, 0), 0.4f);
        Step(0.1f);
        var before = camera.Transform.Position;
        TouchSystem.Unlock(this);
        World.Step(Frame);
        // The first frame after the unlock has to take the finger's present position as the new
        // start of the drag.
        Assert.Equal(before, camera.Transform.Position);
        Input.Move(Middle, 0.2f);
        World.Step(Frame);
        // The same touch must still be able to move the view, now measured from where the finger
        // was at the unlock.
        Assert.True(Vector3.Distance(before, camera.Transform.Position) > 1);
    }

    [Fact]
    public void Camera_centres_on_a_target_at_the_edge_while_zooming_in()
    {
        var (swipe, pinch) = (GameEnvironment.GetCameraSwipe()!, GameEnvironment.GetCameraPinch()!);
        // One counter for both callbacks: the swipe and the zoom each have to report their arrival
        // once.
        var (corner, arrivals) = (new VectorFixedPoint2(Field.MAX_X, FixedPoint.ZERO), 0);
        camera.Size = pinch.SoftMaxZoom;
        swipe.SwipeTo(corner, () => arrivals++, 0.92f);
        // Runs at the same time as the swipe, so the swipe has to keep aiming at the corner while
        // the size of the view shrinks.
        pinch.ZoomTo(pinch.SoftMinZoom, () => arrivals++, 0.93f);
        Step(4);
        var pixel = camera.WorldToScreen(session.FieldComponent!.GetWorldPositionFromFixedPointPosition(corner));
        Assert.Equal(2, arrivals);
        // The corner must end up within 40 pixels of the screen's centre, although it lies at the
        // edge of the land.
        Assert.InRange(Vector2.Distance(Middle, new(pixel.X, pixel.Y)), 0, 40);
    }

    /// <summary>Until the camera arrives, the player can't move or zoom it.</summary>
    /// <param name="width">Width of the window when the movement begins, in pixels.</param>
    [Theory]
    [InlineData(2560)]
    [InlineData(1280)]
    public void Camera_arrives_although_the_window_shows_more_than_the_land(int width)
    {
        var swipe = GameEnvironment.GetCameraSwipe()!;
        World.Module<Drawing>().Device = new NullDevice(width, 1080);
        camera.Size = GameEnvironment.GetCameraPinch()!.SoftMaxZoom;
        Step(0.2f);
        swipe.SwipeTo(new VectorFixedPoint2(Field.MAX_X, FixedPoint.ZERO), null, 0.92f);
        Step(0.1f);
        // In the case that starts with 1280 pixels, the window doubles its width during the
        // movement, so the limits of the camera change on the way. In the other case, the size
        // stays the same.
        World.Module<Drawing>().Device = new NullDevice(2560, 1080);
        Step(3);
        // The target mode has to end even if the camera can't centre on the corner, as it would
        // keep the player from moving the view.
        Assert.False(swipe.TargetMode);
    }

    /// <summary>In battles for large towns, the view can be larger than at home.</summary>
    [Theory]
    [InlineData(2560, 90)]
    [InlineData(1920, 150)]
    public void Field_stays_still_although_the_window_shows_more_than_the_land(int width, float size)
    {
        World.Module<Drawing>().Device = new NullDevice(width, 1080);
        // Raises the limit above both tested sizes, so that the view keeps the size set below.
        GameEnvironment.GetCameraPinch()!.MaxZoom = 200;
        camera.Size = size;
        GameEnvironment.GetCameraSwipe()!.CenterOn(session.FieldComponent!.GetWorldPositionFromXY(83, 0));
        Step(0.3f);
        // Measures a single frame on purpose: if the camera jumped back and forth, the distance
        // over several frames could cancel out.
        Assert.Equal(0, MeasureMovement(1), 0.01f);
    }

    [Fact]
    public void Field_does_not_jump_when_the_initial_zoom_reaches_the_maximum_size_of_the_view()
    {
        var pinch = GameEnvironment.GetCameraPinch()!;
        pinch.MaxZoom = 125;
        // The zoom begins above the maximum of 125 and ends at 118, below it. On its way it passes
        // the maximum, where the camera's limits could shift the view.
        camera.Size = 150;
        GameEnvironment.GetCameraSwipe()!.CenterOn(session.FieldComponent!.GetWorldPositionFromXY(60, 20));
        pinch.ZoomTo(118, null, 0.93f);
        Step(0.02f);
        // 60 frames, or 1.2 s, are compared with the position after the first step of the zoom.
        // The size may change in this time, but not the position.
        Assert.Equal(0, MeasureMovement(60), 0.01f);
    }

    [Fact]
    public void Camera_animation_progresses_in_every_frame_at_60_hertz()
    {
        var pinch = GameEnvironment.GetCameraPinch()!;
        camera.Size = pinch.SoftMaxZoom;
        GameEnvironment.GetCameraSwipe()!.SwipeTo(new VectorFixedPoint2(Field.MAX_X, FixedPoint.ZERO), null, 0.92f);
        pinch.ZoomTo(pinch.SoftMinZoom, null, 0.93f);
        for (var i = 0; i < 12; i++)
        {
            var (position, size) = (camera.Transform.Position, camera.Size);
            World.Step(1 / 60f);
            // Position and size must both change in each of the 12 frames. A frame of 1/60 s is
            // shorter than the 0.02 s that the other tests use, so an animation with a fixed step
            // of that length would skip some.
            Assert.True(position != camera.Transform.Position && size != camera.Size, $"In frame {i}, the camera didn't move, or it didn't zoom");
        }
    }

    [Theory]
    [InlineData(360, 0)]
    [InlineData(-360, 0)]
    [InlineData(0, 360)]
    [InlineData(0, -360)]
    public void The_view_stops_at_the_edge_of_the_land(float x, float y)
    {
        var end = Middle + new Vector2(x, y);
        for (var i = 0; i < 12; i++)
        {
            // Each flick covers 360 pixels in 0.12 s. Twelve of them are meant to reach the edge
            // from the starting position in any of the four directions.
            Input.Flick(Middle, end, 0.12f);
            Step(0.2f);
        }
        Step(2);
        var edge = camera.Transform.Position;
        Input.Press(Middle);
        Input.Move(end, 0.12f);
        // Checked while the finger is still down: even a drag may pull the view at most 0.5 beyond
        // the edge.
        Assert.Equal(0, Vector3.Distance(edge, camera.Transform.Position), 0.5f);
        Input.Release();
        Input.Wait(2 * Frame);
        // After the release, the view must neither glide on nor spring back noticeably.
        Assert.Equal(0, MeasureMovement(8), 0.5f);
    }

    /// <summary>
    /// At the edge, the camera also moves along its viewing direction. This is invisible, but must not add to the speed of the camera.
    /// </summary>
    [Fact]
    public void Flick_against_the_edge_does_not_move_the_view_along_it()
    {
        var position = camera.Transform.Position;
        camera.Size = GameEnvironment.GetCameraPinch()!.SoftMaxZoom;
        Input.Flick(Middle, Middle + new Vector2(360, 0), 0.12f);
        Step(1);
        // The flick is horizontal, so the former centre must keep its height on the screen within
        // 20 pixels.
        Assert.Equal(Middle.Y, camera.WorldToScreen(position).Y, 20f);
    }

    [Theory]
    [InlineData(1.3f, 15, 15.75f)]
    [InlineData(0.7f, 110, 104.5f)]
    public void Pinch_zooms_around_its_centre_and_springs_back_from_the_limit(float factor, float limit, float finalSize)
    {
        var point = TouchSystem.ScreenToFixedPoint(Middle);
        // Makes sure that the fingers are at least 40 pixels from the centre after the first step:
        // 40 * 1.3 = 52 when they spread, and 57.1 * 0.7 = 40 when they close.
        var halfDistance = 40 / MathF.Min(factor, 1);
        Devices.PressFinger(0, Middle - new Vector2(halfDistance, 0));
        Devices.PressFinger(1, Middle + new Vector2(halfDistance, 0));
        World.Step(Frame);
        MoveFingers(halfDistance *= factor);
        var now = TouchSystem.ScreenToFixedPoint(Middle);
        // After one step, the centre of the screen must still show the same point of the land, so
        // the zoom is centred between the fingers and not on the camera's target.
        Assert.Equal(point.x.ToFloat(), now.x.ToFloat(), 0.1f);
        Assert.Equal(point.y.ToFloat(), now.y.ToFloat(), 0.1f);
        // Twelve more steps scale the distance by about 23 or 0.014, far more than the limits
        // allow, so the size must stop at them.
        for (var i = 0; i < 12; i++)
            MoveFingers(halfDistance *= factor);
        Assert.Equal(limit, camera.Size, 0.01f);
        LiftAllFingers();
        Step(2);
        // With the fingers lifted, the size returns by 5 % into the allowed range: 15 * 1.05 =
        // 15.75 and 110 * 0.95 = 104.5.
        Assert.Equal(finalSize, camera.Size, 0.1f);

        // Moves both fingers by the same amount within one frame, so that their centre stays at
        // Middle and a shift of the view can't come from the fingers.
        void MoveFingers(float distance)
        {
            Devices.MoveFinger(0, Middle - new Vector2(distance, 0));
            Devices.MoveFinger(1, Middle + new Vector2(distance, 0));
            World.Step(Frame);
        }
    }

    /// <param name="hasDialogue">Whether a text of the tutorial is open. It locks the camera.</param>
    [Theory]
    [InlineData(60, 2.4f, false)]
    [InlineData(31, 0.2f, false)]
    [InlineData(31, 0.2f, true)]
    [InlineData(60, 0.02f, true)]
    public void Slow_or_slight_pinch_does_not_change_the_selection(float to, float seconds, bool hasDialogue)
    {
        if (hasDialogue)
            new NavigationUIAction(default(NavigationTextInfo), null).Perform();
        Step(0.1f);
        var castle = session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.Castle!)!;
        // Puts the castle between the two fingers, where a pinch mistaken for a tap would select
        // it.
        GameEnvironment.GetCameraSwipe()!.CenterOn(castle.Transform.Position);
        Input.Pinch(Middle, 30, to, seconds);
        Assert.Empty(session.FieldComponent.SelectedMapElements);
        castle.BuildModeSelect();
        // This pinch happens 250 pixels away from the castle, where a pinch mistaken for a tap
        // would clear the selection.
        Input.Pinch(Middle + new Vector2(0, 250), 30, to, seconds);
        Assert.Equal([castle], session.FieldComponent.SelectedMapElements);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Remaining_finger_drags_the_view_after_a_pinch(int remainingFinger)
    {
        Devices.PressFinger(0, Middle);
        Devices.PressFinger(1, Middle + new Vector2(200, 0));
        Step(0.1f);
        // Lifts the other finger: 1 - 0 = 1 and 1 - 1 = 0.
        Devices.LiftFinger(1 - remainingFinger);
        Step(0.1f);
        // Read after the pinch, so that only the movement of the remaining finger is measured.
        // That finger rests at Middle or 200 pixels right of it.
        var (position, from) = (camera.Transform.Position, Middle + new Vector2(200 * remainingFinger, 0));
        for (var i = 1; i <= 6; i++)
        {
            Devices.MoveFinger(remainingFinger, from + new Vector2(20 * i, 0));
            World.Step(Frame);
        }
        Devices.LiftFinger(remainingFinger);
        World.Step(Frame);
        // The point was at the centre of the screen before the drag, and the finger moved 6 * 20 =
        // 120 pixels. The view must follow by the whole distance, without the lag allowed at the
        // start of a new drag.
        Assert.Equal(120, camera.WorldToScreen(position).X - Screen.Width / 2f, 1f);
    }

    [Fact]
    public void Each_of_seven_fingers_notifies_only_its_own_handlers()
    {
        var manager = GameEnvironment.GetTouchGameFieldManager()!;
        var calls = new List<string>();
        for (var id = 0; id < TouchSystem.MAX_TOUCH_COUNT; id++)
        {
            // The lambdas need a variable of their own. A for loop has a single variable for all
            // rounds, so they would otherwise all report its final value.
            var handlerId = id;
            manager.AddBeginTouchObservers(touch => calls.Add($"{handlerId}+{touch.fingerId}"), id);
            manager.AddEndTouchObservers(touch => calls.Add($"{handlerId}-{touch.fingerId}"), id);
        }
        PressAllFingers();
        // The number of the handler stands before the sign and that of the finger after it, so a
        // touch that reaches a wrong handler shows up as, for example, 2+5. All begins come before
        // all ends.
        Assert.Equal(Enumerable.Range(0, 7).Select(static id => $"{id}+{id}").Concat(Enumerable.Range(0, 7).Select(static id => $"{id}-{id}")), calls);

        calls.Clear();
        // The observers stay registered, but the field must pass none of the touches on to them.
        manager.CanTouch = false;
        PressAllFingers();
        Assert.Empty(calls);

        // Touches positions beside the controls, because a control would claim the touch.
        void PressAllFingers()
        {
            for (var id = 0; id < TouchSystem.MAX_TOUCH_COUNT; id++)
                Devices.PressFinger(id, new Vector2(450 + 30 * id, 180));
            World.Step(Frame);
            LiftAllFingers();
        }
    }

    [Theory]
    [InlineData(false, "first+ ")]
    [InlineData(true, "first+ first- second- ")]
    public void Handler_that_claims_a_touch_is_the_last_to_receive_it(bool onlyItsBegin, string expected)
    {
        var calls = "";
        // The handlers of the lower priority are added first, so the expected order can only come
        // from the priorities and not from the order of registration.
        TouchSystem.AddBeginTouchObserver(TouchPriority.GameField, _ => calls += "second+ ", 3);
        TouchSystem.AddEndTouchObserver(TouchPriority.GameField, _ => calls += "second- ", 3);
        TouchSystem.AddEndTouchObserver(TouchPriority.Highest, _ => calls += "first- ", 3);
        TouchSystem.AddBeginTouchObserver(TouchPriority.Highest, _ =>
        {
            calls += "first+ ";
            // Claiming the current phase hides only the begin from the second handler, and both
            // still get the end. Claiming the whole touch also suppresses the end, even for the
            // handler that claimed it.
            if (onlyItsBegin)
                TouchSystem.InvalidateCurrentPhase(3);
            else
                TouchSystem.Invalidate(3);
        }, 3);
        Devices.PressFinger(3, Middle);
        World.Step(Frame);
        LiftAllFingers();
        Assert.Equal(expected, calls);
    }

    [Fact]
    public void Tap_that_closes_a_window_does_not_select_the_building_behind_it()
    {
        var castle = session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.Castle!)!;
        new CardMenuUIAction().Perform();
        Input.Device = PointingDevice.Mouse;
        Input.Press(GetScreenPosition(castle));
        Input.Wait(2 * Frame);
        // The window disappears between press and release, so at the release nothing covers the
        // castle any more. The touch must still belong to the window.
        GUIStackableView.CloseAllWindows();
        Input.Release();
        Step(0.1f);
        Assert.Empty(session.FieldComponent.SelectedMapElements);
    }

    /// <summary>The news window can open automatically during a touch.</summary>
    [Fact]
    public void Tap_interrupted_by_a_new_window_collects_no_resources()
    {
        var mine = session.FieldComponent!.GetMapElementComponent(Player.Instance!.Field.MapElements.OfType<ResourceProduceBuilding>().First(static it => it.ResType == ResourceType.Gold))!;
        var (pixel, gold) = (GetScreenPosition(mine), Player.Instance.Resources.Gold!.Amount);
        Input.Press(pixel);
        Input.Wait(Frame);
        // Opens a window while the finger is down on the mine. The release that follows must not
        // count as a tap on the mine.
        new CardMenuUIAction().Perform();
        Step(0.2f);
        Input.Release();
        Input.Wait(2 * Frame);
        Assert.Equal(gold, Player.Instance.Resources.Gold.Amount);
        GUIStackableView.CloseAllWindows();
        Step(1);
        Input.Tap(pixel);
        // The counter-check: the same tap without an interruption does collect gold, so the mine
        // had some to give and the pixel was right.
        Assert.True(Player.Instance.Resources.Gold.Amount > gold);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Tap_interrupted_by_a_message_has_no_effect_on_the_field(bool isMine)
    {
        // A tap would collect gold from the mine but select the castle. The test checks both
        // effects at the end, whichever element is used.
        MapElement element = isMine
            ? Player.Instance!.Field.MapElements.OfType<ResourceProduceBuilding>().First(static it => it.ResType == ResourceType.Gold)
            : session.FieldComponent!.Field.Castle!;
        var gold = Player.Instance!.Resources.Gold!.Amount;
        // Brings the element to the centre of the screen, so that the press at Middle hits it.
        GameEnvironment.GetCameraSwipe()!.CenterOn(session.FieldComponent!.GetMapElementComponent(element)!.Transform.Position);
        Input.Press(Middle);
        Input.Wait(Frame);
        new MessageBoxUIAction("", "?").Perform();
        Step(0.1f);
        Input.Release();
        Step(0.1f);
        Assert.Equal((gold, 0), (Player.Instance.Resources.Gold.Amount, session.FieldComponent.SelectedMapElements.Count));
    }

    /// <summary>The message disables the button before the field checks whether the press was on a button.</summary>
    [Fact]
    public void Dragging_from_a_button_while_a_message_opens_does_not_move_the_view()
    {
        var (position, button) = (camera.Transform.Position, GameEnvironment.GetNGUICamera()!.WorldToScreen(Scene.Find("AttackButton")!.Transform.Position));
        var message = new MessageBoxUIAction("", "?");
        // Runs at the start of the frames, before the rest of the frame handles the press, which
        // sets the order described above. The check keeps the message from being opened again in
        // later frames.
        World.AddToStage(FrameStage.Start, () =>
        {
            if (!message.View.IsCreated)
                message.Perform();
        });
        Input.Press(new Vector2(button.X, button.Y));
        Input.Wait(Frame);
        Input.Move(Middle, 0.2f);
        Input.Wait(Frame);
        // Exact equality, as the drag to the centre of the screen is long enough to move the view
        // if it were accepted.
        Assert.Equal(position, camera.Transform.Position);
    }

    /// <summary>At the start, the camera zooms in on the home base, and players may tap before the zoom has ended.</summary>
    [Fact]
    public void Tap_on_a_moving_view_selects_the_building_that_was_pressed()
    {
        var castle = session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.Castle!)!;
        // Starts the zoom to the home base again, since the constructor has already waited for the
        // first one to end.
        GameEnvironment.GetCameraPinch()!.SetDefault(null, 0.95f);
        Step(0.2f);
        var pixel = camera.WorldToScreen(castle.Transform.Position);
        Devices.PressFinger(0, new Vector2(pixel.X, pixel.Y));
        Step(0.2f);
        // Confirms the condition of the test: the castle has moved more than 30 pixels away from
        // the finger, so the release alone no longer points at the place that was pressed.
        Assert.True(Vector3.Distance(pixel, camera.WorldToScreen(castle.Transform.Position)) > 30);
        LiftAllFingers();
        Assert.Equal([castle], session.FieldComponent.SelectedMapElements);

        // A second tap, during which the finger trembles, must not move the selected building.
        pixel = camera.WorldToScreen(castle.Transform.Position);
        Devices.PressFinger(0, new Vector2(pixel.X, pixel.Y));
        World.Step(Frame);
        // Six pixels are within the distance of a tap. On a selected building, they could be taken
        // for the beginning of a move.
        Devices.MoveFinger(0, new Vector2(pixel.X - 6, pixel.Y));
        Step(0.2f);
        Assert.Equal(castle.MapElement!.MapPosition, castle.TemporaryOrRealPos);
        LiftAllFingers();
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.2f)]
    public void Drag_ending_on_a_building_does_not_select_it_during_a_zoom(float seconds)
    {
        var castle = session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.Castle!)!;
        GameEnvironment.GetCameraPinch()!.SetDefault(null, 0.95f);
        Step(0.5f);
        Input.Press(GetScreenPosition(castle) + new Vector2(200, 0));
        Input.Move(GetScreenPosition(castle) + new Vector2(100, 0), seconds);
        // The castle's position is computed anew for each step because the zoom keeps moving it.
        // Since the last jump and the release happen without a wait, the finger ends exactly on
        // the castle.
        Input.Move(GetScreenPosition(castle), 0);
        Input.Release();
        Input.Wait(2 * Frame);
        Assert.Empty(session.FieldComponent.SelectedMapElements);
    }

    /// <summary>The news window opens automatically on the home screen, even during a touch or a zoom.</summary>
    [Fact]
    public void Window_opening_during_a_touch_and_the_initial_zoom_causes_no_exception()
    {
        // Recording has to start before the touch, so that exceptions logged in any of the
        // following frames are collected.
        var errors = LoggedExceptions.Record();
        GameEnvironment.GetCameraPinch()!.SetDefault(null, 0.95f);
        Step(0.5f);
        Input.Press(Middle);
        Input.Wait(2 * Frame);
        new CardMenuUIAction().Perform();
        Step(0.2f);
        ErrorList.AssertEmpty(errors);
    }

    [Fact]
    public void Tap_selects_the_pressed_building_even_if_it_moved_below_a_button()
    {
        var castle = session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.Castle!)!;
        var button = GameEnvironment.GetNGUICamera()!.WorldToScreen(Scene.Find("AttackButton")!.Transform.Position);
        Input.Press(GetScreenPosition(castle));
        Input.Wait(Frame);
        // Shifts the camera so that the castle appears at the button's pixel. The point shown
        // there is computed at the castle's depth (its Z is kept), and the camera moves by the
        // difference between the castle and this point.
        camera.Transform.Position += castle.Transform.Position - camera.ScreenToWorld(camera.WorldToScreen(castle.Transform.Position) with { X = button.X, Y = button.Y });
        Input.Release();
        Input.Wait(2 * Frame);
        Assert.Equal([castle], session.FieldComponent.SelectedMapElements);
    }

    [Fact]
    public void View_does_not_jump_back_when_a_second_finger_joins_a_drag()
    {
        var position = camera.Transform.Position;
        Input.Press(Middle);
        Input.Wait(2 * Frame);
        Input.Move(Middle + new Vector2(100, 0), 0.1f);
        // The second finger turns the drag into a gesture of two fingers. Its centre lies
        // elsewhere than the first finger, so the view would jump if it switched from one to the
        // other directly.
        Devices.PressFinger(1, Middle + new Vector2(0, 200));
        for (var distance = 120; distance <= 200; distance += 20)
        {
            var before = camera.WorldToScreen(position).X;
            Input.Move(Middle + new Vector2(distance, 0), Frame);
            // The finger moves on to the right by 20 pixels per round. The land may stop, but must
            // not go back by more than 0.1 pixels.
            Assert.True(camera.WorldToScreen(position).X >= before - 0.1f);
        }
    }

    /// <summary>A click with the right mouse button must not disturb the drag.</summary>
    [Theory]
    [InlineData(PointingDevice.Finger)]
    [InlineData(PointingDevice.Mouse)]
    public void Quickly_dragged_building_stays_where_it_was_released(PointingDevice device)
    {
        Input.Device = device;
        var (storage, pixel) = SelectStorage();
        var (originalPosition, offset) = (storage.Transform.Position, new Vector2(0, 150));
        Input.Press(pixel);
        Input.Wait(2 * Frame);
        // Button 1 is pressed and released while the first pointer still holds the building.
        Devices.PressButton(1);
        Input.Wait(2 * Frame);
        Devices.ReleaseButton(1);
        Input.Wait(2 * Frame);
        // Movement and release follow without a wait, so the building has to take its position
        // from the release itself and not from a frame during the drag.
        Input.Move(pixel + offset, 0);
        Input.Release();
        Input.Wait(3 * Frame);
        var moved = camera.WorldToScreen(storage.Transform.Position) - camera.WorldToScreen(originalPosition);
        // Allows 40 pixels because a building snaps to positions of the map and can't stop exactly
        // below the pointer.
        Assert.InRange(Vector2.Distance(offset, new Vector2(moved.X, moved.Y)), 0, 40);
    }

    /// <summary>Drags the building to the next possible position, with a slightly inaccurate movement.</summary>
    [Theory]
    [InlineData(2, 0)]
    [InlineData(-2, 0)]
    [InlineData(0, 2)]
    [InlineData(0, -2)]
    public void Dragged_building_snaps_to_the_nearest_position(int x, int y)
    {
        var (storage, pixel) = SelectStorage();
        var (field, originalPosition) = (session.FieldComponent!, storage.MapElement!.Position);
        // Distance on the screen between two positions of the map that differ by x and y. It
        // depends on the camera, so it can't be a constant.
        var offset = camera.WorldToScreen(field.GetWorldPositionFromFixedPointPosition(originalPosition + new VectorFixedPoint2(x, y)))
            - camera.WorldToScreen(field.GetWorldPositionFromFixedPointPosition(originalPosition));
        foreach (var tremor in (int[])[-4, 4])
        {
            Input.Press(pixel);
            Input.Move(pixel + new Vector2(offset.X + tremor, offset.Y), 2 * Frame);
            Step(0.1f);
            // A position of the map is a single number, counted row by row: a step of (2, 0) adds
            // 2, and (0, -2) subtracts twice the width.
            Assert.Equal(storage.MapElement.MapPosition + x + y * field.Field.Map.Width, storage.TemporaryOrRealPos);
            // Moves back before the release, so that the building is dropped where it was and the
            // second round starts under the same conditions.
            Input.Move(pixel, 0);
            Input.Release();
            Step(0.2f);
        }
    }

    [Fact]
    public void Pinch_starting_on_a_selected_building_zooms_without_moving_it()
    {
        var (storage, pixel) = SelectStorage();
        var (originalPosition, size) = (storage.Transform.Position, camera.Size);
        Devices.PressFinger(0, pixel);
        World.Step(Frame);
        // Comes one frame after the first finger, when the touch could already have begun to drag
        // the selected building.
        Devices.PressFinger(1, pixel + new Vector2(100, 0));
        for (var i = 1; i <= 8; i++)
        {
            World.Step(Frame);
            // Only the first finger moves, 15 pixels per frame. The distance grows from 100 to 220
            // pixels, which must make the view smaller, that is, zoom in.
            Devices.MoveFinger(0, pixel - new Vector2(15 * i, 0));
        }
        LiftAllFingers();
        Assert.Equal((originalPosition, true), (storage.Transform.Position, storage.IsSelected()));
        Assert.True(camera.Size < size);
    }

    [Fact]
    public void Dragging_keeps_the_selection_during_server_requests_or_with_a_locked_camera()
    {
        var castle = session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.Castle!)!;
        (Input.Device, Input.FrameInterval) = (PointingDevice.Finger, 1 / 15f);
        var pixel = GetScreenPosition(castle);
        Input.Press(pixel + new Vector2(0, 250));
        Input.Wait(0.05f);
        // Acts as a pending server request. It ends before the release, so the game sees a normal
        // release on the castle without having seen the whole drag.
        Loader.AwaitedAnswerCount++;
        Input.Move(pixel, 0.2f);
        Loader.AwaitedAnswerCount--;
        Input.Release();
        Input.Wait(0.5f);
        // The finger was released on the castle, but came from 250 pixels away, so this isn't a
        // tap.
        Assert.Empty(session.FieldComponent.SelectedMapElements);

        Input.Tap(pixel);
        Step(0.5f);
        Input.Press(pixel + new Vector2(0, 250));
        Input.Wait(0.05f);
        TouchSystem.Lock(this);
        // The locked camera doesn't follow this drag. Its release on the field must nevertheless
        // not be taken for a tap, which would deselect the castle.
        Input.Move(pixel + new Vector2(200, 250), 0.2f);
        Input.Release();
        Input.Wait(0.5f);
        Assert.Equal([castle], session.FieldComponent.SelectedMapElements);
    }

    [Fact]
    public void Selected_building_stays_selected_if_a_server_request_interrupts_the_touch()
    {
        var (storage, pixel) = SelectStorage();
        Input.Press(pixel);
        Input.Wait(2 * Frame);
        // The request begins after the press and ends before the release, so the building misses
        // the movement in between. The release must not be taken for a tap beside it.
        Loader.AwaitedAnswerCount++;
        Input.Move(pixel + new Vector2(200, 0), 0.2f);
        Loader.AwaitedAnswerCount--;
        Input.Release();
        Input.Wait(0.1f);
        Assert.True(storage.IsSelected());
    }

    [Fact]
    public void Drag_back_to_a_building_with_a_locked_camera_selects_nothing()
    {
        var pixel = GetScreenPosition(session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.Castle!)!);
        TouchSystem.Lock(this);
        Input.Press(pixel);
        Input.Move(pixel + new Vector2(200, 0), 0.2f);
        // The finger returns to where it was pressed. Comparing only the start and the end would
        // make this a tap, so the distance reached in between has to count.
        Input.Move(pixel, 0.2f);
        Input.Release();
        Input.Wait(0.1f);
        Assert.Empty(session.FieldComponent.SelectedMapElements);
    }

    [Fact]
    public void Click_right_after_zooming_with_the_wheel_selects_a_building()
    {
        var castle = session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.Castle!)!;
        Input.Device = PointingDevice.Mouse;
        var pixel = GetScreenPosition(castle);
        // The tap follows without a wait, while the view may still be reacting to the wheel.
        Input.Scroll(pixel, 1);
        Input.Tap(pixel);
        Assert.Equal([castle], session.FieldComponent.SelectedMapElements);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Quick_repeated_clicks_on_a_building_keep_it_selected(bool isGuest)
    {
        if (isGuest)
            VisitOtherBase();
        // Looked up only after the visit, which replaces the player's own field with another one.
        var castle = session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.Castle!)!;
        var pixel = GetScreenPosition(castle);
        for (var click = 0; click < 3; click++)
        {
            Input.Tap(pixel);
            Step(0.1f);
            // A click on a selected building normally deselects it, as the end of the test shows.
            // Clicks that follow after 0.1 s must not do so, or a double click would select
            // nothing.
            Assert.True(castle.IsSelected());
        }
        Step(0.5f);
        Input.Tap(pixel);
        Assert.False(castle.IsSelected());
    }

    [Fact]
    public void A_double_click_buys_one_wall()
    {
        StartPlacingWall();
        var walls = CountWalls();
        // Both clicks go to the same pixel. After the first, the button for the next wall may
        // already be there, but the second click must not buy it.
        Input.Tap(GetPurchaseButtonPosition(), times: 2);
        Assert.Equal(walls + 1, CountWalls());
        Step(0.5f);
        // After a pause, a click is deliberate again. The position is computed anew because the
        // button now belongs to the next wall.
        Input.Tap(GetPurchaseButtonPosition());
        Assert.Equal(walls + 2, CountWalls());
    }

    /// <summary>The button for buying the next wall often appears under the pointer.</summary>
    [Fact]
    public void Continued_clicking_buys_one_wall_per_click()
    {
        StartPlacingWall();
        var walls = CountWalls();
        for (var i = 0; i < 4; i++)
        {
            // Clicks that are 0.25 s apart count one by one: 4 rounds of 2 clicks buy 8 walls.
            // Within a round, the second click doesn't follow the button, so the next one has to
            // appear under the pointer.
            Input.Tap(GetPurchaseButtonPosition(), times: 2, pause: 0.25f);
            Step(0.25f);
        }
        Assert.Equal(walls + 8, CountWalls());
    }

    /// <summary>
    /// If the view centred on each new wall, the wall's buttons would move away from the pointer. If the view didn't move at all, the home screen
    /// could cover the buttons of a wall near a corner.
    /// </summary>
    [Fact]
    public void View_moves_only_as_far_as_needed_to_show_a_new_wall()
    {
        // Places the wall near a corner of the screen, at 10 % of its width and 20 % of its
        // height.
        StartPlacingWall(TouchSystem.ScreenToFixedPoint(new Vector2(Screen.Width * 0.1f, Screen.Height * 0.2f)));
        var button = GetPurchaseButtonPosition();
        // The button has to come in to between 20 % and 30 %. Around 50 % would mean that the view
        // had centred on the wall.
        Assert.InRange(button.X / Screen.Width, 0.2f, 0.3f);
        Assert.InRange(button.Y / Screen.Height, 0.2f, 0.3f);
    }

    [Fact]
    public void Tap_on_a_scrolling_list_stops_it_without_selecting_an_item()
    {
        new BuildingsShopUIAction<TrapShopUIView>().Perform();
        Step(1);
        var clicks = 0;
        foreach (var item in GUIView.CreatedViews.OfType<TrapShopUIView>().Single().RootObject!.GetComponentsInChildren<VKUIElementComponentNGUI>())
        {
            // Removes the items' own actions, so that a click is only counted and doesn't start a
            // purchase.
            item.ClearEvents();
            item.ClickEvent += _ => clicks++;
        }
        Input.Flick(Middle, Middle - new Vector2(150, 0), 0.12f);
        // Follows the flick at once, while the list is still moving.
        Input.Tap(Middle);
        Assert.Equal(0, clicks);
        Step(0.5f);
        Input.Tap(Middle);
        // The same tap on the resting list selects an item, so there is one at this place and the
        // first tap was really suppressed.
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Tap_tolerance_grows_with_the_pixel_density()
    {
        World.Module<Drawing>().Device = new NullDevice(2560, 1440, scale: 2);
        // Lets the game adopt the new window before the castle's position is computed for it.
        Step(0.1f);
        var castle = session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.Castle!)!;
        Input.Press(GetScreenPosition(castle));
        Input.Move(GetScreenPosition(castle) + new Vector2(20, 0), 2 * Frame);
        Input.Wait(Frame);
        Input.Release();
        Input.Wait(2 * Frame);
        Assert.Equal([castle], session.FieldComponent.SelectedMapElements);
    }

    [Theory]
    [InlineData(MapType.Castle)]
    [InlineData(MapType.ResourceProduction)]
    public void Triple_click_on_a_building_does_not_press_the_buttons_that_appear(MapType type)
    {
        VisitOtherBase();
        var building = session.FieldComponent!.GetMapElementComponent(session.FieldComponent.Field.MapElements.First(it => it.MapType == type))!;
        // Selects the building once just to learn where its info button appears, then deselects it
        // again.
        building.BuildModeSelect();
        Step(1);
        var button = GUIView.CreatedViews.OfType<VisitorGroupButtonUIView>().Single().RootObject!.FindInChildren("InfoButton")!;
        var info = GameEnvironment.GetNGUICamera()!.WorldToScreen(button.Transform.Position);
        session.FieldComponent.Deselect();
        Step(1);
        // Moves the camera so that the building lies exactly where its info button will appear.
        // The first click then selects the building and brings the button under the pointer.
        camera.Transform.Position += camera.ScreenToWorld(camera.WorldToScreen(building.Transform.Position)) - camera.ScreenToWorld(info);
        var pixel = new Vector2(info.X, info.Y);
        Input.Tap(pixel);
        Assert.True(building.IsSelected());
        Step(0.1f);
        Input.Tap(pixel, times: 2);
        // The two quick clicks hit the button, but belong to the series that selected the
        // building. The single click after a pause opens the window.
        Assert.Empty(GUIView.CreatedViews.OfType<BuildingInfoUIView>());
        Step(0.5f);
        Input.Tap(pixel);
        Assert.Single(GUIView.CreatedViews.OfType<BuildingInfoUIView>());
    }

    /// <summary>If a removed object stayed selected, the buttons of other buildings wouldn't appear.</summary>
    [Theory]
    [InlineData(MapType.Obstacle)]
    [InlineData(MapType.Cannon)]
    public void Tap_that_ends_when_a_construction_completes_selects_no_removed_object(MapType type)
    {
        var (view, field) = (session.FieldComponent!, Player.Instance!.Field);
        var oldView = view.GetMapElementComponent(field.MapElements.First(it => it.MapType == type))!;
        GameEnvironment.GetCameraSwipe()!.CenterOn(oldView.Transform.Position);
        oldView.BuildModeSelect();
        // An obstacle is cleared through a purchase, while a cannon is upgraded. Both leave an
        // element with work in progress on the field.
        if (type == MapType.Obstacle)
            PurchaseBuildingHoverButtonUIAction.PurchaseBuilding(oldView, null);
        else
            UpgradeBuildingUIAction.UpgradeSelectedBuildings(null, static () => { }, false);
        view.Deselect();
        Step(1);
        var work = field.MapElements.First(static it => it.GetBuildingState() is BuildingState.UnderConstruction or BuildingState.Upgrading);
        Input.Press(GetScreenPosition(view.GetMapElementComponent(work)!));
        Input.Wait(2 * Frame);
        // A start in 1970 makes the work overdue, so it completes between the press and the
        // release and the pressed element can be replaced during the tap.
        work.SetBuildStartTime(DateTime.UnixEpoch);
        Input.Release();
        Step(6);
        // The selection may be empty or hold a new object, but none that has been destroyed.
        Assert.DoesNotContain(view.SelectedMapElements, static it => !it.Exists());
    }

    [Fact]
    public void Building_completed_while_dragged_stays_where_it_is_dropped()
    {
        var (view, field) = (session.FieldComponent!, Player.Instance!.Field);
        var storage = field.GetBuildingByBuildingType(VKBuildingType.GoldStorage)!;
        view.GetMapElementComponent(storage)!.BuildModeSelect();
        UpgradeBuildingUIAction.UpgradeSelectedBuildings(null, static () => { }, false);
        Step(0.5f);
        var draggedView = Assert.Single(view.SelectedMapElements);
        var pixel = GetScreenPosition(draggedView);
        Input.Press(pixel);
        Input.Move(pixel + new Vector2(0, 150), 0.2f);
        // Completes the upgrade in the middle of the drag. The second half of the movement must
        // still reach the building.
        draggedView.MapElement!.InstantlyComplete(checkCompletion: false);
        Input.Move(pixel + new Vector2(0, 300), 0.2f);
        Input.Wait(Frame);
        // Read before the release, as this is where the player sees the building when letting go.
        var target = draggedView.TemporaryOrRealPos;
        Input.Release();
        Step(0.2f);
        // Looked up again instead of using the earlier element, so that the check applies to what
        // the field holds now.
        var finished = field.GetBuildingByBuildingType(VKBuildingType.GoldStorage)!;
        // Makes sure that the drag has changed the position at all. Otherwise the next check would
        // prove nothing.
        Assert.NotEqual(storage.MapPosition, target);
        Assert.Equal((target, 1, BuildingState.Normal), (finished.MapPosition, finished.Level, finished.GetBuildingState()));
    }

    [Theory]
    [InlineData(12, false, true)]
    [InlineData(16, false, false)]
    [InlineData(20, true, true)]
    public void Tap_on_a_bubble_tolerates_slight_movement_like_one_on_the_field(float distance, bool isReleasedImmediately, bool isTap)
    {
        // Adds up gold and wheat, because the bubble that is found may belong to either resource.
        var (bubble, amount) = (Scene.Find("CollectHoverButton")!, Player.Instance!.Resources.Gold!.Amount + Player.Instance.Resources.Wheat!.Amount);
        Input.Press(GetScreenPosition(bubble.Transform));
        Input.Wait(2 * Frame);
        Input.Move(GetScreenPosition(bubble.Transform) + new Vector2(distance, 0), 0);
        // If the pointer rests at its new position for 0.1 s, 12 pixels are tolerated but 16
        // aren't. If it is released at once, even 20 pixels count as a tap.
        Input.Wait(isReleasedImmediately ? 0 : 0.1f);
        Input.Release();
        Step(0.2f);
        Assert.Equal(isTap, Player.Instance.Resources.Gold.Amount + Player.Instance.Resources.Wheat!.Amount > amount);
    }

    [Fact]
    public void Dragging_the_field_from_a_bubble_collects_no_resources()
    {
        var (gold, wheat) = (Player.Instance!.Resources.Gold!.Amount, Player.Instance.Resources.Wheat!.Amount);
        var bubble = Scene.Find("CollectHoverButton")!.Transform;
        var target = GetScreenPosition(bubble) - new Vector2(120, 0);
        Input.Drag(GetScreenPosition(bubble), target);
        // The field has moved with the finger, so the bubble is still under the finger.
        Assert.Equal(0, Vector2.Distance(target, GetScreenPosition(bubble)), 1f);
        Assert.Equal((gold, wheat), (Player.Instance.Resources.Gold.Amount, Player.Instance.Resources.Wheat.Amount));
        // Removes the bubble, so that the tap reaches the field. The building selected there shows
        // that the drag ended above one.
        bubble.SceneObject.SetActive(false);
        Input.Tap(target);
        Assert.Single(session.FieldComponent!.SelectedMapElements);
    }

    [Fact]
    public void Double_click_on_a_bubble_does_not_select_the_building_below_it()
    {
        Input.Device = PointingDevice.Mouse;
        var pixel = GetScreenPosition(Scene.Find("CollectHoverButton")!.Transform);
        // The first click collects the resource and removes the bubble, so the second one hits the
        // building below.
        Input.Tap(pixel, times: 2);
        Assert.Empty(session.FieldComponent!.SelectedMapElements);
        Step(0.5f);
        Input.Tap(pixel);
        // After a pause, the same click does select a building, so there is one at this pixel.
        Assert.Single(session.FieldComponent.SelectedMapElements);
    }

    [Fact]
    public void Field_can_be_dragged_immediately_from_where_a_bubble_was_collected()
    {
        var pixel = GetScreenPosition(Scene.Find("CollectHoverButton")!.Transform);
        Input.Tap(pixel);
        var before = camera.Transform.Position;
        // Starts without a pause. The time in which repeated clicks are ignored must not block a
        // drag.
        Input.Drag(pixel, pixel - new Vector2(120, 0), 0.16f);
        Assert.True(Vector3.Distance(before, camera.Transform.Position) > 1);
    }

    [Fact]
    public void Double_click_that_closes_a_window_does_not_press_the_button_below()
    {
        new MessageBoxUIAction("", "?").Perform();
        Step(1);
        var ok = Scene.Find("OkButton")!;
        var below = Scene.Find("AttackButton")!.GetComponentInChildren<VKUIElementComponentNGUI>()!;
        // Moves the button of the home screen behind the OK button, so that it lies under the
        // pointer once the message has closed.
        below.Transform.Position = ok.Transform.Position;
        var clicks = 0;
        below.ClickEvent += _ => clicks++;
        Input.Device = PointingDevice.Mouse;
        var pixel = GameEnvironment.GetNGUICamera()!.WorldToScreen(ok.Transform.Position) is var position ? new Vector2(position.X, position.Y) : default;
        Input.Tap(pixel);
        Step(0.2f);
        // Confirms that the first click has closed the message and that nothing covers the button
        // below during the second one.
        Assert.False(ok.Exists());
        Input.Tap(pixel);
        // The second click comes 0.2 s after the first and must be ignored, while the one after a
        // further 0.5 s counts.
        Assert.Equal(0, clicks);
        Step(0.5f);
        Input.Tap(pixel);
        Assert.Equal(1, clicks);
    }

    /// <summary>The tutorial restricts taps to a part of the screen.</summary>
    [Theory]
    [InlineData(0, 0, "done end ")]
    [InlineData(19, -19, "done end ")]
    [InlineData(21, 0, "")]
    [InlineData(0, -21, "")]
    public void Touch_limit_accepts_only_taps_inside_it_and_then_ends(float x, float y, string expected)
    {
        var calls = "";
        TouchSystem.AddEndTouchObserver(TouchPriority.Highest, _ => calls += "end ", 0);
        // The limit reaches 20 to each side of the centre: 19 is inside and 21 outside, separately
        // for x and y.
        TouchSystem.LimitTouchTo(camera.ScreenToWorld(new Vector3(Middle, 10)), false, new Vector3(20, 20, 0), () => calls += "done ");
        TouchSystem.DisableTouchLimit = true;
        Devices.PressFinger(0, Middle + new Vector2(x, y));
        World.Step(Frame);
        // While the limit applies, the view can't be swiped, and a finger outside the limit is
        // recognised as soon as it is pressed.
        Assert.Equal((expected.Length == 0, false), (TouchSystem.IsTouchOutsideLimit(0), TouchSystem.SwipeEnabled));
        LiftAllFingers();
        // An accepted tap first runs the limit's callback and then the end observer, and swiping
        // is allowed again. A rejected tap reaches neither, and the limit stays in force.
        Assert.Equal((expected, expected.Length > 0), (calls, TouchSystem.SwipeEnabled));
    }

    /// <summary>
    /// Selects the gold storage directly, without a tap. The returned pixel is valid only as long
    /// as neither the camera nor the building moves.
    /// </summary>
    private (MapElementComponent Storage, Vector2 Pixel) SelectStorage()
    {
        var storage = session.FieldComponent!.GetMapElementComponent(Player.Instance!.Field.GetBuildingByBuildingType(VKBuildingType.GoldStorage)!)!;
        storage.BuildModeSelect();
        Step(0.5f);
        return (storage, GetScreenPosition(storage));
    }

    /// <summary>
    /// Puts a wall on the field that still has to be bought, so CountWalls doesn't include it yet.
    /// Fails at once if it can't be placed. Without a position, TryBuildMapElement gets null.
    /// </summary>
    private void StartPlacingWall(VectorFixedPoint2? position = null)
    {
        var type = Player.Instance!.Field.MapElementMasterType;
        Assert.True(session.FieldComponent!.TryBuildMapElement(MapElementMasterGetter.Get((int)VKBuildingType.Wall, type), position));
        Step(1);
    }

    /// <summary>
    /// Finds the button at each call, since it moves with the wall and the view.
    /// </summary>
    private Vector2 GetPurchaseButtonPosition() => GetScreenPosition(Scene.Find("PurchaseButton")!.Transform);

    /// <summary>
    /// Drops the depth from the screen position, as pointers need only x and y. The result becomes
    /// outdated when the camera moves.
    /// </summary>
    private Vector2 GetScreenPosition(Component component) => camera.WorldToScreen(component.Transform.Position) is var pixel ? new Vector2(pixel.X, pixel.Y) : default;

    /// <summary>
    /// Leaves out the wall that is being placed, so the number grows only with a purchase.
    /// </summary>
    private static int CountWalls() => Player.Instance!.Field.MapElements.Count(static it => it is Wall && !it.RequiresPurchase());

    /// <summary>Returns how far the view moves during the given number of frames.</summary>
    private float MeasureMovement(int frames)
    {
        var before = camera.Transform.Position;
        for (var i = 0; i < frames; i++)
            World.Step(Frame);
        // Compares just the start and the end, so a movement that returns to its start counts as
        // zero.
        return Vector3.Distance(before, camera.Transform.Position);
    }

    /// <summary>Visits a copy of the player's base as if it belonged to another player. Nothing can be changed there.</summary>
    private void VisitOtherBase()
    {
        // The target must be set before the transition, which shows the field of this player.
        session.TargetPlayer = session.ClonePlayer(Player.Instance!);
        session.TransitionToMode(GameMode.VISITOR, false, null, null, null, null);
        // The mode can change before the field exists, so the field and the loader are awaited as
        // well.
        WaitUntil(() => session is { currentMode: GameMode.VISITOR, IsCreatedField: true } && !Loader.IsLoading);
        Step(3);
    }

    /// <summary>
    /// Lifts every possible finger, pressed or not, and runs two frames, so that callers can check
    /// the outcome of the release directly.
    /// </summary>
    private void LiftAllFingers()
    {
        for (var id = 0; id < TouchSystem.MAX_TOUCH_COUNT; id++)
            Devices.LiftFinger(id);
        World.Step(Frame);
        World.Step(Frame);
    }
}

/*
 * Feeds hand-made SDL events to a WindowInput and checks what a game then reads. Process hands
 * each event to the InputDevices of the world, and world.Step runs the frame after which Input
 * shows the result, so the tests send first, step next and look last. How many events come before
 * a step is part of what is tested. Each test gets its own world and WindowInput, because xUnit
 * creates the class anew for each case.
 */
using System.Numerics;
using SDL;

namespace Tovari.Engine.Tests;

/// <summary>Tests how SDL events become the input that the game reads, on a screen of 1280 × 720.</summary>
public sealed class WindowInputTests : IDisposable
{
    private readonly World world = new();
    private readonly WindowInput input;

    public WindowInputTests() => input = new WindowInput(world.Module<InputDevices>());

    public void Dispose() => world.Dispose();

    /// <summary>As in a slow frame during which the player clicks and then moves the mouse on.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(2, 2)]
    [InlineData(3, 1)]
    public void A_click_within_one_frame_keeps_its_position(byte systemButton, int button)
    {
        // Press, release and motion all arrive before the first step. SDL counts y from the top
        // and the game from the bottom, so 90 becomes 720 - 90 = 630, 95 becomes 625 and 30
        // becomes 690. SDL numbers the middle button 2 and the right one 3, while the game has
        // them as 2 and 1.
        Send(systemButton, isDown: true, 400, 90);
        Send(systemButton, isDown: false, 410, 95);
        input.Process(new SDL_Event { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = 20, y = 30 } });
        // The two calls run from left to right and each steps one frame, so the press fills the
        // first frame and the release the second. Both keep the position of their own event,
        // although the mouse has long moved on. The motion shows only after the third step.
        Assert.Equal([(TouchPhase.Began, new Vector2(400, 630)), (TouchPhase.Ended, new Vector2(410, 625))], [StepAndGetTouch(), StepAndGetTouch()]);
        world.Step();
        Assert.Equal(new Vector2(20, 690), Input.MousePosition);

        (TouchPhase, Vector2) StepAndGetTouch()
        {
            world.Step();
            return (Input.GetTouch(button).Phase, Input.GetTouch(button).Position);
        }
    }

    [Fact]
    public void Losing_focus_cancels_a_held_mouse_button()
    {
        Send(1, isDown: true, 400, 90);
        world.Step();
        input.Process(new SDL_Event { type = (uint)SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST });
        // The release comes after the focus is lost but before the frame, and must not turn the
        // canceled press into one that ended normally.
        Send(1, isDown: false, 400, 90);
        world.Step();
        Assert.Equal(TouchPhase.Canceled, world.Module<InputDevices>().Button(0).Phase);
    }

    [Fact]
    public void Each_finger_is_reported_as_a_separate_touch()
    {
        Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, 901, 0.25f);
        Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, 902, 0.5f);
        world.Step();
        Touch(SDL_EventType.SDL_EVENT_FINGER_UP, 901, 0.25f);
        Touch(SDL_EventType.SDL_EVENT_FINGER_MOTION, 902, 0.75f);
        world.Step();
        // SDL gives finger positions as fractions of the window: 0.25 × 1280 = 320 and 0.75 × 1280
        // = 960. The ids are small numbers given out by the engine, not the 901 and 902 of SDL.
        Assert.Equal([(0, TouchPhase.Ended, 320f), (1, TouchPhase.Moved, 960f)], Input.Touches.Select(static t => (t.Id, t.Phase, t.Position.X)));

        Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, 903, 0);
        world.Step();
        world.Step();
        // Finger 903 takes id 0, which 901 has left free. Finger 902 sends nothing in these
        // frames, yet stays listed and keeps id 1.
        Assert.Equal([0, 1], Input.Touches.Select(static t => t.Id));

        void Touch(SDL_EventType type, ulong finger, float x)
            => input.Process(new SDL_Event { tfinger = new() { type = type, fingerID = (SDL_FingerID)finger, x = x, y = 0.5f } });
    }

    [Fact]
    public void A_pen_reported_as_both_mouse_and_finger_presses_only_once()
    {
        Send(1, isDown: true, 400, 90);
        // The touch id marks this finger as a pen, whose press has already come as a mouse button.
        // It must add no touch, or one tap would count twice.
        input.Process(new SDL_Event { tfinger = new() { type = SDL_EventType.SDL_EVENT_FINGER_DOWN, touchID = SDL3.SDL_PEN_TOUCHID, fingerID = (SDL_FingerID)1 } });
        world.Step();
        Assert.Equal((true, 0), (Input.IsButtonHeld(0), Input.Touches.Count));
    }

    [Fact]
    public void Shift_is_held_until_both_Shift_keys_are_released()
    {
        Send(SDL_Scancode.SDL_SCANCODE_LSHIFT, SDL_Keycode.SDLK_LSHIFT, isDown: true);
        Send(SDL_Scancode.SDL_SCANCODE_RSHIFT, SDL_Keycode.SDLK_RSHIFT, isDown: true);
        world.Step();
        Send(SDL_Scancode.SDL_SCANCODE_LSHIFT, SDL_Keycode.SDLK_LSHIFT, isDown: false);
        // Both keys stand for the one Key.Shift. The right one is still down here, so the release
        // of the left one alone must not end it.
        Assert.True(StepAndCheckShift());
        Send(SDL_Scancode.SDL_SCANCODE_RSHIFT, SDL_Keycode.SDLK_RSHIFT, isDown: false);
        Assert.False(StepAndCheckShift());

        bool StepAndCheckShift()
        {
            world.Step();
            return Input.IsKeyHeld(Key.Shift);
        }
    }

    [Fact]
    public void Enter_is_not_reported_when_it_confirms_composed_text()
    {
        world.Module<InputDevices>().Composition = "城";
        Send(SDL_Scancode.SDL_SCANCODE_RETURN, SDL_Keycode.SDLK_RETURN, isDown: true);
        // The composition is empty again before the frame runs, so the frame alone can't tell that
        // Enter confirmed text. That has to be noticed while the events come in.
        world.Module<InputDevices>().Composition = "";
        Send(SDL_Scancode.SDL_SCANCODE_RETURN, SDL_Keycode.SDLK_RETURN, isDown: false);
        world.Step();
        Assert.False(Input.WasKeyPressed(Key.Enter));
    }

    private void Send(SDL_Scancode scancode, SDL_Keycode key, bool isDown)
    {
        var type = isDown ? SDL_EventType.SDL_EVENT_KEY_DOWN : SDL_EventType.SDL_EVENT_KEY_UP;
        input.Process(new SDL_Event { key = new() { type = type, scancode = scancode, key = key, down = isDown } });
    }

    /// <summary>Sends a mouse event. x and y are pixels from the top left.</summary>
    private void Send(byte button, bool isDown, float x, float y)
    {
        var type = isDown ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP;
        input.Process(new SDL_Event { button = new() { type = type, button = button, down = isDown, x = x, y = y } });
    }
}

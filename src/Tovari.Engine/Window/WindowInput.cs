using System.Numerics;
using SDL;
using static SDL.SDL_Keycode;

namespace Tovari.Engine;

/// <summary>Passes the window's input events to <see cref="InputDevices"/>, with positions in pixels from the bottom left.</summary>
internal sealed class WindowInput(InputDevices devices)
{
    private readonly Dictionary<SDL_Scancode, Key> heldKeys = [];

    /// <summary>SDL's ids of the fingers on the screen. The index is the id that the game uses for the finger; null if that id is free.</summary>
    private readonly SDL_FingerID?[] fingers = new SDL_FingerID?[InputDevices.MaxTouches];

    /// <param name="pixelDensity">See <see cref="SystemWindow.PixelDensity"/>.</param>
    /// <returns>Whether the event is an input of the player.</returns>
    public bool Process(in SDL_Event it, float pixelDensity = 1)
    {
        switch (it.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                MoveMouse(it.motion.x, it.motion.y);
                return true;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                MoveMouse(it.button.x, it.button.y);
                ProcessButton(it.button);
                return true;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                devices.Scroll(it.wheel.y, it.wheel.x);
                return true;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
            case SDL_EventType.SDL_EVENT_FINGER_UP:
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                ProcessFinger(it.tfinger);
                return true;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
            case SDL_EventType.SDL_EVENT_KEY_UP:
                ProcessKey(it.key);
                return true;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                devices.UpdateComposition(it.edit.GetText() ?? "", it.edit.start, it.edit.length);
                return true;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                devices.Type(it.text.GetText() ?? "");
                return true;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                // The keys need no code here, because SDL itself sends an event for the release of each held key.
                for (var button = 0; button < InputDevices.MaxTouches; button++)
                    devices.CancelButton(button);
                return false;
            default:
                return false;
        }

        void MoveMouse(float x, float y) => devices.MoveMouse(new Vector2(x * pixelDensity, Screen.Height - y * pixelDensity));
    }

    private void ProcessButton(in SDL_MouseButtonEvent it)
    {
        // SDL counts from 1: left, wheel, right. The game counts from 0: left, right, wheel.
        var button = it.button switch { 2 => 2, 3 => 1, var other => other - 1 };
        if (button >= InputDevices.MaxTouches)
            return;
        if (it.down)
            devices.PressButton(button);
        else
            devices.ReleaseButton(button);
    }

    private void ProcessFinger(in SDL_TouchFingerEvent it)
    {
        // Ignores pens, because SDL also reports them as a mouse.
        if (it.touchID == SDL3.SDL_PEN_TOUCHID)
            return;
        var isNew = it.type == SDL_EventType.SDL_EVENT_FINGER_DOWN;
        // A new finger gets the first free id. If no id is free, the finger is ignored until it is lifted.
        var id = Array.IndexOf(fingers, isNew ? null : it.fingerID);
        if (id < 0)
            return;
        var place = new Vector2(it.x * Screen.Width, (1 - it.y) * Screen.Height);
        if (isNew)
        {
            fingers[id] = it.fingerID;
            devices.PressFinger(id, place);
            return;
        }
        devices.MoveFinger(id, place);
        if (it.type == SDL_EventType.SDL_EVENT_FINGER_MOTION)
            return;
        fingers[id] = null;
        if (it.type == SDL_EventType.SDL_EVENT_FINGER_UP)
            devices.LiftFinger(id);
        else
            devices.CancelFinger(id);
    }

    private void ProcessKey(in SDL_KeyboardEvent it)
    {
        if (!it.down)
        {
            // Some keys exist twice, such as Shift, and the other one may still be held.
            if (heldKeys.Remove(it.scancode, out var last) && !heldKeys.ContainsValue(last))
                devices.ReleaseKey(last);
            return;
        }
        // During a composition only modifiers count, because some desktops also report keys that the input method uses: Enter would not only select
        // a word but also submit the text.
        if (GetKey(it.key) is { } key && (devices.Composition.Length == 0 || key >= Key.Shift))
            devices.PressKey(heldKeys[it.scancode] = key);
    }

    private static Key? GetKey(SDL_Keycode code) => code switch
    {
        SDLK_SPACE => Key.Space,
        >= SDLK_0 and <= SDLK_9 => Key.D0 + (int)(code - SDLK_0),
        >= SDLK_A and <= SDLK_Z => Key.A + (int)(code - SDLK_A),
        >= SDLK_F1 and <= SDLK_F12 => Key.F1 + (int)(code - SDLK_F1),
        SDLK_ESCAPE => Key.Escape,
        SDLK_RETURN => Key.Enter,
        SDLK_TAB => Key.Tab,
        SDLK_BACKSPACE => Key.Backspace,
        SDLK_INSERT => Key.Insert,
        SDLK_DELETE => Key.Delete,
        SDLK_RIGHT => Key.Right,
        SDLK_LEFT => Key.Left,
        SDLK_DOWN => Key.Down,
        SDLK_UP => Key.Up,
        SDLK_PAGEUP => Key.PageUp,
        SDLK_PAGEDOWN => Key.PageDown,
        SDLK_HOME => Key.Home,
        SDLK_END => Key.End,
        SDLK_LSHIFT or SDLK_RSHIFT => Key.Shift,
        SDLK_LCTRL or SDLK_RCTRL => Key.Control,
        // The Command key, which copies and pastes on macOS.
        SDLK_LGUI or SDLK_RGUI when OperatingSystem.IsMacOS() => Key.Control,
        SDLK_LALT or SDLK_RALT => Key.Alt,
        _ => null,
    };
}

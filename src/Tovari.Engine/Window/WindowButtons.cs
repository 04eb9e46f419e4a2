using Raylib_cs;

namespace Tovari.Engine;

/// <summary>
/// Tells of every press of a mouse button, also of one that was over before the frame looked. The library remembers only
/// the last state, but as a mouse's and as a touch's: set to differ before it reads the events, the two agree afterwards
/// where something came.
/// </summary>
internal sealed unsafe class WindowButtons(InputDevices devices)
{
    // The library's own numbers for the events that it can play back.
    private const uint MouseDown = 6;
    private const uint TouchUp = 14;

    private readonly bool[] held = new bool[InputDevices.MostTouches];

    /// <summary>True while a button is down.</summary>
    public bool Poll()
    {
        var isUsed = false;
        for (var button = 0; button < held.Length; button++)
        {
            if (Raylib.IsMouseButtonPressed((MouseButton)button))
                Press(button);
            else if (Raylib.IsMouseButtonReleased((MouseButton)button))
                Release(button);
            isUsed |= held[button];
            Play(MouseDown, button);
            Play(TouchUp, button);
        }
        return isUsed;
    }

    private void Press(int button)
    {
        if (held[button])
            devices.ReleaseButton(button);
        devices.PressButton(button);
        held[button] = true;
    }

    private void Release(int button)
    {
        if (!held[button])
            devices.PressButton(button);
        devices.ReleaseButton(button);
        held[button] = false;
    }

    internal static void Play(uint type, int button)
    {
        var change = new AutomationEvent { Type = type };
        change.Params[0] = button;
        Raylib.PlayAutomationEvent(change);
    }
}

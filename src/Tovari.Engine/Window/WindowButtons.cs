using System.Numerics;
using Raylib_cs;

namespace Tovari.Engine;

/// <summary>
/// Tells of every press of a mouse button, also of one that was over before the frame looked. The library remembers only
/// the last state, but as a mouse's and as a touch's: set to differ before it reads the events, the two agree afterwards
/// where something came. Where that was it tells only by the way that the hand went since the press.
/// </summary>
internal sealed unsafe class WindowButtons(InputDevices devices)
{
    // The library's own numbers for the events that it can play back.
    private const uint MouseDown = 6;
    private const uint TouchUp = 14;

    private readonly bool[] held = new bool[InputDevices.MostTouches];
    private Vector2 pressPlace;
    private Vector2 releasePlace;

    /// <param name="last">Where the mouse was for the frame before, in pixels from the bottom left.</param>
    /// <param name="now">Where it is by now: in a long frame far from where a button went down or up.</param>
    /// <returns>True while a button is down.</returns>
    public bool Poll(Vector2 last, Vector2 now)
    {
        var isUsed = false;
        FindPlaces(last, now);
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

    private void FindPlaces(Vector2 last, Vector2 now)
    {
        var way = Raylib.GetGestureDragVector() * new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        // After the release every movement reads as a way from the corner. Before it came, a hand that clicks was resting.
        var hasMovedOn = Vector2.Distance(way, Raylib.GetMousePosition()) < 0.5f;
        (pressPlace, releasePlace) = hasMovedOn ? (last, last) : (now + new Vector2(-way.X, way.Y), now);
    }

    private void Press(int button)
    {
        if (held[button])
            Lift(button);
        PutDown(button);
        held[button] = true;
    }

    private void Release(int button)
    {
        if (!held[button])
            PutDown(button);
        Lift(button);
        held[button] = false;
    }

    private void PutDown(int button)
    {
        devices.MoveMouse(pressPlace);
        devices.PressButton(button);
    }

    private void Lift(int button)
    {
        devices.MoveMouse(releasePlace);
        devices.ReleaseButton(button);
    }

    internal static void Play(uint type, int button)
    {
        var change = new AutomationEvent { Type = type };
        change.Params[0] = button;
        Raylib.PlayAutomationEvent(change);
    }
}

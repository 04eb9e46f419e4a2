using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>Position and duration of one gesture, with the hand that makes it.</summary>
/// <param name="To">The end of the movement, or the position of a second finger.</param>
/// <param name="Seconds">Duration of the movement or of the touch.</param>
internal sealed record GestureContext(Hand Hand, InputDevices Devices, Vector2 From, Vector2 To, float Seconds)
{
    /// <summary>Largest distance of the fingers from the middle of a zoom, in pixels.</summary>
    private const float Span = 60;

    /// <summary>The middle of a zoom, far enough from the edges that both fingers stay on the screen.</summary>
    private Vector2 Middle => From with { X = Math.Clamp(From.X, Span, Screen.Width - Span) };

    public void Strike(Key key)
    {
        Devices.PressKey(key);
        Hand.Rest(0.05f);
        Devices.ReleaseKey(key);
        Hand.Rest(0.05f);
    }

    public void ClickOtherButton()
    {
        Devices.PressButton(1);
        Hand.Rest(0.05f);
        Devices.ReleaseButton(1);
        Hand.Rest(0.05f);
    }

    /// <param name="halfway">Called in the middle of the movement.</param>
    public void PullAnd(Action halfway)
    {
        Hand.Press(From);
        Hand.Move(Vector2.Lerp(From, To, 0.5f), Seconds / 2);
        halfway();
        Hand.Move(To, Seconds / 2);
        LetGo();
    }

    public void PullAndReturn()
    {
        // If the hand were faster, it could be back before the next frame of a slow machine.
        const float least = 0.1f;
        Hand.Press(From);
        Hand.Move(To, least + Seconds);
        Hand.Move(From, least + Seconds);
        LetGo();
    }

    public void Zoom(float factor)
    {
        var start = Span / Math.Max(factor, 1);
        Hand.Pinch(Middle, start, start * factor, Seconds);
    }

    /// <summary>Returns where the fingers touch down for a zoom by this factor.</summary>
    public Vector2[] FindFingers(float factor)
    {
        var way = new Vector2(Span / Math.Max(factor, 1), 0);
        return [Middle - way, Middle + way];
    }

    /// <summary>Taps with a second finger while the first one stays on the screen.</summary>
    public void TapBeside()
    {
        Devices.PressFinger(0, From);
        Hand.Rest(0.1f);
        Devices.PressFinger(1, To);
        Hand.Rest(Seconds);
        Devices.LiftFinger(1);
        Hand.Rest(0.1f);
        Devices.LiftFinger(0);
        Hand.Rest(0.1f);
    }

    public void PullWithOtherButton()
    {
        Devices.MoveMouse(From);
        Hand.Rest(0.02f);
        Devices.PressButton(1);
        Hand.Rest(Seconds);
        Devices.MoveMouse(To);
        Hand.Rest(Seconds);
        Devices.ReleaseButton(1);
        Hand.Rest(0.1f);
    }

    private void LetGo()
    {
        Hand.Rest(0.1f);
        Hand.Lift();
        Hand.Rest(0.1f);
    }
}

using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>A gesture as it is done this time.</summary>
/// <param name="To">Where it ends, or where a second finger comes down.</param>
/// <param name="Seconds">For the way, or between two taps.</param>
internal sealed record Motion(Hand Hand, InputDevices Devices, Vector2 From, Vector2 To, float Seconds)
{
    /// <summary>In pixels, between the middle and each finger where they are farthest apart.</summary>
    private const float Span = 60;

    /// <summary>Between two fingers, where both find room on the screen.</summary>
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

    /// <param name="halfway">Done before the hand moves on to the end.</param>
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
        // On a slow machine, a quicker hand would be back before any frame has seen it away.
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

    /// <summary>Where the fingers come down for that zoom.</summary>
    public Vector2[] FindFingers(float factor)
    {
        var way = new Vector2(Span / Math.Max(factor, 1), 0);
        return [Middle - way, Middle + way];
    }

    /// <summary>One finger stays where it came down while another taps.</summary>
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

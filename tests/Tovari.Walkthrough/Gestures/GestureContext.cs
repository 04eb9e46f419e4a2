using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>Position and duration of one gesture, with the simulated input devices that make it.</summary>
/// <param name="To">The end of the movement, or the position of a second finger. For the wheel, it determines only the direction.</param>
/// <param name="Seconds">Determines the duration of the movement or touch.</param>
internal sealed record GestureContext(InputSimulator Input, InputDevices Devices, Vector2 From, Vector2 To, float Seconds)
{
    /// <summary>Largest distance of the fingers from the middle of a zoom, in pixels.</summary>
    private const float MaxFingerOffset = 60;

    /// <summary>Minimum duration of a movement that the game must notice before the next one, even if its frame rate is low.</summary>
    private const float MinSeconds = 0.1f;

    /// <summary>Called directly before a second finger taps at <see cref="To"/>.</summary>
    public Action? BeforeSecondTouch { get; init; }

    /// <summary>The middle of a zoom, far enough from the edges that both fingers stay on the screen.</summary>
    private Vector2 Middle => From with { X = Math.Clamp(From.X, MaxFingerOffset, Screen.Width - MaxFingerOffset) };

    public void PressKey(Key key)
    {
        Devices.PressKey(key);
        Input.Wait(0.05f);
        Devices.ReleaseKey(key);
        Input.Wait(0.05f);
    }

    public void ClickRightMouseButton()
    {
        Devices.PressButton(1);
        Input.Wait(0.05f);
        Devices.ReleaseButton(1);
        Input.Wait(0.05f);
    }

    /// <param name="halfway">Called in the middle of the movement.</param>
    public void DragAndCallHalfway(Action halfway)
    {
        Input.Press(From);
        // With a shorter first half, a press of Escape could reach the game in the same frame as the touch and deselect the touched building first.
        Input.Move(Vector2.Lerp(From, To, 0.5f), Math.Max(MinSeconds, Seconds / 2));
        halfway();
        Input.Move(To, Seconds / 2);
        Release();
    }

    public void DragAndReturn()
    {
        // With a shorter movement, the finger could move and return between two frames.
        Input.Press(From);
        Input.Move(To, MinSeconds + Seconds);
        Input.Move(From, MinSeconds + Seconds);
        Release();
    }

    public void Zoom(float factor)
    {
        // When zooming in, the fingers end at the largest distance; when zooming out, they begin there.
        var startOffset = MaxFingerOffset / Math.Max(factor, 1);
        Input.Pinch(Middle, startOffset, startOffset * factor, Seconds);
    }

    /// <summary>Returns where the fingers touch down for a zoom by this factor.</summary>
    public Vector2[] GetFingerPositions(float factor)
    {
        var offset = new Vector2(MaxFingerOffset / Math.Max(factor, 1), 0);
        return [Middle - offset, Middle + offset];
    }

    /// <summary>Taps with a second finger while the first one stays on the screen.</summary>
    public void TapWithSecondFinger()
    {
        Devices.PressFinger(0, From);
        Input.Wait(0.1f);
        BeforeSecondTouch?.Invoke();
        Devices.PressFinger(1, To);
        Input.Wait(Seconds);
        Devices.LiftFinger(1);
        Input.Wait(0.1f);
        Devices.LiftFinger(0);
        Input.Wait(0.1f);
    }

    public void DragWithRightMouseButton()
    {
        Devices.MoveMouse(From);
        Input.Wait(0.02f);
        Devices.PressButton(1);
        Input.Wait(Seconds);
        Devices.MoveMouse(To);
        Input.Wait(Seconds);
        Devices.ReleaseButton(1);
        Input.Wait(0.1f);
    }

    private void Release()
    {
        Input.Wait(0.1f);
        Input.Release();
        Input.Wait(0.1f);
    }
}

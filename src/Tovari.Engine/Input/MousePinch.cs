using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Lets the wheel, or a drag with Control held, move two fingers, because fields are zoomed by pinching only.
/// </summary>
internal sealed class MousePinch(Pointer first, Pointer second)
{
    /// <summary>What one notch of the wheel does to the distance of the fingers.</summary>
    private const float NotchLog = 0.12f;

    /// <summary>
    /// A pinch is taken as one only from a change of 2 % in a frame, else it would end as a tap. Smaller movements of
    /// a touchpad gather until they reach this.
    /// </summary>
    private const float LeastLog = 0.04f;

    private const float StartDistance = 200;
    private const int RestFrames = 8;

    private float waiting;
    private float distance;
    private int rested;
    private Vector2 middle;

    public bool IsWheeling { get; private set; }

    public bool IsDragging { get; private set; }

    public bool IsActive => IsWheeling || IsDragging;

    public void Scroll(float notches) => waiting += notches * NotchLog;

    public void StartDrag(Vector2 position, Vector2 screenMiddle)
    {
        IsDragging = true;
        middle = screenMiddle;
        first.Press(position, simulated: true);
        second.Press(middle * 2 - position, simulated: true);
    }

    public void Drag(Vector2 position)
    {
        first.Move(position);
        second.Move(middle * 2 - position);
    }

    public void EndDrag()
    {
        IsDragging = false;
        Lift();
    }

    /// <summary>Moves the wheel's fingers by one frame around the mouse.</summary>
    public void NextFrame(Vector2 mouse, bool mayStart)
    {
        if (IsWheeling)
        {
            Spread();
            return;
        }
        if (MathF.Abs(waiting) < LeastLog || first.IsActive || second.IsActive)
            return;
        if (!mayStart)
        {
            waiting = 0;
            return;
        }
        (IsWheeling, distance, middle, rested) = (true, StartDistance, mouse, 0);
        first.Press(middle - new Vector2(distance / 2, 0), simulated: true);
        second.Press(middle + new Vector2(distance / 2, 0), simulated: true);
    }

    private void Spread()
    {
        var step = Math.Clamp(waiting, -LeastLog, LeastLog);
        waiting -= step;
        rested = step == 0 ? rested + 1 : 0;
        distance *= MathF.Exp(step);
        first.Move(middle - new Vector2(distance / 2, 0));
        second.Move(middle + new Vector2(distance / 2, 0));
        // Fingers that came too close or ran far off lift as well; what is left of the scroll starts anew.
        if (rested < RestFrames && distance is > 20 and < 4000)
            return;
        IsWheeling = false;
        Lift();
    }

    private void Lift()
    {
        first.Lift();
        second.Lift();
    }
}

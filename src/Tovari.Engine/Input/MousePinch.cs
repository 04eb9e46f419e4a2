using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Simulates two fingers for the mouse wheel and for drags with Control held, because the field can only be zoomed by pinching.
/// </summary>
internal sealed class MousePinch
{
    /// <summary>Change of the distance between the fingers by one notch of the wheel, as a natural logarithm.</summary>
    private const float NotchLog = 0.12f;

    /// <summary>
    /// Smallest change in one frame, as a natural logarithm. The field recognises a pinch by a change of 2 % in one frame; a smaller one
    /// could count as a tap. Smaller movements of a touchpad are added up until they reach this value.
    /// </summary>
    private const float LeastLog = 0.04f;

    private const float StartDistance = 200;

    /// <summary>Smallest distance between the fingers, in pixels. A pinch is the ratio of two distances, so none of them may be 0.</summary>
    private const float LeastDistance = 20;

    private const int RestFrames = 8;

    private readonly Pointer first = new();
    private readonly Pointer second = new();
    private readonly List<Touch> touches = [];
    private float waiting;
    private float turnedBack;
    private float distance;
    private int rested;
    private Vector2 middle;

    public IReadOnlyList<Touch> Touches => touches;

    public bool IsWheeling { get; private set; }

    public bool IsDragging { get; private set; }

    public bool IsActive => IsWheeling || IsDragging;

    public void Scroll(float notches)
    {
        var change = notches * NotchLog;
        turnedBack = waiting * change < 0 ? turnedBack + change : 0;
        // A freely spinning wheel can be seconds ahead of the zoom, so turning it back discards the rest. Tiny movements back don't count as that.
        waiting = MathF.Abs(turnedBack) >= LeastLog ? turnedBack : waiting + change;
    }

    public void StartDrag(Vector2 position, Vector2 screenMiddle)
    {
        IsDragging = true;
        middle = screenMiddle;
        var half = HalfWay(position);
        first.Press(middle + half);
        second.Press(middle - half);
    }

    public void Drag(Vector2 position)
    {
        var half = HalfWay(position);
        first.Move(middle + half);
        second.Move(middle - half);
    }

    public void EndDrag()
    {
        IsDragging = false;
        Lift();
    }

    /// <param name="isFree">Whether no finger and no mouse button is pressed, so that the wheel may zoom.</param>
    public void NextFrame(Vector2 mouse, bool isFree)
    {
        Wheel(mouse, isFree);
        first.NextFrame();
        second.NextFrame();
        touches.Clear();
        if (!first.IsActive)
            return;
        touches.Add(new Touch(0, first.Position, first.Phase, first.Delta));
        touches.Add(new Touch(1, second.Position, second.Phase, second.Delta));
    }

    /// <summary>Starts or moves the simulated fingers of the wheel, on both sides of the mouse.</summary>
    private void Wheel(Vector2 mouse, bool isFree)
    {
        if (!isFree)
            waiting = 0;
        if (IsWheeling)
        {
            Spread(isFree);
            return;
        }
        if (MathF.Abs(waiting) < LeastLog || first.IsActive)
            return;
        (IsWheeling, distance, middle, rested) = (true, StartDistance, mouse, 0);
        first.Press(middle - new Vector2(distance / 2, 0));
        second.Press(middle + new Vector2(distance / 2, 0));
    }

    private void Spread(bool mayGoOn)
    {
        // Larger steps at low frame rates: otherwise the zoom would continue for seconds after the wheel has stopped.
        var most = LeastLog * Math.Max(1, Time.UnscaledDelta * 60);
        // If the fingers are too close together or too far apart, they lift without moving: the field ignores movement in the frame in which they
        // lift.
        var isInReach = distance is > LeastDistance and < 4000;
        var step = isInReach ? Math.Clamp(waiting, -most, most) : 0;
        waiting -= step;
        rested = step == 0 ? rested + 1 : 0;
        distance *= MathF.Exp(step);
        first.Move(middle - new Vector2(distance / 2, 0));
        second.Move(middle + new Vector2(distance / 2, 0));
        if (mayGoOn && rested < RestFrames && isInReach)
            return;
        // The rest of the scrolling continues with two new fingers.
        IsWheeling = false;
        Lift();
    }

    private Vector2 HalfWay(Vector2 position)
    {
        var way = position - middle;
        var length = way.Length();
        if (length >= LeastDistance / 2)
            return way;
        return length == 0 ? new Vector2(LeastDistance / 2, 0) : way * (LeastDistance / 2 / length);
    }

    private void Lift()
    {
        first.Lift();
        second.Lift();
    }
}

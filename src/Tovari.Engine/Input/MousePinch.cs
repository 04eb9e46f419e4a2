using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Lets the wheel, or a drag with Control held, move two fingers, because fields are zoomed by pinching only.
/// </summary>
internal sealed class MousePinch
{
    /// <summary>What one notch of the wheel does to the distance of the fingers.</summary>
    private const float NotchLog = 0.12f;

    /// <summary>
    /// A pinch is taken as one only from a change of 2 % in a frame, else it would end as a tap. Smaller movements of
    /// a touchpad gather until they reach this.
    /// </summary>
    private const float LeastLog = 0.04f;

    private const float StartDistance = 200;

    /// <summary>On one spot the fingers would have no distance that a pinch could compare with.</summary>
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
        // A wheel that spins freely is seconds ahead. Whoever turns it back sees that at once, but a hand that trembles means no turn.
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

    /// <param name="isFree">Nothing is pressed: the hand has time for the wheel.</param>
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

    /// <summary>Moves the wheel's fingers by one frame around the mouse.</summary>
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
        // Where there are few frames, the zoom would else go on for seconds after the hand.
        var most = LeastLog * Math.Max(1, Time.UnscaledDelta * 60);
        // Fingers that came too close or ran far off lift as well, but a frame later: the field takes no pinch from fingers that lift.
        var isInReach = distance is > LeastDistance and < 4000;
        var step = isInReach ? Math.Clamp(waiting, -most, most) : 0;
        waiting -= step;
        rested = step == 0 ? rested + 1 : 0;
        distance *= MathF.Exp(step);
        first.Move(middle - new Vector2(distance / 2, 0));
        second.Move(middle + new Vector2(distance / 2, 0));
        if (mayGoOn && rested < RestFrames && isInReach)
            return;
        // What is left of the scroll starts anew.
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

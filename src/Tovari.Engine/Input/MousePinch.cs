using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Simulates two fingers for the mouse wheel and for drags with Control held, because the field can only be zoomed by pinching.
/// </summary>
internal sealed class MousePinch
{
    /// <summary>Change of the distance between the fingers by one notch of the wheel, as a natural logarithm: 0.12 is an increase of 13 %.</summary>
    private const float ZoomPerNotch = 0.12f;

    /// <summary>
    /// Largest change of the distance in one frame, at 60 frames per second, as a natural logarithm. Also the smallest change that starts a pinch:
    /// the field might not recognise a smaller one.
    /// </summary>
    private const float MaxZoomPerFrame = 0.04f;

    /// <summary>Distance between the fingers when a zoom by the wheel starts, in pixels.</summary>
    private const float StartDistance = 200;

    /// <summary>
    /// Minimum distance between the fingers of a drag, in pixels. The fingers of the wheel lift when they reach it. Not 0, because the field divides
    /// by the distance.
    /// </summary>
    private const float MinDistance = 20;

    /// <summary>Frames without a change of the distance after which the fingers of the wheel lift.</summary>
    private const int MaxIdleFrames = 8;

    private readonly Pointer first = new();
    private readonly Pointer second = new();
    private readonly List<Touch> touches = [];

    /// <summary>The part of the wheel's zoom that the fingers haven't carried out yet, as a natural logarithm.</summary>
    private float pendingZoom;

    /// <summary>How far the wheel has turned against <see cref="pendingZoom"/>, as a natural logarithm; 0 while both go the same way.</summary>
    private float reversedZoom;

    private float distance;
    private int idleFrames;

    /// <summary>The point halfway between the two fingers.</summary>
    private Vector2 middle;

    public IReadOnlyList<Touch> Touches => touches;

    /// <summary>Whether the simulated fingers of the mouse wheel are pressed.</summary>
    public bool IsWheelActive { get; private set; }

    public bool IsDragging { get; private set; }

    public bool IsActive => IsWheelActive || IsDragging;

    public void Scroll(float notches)
    {
        var change = notches * ZoomPerNotch;
        reversedZoom = pendingZoom * change < 0 ? reversedZoom + change : 0;
        // A freely spinning wheel can be seconds ahead of the zoom. Turning it back discards the pending zoom, but tiny movements back don't.
        pendingZoom = MathF.Abs(reversedZoom) >= MaxZoomPerFrame ? reversedZoom : pendingZoom + change;
    }

    /// <summary>Puts one finger at the mouse and the other on the opposite side of the middle of the screen.</summary>
    public void StartDrag(Vector2 position, Vector2 screenMiddle)
    {
        IsDragging = true;
        middle = screenMiddle;
        var fingerOffset = GetFingerOffset(position);
        first.Press(middle + fingerOffset);
        second.Press(middle - fingerOffset);
    }

    public void Drag(Vector2 position)
    {
        var fingerOffset = GetFingerOffset(position);
        first.Move(middle + fingerOffset);
        second.Move(middle - fingerOffset);
    }

    public void EndDrag()
    {
        IsDragging = false;
        LiftFingers();
    }

    /// <param name="isFree">Whether no finger and no mouse button is pressed, so that the wheel may zoom.</param>
    public void AdvanceFrame(Vector2 mouse, bool isFree)
    {
        UpdateWheelFingers(mouse, isFree);
        first.AdvanceFrame();
        second.AdvanceFrame();
        touches.Clear();
        if (!first.IsActive)
            return;
        touches.Add(new Touch(0, first.Position, first.Phase, first.Delta));
        touches.Add(new Touch(1, second.Position, second.Phase, second.Delta));
    }

    /// <summary>Starts, moves or lifts the simulated fingers of the wheel.</summary>
    private void UpdateWheelFingers(Vector2 mouse, bool isFree)
    {
        if (!isFree)
            pendingZoom = 0;
        if (IsWheelActive)
        {
            ContinueWheelZoom(isFree);
            return;
        }
        if (MathF.Abs(pendingZoom) < MaxZoomPerFrame || first.IsActive)
            return;
        (IsWheelActive, distance, middle, idleFrames) = (true, StartDistance, mouse, 0);
        first.Press(middle - new Vector2(distance / 2, 0));
        second.Press(middle + new Vector2(distance / 2, 0));
    }

    private void ContinueWheelZoom(bool canContinue)
    {
        // Larger steps at low frame rates: otherwise the zoom would continue for seconds after the wheel has stopped.
        var maxChange = MaxZoomPerFrame * Math.Max(1, Time.RealDelta * 60);
        // If the fingers are too close together or too far apart, they lift without moving: the field ignores movement in the frame in which they
        // lift.
        var isInReach = distance is > MinDistance and < 4000;
        var step = isInReach ? Math.Clamp(pendingZoom, -maxChange, maxChange) : 0;
        pendingZoom -= step;
        idleFrames = step == 0 ? idleFrames + 1 : 0;
        distance *= MathF.Exp(step);
        first.Move(middle - new Vector2(distance / 2, 0));
        second.Move(middle + new Vector2(distance / 2, 0));
        if (canContinue && idleFrames < MaxIdleFrames && isInReach)
            return;
        // The rest of the zoom, if any, continues with two new fingers.
        IsWheelActive = false;
        LiftFingers();
    }

    /// <summary>Returns the offset from <see cref="middle"/> to the position, but at least half of <see cref="MinDistance"/> long.</summary>
    private Vector2 GetFingerOffset(Vector2 position)
    {
        var offset = position - middle;
        var length = offset.Length();
        if (length >= MinDistance / 2)
            return offset;
        return length == 0 ? new Vector2(MinDistance / 2, 0) : offset * (MinDistance / 2 / length);
    }

    private void LiftFingers()
    {
        first.Lift();
        second.Lift();
    }
}

using System.Numerics;

namespace Tovari.Engine;

/// <summary>Movement by fingers, momentum, springs and the mouse wheel.</summary>
public abstract partial class Scrollable
{
    /// <summary>Share of the visible area by which one notch of the wheel scrolls.</summary>
    private const float ViewSharePerNotch = 0.2f;

    /// <summary>Share of the finger's movement that the list follows while it is pulled further past its edge.</summary>
    private const float DragScalePastEdge = 0.4f;

    // Rates of exponential decay: after 1/rate seconds, about a third of the distance or speed is left.
    private const float SpringRate = 11;
    private const float EdgeBrakeRate = 25;
    private const float FingerSpeedSmoothingRate = 25;

    /// <summary>Speed below which a gliding list stops inside its edges, in pixels per second.</summary>
    private const float MinSpeed = 12;

    /// <summary>In centimetres per second. From this speed on, an item would move away from the finger during a tap.</summary>
    private const float MinFastGlideSpeed = 2.5f;

    private int fingerCount;
    private bool isDragged;
    private bool isMoving;
    private bool movesAfterDrag;
    private bool wasPastEdge;
    private Vector2 speed;
    private Vector2 draggedDistanceInFrame;
    private Vector2? remainingDistance;

    /// <summary>Seconds in which momentum falls to a third; 0 stops the list when the finger is lifted.</summary>
    public float GlideSeconds { get; set; } = 0.3f;

    /// <summary>
    /// Speed at which a drag or its momentum moves the visible area, in units per 1/60 of a second. Its direction is opposite to the finger's
    /// movement. Handlers of <see cref="TouchEnded"/> can recognise a flick by this value.
    /// </summary>
    public Vector2 Momentum => speed / 60;

    /// <summary>
    /// Whether the list still moves after a drag, too fast for the player to choose an item, so that a tap only stops it. False for movements that
    /// began without a drag: a click during those is meant for an item.
    /// </summary>
    public bool IsGlidingFast
        // The speed of a spring is its remaining distance times its rate.
        => movesAfterDrag && (speed + (remainingDistance ?? GetDistanceToScrollRange()) * SpringRate).Length() > MinFastGlideSpeed * Screen.PixelsPerCentimetre * UnitsPerPixel;

    private float HalfPixel => UnitsPerPixel / 2;

    /// <summary>
    /// Moves the visible area by a distance, even past the edges. The movement is animated, unless <paramref name="immediately"/> is set or the list
    /// is disabled.
    /// </summary>
    public void ScrollBy(Vector2 distance, bool immediately = false)
    {
        speed = Vector2.Zero;
        if (!immediately && IsEnabledInScene && distance.Length() > HalfPixel)
        {
            (remainingDistance, isMoving) = (distance, true);
            return;
        }
        remainingDistance = null;
        MoveBy(distance);
        FinishAnimation();
    }

    /// <summary>
    /// Scrolls with an animation by a share of the visible area, towards the start if positive, and never past an edge. After the contents have
    /// changed, even a share of 0 makes the list return inside its edges.
    /// </summary>
    public void ScrollByShare(float share)
    {
        var (min, max) = View;
        var distance = IsVertical ? new Vector2(0, (max.Y - min.Y) * share) : new Vector2((min.X - max.X) * share, 0);
        var (low, high) = GetScrollRange();
        (speed, remainingDistance, isMoving, movesAfterDrag) = (Vector2.Zero, Vector2.Clamp((remainingDistance ?? Vector2.Zero) + distance, low, high) * Axes, true, false);
    }

    void IDragHandler.OnGrab()
    {
        fingerCount++;
        (speed, draggedDistanceInFrame, remainingDistance) = (Vector2.Zero, Vector2.Zero, null);
    }

    void IDragHandler.OnDrag(Vector2 pixels)
    {
        if (fingerCount == 0)
            return;
        isDragged = true;
        var distance = -pixels * UnitsPerPixel * DragScale / fingerCount;
        var distanceToRange = GetDistanceToScrollRange();
        if (distanceToRange.X * distance.X < 0)
            distance.X *= DragScalePastEdge;
        if (distanceToRange.Y * distance.Y < 0)
            distance.Y *= DragScalePastEdge;
        if (!SpringsBack)
        {
            var (low, high) = GetScrollRange();
            distance = Vector2.Clamp(distance, low, high);
        }
        draggedDistanceInFrame += distance;
        MoveBy(distance);
    }

    void IDragHandler.OnRelease()
    {
        if (fingerCount == 0 || --fingerCount > 0)
            return;
        if (draggedDistanceInFrame != Vector2.Zero)
            UpdateFingerSpeed();
        if (GlideSeconds <= 0)
            speed = Vector2.Zero;
        movesAfterDrag |= isDragged;
        isMoving |= isDragged || GetDistanceToScrollRange() != Vector2.Zero;
        isDragged = false;
        touchEnded.Raise(this);
    }

    bool IWheelHandler.OnWheel(float notches)
    {
        if (!AcceptsDrags)
            return false;
        if (TurnPage != null)
            TurnPages(notches);
        else
            ScrollByShare(notches * ViewSharePerNotch);
        return true;
    }

    protected override void OnUpdate()
    {
        if (fingerCount > 0)
            UpdateFingerSpeed();
        else if (remainingDistance is { } distance)
            AdvanceAnimation(distance);
        else if (isMoving)
            Glide();
    }

    /// <summary>Stops the list. Fingers that are still down no longer drag it.</summary>
    protected override void OnDisable()
    {
        fingerCount = 0;
        // Completes an animation now. Otherwise the list would remain halfway, for example between two pages.
        if (remainingDistance is { } distance)
            MoveView(distance);
        StopImmediately();
    }

    /// <summary>Averages the finger's speed over a few frames, because a single frame may have no movement.</summary>
    private void UpdateFingerSpeed()
    {
        var seconds = Math.Max(Time.RealDelta, 0.001f);
        speed = Vector2.Lerp(speed, draggedDistanceInFrame / seconds, GetStepShare(FingerSpeedSmoothingRate));
        draggedDistanceInFrame = Vector2.Zero;
    }

    private void AdvanceAnimation(Vector2 distance)
    {
        var step = distance.Length() <= HalfPixel ? distance : distance * GetStepShare(SpringRate);
        var isLast = step == distance;
        remainingDistance = isLast ? null : distance - step;
        MoveBy(step);
        glided.Raise(this);
        // A handler may have stopped the list or started another movement.
        if (isLast && remainingDistance == null && isMoving)
            FinishAnimation();
    }

    private void FinishAnimation()
    {
        arrived.Raise(this);
        // A handler may have started another movement.
        if (remainingDistance == null)
            Stop();
    }

    private void Glide()
    {
        var distanceToRange = GetDistanceToScrollRange();
        var isOutside = distanceToRange.Length() > HalfPixel;
        if (!isOutside && speed.Length() < MinSpeed * UnitsPerPixel)
        {
            MoveBy(distanceToRange);
            if (wasPastEdge)
                arrived.Raise(this);
            // A handler may have started another movement.
            if (remainingDistance == null)
                Stop();
            return;
        }

        wasPastEdge |= isOutside;
        if (distanceToRange.X != 0)
            speed.X *= 1 - GetStepShare(EdgeBrakeRate);
        if (distanceToRange.Y != 0)
            speed.Y *= 1 - GetStepShare(EdgeBrakeRate);
        var distance = speed * World.Clock.GetDelta(ignoresScale: true) + distanceToRange * GetStepShare(SpringRate);
        if (!SpringsBack)
        {
            var (low, high) = GetScrollRange();
            distance = Vector2.Clamp(distance, low, high);
        }
        speed *= 1 - GetStepShare(1 / Math.Max(GlideSeconds, 0.001f));
        MoveBy(distance);
        glided.Raise(this);
    }

    private void StopImmediately()
    {
        (speed, remainingDistance, draggedDistanceInFrame, isDragged) = (Vector2.Zero, null, Vector2.Zero, false);
        if (isMoving)
            Stop();
    }

    private void Stop()
    {
        (speed, isMoving, movesAfterDrag, wasPastEdge) = (Vector2.Zero, false, false, false);
        stopped.Raise(this);
    }

    /// <summary>Returns the share by which a distance or speed changes in this frame, so that movements don't depend on the frame rate.</summary>
    private static float GetStepShare(float rate) => 1 - MathF.Exp(-rate * Time.RealDelta);
}

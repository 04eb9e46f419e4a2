using System.Numerics;

namespace Tovari.Engine;

/// <summary>What fingers, momentum, springs and the wheel do to the place.</summary>
public abstract partial class Scrollable
{
    /// <summary>The share of the area that a notch of the wheel moves it by.</summary>
    private const float NotchShare = 0.2f;

    /// <summary>How much the pull past an edge is felt.</summary>
    private const float EdgeResistance = 0.4f;

    // What is left of a way or speed falls to a third in one of so many parts of a second.
    private const float SpringRate = 11;
    private const float EdgeBrakeRate = 25;
    private const float HandRate = 25;

    /// <summary>Slower than this, in pixels a second, it stands.</summary>
    private const float LeastSpeed = 12;

    /// <summary>In centimetres a second. At this speed a tap would last long enough for the list to run off below it.</summary>
    private const float RunningSpeed = 2.5f;

    private int fingers;
    private bool isPulled;
    private bool isAwake;
    private bool isFlicked;
    private bool cameFromOutside;
    private Vector2 speed;
    private Vector2 pulled;
    private Vector2? goal;

    /// <summary>The seconds in which momentum falls to a third; 0 lets it stop when the finger leaves.</summary>
    public float GlideSeconds { get; set; } = 0.3f;

    /// <summary>
    /// Units that it moves in a sixtieth of a second, by hand or by itself. In <see cref="LetGo"/> it tells a flick, whose
    /// finger went the other way.
    /// </summary>
    public Vector2 Momentum => speed / 60;

    /// <summary>
    /// Whether it runs on after a flick, and so fast that nobody can choose anything in it. What the wheel moves, or what moves
    /// by itself, is clicked to choose and not to stop it.
    /// </summary>
    public bool IsRunningOn
        => isFlicked && (speed + (goal ?? WayInside()) * SpringRate).Length() > RunningSpeed * Screen.PixelsPerCentimetre * UnitsPerPixel;

    private float SmallWay => UnitsPerPixel / 2;

    /// <summary>Sends it on a way over the contents, past the edges too. At once, it has arrived when the call returns.</summary>
    public void Spring(Vector2 way, bool atOnce = false)
    {
        speed = Vector2.Zero;
        if (!atOnce && IsRunning && way.Length() > SmallWay)
        {
            (goal, isAwake) = (way, true);
            return;
        }
        goal = null;
        MoveBy(way);
        Arrive();
    }

    /// <summary>
    /// Moves softly by a share of the area, towards the start when positive, and never past an edge. The least number
    /// makes it look for its edges anew after the contents changed.
    /// </summary>
    public void Scroll(float share)
    {
        var (min, max) = View;
        var way = IsUpright ? new Vector2(0, (max.Y - min.Y) * share) : new Vector2((min.X - max.X) * share, 0);
        var (low, high) = Room();
        (speed, goal, isAwake, isFlicked) = (Vector2.Zero, Vector2.Clamp((goal ?? Vector2.Zero) + way, low, high) * Axes, true, false);
    }

    void IDragTaker.OnGrab()
    {
        fingers++;
        (speed, pulled, goal) = (Vector2.Zero, Vector2.Zero, null);
    }

    void IDragTaker.OnDrag(Vector2 pixels)
    {
        if (fingers == 0)
            return;
        isPulled = true;
        var way = -pixels * UnitsPerPixel * DragScale / fingers;
        var outside = WayInside();
        if (outside.X * way.X < 0)
            way.X *= EdgeResistance;
        if (outside.Y * way.Y < 0)
            way.Y *= EdgeResistance;
        if (!Springs)
        {
            var (low, high) = Room();
            way = Vector2.Clamp(way, low, high);
        }
        pulled += way;
        MoveBy(way);
    }

    void IDragTaker.OnLetGo()
    {
        if (fingers == 0 || --fingers > 0)
            return;
        if (pulled != Vector2.Zero)
            FeelHand();
        if (GlideSeconds <= 0)
            speed = Vector2.Zero;
        isFlicked |= isPulled;
        isAwake |= isPulled || WayInside() != Vector2.Zero;
        isPulled = false;
        letGo.Raise(this);
    }

    bool IWheelTaker.OnWheel(float notches)
    {
        if (!TakesDrags)
            return false;
        if (TurnPage != null)
            TurnPages(notches);
        else
            Scroll(notches * NotchShare);
        return true;
    }

    protected override void OnUpdate()
    {
        if (fingers > 0)
            FeelHand();
        else if (goal is { } way)
            FollowSpring(way);
        else if (isAwake)
            Glide();
    }

    /// <summary>It may be switched off under a finger whose release then means nothing to it.</summary>
    protected override void OnDisable()
    {
        fingers = 0;
        // Nobody sends it there again: shown anew, it would stand between two pages.
        if (goal is { } way)
            Shift(way);
        Rest();
    }

    /// <summary>Takes the hand's speed over a few frames: a single one may have brought no movement.</summary>
    private void FeelHand()
    {
        var seconds = Math.Max(Time.UnscaledDelta, 0.001f);
        speed = Vector2.Lerp(speed, pulled / seconds, Done(HandRate));
        pulled = Vector2.Zero;
    }

    private void FollowSpring(Vector2 way)
    {
        var step = way.Length() <= SmallWay ? way : way * Done(SpringRate);
        var isLast = step == way;
        goal = isLast ? null : way - step;
        MoveBy(step);
        glided.Raise(this);
        // Who was told may have stopped it or sent it elsewhere.
        if (isLast && goal == null && isAwake)
            Arrive();
    }

    private void Arrive()
    {
        arrived.Raise(this);
        // Who was told may have sent it further.
        if (goal == null)
            Stop();
    }

    private void Glide()
    {
        var inside = WayInside();
        var isOutside = inside.Length() > SmallWay;
        if (!isOutside && speed.Length() < LeastSpeed * UnitsPerPixel)
        {
            MoveBy(inside);
            if (cameFromOutside)
                arrived.Raise(this);
            // Who was told may have sent it further.
            if (goal == null)
                Stop();
            return;
        }

        cameFromOutside |= isOutside;
        if (inside.X != 0)
            speed.X *= 1 - Done(EdgeBrakeRate);
        if (inside.Y != 0)
            speed.Y *= 1 - Done(EdgeBrakeRate);
        var way = speed * World.Clock.DeltaFor(ignoresScale: true) + inside * Done(SpringRate);
        if (!Springs)
        {
            var (low, high) = Room();
            way = Vector2.Clamp(way, low, high);
        }
        speed *= 1 - Done(1 / Math.Max(GlideSeconds, 0.001f));
        MoveBy(way);
        glided.Raise(this);
    }

    private void Rest()
    {
        (speed, goal, pulled, isPulled) = (Vector2.Zero, null, Vector2.Zero, false);
        if (isAwake)
            Stop();
    }

    private void Stop()
    {
        (speed, isAwake, isFlicked, cameFromOutside) = (Vector2.Zero, false, false, false);
        stopped.Raise(this);
    }

    /// <summary>The share of something that is done in this frame, whatever the frame rate.</summary>
    private static float Done(float rate) => 1 - MathF.Exp(-rate * Time.UnscaledDelta);
}

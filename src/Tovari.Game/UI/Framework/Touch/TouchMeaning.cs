using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// What a hand means. Each <see cref="InterfaceTouch"/> remembers where and when it began and how far it has been; whoever takes touches asks
/// here what becomes of that:
/// <list type="bullet">
/// <item>a tap, as long as it stays where it came down, or has only just left;</item>
/// <item>a pull, once a quick hand has left that place, or a slow one has come farther. In between it means neither;</item>
/// <item>a zoom, when two fingers are down on the field, until both have lifted;</item>
/// <item>nothing, when it is the rest of a double click.</item>
/// </list>
/// A finger that stays or flicks means what lies below it: <see cref="VKUIElementUtils"/> tells how long and how far that takes.
/// </summary>
public static class TouchMeaning
{
    /// <summary>Two fingers zoom the field, or did so before one of them lifted.</summary>
    public static bool IsZooming { get => World.Current.State<Zoom>().IsOn; internal set => World.Current.State<Zoom>().IsOn = value; }

    /// <summary>In square pixels from the start. A tap stays within, and a quick hand that doesn't pulls.</summary>
    private static float SwipeMovement => 200 * Screen.Scale * Screen.Scale;

    /// <summary>In pixels a second. A quick hand exceeds it.</summary>
    private static float SwipeSpeed => 200 * Screen.Scale;

    /// <summary>In pixels from the start. No tap strays so far, however the hand trembles, and from there the slowest hand pulls.</summary>
    private static float LongestTap => 40 * Screen.Scale;

    /// <summary>In seconds. Quick hands leave for the next thing so long before they let go.</summary>
    private const float LeavingTime = 0.02f;

    /// <summary>
    /// Whether a click now may be the second one of a hand whose first one did something at that time, as <see cref="Time.SeenNow"/> counts: the
    /// player can't have seen yet what came of it.
    /// </summary>
    public static bool IsSecondClick(double since) => Time.SeenNow - since <= VKUIElementUtils.DOUBLE_CLICK_TIME.TotalSeconds;

    /// <summary>Whether a hand that trembles may mean one place.</summary>
    public static bool IsOnePlace(Vector2 first, Vector2 second) => Vector2.DistanceSquared(first, second) <= SwipeMovement;

    extension(InterfaceTouch touch)
    {
        public Vector2 Way => touch.Position - touch.Start;

        /// <summary>Whether it has stayed where it came down, until just before it ended.</summary>
        public bool MayBeTap => (touch.Farthest * touch.Farthest <= SwipeMovement || touch.AwayFor < LeavingTime) && !touch.IsBeyondTap;

        public bool IsPull => touch.IsDown ? !touch.MayBeTap && touch.WouldPull(touch.Last, touch.Position) : touch.IsBeyondTap;

        public bool IsBeyondTap => touch.Way.Length() > LongestTap;

        /// <summary>The same, also for one that has come back since.</summary>
        public bool WasBeyondTap => touch.Farthest > LongestTap;

        /// <summary>Whether it had left for a pull when the other one came down. On a slow machine both have come far by the next frame.</summary>
        public bool HadPulledBefore(InterfaceTouch other)
        {
            // Its time away doesn't count the frame in which it lifts.
            var awayFor = touch.IsDown ? touch.AwayFor : touch.AwayFor + Time.UnscaledDelta;
            return touch.WasBeyondTap && awayFor > other.Age;
        }

        /// <summary>Whether it was quick all the way, and not just in this frame, which may be long because the machine stood still.</summary>
        public bool WasQuick => touch.Way.Length() > SwipeSpeed * (touch.Age - Time.UnscaledDelta);

        /// <summary>Whether it pulls when it comes from there to here in one frame.</summary>
        public bool WouldPull(Vector2 from, Vector2 to) => Vector2.Distance(touch.Start, to) > LongestTap
            || !IsOnePlace(touch.Start, to) && Vector2.Distance(from, to) > SwipeSpeed * Time.UnscaledDelta;
    }

    private class Zoom
    {
        public bool IsOn { get; set; }
    }
}

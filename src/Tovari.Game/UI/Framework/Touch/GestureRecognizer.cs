using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Classifies touches. An <see cref="InterfaceTouch"/> stores where and when it began and how far it has moved. All code that handles touches
/// uses this class to find out what the player means:
/// <list type="bullet">
/// <item>a tap, while the finger stays where it was put down, or has only just left;</item>
/// <item>a drag, once a quick finger has left that place or a slow one has moved farther. In between, the touch is neither;</item>
/// <item>a zoom, while two fingers are on the field, and then until both are lifted;</item>
/// <item>nothing, if the touch is the second half of a double click.</item>
/// </list>
/// Holds and flicks are handled by the touched element, with the limits in <see cref="VKUIElementUtils"/>.
/// </summary>
public static class GestureRecognizer
{
    /// <summary>Whether two fingers are zooming the field, or one of them is still down after that.</summary>
    public static bool IsZooming { get => World.Current.State<Zoom>().IsOn; internal set => World.Current.State<Zoom>().IsOn = value; }

    /// <summary>Square of the distance that a touch can move and still be a tap, in pixels. Beyond it, a quick touch is a drag.</summary>
    private static float SwipeMovement => 200 * Screen.Scale * Screen.Scale;

    /// <summary>Speed from which a touch is quick, in pixels per second.</summary>
    private static float SwipeSpeed => 200 * Screen.Scale;

    /// <summary>Distance from the start beyond which even the slowest touch is a drag, in pixels. Trembling hands stay below it.</summary>
    private static float LongestTap => 40 * Screen.Scale;

    /// <summary>In seconds. Quick players move on to their next target this long before they lift the finger.</summary>
    private const float LeavingTime = 0.02f;

    /// <summary>
    /// Returns whether a click now may be the second half of a double click whose first half had its effect at the given <see cref="Time.ClampedRealNow"/>.
    /// The player can't have seen that effect yet.
    /// </summary>
    public static bool IsSecondClick(double since) => Time.ClampedRealNow - since <= VKUIElementUtils.DOUBLE_CLICK_TIME.TotalSeconds;

    /// <summary>Returns whether two positions are so close that a trembling hand may mean the same one.</summary>
    public static bool IsOnePlace(Vector2 first, Vector2 second) => Vector2.DistanceSquared(first, second) <= SwipeMovement;

    extension(InterfaceTouch touch)
    {
        public Vector2 Way => touch.Position - touch.Start;

        /// <summary>Whether the finger has stayed where it was put down, at least until just before it was lifted.</summary>
        public bool MayBeTap => (touch.Farthest * touch.Farthest <= SwipeMovement || touch.AwayFor < LeavingTime) && !touch.IsBeyondTap;

        public bool IsPull => touch.IsDown ? !touch.MayBeTap && touch.WouldPull(touch.Last, touch.Position) : touch.IsBeyondTap;

        public bool IsBeyondTap => touch.Way.Length() > LongestTap;

        /// <summary>Like <c>IsBeyondTap</c>, but also true if the finger has come back since.</summary>
        public bool WasBeyondTap => touch.Farthest > LongestTap;

        /// <summary>
        /// Returns whether this touch was already a drag when the other one began. Compares times, because at a low frame rate both have moved far by
        /// the next frame.
        /// </summary>
        public bool HadPulledBefore(InterfaceTouch other)
        {
            // AwayFor doesn't include the frame in which the finger is lifted.
            var awayFor = touch.IsDown ? touch.AwayFor : touch.AwayFor + Time.UnscaledDelta;
            return touch.WasBeyondTap && awayFor > other.Age;
        }

        /// <summary>Whether the touch was quick on average. The current frame doesn't count, because it may be long after a stall.</summary>
        public bool WasQuick => touch.Way.Length() > SwipeSpeed * (touch.Age - Time.UnscaledDelta);

        /// <summary>Returns whether a movement between these positions in one frame is a drag.</summary>
        public bool WouldPull(Vector2 from, Vector2 to) => Vector2.Distance(touch.Start, to) > LongestTap
            || !IsOnePlace(touch.Start, to) && Vector2.Distance(from, to) > SwipeSpeed * Time.UnscaledDelta;
    }

    private class Zoom
    {
        public bool IsOn { get; set; }
    }
}

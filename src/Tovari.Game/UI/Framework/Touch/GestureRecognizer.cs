using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Classifies touches by the data in <see cref="InterfaceTouch"/>: where and when the touch began, and how far it has moved. Use this class to
/// distinguish the gestures of the player:
/// <list type="bullet">
/// <item>A tap: the finger has stayed where it was put down, or has left this position only a moment ago and is still near it.</item>
/// <item>A drag: the finger has moved far from that position, or a shorter distance quickly. A slow movement over the shorter distance is neither a
/// tap nor a drag.</item>
/// <item>A zoom: begins with two fingers, and continues until both are lifted.</item>
/// <item>A double click: the second click comes shortly after the first one.</item>
/// </list>
/// Elements of the UI detect long presses and flicks themselves, see <see cref="VKUIElementComponentNGUI"/>.
/// </summary>
public static class GestureRecognizer
{
    /// <summary>Whether a zoom has begun, and at least one finger is still down.</summary>
    public static bool IsZooming { get => World.Current.State<Zoom>().IsActive; internal set => World.Current.State<Zoom>().IsActive = value; }

    /// <summary>
    /// Square of the distance in pixels that a touch may move and still be a tap. Beyond this distance, a quick movement is part of a drag.
    /// </summary>
    private static float SwipeMovement => 200 * Screen.Scale * Screen.Scale;

    /// <summary>Speed above which a touch is quick, in pixels per second.</summary>
    private static float SwipeSpeed => 200 * Screen.Scale;

    /// <summary>Distance from the start beyond which even the slowest touch is a drag, in pixels.</summary>
    private static float MaxTapDistance => 40 * Screen.Scale;

    /// <summary>
    /// Time for which the finger of a tap may already be away from its start, in seconds. Quick players move towards their next target before they
    /// lift the finger.
    /// </summary>
    private const float MaxSecondsSinceLeavingTapArea = 0.02f;

    /// <summary>Returns whether a click at this moment may be the second one of a double click.</summary>
    /// <param name="firstEffectTime">Time of the first click's effect, as returned by <see cref="Time.ClampedRealNow"/>.</param>
    public static bool IsSecondClick(double firstEffectTime) => Time.ClampedRealNow - firstEffectTime <= VKUIElementUtils.DOUBLE_CLICK_TIME.TotalSeconds;

    /// <summary>Returns whether two positions are so close that they count as the same one, because fingers tremble.</summary>
    public static bool IsSamePosition(Vector2 first, Vector2 second) => Vector2.DistanceSquared(first, second) <= SwipeMovement;

    extension(InterfaceTouch touch)
    {
        public Vector2 Offset => touch.Position - touch.Start;

        /// <summary>Whether the finger has stayed where it was put down, or has left this position only a moment ago and is still near it.</summary>
        public bool MayBeTap => (touch.MaxDistance * touch.MaxDistance <= SwipeMovement || touch.SecondsSinceLeavingTapArea < MaxSecondsSinceLeavingTapArea) && !touch.IsBeyondTapDistance;

        /// <summary>
        /// Whether the finger's last movement is part of a drag. After the finger has been lifted, only its distance from the start counts.
        /// </summary>
        public bool IsFieldDrag => touch.IsDown ? !touch.MayBeTap && touch.IsDragMovement(touch.PreviousPosition, touch.Position) : touch.IsBeyondTapDistance;

        public bool IsBeyondTapDistance => touch.Offset.Length() > MaxTapDistance;

        /// <summary>Whether the finger has moved too far for a tap since it was put down, even if it has returned.</summary>
        public bool WasBeyondTapDistance => touch.MaxDistance > MaxTapDistance;

        /// <summary>
        /// Returns whether this touch is a drag that began before the other touch. Compares times, because at a low frame rate both touches may have
        /// moved far by the next frame.
        /// </summary>
        public bool WasDragBefore(InterfaceTouch other)
        {
            // SecondsSinceLeavingTapArea doesn't include the frame in which the finger is lifted.
            var secondsOutside = touch.IsDown ? touch.SecondsSinceLeavingTapArea : touch.SecondsSinceLeavingTapArea + Time.RealDelta;
            return touch.WasBeyondTapDistance && secondsOutside > other.Age;
        }

        /// <summary>
        /// Whether the average speed of the touch was high. The duration of the current frame isn't counted, because a stall can make it very long.
        /// </summary>
        public bool WasQuick => touch.Offset.Length() > SwipeSpeed * (touch.Age - Time.RealDelta);

        /// <summary>Returns whether a movement between these positions in one frame is part of a drag.</summary>
        public bool IsDragMovement(Vector2 from, Vector2 to) => Vector2.Distance(touch.Start, to) > MaxTapDistance
            || !IsSamePosition(touch.Start, to) && Vector2.Distance(from, to) > SwipeSpeed * Time.RealDelta;
    }

    private class Zoom
    {
        public bool IsActive { get; set; }
    }
}

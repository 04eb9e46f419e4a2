using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Ignores unintended clicks. Many players double-click or click repeatedly. Therefore an element that appears under the pointer ignores clicks for a
/// short time, in which the player can't have seen yet that it confirms a price, shows another card or closes the window.
/// </summary>
public partial class VKUIElementComponentNGUI
{
    /// <summary>
    /// Time for which new elements ignore clicks if <see cref="AllowsRepeatedClicks"/> is set, in seconds. It is longer than most double clicks, but
    /// shorter than the interval between clicks of a player who clicks three times per second.
    /// </summary>
    private const double MomentInRow = 0.18;

    private static LastClick Last => World.Current.State<LastClick>();

    /// <summary>
    /// Whether a click on this element creates a similar one in the same place, such as the next wall or sentence. Players click there repeatedly on
    /// purpose, so the new element ignores clicks for a shorter time, unless it appears late.
    /// </summary>
    public bool AllowsRepeatedClicks { get; set; }

    /// <summary>Value of <see cref="Time.ClampedRealNow"/> when the element was created.</summary>
    protected double CreatedTime { get; private set; }

    private double Moment
        => AllowsRepeatedClicks && CreatedTime - Last.Time <= MomentInRow ? MomentInRow : VKUIElementUtils.DOUBLE_CLICK_TIME.TotalSeconds;

    private bool IsWayBack => SceneObject.GetComponentInParent<VKUIWindowComponent>()?.BackUIButton == this;

    private bool IsOnClickedPanel => Last.Panel.TryGetTarget(out var panel) && panel == SceneObject.GetComponentInParent<Panel>();

    /// <summary>Registers a tap on the field like a click on an element, because it may open something under the pointer.</summary>
    /// <param name="isSpent">Whether the field ignores the second tap of a double click, too. That tap could otherwise use up another spell.</param>
    internal static void CountTap(Vector2 place, bool isSpent) => Count(place, on: null, isSpent);

    /// <summary>Must be called when a click has replaced the contents of a panel, so that the second click of a double click is ignored.</summary>
    internal static void ShowNextPage() => Last.Panel.SetTarget(null);

    /// <summary>Returns whether a touch at this position is the second one of a double click and the field must ignore it.</summary>
    internal static bool IsSecondClick(Vector2 place)
        => Last.IsSpent && IsAtLastClick(place) && GestureRecognizer.IsSecondClick(Last.Time);

    /// <summary>
    /// Returns whether to ignore a click at this position, because it is the second one of a double click on something else or the element has only
    /// just appeared. Back buttons are an exception: a double click on them goes back two windows, because they are in the same position in all
    /// windows.
    /// </summary>
    internal bool IsLeftFromDoubleClick(Vector2 place)
        => (TurnsPages || IsAtLastClick(place)) && !IsOnClickedPanel
            && (SceneObject.GetComponentInParent<VKUIPopupWindowComponent>() is { IsUnread: true }
                || Time.ClampedRealNow - Math.Max(Last.Time, CreatedTime) <= Moment && !(IsWayBack && Last.WasWayBack));

    private static bool IsAtLastClick(Vector2 place) => GestureRecognizer.IsOnePlace(Last.Place, place);

    private static void Count(Vector2 place, VKUIElementComponentNGUI? on, bool isSpent)
    {
        (Last.Place, Last.Time, Last.IsSpent, Last.WasWayBack) = (place, Time.ClampedRealNow, isSpent, on is { IsWayBack: true });
        Last.Panel.SetTarget(on?.SceneObject.GetComponentInParent<Panel>());
    }

    /// <summary>The last click that wasn't ignored.</summary>
    private class LastClick
    {
        public Vector2 Place { get; set; } = new(float.NegativeInfinity);

        public double Time { get; set; }

        public bool IsSpent { get; set; }

        public bool WasWayBack { get; set; }

        /// <summary>
        /// The panel of the clicked element. Not a strong reference, which would keep a closed screen with all its pictures in memory.
        /// </summary>
        public WeakReference<Panel?> Panel { get; } = new(null);
    }
}

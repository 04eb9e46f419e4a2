using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Ignores unintended clicks. Many players double-click or keep clicking, so an element that appears under the pointer takes no clicks for a moment:
/// nobody can have seen yet that it confirms a price, shows another card or closes the window.
/// </summary>
public partial class VKUIElementComponentNGUI
{
    /// <summary>
    /// Time for which new elements ignore clicks if <see cref="AllowsRepeatedClicks"/> is set, in seconds. Longer than most double clicks take, and
    /// shorter than the interval of three clicks a second.
    /// </summary>
    private const double MomentInRow = 0.18;

    private static LastClick Last => World.Current.State<LastClick>();

    /// <summary>
    /// Whether a click puts the next element of its kind in the same place, such as another wall or sentence. The player keeps clicking on purpose
    /// there, so clicks are ignored for a shorter time, unless the element appeared late.
    /// </summary>
    public bool AllowsRepeatedClicks { get; set; }

    /// <summary>Value of <see cref="Time.ClampedRealNow"/> when the element was created.</summary>
    protected double CreatedTime { get; private set; }

    private double Moment
        => AllowsRepeatedClicks && CreatedTime - Last.Time <= MomentInRow ? MomentInRow : VKUIElementUtils.DOUBLE_CLICK_TIME.TotalSeconds;

    private bool IsWayBack => SceneObject.GetComponentInParent<VKUIWindowComponent>()?.BackUIButton == this;

    private bool IsOnClickedPanel => Last.Panel.TryGetTarget(out var panel) && panel == SceneObject.GetComponentInParent<Panel>();

    /// <summary>Counts a tap on the field as a click, because it may open something under the pointer.</summary>
    /// <param name="isSpent">Whether the field, too, ignores the second tap of a double click, because this tap would use up another spell.</param>
    internal static void CountTap(Vector2 place, bool isSpent) => Count(place, on: null, isSpent);

    /// <summary>Must be called when a panel shows something new, so that the rest of the double click that led there is ignored.</summary>
    internal static void ShowNextPage() => Last.Panel.SetTarget(null);

    /// <summary>Returns whether a touch at this position is the rest of a double click, which the field must ignore.</summary>
    internal static bool IsSecondClick(Vector2 place)
        => Last.IsSpent && IsAtLastClick(place) && GestureRecognizer.IsSecondClick(Last.Time);

    /// <summary>
    /// Returns whether a click at this position is ignored, because it is the rest of a double click on something else or comes too soon after the
    /// element appeared. But two clicks on a back button do go back two windows: it is at the same position in all of them.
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

        /// <summary>The clicked element's panel. A strong reference would keep a closed screen with all its pictures in memory.</summary>
        public WeakReference<Panel?> Panel { get; } = new(null);
    }
}

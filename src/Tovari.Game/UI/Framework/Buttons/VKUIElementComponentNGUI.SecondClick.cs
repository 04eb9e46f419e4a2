using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Ignores unintended clicks. Many players double-click or click repeatedly. If a new element appears under the pointer, they could confirm a
/// purchase by mistake, for example. Therefore new elements ignore clicks for a short time.
/// </summary>
public partial class VKUIElementComponentNGUI
{
    /// <summary>
    /// Time for which new elements ignore clicks if <see cref="AllowsRepeatedClicks"/> is set, in seconds. Long enough to ignore the second of two
    /// quick clicks, but short enough for a player who clicks three times per second.
    /// </summary>
    private const double RepeatedClickIgnoreTime = 0.18;

    private static LastClick PreviousClick => World.Current.State<LastClick>();

    /// <summary>
    /// Whether a click on this element opens a similar one in the same place, such as the purchase button for the next wall. Players click there
    /// repeatedly on purpose, so the new element ignores clicks for a shorter time.
    /// </summary>
    public bool AllowsRepeatedClicks { get; set; }

    /// <summary>When the element first became active, according to <see cref="Time.ClampedRealNow"/>.</summary>
    protected double CreatedTime { get; private set; }

    /// <summary>
    /// Time for which the element ignores clicks after the previous click or its own creation, whichever is later, in seconds. Usually shorter
    /// if <see cref="AllowsRepeatedClicks"/> is set.
    /// </summary>
    private double IgnoreTime
        => AllowsRepeatedClicks && CreatedTime - PreviousClick.Time <= RepeatedClickIgnoreTime ? RepeatedClickIgnoreTime : VKUIElementUtils.DOUBLE_CLICK_TIME.TotalSeconds;

    private bool IsBackButton => SceneObject.GetComponentInParent<VKUIWindowComponent>()?.BackUIButton == this;

    /// <summary>Whether the previous click was on the same panel. This panel hasn't just appeared, so clicks on it aren't ignored.</summary>
    private bool IsOnClickedPanel => PreviousClick.Panel.TryGetTarget(out var panel) && panel == SceneObject.GetComponentInParent<Panel>();

    /// <summary>Registers a tap on the field like a click on an element, because it may open something under the pointer.</summary>
    /// <param name="ignoresSecondTap">Whether the field ignores the second tap of a double click, too, which could otherwise use up another spell.</param>
    internal static void RegisterTap(Vector2 position, bool ignoresSecondTap) => RegisterClick(position, element: null, ignoresSecondTap);

    /// <summary>Must be called when a click has replaced the contents of a panel, so that the second click of a double click is ignored.</summary>
    internal static void ForgetClickedPanel() => PreviousClick.Panel.SetTarget(null);

    /// <summary>Returns whether a touch at this position is the second one of a double click and mustn't count as a tap on the field.</summary>
    internal static bool IsSecondClick(Vector2 position)
        => PreviousClick.IgnoresSecondTap && IsAtLastClick(position) && GestureRecognizer.IsSecondClick(PreviousClick.Time);

    /// <summary>
    /// Returns whether to ignore a click, because it is the second one of a double click on something else, or because the element or its popup has
    /// only just appeared. Clicks away from the previous one are only ignored if <see cref="AdvancesTextOnTap"/> is set. The second click on a back
    /// button isn't ignored, so that a double click goes back two windows.
    /// </summary>
    internal bool IsUnintendedClick(Vector2 position)
        => (AdvancesTextOnTap || IsAtLastClick(position)) && !IsOnClickedPanel
            && (SceneObject.GetComponentInParent<VKUIPopupWindowComponent>() is { IsUnread: true }
                || Time.ClampedRealNow - Math.Max(PreviousClick.Time, CreatedTime) <= IgnoreTime && !(IsBackButton && PreviousClick.WasBackButton));

    private static bool IsAtLastClick(Vector2 position) => GestureRecognizer.IsSamePosition(PreviousClick.Position, position);

    private static void RegisterClick(Vector2 position, VKUIElementComponentNGUI? element, bool ignoresSecondTap)
    {
        (PreviousClick.Position, PreviousClick.Time, PreviousClick.IgnoresSecondTap, PreviousClick.WasBackButton) = (position, Time.ClampedRealNow, ignoresSecondTap, element is { IsBackButton: true });
        PreviousClick.Panel.SetTarget(element?.SceneObject.GetComponentInParent<Panel>());
    }

    /// <summary>The last click that wasn't ignored.</summary>
    private class LastClick
    {
        public Vector2 Position { get; set; } = new(float.NegativeInfinity);

        public double Time { get; set; }

        public bool IgnoresSecondTap { get; set; }

        public bool WasBackButton { get; set; }

        /// <summary>
        /// The panel of the clicked element. Not a strong reference, which would keep a closed screen with all its pictures in memory.
        /// </summary>
        public WeakReference<Panel?> Panel { get; } = new(null);
    }
}

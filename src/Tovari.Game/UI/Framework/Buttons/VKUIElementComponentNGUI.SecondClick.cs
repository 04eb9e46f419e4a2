using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Many hands click twice on what they mean once, and others click on and on. So whatever else comes up under the hand takes no click for a
/// moment: nobody has seen it yet, such as the price in a question, another card or the way out.
/// </summary>
public partial class VKUIElementComponentNGUI
{
    /// <summary>Seconds. Most double clicks are quicker, and a hand that clicks three times a second is slower.</summary>
    private const double MomentInRow = 0.18;

    private static LastClick Last => World.Current.State<LastClick>();

    /// <summary>
    /// A click brings the next of the same kind to the same place, another wall or sentence. Whoever clicks on and on means each of them: the
    /// moment is shorter, unless it came only after a pause.
    /// </summary>
    public bool ComesInRow { get; set; }

    /// <summary>As <see cref="Time.SeenNow"/> counts.</summary>
    protected double CreatedTime { get; private set; }

    private double Moment
        => ComesInRow && CreatedTime - Last.Time <= MomentInRow ? MomentInRow : VKUIElementUtils.DOUBLE_CLICK_TIME.TotalSeconds;

    private bool IsWayBack => SceneObject.GetComponentInParent<VKUIWindowComponent>()?.BackUIButton == this;

    private bool IsOnClickedPanel => Last.Panel.TryGetTarget(out var panel) && panel == SceneObject.GetComponentInParent<Panel>();

    /// <summary>For a tap on the field: what it brings may come up right under the mouse.</summary>
    /// <param name="isSpent">The field takes no second one either, which would use up another spell.</param>
    internal static void CountTap(Vector2 place, bool isSpent) => Count(place, on: null, isSpent);

    /// <summary>For a panel that shows something new: the rest of a double click that led there doesn't mean it.</summary>
    internal static void ShowNextPage() => Last.Panel.SetTarget(null);

    /// <summary>Whether a touch there is the rest of a double click and chooses nothing on the field.</summary>
    internal static bool IsSecondClick(Vector2 place)
        => Last.IsSpent && IsAtLastClick(place) && TouchMeaning.IsSecondClick(Last.Time);

    /// <summary>
    /// Whether a click there wouldn't count, because it is the rest of one on something else or was on its way before this came. But two clicks
    /// lead two pages back: the way lies at the same place in all of them.
    /// </summary>
    internal bool IsLeftFromDoubleClick(Vector2 place)
        => (TurnsPages || IsAtLastClick(place)) && !IsOnClickedPanel
            && (SceneObject.GetComponentInParent<VKUIPopupWindowComponent>() is { IsUnread: true }
                || Time.SeenNow - Math.Max(Last.Time, CreatedTime) <= Moment && !(IsWayBack && Last.WasWayBack));

    private static bool IsAtLastClick(Vector2 place) => TouchMeaning.IsOnePlace(Last.Place, place);

    private static void Count(Vector2 place, VKUIElementComponentNGUI? on, bool isSpent)
    {
        (Last.Place, Last.Time, Last.IsSpent, Last.WasWayBack) = (place, Time.SeenNow, isSpent, on is { IsWayBack: true });
        Last.Panel.SetTarget(on?.SceneObject.GetComponentInParent<Panel>());
    }

    /// <summary>The last one that counted.</summary>
    private class LastClick
    {
        public Vector2 Place { get; set; } = new(float.NegativeInfinity);

        public double Time { get; set; }

        public bool IsSpent { get; set; }

        public bool WasWayBack { get; set; }

        /// <summary>That of the clicked element. Held firmly, it would keep a closed screen in memory with all its pictures.</summary>
        public WeakReference<Panel?> Panel { get; } = new(null);
    }
}

using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Many hands click twice, or three times, on what they mean once. The rest of these clicks leaves alone whatever the first one has brought
/// under the hand, for nobody has seen that yet: the price in a question, another card, the way out.
/// </summary>
public partial class VKUIElementComponentNGUI
{
    /// <summary>Seconds from press to press. A double click is quicker, and rests longer before the next one.</summary>
    private const double QuickestPace = 0.2;
    private const double SlowestPace = 0.5;

    private static LastClick Last => World.Current.State<LastClick>();

    /// <summary>A click brings the next of the same kind to the same place: another wall, sentence or page.</summary>
    public bool ComesInRow { get; set; }

    /// <summary>Whether the hand clicks on and on, as no double click does. Then it means each thing in a row.</summary>
    private static bool IsAtWork => KeepsPace && Time.RealNow - Last.RowTime > 2 * VKUIElementUtils.DOUBLE_CLICK_TIME.TotalSeconds;

    private static bool KeepsPace => Time.RealNow - Last.PressTime is > QuickestPace and < SlowestPace;

    private bool IsWayBack => SceneObject.GetComponentInParent<VKUIWindowComponent>()?.BackUIButton == this;

    private bool IsOnClickedPanel => Last.Panel.TryGetTarget(out var panel) && panel == SceneObject.GetComponentInParent<Panel>();

    /// <summary>For a tap on the field: what it brings may come up right under the mouse.</summary>
    /// <param name="isSpent">The field takes no second one either, which would use up another spell.</param>
    internal static void CountTap(Vector2 place, bool isSpent) => Count(place, on: null, isSpent);

    /// <summary>For a panel that shows something new: the rest of a double click that led there doesn't mean it.</summary>
    internal static void ShowNextPage() => Last.Panel.SetTarget(null);

    /// <summary>Takes note of a touch that begins. Some hands click three times; whoever goes on after that wants to get on.</summary>
    /// <returns>Whether it is the rest of a double click and chooses nothing on the field.</returns>
    internal static bool TakeSecondClick(Vector2 place)
    {
        if (!IsSecondClick(place))
            return false;
        Last.TouchTime = Time.RealNow;
        return Last.IsSpent;
    }

    /// <summary>Whether a click now belongs to earlier ones.</summary>
    internal static bool IsOneHand(double first, double last)
        => Time.RealNow - last <= VKUIElementUtils.DOUBLE_CLICK_TIME.TotalSeconds && Time.RealNow - first <= 2 * VKUIElementUtils.DOUBLE_CLICK_TIME.TotalSeconds;

    /// <summary>
    /// Whether a click there wouldn't count, because it is the rest of one on something else. But two clicks lead two pages back: the way
    /// lies at the same place in all of them.
    /// </summary>
    internal bool IsLeftFromDoubleClick(Vector2 place)
        => IsAtLastClick(place) && SceneObject.GetComponentInParent<VKUIPopupWindowComponent>() is { IsOpening: true }
            || IsSecondClick(place) && !IsOnClickedPanel && !(IsWayBack && Last.WasWayBack) && !(ComesInRow && IsAtWork);

    private static bool IsAtLastClick(Vector2 place) => Vector2.Distance(Last.Place, place) <= VKUIElementUtils.MAX_HOLD_DISTANCE;

    private static bool IsSecondClick(Vector2 place) => IsAtLastClick(place) && IsOneHand(Last.Time, Last.TouchTime);

    /// <returns>Whether the press that begins now counts.</returns>
    private bool TakePress()
    {
        var isLeft = IsLeftFromDoubleClick(TouchPosition);
        TakeSecondClick(TouchPosition);
        if (!KeepsPace)
            Last.RowTime = Time.RealNow;
        Last.PressTime = Time.RealNow;
        return !isLeft;
    }

    private static void Count(Vector2 place, VKUIElementComponentNGUI? on, bool isSpent)
    {
        (Last.Place, Last.Time, Last.TouchTime, Last.IsSpent) = (place, Time.RealNow, Time.RealNow, isSpent);
        Last.WasWayBack = on is { IsWayBack: true };
        if (on is not { ComesInRow: true })
            Last.RowTime = Time.RealNow;
        Last.Panel.SetTarget(on?.SceneObject.GetComponentInParent<Panel>());
    }

    /// <summary>The last one that counted.</summary>
    private class LastClick
    {
        public Vector2 Place { get; set; } = new(float.NegativeInfinity);

        public double Time { get; set; }

        /// <summary>When a touch last followed it at once.</summary>
        public double TouchTime { get; set; }

        public bool IsSpent { get; set; }

        public bool WasWayBack { get; set; }

        public double PressTime { get; set; }

        /// <summary>Since when the hand has kept its pace and clicked on nothing but things in a row.</summary>
        public double RowTime { get; set; }

        /// <summary>That of the clicked element. Held firmly, it would keep a closed screen in memory with all its pictures.</summary>
        public WeakReference<Panel?> Panel { get; } = new(null);
    }
}

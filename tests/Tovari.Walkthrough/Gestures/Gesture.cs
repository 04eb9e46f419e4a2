using System.Numerics;
using Tovari.Engine;
using static Tovari.Walkthrough.Change;

namespace Tovari.Walkthrough;

/// <summary>
/// A gesture with the changes that it may cause, depending on the <see cref="TouchTarget"/> on which it begins. <see cref="SideEffectChecker"/> uses
/// them to find unintended changes.
/// </summary>
/// <param name="GetFingerPositions">Returns the positions at which the two fingers of a zoom touch down; null for other gestures.</param>
/// <param name="SecondGesture">The gesture that a second finger makes at <see cref="GestureContext.To"/> meanwhile; null for none.</param>
internal sealed record Gesture(
    string Name,
    Action<GestureContext> Perform,
    Change Town = None,
    Change SelectedBuilding = None,
    Change Field = None,
    Change PlacedPlatoon = None,
    Change UnsentCard = None,
    Change SentCard = None,
    Change Spell = None,
    Change Horn = None,
    Change Button = None,
    Func<GestureContext, Vector2[]>? GetFingerPositions = null,
    Gesture? SecondGesture = null)
{
    public static readonly Gesture Tap = new("tap", static it => it.Input.Tap(it.From),
        Town: Selection | Gain | Record, SelectedBuilding: Selection | Record, Field: Platoon | Selection | Change.Spell, PlacedPlatoon: Platoon | Selection, UnsentCard: Selection,
        Spell: Selection, Button: Anything);

    public static readonly Gesture Drag = new("pull", static it => it.Input.Drag(it.From, it.To, it.Seconds),
        Town: View, SelectedBuilding: Selection | Record, Field: View, PlacedPlatoon: Platoon | Selection, UnsentCard: Platoon | Selection, SentCard: Change.Skill,
        Spell: Change.Spell | Selection, Horn: AbilityUse, Button: Record);

    private static readonly Gesture zoomIn = new("zoom-in", static it => it.Zoom(2),
        Town: View, SelectedBuilding: View, Field: View, PlacedPlatoon: View, UnsentCard: View | Platoon | Selection, SentCard: View, Spell: View | Selection, Horn: View, Button: Anything,
        GetFingerPositions: static it => it.GetFingerPositions(2));

    /// <summary>All gestures. To add one, only add a row here: the random player chooses from this list.</summary>
    public static readonly IReadOnlyList<Gesture> All =
    [
        Tap,
        Tap with { Name = "hold", Perform = static it => it.Input.Hold(it.From, 0.3f + it.Seconds) },
        Drag,
        Drag with { Name = "flick", Perform = static it => it.Input.Flick(it.From, it.To, it.Seconds / 2) },
        Drag with { Name = "pull-and-other-button", Perform = static it => it.DragAndCallHalfway(it.ClickRightMouseButton) },
        new("pull-and-return", static it => it.DragAndReturn(),
            Town: View, Field: View, PlacedPlatoon: Platoon | Selection, UnsentCard: Selection, Spell: Selection, Button: Anything),
        new("pull-and-Escape", static it => it.DragAndCallHalfway(() => it.PressKey(Key.Escape)),
            Town: View | Window | Selection, SelectedBuilding: Window | Selection, Field: View, PlacedPlatoon: Selection, UnsentCard: Selection, Spell: Selection, Button: Anything),
        zoomIn,
        zoomIn with { Name = "zoom-out", Perform = static it => it.Zoom(0.5f), GetFingerPositions = static it => it.GetFingerPositions(0.5f) },
        new("wheel", static it => it.Input.Scroll(it.From, it.To.Y > it.From.Y ? 2 : -2),
            Town: View, SelectedBuilding: View, Field: View, PlacedPlatoon: View, UnsentCard: View, SentCard: View, Spell: View, Horn: View),
        new("tap-beside", static it => it.TapWithSecondFinger(), Town: View, Field: View, UnsentCard: Selection, Spell: Selection, Button: Anything, SecondGesture: Tap),
        new("other-button", static it => it.DragWithRightMouseButton(), Town: View, Field: View),
        new("Escape", static it => it.PressKey(Key.Escape),
            Town: Window | Selection, SelectedBuilding: Window | Selection, Field: Anything, PlacedPlatoon: Anything, UnsentCard: Anything, SentCard: Window, Spell: Window,
            Horn: Window, Button: Anything),
        new("Enter", static it => it.PressKey(Key.Enter), Button: Anything),
    ];

    public bool PressesEscape => Name.EndsWith(nameof(Key.Escape), StringComparison.Ordinal);

    public bool PressesEnter => Name == nameof(Key.Enter);

    public IEnumerable<GestureEffect> GetAllowedEffects(GestureContext context)
    {
        foreach (var place in GetFingerPositions?.Invoke(context) ?? [context.From])
            yield return GetAllowedEffect(place);
        if (SecondGesture != null)
            yield return SecondGesture.GetAllowedEffect(context.To);
    }

    private GestureEffect GetAllowedEffect(Vector2 place)
    {
        var touched = TouchHit.At(place);
        return new GestureEffect(touched.Target switch
        {
            TouchTarget.Town => Town,
            TouchTarget.SelectedBuilding => SelectedBuilding,
            TouchTarget.Field or TouchTarget.PausedButton => Field,
            TouchTarget.PlacedPlatoon => PlacedPlatoon,
            TouchTarget.UnsentCard => UnsentCard,
            TouchTarget.SentCard => SentCard,
            TouchTarget.Spell => Spell,
            TouchTarget.Horn => Horn,
            TouchTarget.Bubble => Town | Button,
            _ => Button,
        }, touched);
    }
}

/// <summary>The changes that a gesture may cause, and what it touches.</summary>
internal sealed record GestureEffect(Change AllowedChanges, TouchHit Hit)
{
    /// <summary>
    /// Changes that are allowed only for the cards of the <see cref="TouchHit"/>, if it has any. Exception: gestures that may open or close windows
    /// may also leave the battle, which changes all cards.
    /// </summary>
    private const Change ChangesOfOneCard = Platoon | Change.Skill;

    public bool Allows(Difference difference) => AllowedChanges.HasFlag(difference.Change)
        && (AllowedChanges.HasFlag(Window) || !ChangesOfOneCard.HasFlag(difference.Change) || Hit.Cards.Length == 0 || Hit.Cards.Contains(difference.Subject));
}

using System.Numerics;
using Tovari.Engine;
using static Tovari.Walkthrough.Change;

namespace Tovari.Walkthrough;

/// <summary>
/// A gesture with the changes that it may cause, depending on the <see cref="Ground"/> on which it begins. Any other change is a fault.
/// </summary>
/// <param name="Fingers">Returns the positions at which the two fingers of a zoom touch down; null for other gestures.</param>
/// <param name="Second">The gesture that a second finger makes at <see cref="GestureContext.To"/> meanwhile; null for none.</param>
internal sealed record Gesture(
    string Name,
    Action<GestureContext> Do,
    Change Town = None,
    Change Held = None,
    Change Field = None,
    Change Placed = None,
    Change Waiting = None,
    Change Sent = None,
    Change Spell = None,
    Change Horn = None,
    Change Button = None,
    Func<GestureContext, Vector2[]>? Fingers = null,
    Gesture? Second = null)
{
    public static readonly Gesture Tap = new("tap", static it => it.Input.Tap(it.From),
        Town: Chosen | Gain | Record, Held: Chosen | Record, Field: Platoon | Chosen | Change.Spell, Placed: Platoon | Chosen, Waiting: Chosen,
        Spell: Chosen, Button: Anything);

    public static readonly Gesture Pull = new("pull", static it => it.Input.Drag(it.From, it.To, it.Seconds),
        Town: View, Held: Chosen | Record, Field: View, Placed: Platoon | Chosen, Waiting: Platoon | Chosen, Sent: Change.Skill,
        Spell: Change.Spell | Chosen, Horn: Call, Button: Record);

    private static readonly Gesture zoomIn = new("zoom-in", static it => it.Zoom(2),
        Town: View, Held: View, Field: View, Placed: View, Waiting: View | Platoon | Chosen, Sent: View, Spell: View | Chosen, Horn: View, Button: Anything,
        Fingers: static it => it.FindFingers(2));

    /// <summary>All gestures. To add one, only add a row here: the random player chooses from this list.</summary>
    public static readonly IReadOnlyList<Gesture> All =
    [
        Tap,
        Tap with { Name = "hold", Do = static it => it.Input.Hold(it.From, 0.3f + it.Seconds) },
        Pull,
        Pull with { Name = "flick", Do = static it => it.Input.Flick(it.From, it.To, it.Seconds / 2) },
        Pull with { Name = "pull-and-other-button", Do = static it => it.PullAnd(it.ClickOtherButton) },
        new("pull-and-return", static it => it.PullAndReturn(),
            Town: View, Field: View, Placed: Platoon | Chosen, Waiting: Chosen, Spell: Chosen, Button: Anything),
        new("pull-and-Escape", static it => it.PullAnd(() => it.Strike(Key.Escape)),
            Town: View | Window | Chosen, Held: Window | Chosen, Field: View, Placed: Chosen, Waiting: Chosen, Spell: Chosen, Button: Anything),
        zoomIn,
        zoomIn with { Name = "zoom-out", Do = static it => it.Zoom(0.5f), Fingers = static it => it.FindFingers(0.5f) },
        new("wheel", static it => it.Input.Scroll(it.From, it.To.Y > it.From.Y ? 2 : -2),
            Town: View, Held: View, Field: View, Placed: View, Waiting: View, Sent: View, Spell: View, Horn: View),
        new("tap-beside", static it => it.TapBeside(), Town: View, Field: View, Waiting: Chosen, Spell: Chosen, Button: Anything, Second: Tap),
        new("other-button", static it => it.PullWithOtherButton(), Town: View, Field: View),
        new("Escape", static it => it.Strike(Key.Escape),
            Town: Window | Chosen, Held: Window | Chosen, Field: Anything, Placed: Anything, Waiting: Anything, Sent: Window, Spell: Window,
            Horn: Window, Button: Anything),
        new("Enter", static it => it.Strike(Key.Enter), Button: Anything),
    ];

    public bool IsRetreat => Name.EndsWith(nameof(Key.Escape), StringComparison.Ordinal);

    public IEnumerable<Meaning> FindMeanings(GestureContext context)
    {
        foreach (var place in Fingers?.Invoke(context) ?? [context.From])
            yield return GetMeaning(place);
        if (Second != null)
            yield return Second.GetMeaning(context.To);
    }

    private Meaning GetMeaning(Vector2 place)
    {
        var touched = GroundHit.At(place);
        return new Meaning(touched.Ground switch
        {
            Ground.Town => Town,
            Ground.Held => Held,
            Ground.Field or Ground.PausedButton => Field,
            Ground.Placed => Placed,
            Ground.Waiting => Waiting,
            Ground.Sent => Sent,
            Ground.Spell => Spell,
            Ground.Horn => Horn,
            Ground.Bubble => Town | Button,
            _ => Button,
        }, touched);
    }
}

/// <summary>The changes that a gesture may cause, and what it touches.</summary>
internal sealed record Meaning(Change AllowedChanges, GroundHit Hit)
{
    /// <summary>Changes that are allowed only for the touched card, unless the gesture may leave the battle, which changes all cards.</summary>
    private const Change OfOneCard = Platoon | Change.Skill;

    public bool Explains(Difference difference) => AllowedChanges.HasFlag(difference.Change)
        && (AllowedChanges.HasFlag(Window) || !OfOneCard.HasFlag(difference.Change) || Hit.Which.Length == 0 || Hit.Which.Contains(difference.Which));
}

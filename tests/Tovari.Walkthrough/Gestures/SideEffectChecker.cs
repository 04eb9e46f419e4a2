using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// Checks that gestures change nothing but what they are meant to change. Whether they have their intended effect is up to other tests.
/// </summary>
internal sealed class SideEffectChecker(WalkGame game)
{
    /// <summary>Time that a player needs to notice a new window, in seconds.</summary>
    private const double Glance = 0.3;

    /// <summary>Time without a visible change after which the effects of a gesture are over, in seconds.</summary>
    private const float Rest = 0.4f;

    /// <summary>Longest time to wait for the end of effects on the screen, in seconds.</summary>
    private const float LongestEffect = 8;

    private readonly List<Meaning> meant = [];
    private readonly List<string> done = [];
    private Situation? before;
    private IReadOnlyList<string> windows = [];
    private Vector2 lastPlace;
    private double lastStart;

    public static bool IsAtPlay => GameEnvironment.GetGameLogicComponent() is { IsFinishedBuildMainUI: true };

    /// <summary>Takes the snapshot with which the later situation is compared.</summary>
    public void Begin()
    {
        meant.Clear();
        done.Clear();
        before = new Situation();
        // Loading, an awaited answer of the server and a story in automatic mode continue without the player and may change anything.
        if (Loader.IsIndicatorNeeded || !IsAtPlay || GUIViewNGUI.GetFirstView<StoryUtageUIView>()?.ScenarioPlayer.AutomaticSign is { ActiveInHierarchy: true })
            Expect(Change.Anything);
        // The celebration of a general closes automatically.
        if (GUIViewNGUI.GetFirstView<GeneralShowUIView>() != null)
            Expect(Change.Window);
        var looks = Situation.Looks;
        game.Step();
        if (Situation.Looks != looks)
            Expect(Change.View);
        Notice();
    }

    public void Expect(Change changes) => meant.Add(new Meaning(changes, new GroundHit(Ground.Button)));

    /// <summary>Makes the gesture, and records which changes it may cause on the ground where it begins.</summary>
    public void Do(Gesture gesture, GestureContext context)
    {
        var isUnread = IsUnread(context.From);
        // A movement that stays on one button clicks it.
        var press = IsOnOneButton(context) ? Change.Anything : Change.None;
        var meanings = gesture.FindMeanings(context).Select(it => it with { AllowedChanges = it.AllowedChanges | press }).ToList();
        // Check the earlier gestures now: if this one presses a button, which may change anything, it would hide their faults. If a window has just
        // opened, neither they nor this gesture may change what the player owns.
        if (before != null && (isUnread || done.Count > 0 && meanings.Exists(static it => it.AllowedChanges == Change.Anything)))
            Judge(before);
        Notice();
        lastPlace = context.From;
        foreach (var meaning in meanings)
        {
            meant.Add(isUnread ? meaning with { AllowedChanges = meaning.AllowedChanges & ~Change.Owned } : meaning);
            done.Add($"{gesture.Name} on {meaning.Hit}");
        }
        gesture.Do(context);
        // Buttons take touches again as soon as the effect of the skill has ended.
        if (!BattlePause.IsActive && meanings.Exists(static it => it.Hit.Ground == Ground.PausedButton))
            Expect(Change.Anything);
    }

    /// <summary>Waits until the screen has come to rest, and checks all changes.</summary>
    public void End()
    {
        var last = Situation.Looks;
        for (var (still, left) = (0f, LongestEffect); left > 0 && still < Rest; left -= 0.1f)
        {
            game.Wait(0.1f);
            var now = Situation.Looks;
            // Some popups wait until the loading indicator has disappeared, which can be later than the end of the load.
            still = game.HasPlannedActions || BattlePause.IsActive || Loader.IsIndicatorNeeded || Loader.IsActiveEffect || now != last ? 0 : still + 0.1f;
            last = now;
        }
        Judge(before ?? throw new StepException("\"nothing else\" needs a \"watch\" before it"));
        before = null;
    }

    /// <summary>Whether the movement stays on one button. It may end slightly outside, because a pressed button is larger.</summary>
    private static bool IsOnOneButton(GestureContext context) => World.Current.Module<InterfaceTouchDispatcher>() is var touches && touches.Find(context.From) is { } it
        && touches.Find(Vector2.Lerp(context.From, context.To, 0.9f)) == it && GroundHit.At(context.From).Ground == Ground.Button;

    private void Judge(Situation then)
    {
        before = new Situation();
        // Anything may change when a battle is over or enters its next phase, a replay returns home, or a lost connection starts a new session.
        if (then.Phase is { } phase && (phase.IsOver || (before.Phase is { } now ? now != phase : phase.Mode == GameMode.REPLAY)) || then.Session != before.Session)
            Expect(Change.Anything);
        // The news window opens automatically.
        if (GUIView.CreatedViews.Any(static it => it.IsAutoPerformOnBuildMainUI))
            Expect(Change.Window);
        // Finished construction work may give the player something, such as a gem under a cleared stone.
        if (before.Works < then.Works)
            Expect(Change.Owned);
        // A cleared obstacle disappears, so that it can't stay selected.
        if (then.HasLostObstacle)
            Expect(Change.Chosen);
        foreach (var difference in then.FindDifferences(before))
        {
            if (meant.Count(it => it.Explains(difference)) >= difference.Times)
                continue;
            var what = $"{difference.Change} {difference.Which}".TrimEnd();
            throw new StepException($"No gesture may change {what}\n  {difference.Text}\n  after {string.Join(", ", done)}");
        }
        // Payments stay allowed until the server has answered, because the player pays some prices only then.
        if (Loader.IsAwaitingAnswer)
            return;
        for (var i = 0; i < meant.Count; i++)
            meant[i] = meant[i] with { AllowedChanges = meant[i].AllowedChanges & ~Change.Owned };
    }

    /// <summary>
    /// Whether the player touches the same place as before, although a window has just opened that he can't have read yet. At another place the touch
    /// may be intended, because he may know where the next button appears. A sentence of a guide doesn't count if the player can go on during it.
    /// </summary>
    private bool IsUnread(Vector2 place) => IsAtPlay && Time.ClampedRealNow - lastStart < Glance && GestureRecognizer.IsSamePosition(lastPlace, place)
        && Situation.FindWindows().Except(windows).Any(static name =>
            name != nameof(NavigationUIView) || GUIViewNGUI.GetFirstView<NavigationUIView>() is not { TextInfo.BlockInput: false });

    private void Notice() => (windows, lastStart) = ([.. Situation.FindWindows()], Time.ClampedRealNow);
}

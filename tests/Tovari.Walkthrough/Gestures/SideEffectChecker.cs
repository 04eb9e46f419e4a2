using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// Checks that gestures change nothing but what they are meant to change. Whether they have their intended effect is up to other tests.
/// </summary>
internal sealed class SideEffectChecker(WalkGame game)
{
    /// <summary>Time that a player needs to notice a new window, in seconds.</summary>
    private const double TimeToNoticeWindow = 0.3;

    /// <summary>Time without a visible change after which the effects of a gesture are over, in seconds.</summary>
    private const float SettlingTime = 0.4f;

    /// <summary>Longest time to wait for the end of effects on the screen, in seconds.</summary>
    private const float MaxEffectTime = 8;

    private readonly List<GestureEffect> allowedEffects = [];
    private readonly List<string> performedGestures = [];
    private Situation? snapshot;
    private IReadOnlyList<string> lastWindowNames = [];
    private Vector2 lastGesturePosition;
    private double lastGestureTime;
    private bool wasButtonClicked;

    public static bool IsGameLoaded => GameEnvironment.GetGameLogicComponent() is { IsFinishedBuildMainUI: true };

    /// <summary>Takes the snapshot with which the later situation is compared.</summary>
    public void Begin()
    {
        allowedEffects.Clear();
        performedGestures.Clear();
        snapshot = new Situation();
        // Loading, an awaited answer of the server and a story in automatic mode continue without the player and may change anything.
        if (Loader.IsIndicatorNeeded || !IsGameLoaded || GUIViewNGUI.GetFirstView<StoryUtageUIView>()?.ScenarioPlayer.AutomaticSign is { ActiveInHierarchy: true })
            AllowChanges(Change.Anything);
        // The window that celebrates a new or improved general closes automatically.
        if (GUIViewNGUI.GetFirstView<GeneralShowUIView>() != null)
            AllowChanges(Change.Window);
        // While a guide waits for the camera, his buttons are hidden. His next sentence then opens automatically.
        if (GUIViewNGUI.GetFirstView<TutorialPartButtonsUIView>() is { Visible: false } && GUIViewNGUI.GetFirstView<NavigationUIView>() == null)
            AllowChanges(Change.Window);
        var appearance = Situation.Appearance;
        game.RunFrame();
        if (Situation.Appearance != appearance)
            AllowChanges(Change.View);
        RememberWindowsAndTime();
    }

    /// <summary>Allows the changes regardless of what the gestures touch. <see cref="TouchTarget.Button"/> is only a placeholder.</summary>
    public void AllowChanges(Change changes) => allowedEffects.Add(new GestureEffect(changes, new TouchHit(TouchTarget.Button)));

    /// <summary>Makes the gesture, and records the changes that it may cause, which depend on what it touches.</summary>
    public void Perform(Gesture gesture, GestureContext context)
    {
        // Enter may confirm a payment right after a click on a button, because players who know the question needn't read it first.
        var isUnread = !(gesture.PressesEnter && wasButtonClicked) && TouchesUnreadWindow(context.From)
            // A second finger that taps another place than the last gesture doesn't count: the player may do that on purpose.
            && (gesture.SecondGesture == null || GestureRecognizer.IsSamePosition(lastGesturePosition, context.To));
        // A movement that stays on one button clicks or holds it.
        var changesByClick = IsOnOneButton(context) ? Change.Anything : Change.None;
        var effects = gesture.GetAllowedEffects(context).Select(it => it with { AllowedChanges = it.AllowedChanges | changesByClick }).ToList();
        var mayChangeAnything = effects.Exists(static it => it.AllowedChanges == Change.Anything);
        // Checks the changes until now separately in two cases. A press of a button may change anything, and would hide faults of earlier gestures.
        // A touch on an unread window may not change what the player owns, but the earlier gestures may have done so.
        if (snapshot != null && (isUnread || performedGestures.Count > 0 && mayChangeAnything))
            CheckChanges(snapshot);
        RememberWindowsAndTime();
        lastGesturePosition = context.From;
        wasButtonClicked = !gesture.PressesEnter && mayChangeAnything;
        foreach (var effect in effects)
        {
            allowedEffects.Add(isUnread ? effect with { AllowedChanges = effect.AllowedChanges & ~Change.Possessions } : effect);
            performedGestures.Add($"{gesture.Name} on {effect.Hit}");
        }
        gesture.Perform(context with
        {
            BeforeSecondTouch = () =>
            {
                // A button may have moved there after the first touch, because the buttons of a selected building slide up.
                if (!mayChangeAnything && TouchHit.At(context.To).Target == TouchTarget.Button)
                    AllowChanges(Change.Anything);
            },
        });
        // Buttons take touches again as soon as the cut-in has ended.
        if (!BattlePause.IsActive && effects.Exists(static it => it.Hit.Target == TouchTarget.PausedButton))
            AllowChanges(Change.Anything);
    }

    /// <summary>Waits for the screen to come to rest, and checks the changes since the last check.</summary>
    public void End()
    {
        var last = Situation.Appearance;
        for (var (still, left) = (0f, MaxEffectTime); left > 0 && still < SettlingTime; left -= 0.1f)
        {
            game.Wait(0.1f);
            var now = Situation.Appearance;
            // Some popups wait until the loading indicator has disappeared, which can be later than the end of the load.
            still = game.HasPlannedActions || BattlePause.IsActive || Loader.IsIndicatorNeeded || Loader.IsActiveEffect || now != last ? 0 : still + 0.1f;
            last = now;
        }
        CheckChanges(snapshot ?? throw new StepException("The step \"nothing else\" is only allowed after a step \"watch\""));
        snapshot = null;
    }

    /// <summary>Whether the movement stays on one button until its end or until it counts as a hold.</summary>
    private static bool IsOnOneButton(GestureContext context)
    {
        // In seconds, with the pause of gestures that press a key or the right mouse button halfway.
        var duration = context.Seconds + 0.1f;
        // Ignores the last fifth of the movement, because the touch area of a pressed button is up to a fifth larger.
        var end = Vector2.Lerp(context.From, context.To, Math.Min(0.8f, (float)VKUIElementUtils.HOLD_TIME.TotalSeconds / duration));
        return World.Current.Module<InterfaceTouchDispatcher>() is var touches && touches.Find(context.From) is { } it && touches.Find(end) == it
            && TouchHit.At(context.From).Target == TouchTarget.Button;
    }

    /// <summary>Fails if anything has changed that may not change, and takes a new snapshot for the next check.</summary>
    private void CheckChanges(Situation earlier)
    {
        snapshot = new Situation();
        // Anything may change when a battle is over or enters its next phase, a replay returns home, or the session begins or ends.
        if (earlier.Phase is { } phase && (phase.IsOver || (snapshot.Phase is { } now ? now != phase : phase.Mode == GameMode.REPLAY)) || earlier.Session != snapshot.Session)
            AllowChanges(Change.Anything);
        // The home screen opens some windows automatically, such as the news.
        if (GUIView.CreatedViews.Any(static it => it.IsAutoPerformOnBuildMainUI))
            AllowChanges(Change.Window);
        // Finished construction work may give the player something, such as a gem under a cleared stone. It also closes the question whether to cancel
        // the work.
        if (snapshot.ConstructionCount < earlier.ConstructionCount)
            AllowChanges(Change.Possessions | Change.Window);
        // A tap on an evolution laboratory completes a finished evolution and shows the card.
        if (snapshot.EvolutionCount < earlier.EvolutionCount)
            AllowChanges(Change.Window);
        // Other players send units and accept friend requests at any time.
        if (snapshot.ReinforcementCount > earlier.ReinforcementCount || snapshot.FriendCount > earlier.FriendCount)
            AllowChanges(Change.Record);
        // With a server, quests count a tweet only after the server has answered. The player can continue meanwhile.
        if (snapshot.TweetCount > earlier.TweetCount)
            AllowChanges(Change.Record);
        // Escape leaves another player's town.
        if (earlier.IsVisiting && !snapshot.IsVisiting)
            AllowChanges(Change.View);
        // The "new" marks disappear when the list closes, even if the player closes it before he can have read it.
        if (earlier.IsListOfNewItemsOpen && !snapshot.IsListOfNewItemsOpen)
            AllowChanges(Change.Record);
        // A cleared obstacle disappears, so it can't stay selected.
        if (earlier.IsSelectedObstacleCleared)
            AllowChanges(Change.Selection);
        foreach (var difference in earlier.FindDifferences(snapshot))
        {
            if (allowedEffects.Count(it => it.Allows(difference)) >= difference.Times)
                continue;
            var what = $"{difference.Change} {difference.Subject}".TrimEnd();
            throw new StepException($"Something has changed that the gestures may not change: {what}\n  {difference.Text}\n  after {string.Join(", ", performedGestures)}");
        }
        // While the game waits for the server, the player's possessions may still change: he pays some prices only after the answer.
        if (Loader.IsPlayerAwaitingAnswer)
            return;
        for (var i = 0; i < allowedEffects.Count; i++)
            allowedEffects[i] = allowedEffects[i] with { AllowedChanges = allowedEffects[i].AllowedChanges & ~Change.Possessions };
    }

    /// <summary>
    /// Whether the player touches the same place as before, although a window has just opened that he can't have read yet. At another place the touch
    /// may be intended, because he may know where the next button appears. A sentence of a guide counts only if it blocks the player's input.
    /// </summary>
    private bool TouchesUnreadWindow(Vector2 place) => IsGameLoaded && Time.ClampedRealNow - lastGestureTime < TimeToNoticeWindow && GestureRecognizer.IsSamePosition(lastGesturePosition, place)
        && Situation.FindWindowNames().Except(lastWindowNames).Any(static name =>
            name != nameof(NavigationUIView) || GUIViewNGUI.GetFirstView<NavigationUIView>() is not { TextInfo.BlockInput: false });

    private void RememberWindowsAndTime() => (lastWindowNames, lastGestureTime) = ([.. Situation.FindWindowNames()], Time.ClampedRealNow);
}

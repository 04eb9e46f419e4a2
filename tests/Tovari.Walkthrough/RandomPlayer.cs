using System.Globalization;
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// Plays at random, to reach states that no written test covers. Prefers objects that were used least, records everything as steps of a walk, and
/// stops at the first fault.
/// </summary>
internal sealed partial class RandomPlayer(int seed, bool takesPictures)
{
    public const string Usage = "roam SEED ACTIONS [pictures]";
    public const string PicturesWord = "pictures";

    /// <summary>Number of steps that the message about a fault lists, counted back from the fault.</summary>
    private const int StepsInMessage = 30;

    /// <summary>Actions between two comparisons of the player's records on the server and in the game.</summary>
    private const int ActionsPerRecordComparison = 40;

    /// <summary>Limit of the random time by which the clock is advanced before each restart of the game.</summary>
    private static readonly TimeSpan MaxTimeSkipBeforeRestart = TimeSpan.FromHours(12);

    /// <summary>Factors for the step "speed". A frame then takes as much of the game's time as at 60, 30 and 15 frames per second.</summary>
    private static readonly int[] speeds = [1, 2, 4];

    /// <summary>
    /// Whether the player may get extra skill power in battles. He then avoids replays, because they don't contain the extra skill power.
    /// </summary>
    private readonly bool getsExtraMorale = seed % 2 == 1;

    private readonly Random random = new(seed);
    private readonly Dictionary<string, int> useCounts = [];
    private readonly HashSet<string> picturedScreens = [];
    private readonly List<string> recordedSteps = [];
    private readonly InvariantChecker invariantChecker = new();
    private (int Width, int Height)? windowSizeBeforeRestart;
    private string? loggedError;
    private int actionCount;
    private int gestureCount;
    private int battleGestureCount;

    /// <summary>Whether the player prepares or fights a battle, or watches a replay.</summary>
    private static bool IsInBattle => GameEnvironment.GetGameLogicComponent() is { IsPrebattleMode: true } or { IsBattleMode: true };

    /// <summary>Splits a "roam" step into one or more parts, between which the game restarts.</summary>
    public static IEnumerable<Step> SplitRoamStep(Step step)
    {
        var words = new StepWords(step.Text);
        words.Expect(Step.RoamWord);
        var (seed, actionsLeft) = (words.ReadInteger("The seed"), words.ReadInteger("The number of actions"));
        var (player, restartRandom) = (new RandomPlayer(seed, words.TrySkip(PicturesWord)), new Random(seed));
        while (restartRandom.Next(150, 600) is var partLength && partLength < actionsLeft)
        {
            yield return step with { Run = game => player.Play(game, partLength, isLast: false) };
            yield return step with { Text = Step.RestartWord };
            actionsLeft -= partLength;
        }
        yield return step with { Run = game => player.Play(game, actionsLeft, isLast: true) };
    }

    private void Play(WalkGame game, int count, bool isLast)
    {
        DebugLog.Received += OnLogged;
        try
        {
            invariantChecker.CompareRecord();
            if (windowSizeBeforeRestart is var (width, height) && (width, height) != (Screen.Width, Screen.Height))
                RunStep(game, $"window {width}x{height}");
            for (var end = actionCount + count; actionCount < end; actionCount++)
                PlayAction(game);
            WaitUntilRecordsMatch(game);
            if (!isLast)
                RunStep(game, FormatInvariant($"later {random.NextDouble() * MaxTimeSkipBeforeRestart.TotalHours:F2}"));
            invariantChecker.RememberRecord();
            windowSizeBeforeRestart = (Screen.Width, Screen.Height);
        }
        catch (StepException fault)
        {
            var last = string.Join("\n    ", recordedSteps.TakeLast(StepsInMessage));
            throw new StepException($"{fault.Message}\n  After {actionCount} actions. The last steps:\n    {last}") { StepsToFault = fault.StepsToFault };
        }
        finally
        {
            DebugLog.Received -= OnLogged;
            var visits = invariantChecker.ScreenVisits.OrderBy(static it => it.Key, StringComparer.Ordinal).Select(static it => $"# {it.Key} {it.Value}");
            File.WriteAllLines(game.GetPicturePath($"roam-{seed}.steps"), [.. recordedSteps, .. visits]);
        }
        recordedSteps.Add(Step.RestartWord);
        if (isLast)
        {
            game.Output.WriteLine($"Random player {seed}: {actionCount} actions with {gestureCount} gestures, {battleGestureCount} of them in battles, "
                + $"on {useCounts.Count} objects of {invariantChecker.ScreenVisits.Count} screens");
        }
    }

    private void PlayAction(WalkGame game)
    {
        // Sets the seed of the game's random numbers, so that the recorded steps can be repeated.
        RunStep(game, $"luck {random.Next()}");
        var touchable = TappableObject.FindAll().FindAll(it => !getsExtraMorale || !ReplayButtonPattern().IsMatch(it.Name));
        // Closes the question whether to quit, because a tap on its OK button would end the game.
        if (game.FindReasonHidden(new Target.ShownText("ゲームを終了しますか")) == null)
            RunStep(game, "press Escape");
        else if (random.Next(100) < 5)
            RunStep(game, PickNonGestureStep(game));
        else
            MakeGestures(game, touchable);
        if (random.Next(3) > 0)
            RunStep(game, FormatInvariant($"wait {PickPause():F2}"));
        invariantChecker.Check(touchable.Count, () => RunStep(game, "wait 3 frames"));
        if (takesPictures)
            TakePictureOfNewScreens(game);
        if (actionCount % ActionsPerRecordComparison == 0)
            WaitUntilRecordsMatch(game);
    }

    /// <summary>Takes a picture of each new combination of open screens, in which people find faults that no check detects.</summary>
    private void TakePictureOfNewScreens(WalkGame game)
    {
        var mode = IsInBattle ? "battle" : "home";
        if (!picturedScreens.Add(string.Join(' ', [mode, .. InvariantChecker.GetOpenScreenNames().Distinct().Order(StringComparer.Ordinal)])))
            return;
        // Lets screens finish opening.
        RunStep(game, "wait 0.8");
        RunStep(game, $"picture roam-{seed}/{actionCount:0000}.png");
    }

    /// <summary>Makes some gestures without waiting for the game, sometimes while an event happens, and checks what they have changed.</summary>
    private void MakeGestures(WalkGame game, List<TappableObject> touchable)
    {
        if (random.Next(12) == 0)
            RunStep(game, $"hand {Pick(Enum.GetValues<PointingDevice>())}{(random.Next(4) == 0 ? " trembling" : "")}");
        if (random.Next(12) == 0)
            RunStep(game, $"speed {Pick(speeds)}");
        RunStep(game, "watch");
        // The dialogs of such events would cover the screens in the pictures.
        var interruption = !takesPictures && random.Next(3) == 0 ? PickEvent(game) : "";
        if (interruption.Length > 0)
            RunStep(game, FormatInvariant($"soon {random.NextDouble() * 0.5:F2} {interruption}"));
        for (var left = random.Next(3) == 0 ? random.Next(2, 5) : 1; left > 0; left--)
        {
            var tapped = FindRarelyUsed(touchable);
            // In battles, about every second gesture begins at a card, a spell or the button of the headquarters, because these control the battle.
            if (IsInBattle && random.Next(2) == 0 && touchable.FindAll(static it => DraggedToFieldPattern().IsMatch(it.Name)) is { Count: > 0 } cards)
                tapped = Pick(cards);
            if (random.Next(8) == 0)
                tapped = null;
            else if (tapped != null)
                useCounts[tapped.Name] = useCounts.GetValueOrDefault(tapped.Name) + 1;
            var from = tapped?.Position ?? PickPoint();
            var to = PickEndPoint(from, touchable);
            var gesture = random.Next(2) == 0 || tapped == null ? Pick(Gesture.All) : DraggedToFieldPattern().IsMatch(tapped.Name) ? Gesture.Drag : Gesture.Tap;
            // Escape would end most battles before they begin, and could close a window that the interruption has just opened.
            if (gesture.PressesEscape && (interruption.Length > 0 || GameEnvironment.GetGameLogicComponent() is { IsPrebattleMode: true } && random.Next(20) > 0))
                gesture = Gesture.Tap;
            var line = FormatInvariant($"gesture {gesture.Name} {FormatPoint(from)} to {FormatPoint(to)} {0.05 + random.NextDouble() * 0.4:F2}  # {tapped?.Name}");
            RunStep(game, line);
            // Repeats the gesture quickly, as if the player double-clicked where one click is enough.
            if (random.Next(4) == 0)
            {
                RunStep(game, FormatInvariant($"wait {random.NextDouble() * 0.15:F2}"));
                RunStep(game, line);
            }
            // Escape may open the question whether to quit, and the next gesture could confirm it.
            if (gesture.PressesEscape)
                break;
        }
        RunStep(game, "nothing else");
    }

    /// <summary>Runs and records a step. The player acts only in such steps, so that a walk with the recorded steps repeats his actions.</summary>
    private void RunStep(WalkGame game, string line)
    {
        recordedSteps.Add(line);
        if (line.StartsWith("gesture ", StringComparison.Ordinal))
        {
            gestureCount++;
            battleGestureCount += IsInBattle ? 1 : 0;
        }
        try
        {
            StepKinds.Parse(new StepWords(line))(game);
        }
        catch (StepException fault)
        {
            throw new StepException(fault.Message) { StepsToFault = recordedSteps };
        }
        if (loggedError != null)
            throw new StepException($"The game logged an error: {loggedError}");
    }

    private static string FormatPoint(Vector2 pixel)
        => FormatInvariant($"{Math.Clamp((int)pixel.X, 0, Screen.Width - 1)},{Math.Clamp((int)(Screen.Height - pixel.Y), 0, Screen.Height - 1)}");

    /// <summary>
    /// At home, waits until the player's records on the server and in the game are equal. They may differ for a moment, because requests may still be
    /// on their way, and the server may complete a quest a little earlier than the game.
    /// </summary>
    private static void WaitUntilRecordsMatch(WalkGame game)
    {
        if (game.HasServer && Player.Instance != null && GameEnvironment.GetGameLogicComponent() is { IsBuildMode: true } session)
            game.WaitForCondition(60, () => MayRecordsDiffer(session) ? null : game.Server.FindRecordDifference());
    }

    /// <summary>
    /// Whether the records may differ for now: while a dialog reports the end of the session, and while drawn cards are revealed, because the game
    /// adds them only afterwards.
    /// </summary>
    private static bool MayRecordsDiffer(GameLogicComponent session)
        => session.IsVisibledRestartDialog || GUIViewNGUI.GetFirstView<PremiumGachaEffectUIView>() != null;

    private void OnLogged(LogEntry entry)
    {
        if (entry.Kind is LogKind.Error or LogKind.Exception)
            loggedError ??= entry.Text;
    }

    private static string FormatInvariant(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}

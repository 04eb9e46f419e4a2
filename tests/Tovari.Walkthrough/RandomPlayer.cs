using System.Globalization;
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// Plays at random, to reach states that no written test covers. Prefers objects that were used least, records everything as steps of a walk, and
/// stops at the first fault.
/// </summary>
internal sealed partial class RandomPlayer(int seed)
{
    public const string Usage = "roam SEED ACTIONS";

    /// <summary>Number of steps that a fault's message lists. The cause of most faults is among them.</summary>
    private const int StepsTold = 30;

    private const int ActionsToComparison = 40;

    private static readonly TimeSpan LongestPause = TimeSpan.FromHours(12);

    /// <summary>Speeds at which a player would see 60, 30 and 15 frames per second.</summary>
    private static readonly int[] speeds = [1, 2, 4];

    /// <summary>Whether the player gets extra morale in battles. He then can't watch replays, because they don't contain it.</summary>
    private readonly bool givesMorale = seed % 2 == 1;

    private readonly Random random = new(seed);
    private readonly Dictionary<string, int> uses = [];
    private readonly List<string> told = [];
    private readonly InvariantChecker finder = new();
    private (int Width, int Height)? window;
    private string? error;
    private int actions;
    private int gestures;
    private int gesturesInBattle;

    private static bool IsInBattle => GameEnvironment.GetGameLogicComponent() is { IsPrebattleMode: true } or { IsBattleMode: true };

    /// <summary>Splits a "roam" step into several parts, between which the game restarts.</summary>
    public static IEnumerable<Step> Read(Step step)
    {
        var words = new StepWords(step.Text);
        words.Expect(Step.Roam);
        var (seed, left) = (words.Whole("The seed"), words.Whole("The number of actions"));
        var (player, cuts) = (new RandomPlayer(seed), new Random(seed));
        while (cuts.Next(150, 600) is var part && part < left)
        {
            yield return step with { Do = game => player.Play(game, part, isLast: false) };
            yield return step with { Text = Step.Restart };
            left -= part;
        }
        yield return step with { Do = game => player.Play(game, left, isLast: true) };
    }

    private void Play(WalkGame game, int count, bool isLast)
    {
        DebugLog.Received += Note;
        try
        {
            finder.Return();
            if (window is var (width, height) && (width, height) != (Screen.Width, Screen.Height))
                Do(game, $"window {width}x{height}");
            for (var end = actions + count; actions < end; actions++)
                Act(game);
            Compare(game);
            if (!isLast)
                Do(game, Invariant($"later {random.NextDouble() * LongestPause.TotalHours:F2}"));
            finder.Leave();
            window = (Screen.Width, Screen.Height);
        }
        catch (StepException fault)
        {
            var last = string.Join("\n    ", told.TakeLast(StepsTold));
            throw new StepException($"{fault.Message}\n  After {actions} actions. The last steps:\n    {last}") { Way = fault.Way };
        }
        finally
        {
            DebugLog.Received -= Note;
            var visits = finder.Visits.OrderBy(static it => it.Key, StringComparer.Ordinal).Select(static it => $"# {it.Key} {it.Value}");
            File.WriteAllLines(game.NameFile($"roam-{seed}.steps"), [.. told, .. visits]);
        }
        told.Add(Step.Restart);
        if (isLast)
        {
            game.Output.WriteLine($"Random player {seed}: {actions} actions with {gestures} gestures, {gesturesInBattle} of them in battles, "
                + $"on {uses.Count} objects of {finder.Visits.Count} screens");
        }
    }

    private void Act(WalkGame game)
    {
        // Sets the seed of the game's random numbers, so that the recorded steps can be repeated. Before each action, because new sessions reset it.
        Do(game, $"luck {random.Next()}");
        var touchable = TappableObject.FindAll().FindAll(it => !givesMorale || !Replay().IsMatch(it.Name));
        // Closes the question whether to quit, because a tap on its OK button would end the game.
        if (game.WhyHidden(new Target.ShownText("ゲームを終了しますか")) == null)
            Do(game, "press Escape");
        else if (random.Next(100) < 5)
            Do(game, PickErrand(game));
        else
            Play(game, touchable);
        if (random.Next(3) > 0)
            Do(game, Invariant($"wait {PickPause():F2}"));
        finder.Look(touchable.Count, () => Do(game, "wait 3 frames"));
        if (actions % ActionsToComparison == 0)
            Compare(game);
    }

    /// <summary>Makes some gestures without waiting for the game, sometimes while an event happens, and checks what they have changed.</summary>
    private void Play(WalkGame game, List<TappableObject> touchable)
    {
        if (random.Next(12) == 0)
            Do(game, $"hand {Pick(Enum.GetValues<PointingDevice>())}{(random.Next(4) == 0 ? " trembling" : "")}");
        if (random.Next(12) == 0)
            Do(game, $"speed {Pick(speeds)}");
        Do(game, "watch");
        var comes = random.Next(3) == 0 ? PickHappening(game) : "";
        if (comes.Length > 0)
            Do(game, Invariant($"soon {random.NextDouble() * 0.5:F2} {comes}"));
        for (var left = random.Next(3) == 0 ? random.Next(2, 5) : 1; left > 0; left--)
        {
            var thing = FindLeast(touchable);
            // In battles, every second gesture uses a card, because those matter most.
            if (IsInBattle && random.Next(2) == 0 && touchable.FindAll(static it => Carried().IsMatch(it.Name)) is { Count: > 0 } cards)
                thing = Pick(cards);
            if (random.Next(8) == 0)
                thing = null;
            else if (thing != null)
                uses[thing.Name] = uses.GetValueOrDefault(thing.Name) + 1;
            var from = thing?.Place ?? PickPoint();
            var to = PickEnd(from, touchable);
            var gesture = random.Next(2) == 0 || thing == null ? Pick(Gesture.All) : Carried().IsMatch(thing.Name) ? Gesture.Pull : Gesture.Tap;
            // Escape would end most battles before they begin, and could close a window that has just opened by itself.
            if (gesture.IsRetreat && (comes.Length > 0 || GameEnvironment.GetGameLogicComponent() is { IsPrebattleMode: true } && random.Next(20) > 0))
                gesture = Gesture.Tap;
            var line = Invariant($"gesture {gesture.Name} {Write(from)} to {Write(to)} {0.05 + random.NextDouble() * 0.4:F2}  # {thing?.Name}");
            Do(game, line);
            // Repeats the gesture immediately, because many players double-click where one click is enough.
            if (random.Next(4) == 0)
            {
                Do(game, Invariant($"wait {random.NextDouble() * 0.15:F2}"));
                Do(game, line);
            }
            // Escape may open the question whether to quit, and the next gesture could confirm it.
            if (gesture.IsRetreat)
                break;
        }
        Do(game, "nothing else");
    }

    /// <summary>Runs and records a step. The player acts only in such steps, so that a walk with the recorded steps repeats everything.</summary>
    private void Do(WalkGame game, string line)
    {
        told.Add(line);
        if (line.StartsWith("gesture ", StringComparison.Ordinal))
        {
            gestures++;
            gesturesInBattle += IsInBattle ? 1 : 0;
        }
        try
        {
            StepKinds.Read(new StepWords(line))(game);
        }
        catch (StepException fault)
        {
            throw new StepException(fault.Message) { Way = told };
        }
        if (error != null)
            throw new StepException($"The game logged an error: {error}");
    }

    private static string Write(Vector2 pixel)
        => Invariant($"{Math.Clamp((int)pixel.X, 0, Screen.Width - 1)},{Math.Clamp((int)(Screen.Height - pixel.Y), 0, Screen.Height - 1)}");

    /// <summary>
    /// Waits until the player's records on the server and in the game are equal. Requests may still be on their way, and the server's clock is a
    /// little ahead after each login and sleep, so that it may complete a quest earlier.
    /// </summary>
    private static void Compare(WalkGame game)
    {
        if (game.HasServer && Player.Instance != null && GameEnvironment.GetGameLogicComponent() is { IsBuildMode: true } session)
            game.WaitUntilFree(60, () => MayDiffer(session) ? null : game.Server.FindDifference());
    }

    /// <summary>
    /// Whether the records may differ for now: after a lost connection, which a dialog reports, and while drawn cards are revealed, because the game
    /// adds them only afterwards.
    /// </summary>
    private static bool MayDiffer(GameLogicComponent session)
        => session.IsVisibledRestartDialog || GUIViewNGUI.GetFirstView<PremiumGachaEffectUIView>() != null;

    private void Note(LogEntry entry)
    {
        if (entry.Kind is LogKind.Error or LogKind.Exception)
            error ??= entry.Text;
    }

    private static string Invariant(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}

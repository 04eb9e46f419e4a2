using System.Globalization;
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>
/// Plays as nobody would who knows the game, and so comes where nobody looked. He takes what he has taken least, says all that he does in
/// steps, and ends with the first fault.
/// </summary>
internal sealed partial class RandomPlayer(int seed)
{
    public const string Usage = "roam SEED ACTIONS";

    /// <summary>So many steps lead to most faults.</summary>
    private const int StepsTold = 30;

    private const int ActionsToComparison = 40;

    private static readonly TimeSpan LongestPause = TimeSpan.FromHours(12);

    /// <summary>With 60, 30 and 15 frames a second.</summary>
    private static readonly int[] speeds = [1, 2, 4];

    /// <summary>Every other player gets morale from nowhere. He can't see his battles again: a replay knows nothing of it.</summary>
    private readonly bool givesMorale = seed % 2 == 1;

    private readonly Random random = new(seed);
    private readonly Dictionary<string, int> uses = [];
    private readonly List<string> told = [];
    private readonly FaultFinder finder = new();
    private (int Width, int Height)? window;
    private string? error;
    private int actions;
    private int gestures;
    private int gesturesInBattle;

    private static bool IsInBattle => GameEnvironment.GetGameLogicComponent() is { IsPrebattleMode: true } or { IsBattleMode: true };

    /// <summary>Between the parts he closes the game and opens it again.</summary>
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
            game.Output.WriteLine($"Seed {seed}: {actions} actions with {gestures} gestures, {gesturesInBattle} of them in battles, "
                + $"on {uses.Count} things of {finder.Visits.Count} screens");
        }
    }

    private void Act(WalkGame game)
    {
        // What the game leaves to chance goes the same way again, too. A new session has new luck.
        Do(game, $"luck {random.Next()}");
        var touchable = Touchable.FindAll().FindAll(it => !givesMorale || !Replay().IsMatch(it.Name));
        // He would be gone.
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

    /// <summary>Quick hands don't wait between two things, and for nothing that comes between.</summary>
    private void Play(WalkGame game, List<Touchable> touchable)
    {
        if (random.Next(12) == 0)
            Do(game, $"hand {Pick(Enum.GetValues<Tool>())}{(random.Next(4) == 0 ? " trembling" : "")}");
        if (random.Next(12) == 0)
            Do(game, $"speed {Pick(speeds)}");
        Do(game, "watch");
        var comes = random.Next(3) == 0 ? PickHappening(game) : "";
        if (comes.Length > 0)
            Do(game, Invariant($"soon {random.NextDouble() * 0.5:F2} {comes}"));
        for (var left = random.Next(3) == 0 ? random.Next(2, 5) : 1; left > 0; left--)
        {
            var thing = FindLeast(touchable);
            // In a battle the cards are what matters.
            if (IsInBattle && random.Next(2) == 0 && touchable.FindAll(static it => Carried().IsMatch(it.Name)) is { Count: > 0 } cards)
                thing = Pick(cards);
            if (random.Next(8) == 0)
                thing = null;
            else if (thing != null)
                uses[thing.Name] = uses.GetValueOrDefault(thing.Name) + 1;
            var from = thing?.Place ?? PickPoint();
            var to = PickEnd(from, touchable);
            var gesture = random.Next(2) == 0 || thing == null ? Pick(Gesture.All) : Carried().IsMatch(thing.Name) ? Gesture.Pull : Gesture.Tap;
            // Whoever gives up his battles sees nothing of them. And an Escape may mean what has just come up.
            if (gesture.IsRetreat && (comes.Length > 0 || GameEnvironment.GetGameLogicComponent() is { IsPrebattleMode: true } && random.Next(20) > 0))
                gesture = Gesture.Tap;
            var line = Invariant($"gesture {gesture.Name} {Write(from)} to {Write(to)} {0.05 + random.NextDouble() * 0.4:F2}  # {thing?.Name}");
            Do(game, line);
            // Many hands do twice what they mean once.
            if (random.Next(4) == 0)
            {
                Do(game, Invariant($"wait {random.NextDouble() * 0.15:F2}"));
                Do(game, line);
            }
            // The next one could answer whether the game shall end.
            if (gesture.IsRetreat)
                break;
        }
        Do(game, "nothing else");
    }

    /// <summary>Nothing but steps, so that whoever looks for the cause can write them into a walk.</summary>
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
    /// Once what he did has arrived. The server has played a little longer, through each login and nap, and may complete a quest so much earlier.
    /// </summary>
    private static void Compare(WalkGame game)
    {
        if (game.HasServer && Player.Instance != null && GameEnvironment.GetGameLogicComponent() is { IsBuildMode: true } session)
            game.WaitUntilFree(60, () => MayDiffer(session) ? null : game.Server.FindDifference());
    }

    /// <summary>On a line that turns out to be dead nothing arrives any more, and he hears so. Cards that he draws are his once he has seen them all.</summary>
    private static bool MayDiffer(GameLogicComponent session)
        => session.IsVisibledRestartDialog || GUIViewNGUI.GetFirstView<PremiumGachaEffectUIView>() != null;

    private void Note(LogEntry entry)
    {
        if (entry.Kind is LogKind.Error or LogKind.Exception)
            error ??= entry.Text;
    }

    private static string Invariant(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}

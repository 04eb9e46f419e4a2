using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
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

    private readonly Random random = new(seed);
    private readonly Dictionary<string, int> uses = [];
    private readonly List<string> told = [];
    private readonly FaultFinder finder = new();
    private (int Width, int Height)? window;
    private string? error;
    private int actions;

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
            throw new StepException($"{fault.Message}\n  After {actions} actions. The last steps:\n    {string.Join("\n    ", told.TakeLast(StepsTold))}");
        }
        finally
        {
            DebugLog.Received -= Note;
            File.WriteAllLines(game.NameFile($"roam-{seed}.steps"), [.. told, .. finder.Visits.OrderBy(static it => it.Key, StringComparer.Ordinal).Select(static it => $"# {it.Key} {it.Value}")]);
        }
        told.Add(Step.Restart);
        if (isLast)
            game.Output.WriteLine($"Seed {seed}: {actions} actions on {uses.Count} things of {finder.Visits.Count} screens");
    }

    private void Act(WalkGame game)
    {
        // What the game leaves to chance goes the same way again, too. A new session has new luck.
        RandomUtils.RandomNonSync.SetSeed(random.Next());
        var touchable = Touchable.FindAll();
        Do(game, Choose(game, touchable));
        if (random.Next(3) > 0)
            Do(game, Invariant($"wait {PickPause():F2}"));
        finder.Look(touchable.Count, () => Do(game, "wait 3 frames"));
        if (actions % ActionsToComparison == 0)
            Compare(game);
    }

    /// <summary>Nothing but steps, so that whoever looks for the cause can write them into a walk.</summary>
    private void Do(WalkGame game, string line)
    {
        told.Add(line);
        StepKinds.Read(new StepWords(line))(game);
        if (error != null)
            throw new StepException($"The game logged an error: {error}");
    }

    private string Choose(WalkGame game, List<Touchable> touchable)
    {
        // He would be gone.
        if (game.WhyHidden(new Target.ShownText("ゲームを終了しますか")) == null)
            return "press Escape";
        var least = touchable.MinBy(it => (uses.GetValueOrDefault(it.Name) + 1) * (WayBack().IsMatch(it.Name) ? 5 : 1) + 3 * random.NextDouble());
        var dice = random.Next(100);
        if (least == null && dice >= 12)
            return $"hold {AnyPoint()} 0.05";
        if (dice >= 12)
            uses[least!.Name] = uses.GetValueOrDefault(least.Name) + 1;
        return dice switch
        {
            < 4 => "press Escape",
            < 6 => $"type \"{(random.Next(2) == 0 ? "あ a1" : new string('長', 40))}\"",
            // A server would miss what it is told while something else is on its way.
            < 7 when !game.HasServer && FaultFinder.PlayerAtHome is { } player && random.Next(2) == 0 => Luck.Draw(random, player),
            < 7 when !game.HasServer => Invariant($"later {random.NextDouble() * 2:F2}"),
            < 7 when random.Next(2) == 0 => PickTrouble(game),
            < 8 when random.Next(5) == 0 => $"window {random.Next(16, 40) * 40}x{random.Next(15, 28) * 40}",
            < 8 => $"scroll {random.Next(-5, 6)} at {AnyPoint()}",
            < 9 => $"pinch {(random.Next(2) == 0 ? "0.5" : "2")} at {AnyPoint()}",
            < 12 => $"tap {AnyPoint()}",
            // Battles want some patience.
            < 45 when GameEnvironment.GetGameLogicComponent() is { IsBattleMode: true } => "wait 15",
            _ when dice < 20 || Carried().IsMatch(least!.Name) => $"drag {Write(least!.Place)} to {AnyPoint()} 0.4  # {least.Name}",
            < 24 => $"hold {Write(least!.Place)} 0.8  # {least.Name}",
            // Sooner than a patient player, who waits until nothing is loading.
            < 40 => $"hold {Write(least!.Place)} 0.03  # {least.Name}",
            _ => $"tap {Write(least!.Place)}  # {least.Name}",
        };
    }

    /// <summary>What comes between a player and his server. Where others play there, the line alone is his.</summary>
    private string PickTrouble(WalkGame game) => random.Next(game.Server.IsShared ? 2 : 6) switch
    {
        < 2 => $"cut {random.Next(2, 60)}",
        // The line outlives a nap.
        2 => $"sleep 0.{random.Next(1, 6)}",
        3 => $"sleep {random.Next(1, 90)}",
        4 => "reboot",
        _ => "reboot killed",
    };

    /// <summary>Mostly too short for whatever has begun.</summary>
    private float PickPause() => random.Next(6) switch { 0 => 0.02f, 1 => 0.1f, 2 => 0.3f, 3 => 0.8f, 4 => 1.5f, _ => random.Next(8) == 0 ? 20 : 0.5f };

    private string AnyPoint() => Write(new Vector2(random.Next(Screen.Width), random.Next(1, Screen.Height)));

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

    /// <summary>What comes to the field by hand: the camp, soldiers, spells.</summary>
    [GeneratedRegex(@"/(PutHQButton|Card\(|Spell:)")]
    private static partial Regex Carried();

    /// <summary>Whoever always turns back sees the end of nothing.</summary>
    [GeneratedRegex("/(Back|Cancel|Close|StopBattle|SkipTutorial)Button")]
    private static partial Regex WayBack();
}

using Tovari.Desktop;

namespace Tovari.Walkthrough;

/// <summary>
/// Opens the real game in this process and plays it by a text. The window, the content and everything behind the mouse
/// are the game's own; only what the mouse and keys do comes from the text. From outside nobody could ask what an object
/// is called, or whether a tap would reach it.
/// </summary>
public static class Program
{
    public static int Main(string[] args)
    {
        if (args.Length == 0 || args.Contains("--help"))
        {
            Console.WriteLine(Help.Text);
            return args.Length == 0 ? 2 : 0;
        }
        ReliableUDPClient.Time = new SteadyTime();
        if (args is [WalkQueue.Option, var folder])
        {
            new WalkQueue(folder).Serve();
            return 0;
        }
        Seeds? seeds = null;
        if (args is [var played, Seeds.Option, var first, var count, .. var rest] && int.TryParse(first, out var from) && int.TryParse(count, out var most))
            (seeds, args) = (new Seeds(from, most), [played, .. rest]);
        if (args[0].StartsWith("--", StringComparison.Ordinal) || args is not ([_] or [_, "--pictures", _] or [_, "--pictures", _, Follower.Option, _]))
        {
            Console.Error.WriteLine($"Usage: FILE [{Seeds.Option} FIRST COUNT] [--pictures FOLDER]; --help tells more");
            return 2;
        }
        var pictures = args.Length >= 3 ? args[2] : Path.Combine("artifacts", "pictures");
        return Try(() =>
        {
            using var screen = VirtualScreen.StartWhereNeeded();
            using var data = new TemporaryData();
            if (seeds != null)
                seeds.Play(args[0], pictures, data);
            else if (args.Length == 5)
                Follow(Walk.Read(args[0]), pictures, bool.Parse(args[4]));
            else
                ShortestWay.Play(Walk.Read(args[0]), pictures, isWatched: screen == null, data);
        }) ? 0 : 1;
    }

    /// <summary>Tells on the error output what went wrong.</summary>
    internal static bool Try(Action walk)
    {
        try
        {
            walk();
            return true;
        }
        catch (Exception error) when (error is WalkException or StepException or PlatformNotSupportedException or IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine(error.Message);
            return false;
        }
    }

    internal static void Run(Walk walk, string pictures, bool isWatched, TextWriter output)
    {
        Eye.Forget(walk, pictures);
        var clock = new WalkClock();
        using var server = WalkServer.StartIfWanted(walk, clock);
        var others = OtherPlayer.StartAll(walk, pictures, isWatched, server);
        try
        {
            foreach (var steps in walk.Games)
                Play(walk, pictures, isWatched, clock, server, output, game => walk.Run(game, steps, others));
        }
        finally
        {
            others.ForEach(static other => other.Dispose());
        }
        Eye.Judge(walk, pictures);
        output.WriteLine($"{walk.File}: all {walk.Steps.Count} steps done");
    }

    /// <summary>Plays what the process of the first player asks for.</summary>
    private static void Follow(Walk walk, string pictures, bool isWatched)
    {
        var clock = new WalkClock();
        var follower = new Follower(walk, clock);
        for (var goesOn = true; goesOn;)
            Play(walk, pictures, isWatched, clock, follower, Console.Out, game => goesOn = follower.Play(game));
    }

    private static void Play(Walk walk, string pictures, bool isWatched, WalkClock clock, IWalkServer? server, TextWriter output, Action<WalkGame> play)
    {
        TimeService.Clock = clock;
        using var desktop = new DesktopGame();
        using var eye = Eye.IsOpen ? new Eye(desktop.World, desktop.Window, walk, pictures) : null;
        using var game = new WalkGame(desktop.World, desktop.Window, pictures, output, isWatched && eye == null, clock, server) { Eye = eye };
        GameEnvironment.GetVokSettings().IsSkipTutorial = !walk.PlaysTutorial;
        // News come from where nobody answers, and not from whatever serves pages on this machine.
        ServerInfo.Settings.StaticServer = "http://localhost:9";
        game.HoldsPictures = walk.Steps.Any(static step => step.IsMemory);
        // A walk tells what came of its battles.
        GameEnvironment.GetVokSettings().BattleSeed = 7;
        play(game);
        desktop.World.Quit();
    }
}

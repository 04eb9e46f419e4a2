using Tovari.Desktop;

namespace Tovari.Walkthrough;

/// <summary>
/// Runs the real game in this process and plays it with the steps from a text file, by simulated input of mouse, fingers and keyboard. From another
/// process, the steps couldn't find objects by their names or check whether a tap would reach them.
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
        ReliableUDPClient.Time = new StallTolerantTimeProvider();
        if (args is [WalkQueue.Option, var folder])
        {
            new WalkQueue(folder).PlayAll();
            return 0;
        }
        SeedRunner? seedRunner = null;
        if (args is [var played, SeedRunner.Option, var first, var count, .. var rest] && int.TryParse(first, out var firstSeed) && int.TryParse(count, out var seedCount))
            (seedRunner, args) = (new SeedRunner(firstSeed, seedCount), [played, .. rest]);
        if (args[0].StartsWith("--", StringComparison.Ordinal) || args is not ([_] or [_, "--pictures", _] or [_, "--pictures", _, RemoteStepRunner.Option, _]))
        {
            Console.Error.WriteLine($"Usage: FILE [{SeedRunner.Option} FIRST COUNT] [--pictures FOLDER]. See --help");
            return 2;
        }
        var pictureFolder = args.Length >= 3 ? args[2] : Path.Combine("artifacts", "pictures");
        return Try(() =>
        {
            using var screen = VirtualScreen.StartIfNeeded();
            using var data = new TemporaryData();
            if (seedRunner != null)
                seedRunner.Play(args[0], pictureFolder, data);
            else if (args.Length == 5)
                RunRequestedSteps(Walk.Read(args[0]), pictureFolder, bool.Parse(args[4]));
            else
                StepReducer.Play(Walk.Read(args[0]), pictureFolder, isWatched: screen == null, data);
        }) ? 0 : 1;
    }

    /// <summary>Returns whether the action succeeded. Writes the message of an expected exception to the error output.</summary>
    internal static bool Try(Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception error) when (error is WalkException or StepException or PlatformNotSupportedException or IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine(error.Message);
            return false;
        }
    }

    internal static void Run(Walk walk, string pictureFolder, bool isWatched, TextWriter output)
    {
        FrameMonitor.DeletePictures(walk, pictureFolder);
        var clock = new WalkClock();
        using var server = WalkServer.StartIfNeeded(walk, clock);
        var others = PlayerProcess.StartAll(walk, pictureFolder, isWatched, server);
        try
        {
            foreach (var steps in walk.StepsByGame)
                RunGame(walk, pictureFolder, isWatched, clock, server, output, game => walk.Run(game, steps, others));
        }
        finally
        {
            others.ForEach(static other => other.Dispose());
        }
        FrameMonitor.ThrowIfFaultsFound(walk, pictureFolder);
        output.WriteLine($"{walk.File}: all {walk.Steps.Count} steps succeeded");
    }

    /// <summary>Runs the steps that the first player's process requests.</summary>
    private static void RunRequestedSteps(Walk walk, string pictureFolder, bool isWatched)
    {
        var clock = new WalkClock();
        var stepRunner = new RemoteStepRunner(walk, clock);
        for (var hasNextGame = true; hasNextGame;)
            RunGame(walk, pictureFolder, isWatched, clock, stepRunner, Console.Out, game => hasNextGame = stepRunner.RunSteps(game));
    }

    private static void RunGame(Walk walk, string pictureFolder, bool isWatched, WalkClock clock, IWalkServer? server, TextWriter output, Action<WalkGame> play)
    {
        TimeService.Clock = clock;
        using var desktop = new DesktopGame();
        using var monitor = FrameMonitor.IsEnabled ? new FrameMonitor(desktop.World, desktop.Window, walk, pictureFolder) : null;
        using var game = new WalkGame(desktop.World, desktop.Window, pictureFolder, output, isWatched && monitor == null, clock, server) { FrameMonitor = monitor };
        GameEnvironment.GetVokSettings().IsSkipTutorial = !walk.PlaysTutorial;
        // Web servers don't use this port. At the default address, any web server of this machine could send news to the game.
        ServerInfo.Settings.StaticServer = "http://localhost:9";
        game.LoadsAllTextures = walk.Steps.Any(static step => step.ChecksMemory);
        // Walks expect certain results of their battles, so these need a fixed seed.
        GameEnvironment.GetVokSettings().BattleSeed = 7;
        play(game);
        desktop.World.CallQuitHooks();
    }
}

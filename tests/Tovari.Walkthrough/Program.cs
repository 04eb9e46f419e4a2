using Tovari.Desktop;
using Tovari.Engine;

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
        return CommandLine.Run(() => Run(args));
    }

    private static int Run(string[] args)
    {
        var (arguments, file, pictureFolder) = (new CommandLine(args), "", Path.Combine("artifacts", "pictures"));
        SeedRunner? seedRunner = null;
        bool? isRemotePlayerWatched = null;
        ReliableUDPClient.Time = new StallTolerantTimeProvider();
        while (arguments.ReadOption())
        {
            switch (arguments.Option)
            {
                case "--pictures": pictureFolder = arguments.ReadValue(); break;
                case SeedRunner.Option: seedRunner = new SeedRunner(arguments.ReadNumber(), arguments.ReadNumber(1)); break;
                case RemoteStepRunner.Option: isRemotePlayerWatched = bool.Parse(arguments.ReadValue()); break;
                case WalkQueue.Option: new WalkQueue(arguments.ReadValue()).PlayAll(); return 0;
                case var option when file.Length == 0 && !option.StartsWith("--", StringComparison.Ordinal): file = option; break;
                default: throw arguments.CreateUnknownOptionError();
            }
        }
        if (file.Length == 0)
            throw new CommandLineException("The file with the steps is missing. See --help.");
        return Try(() =>
        {
            using var screen = VirtualScreen.StartIfNeeded();
            using var data = new TemporaryData();
            if (seedRunner != null)
                seedRunner.Play(file, pictureFolder, data);
            else if (isRemotePlayerWatched is { } isWatched)
                RunRequestedSteps(Walk.Read(file), pictureFolder, isWatched);
            else
                StepReducer.Play(Walk.Read(file), pictureFolder, isWatched: screen == null, data);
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
        // Otherwise the player of the previous game in this process would count as logged in until this game's player logs in.
        SessionState.Use(null);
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

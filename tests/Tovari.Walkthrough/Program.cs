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
        if (args is not ([_] or [_, "--pictures", _]))
        {
            Console.Error.WriteLine("Usage: FILE [--pictures FOLDER]; --help tells more");
            return 2;
        }
        try
        {
            Run(Walk.Read(args[0]), args.Length == 3 ? args[2] : Path.Combine("artifacts", "pictures"));
            return 0;
        }
        catch (Exception error) when (error is WalkException or StepException or PlatformNotSupportedException or IOException or InvalidDataException)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
    }

    private static void Run(Walk walk, string pictures)
    {
        using var screen = VirtualScreen.StartWhereNeeded();
        using var data = new TemporaryData();
        using var server = WalkServer.StartIfWanted(walk);
        foreach (var steps in walk.Games)
        {
            using var game = new DesktopGame();
            using var stage = new Stage(game.World, game.Window, pictures, Console.Out, isWatched: screen == null, server);
            GameEnvironment.GetVokSettings().IsSkipTutorial = !walk.PlaysTutorial;
            // A walk tells what came of its battles.
            GameEnvironment.GetVokSettings().BattleSeed = 7;
            walk.Run(stage, steps);
            game.World.Quit();
        }
        Console.WriteLine($"{walk.File}: all {walk.Steps.Count} steps done");
    }
}

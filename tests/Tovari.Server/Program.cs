/*
 * Runs the server as a console program until SIGINT or SIGTERM arrives. Main prints the help or
 * has the options read; Run then claims the data folder, starts the game server, opens it to
 * clients and waits. The signal handler only sets an event, which lets Run return and dispose of
 * its objects in reverse order, so the server stops before the folder's lock is released.
 */
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Tovari.Engine;

namespace Tovari.Server;

public static class Program
{
    public static int Main(string[] args)
    {
        // Comes before the reading of the options, because Options.Read would reject --help as
        // unknown.
        if (args.Contains("--help"))
        {
            Console.WriteLine(Options.Help);
            return 0;
        }
        return CommandLine.Run(() => Run(Options.Read(args)));
    }

    private static int Run(Options options)
    {
        using var ended = new ManualResetEventSlim();
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        Directory.CreateDirectory(options.DataFolder);
        // Locks the folder: two servers would overwrite each other's data.
        using var folderLock = new FileStream(Path.Combine(options.DataFolder, "claim"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        var game = new GameServer(options.DataFolder, options.SimulatedPlayerCount, options.ClockOffset) { TournamentRoundDuration = options.RoundDuration };
        game.RunEvery(TimeSpan.FromSeconds(1), () =>
        {
            while (game.Errors.TryDequeue(out var error))
                Console.Error.WriteLine(error);
        });
        // Disposing of this also disposes of the game server, which therefore has no using of its
        // own.
        using var server = StartServer(game, options);
        Console.WriteLine($"Listening at localhost:{server.Port}");
        ended.Wait();
        return 0;

        void End(PosixSignalContext signal)
        {
            // Without this, the signal would end the process before Run could dispose of the
            // server.
            signal.Cancel = true;
            ended.Set();
        }
    }

    private static OnlineServer StartServer(GameServer game, Options options)
    {
        try
        {
            return new OnlineServer(game, options.Port, options.Faults);
        }
        catch (SocketException error)
        {
            throw new IOException($"Port {options.Port}: {error.Message}", error);
        }
    }
}

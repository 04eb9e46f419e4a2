/*
 * Turns the command line into the settings with which Program builds the game server and its
 * network side. Read starts from the defaults in the property initializers and overwrites one
 * setting per option, so an option that is left out keeps its default and a repeated one takes its
 * last value. Most numbers are read with both limits, and an unknown option ends the reading with
 * an error.
 */
using Tovari.Engine;

namespace Tovari.Server;

internal sealed class Options
{
    /// <summary>
    /// Repeats the defaults and the distance of the notification port as plain text, so a change to
    /// the initializers below or to ServerSockets.NotificationPortOffset must be made here, too.
    /// </summary>
    public const string Help = """
        A server for tests and developers. It accepts connections from this machine only. To play on it: TOVARI_SERVER=localhost ./play
        To play as another user, set TOVARI_DATA to another folder.

          --port NUMBER        port for requests (default: 2006); notifications use this number plus 3
          --data FOLDER        folder for the server's data (default: artifacts/server)
          --players NUMBER     minimum number of simulated players (default: 10)
          --later HOURS        how far the server's clock is ahead; a later run can't set it back
          --round MINUTES      duration of a tournament round (default: 60)
          --loss PERCENT       share of datagrams that get lost, in each direction
          --duplicate PERCENT  share of datagrams that arrive twice
          --delay MS           delay of each datagram
          --jitter MS          additional random delay, up to this time, which changes the order of datagrams
          --cut SECONDS        how long the connection is cut once a minute
        """;

    private const int MaxPlayers = 1000;

    /// <summary>Ten years, in hours.</summary>
    private const int MaxClockOffsetHours = 87600;

    /// <summary>One minute, in milliseconds.</summary>
    private const int MaxDelay = 60000;

    public int Port { get; private set; } = 2006;

    public string DataFolder { get; private set; } = Path.Combine("artifacts", "server");

    public int SimulatedPlayerCount { get; private set; } = 10;

    /// <summary>
    /// Only a minimum: GameServer moves its clock further ahead if an account's last access is
    /// later.
    /// </summary>
    public TimeSpan ClockOffset { get; private set; }

    public TimeSpan RoundDuration { get; private set; } = TimeSpan.FromHours(1);

    public ConnectionFaults Faults { get; private set; } = new();

    public static Options Read(string[] args)
    {
        var (options, commandLine) = (new Options(), new CommandLine(args));
        while (commandLine.ReadOption())
        {
            switch (commandLine.Option)
            {
                // The upper limit leaves room for the notification port: with an offset of 3, it
                // is 65535 - 3 = 65532. 0 stands for any free port.
                case "--port": options.Port = commandLine.ReadNumber(0, ushort.MaxValue - ServerSockets.NotificationPortOffset); break;
                case "--data": options.DataFolder = commandLine.ReadValue(); break;
                case "--players": options.SimulatedPlayerCount = commandLine.ReadNumber(0, MaxPlayers); break;
                case "--later": options.ClockOffset = TimeSpan.FromHours(commandLine.ReadNumber(0, MaxClockOffsetHours)); break;
                case "--round": options.RoundDuration = TimeSpan.FromMinutes(commandLine.ReadNumber(1)); break;
                // The copy keeps the faults set so far, so --loss 5 --delay 100 results in both.
                case "--loss": options.Faults = options.Faults with { LossPercent = commandLine.ReadNumber(0, 100) }; break;
                case "--duplicate": options.Faults = options.Faults with { DuplicatePercent = commandLine.ReadNumber(0, 100) }; break;
                case "--delay": options.Faults = options.Faults with { Delay = commandLine.ReadNumber(0, MaxDelay) }; break;
                case "--jitter": options.Faults = options.Faults with { Jitter = commandLine.ReadNumber(0, MaxDelay) }; break;
                // The limit of 60 seconds is the whole minute, as the cut comes once a minute.
                case "--cut": options.Faults = options.Faults with { InterruptionPerMinute = TimeSpan.FromSeconds(commandLine.ReadNumber(0, 60)) }; break;
                default: throw commandLine.CreateUnknownOptionError();
            }
        }
        return options;
    }
}

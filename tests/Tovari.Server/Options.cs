using Tovari.Engine;

namespace Tovari.Server;

/// <summary>What the command line asks for.</summary>
internal sealed class Options
{
    public const string Help = """
        A server for tests and developers, for this machine alone. To play on it: TOVARI_SERVER=localhost ./play
        Another folder in TOVARI_DATA is another player.

          --port NUMBER        2006, unless told; notices go over the third port after it
          --data FOLDER        where it remembers its players; artifacts/server, unless told
          --players NUMBER     others who live here; 10, unless told
          --later HOURS        how far its clock is ahead; it never goes back
          --round MINUTES      how long a round of the tournament is; 60, unless told
          --loss PERCENT       of the datagrams, each way
          --duplicate PERCENT  of the datagrams come twice
          --delay MS           on the way
          --jitter MS          at most, more than that, so that they overtake each other
          --cut SECONDS        once a minute the line is dead for so long
        """;

    private const int MostPlayers = 1000;

    /// <summary>Ten years.</summary>
    private const int MostHours = 87600;

    /// <summary>A minute.</summary>
    private const int LongestDelay = 60000;

    public int Port { get; private set; } = 2006;

    public string Data { get; private set; } = Path.Combine("artifacts", "server");

    public int Players { get; private set; } = 10;

    public TimeSpan Later { get; private set; }

    public TimeSpan Round { get; private set; } = TimeSpan.FromHours(1);

    public LineFaults Faults { get; private set; } = new();

    public static Options Read(string[] args)
    {
        var (options, line) = (new Options(), new CommandLine(args));
        while (line.ReadOption())
        {
            switch (line.Option)
            {
                case "--port": options.Port = line.ReadNumber(0, ushort.MaxValue - ServerSockets.NoticePort); break;
                case "--data": options.Data = line.ReadValue(); break;
                case "--players": options.Players = line.ReadNumber(0, MostPlayers); break;
                case "--later": options.Later = TimeSpan.FromHours(line.ReadNumber(0, MostHours)); break;
                case "--round": options.Round = TimeSpan.FromMinutes(line.ReadNumber(1)); break;
                case "--loss": options.Faults = options.Faults with { Loss = line.ReadNumber(0, 100) }; break;
                case "--duplicate": options.Faults = options.Faults with { Duplicate = line.ReadNumber(0, 100) }; break;
                case "--delay": options.Faults = options.Faults with { Delay = line.ReadNumber(0, LongestDelay) }; break;
                case "--jitter": options.Faults = options.Faults with { Jitter = line.ReadNumber(0, LongestDelay) }; break;
                case "--cut": options.Faults = options.Faults with { Cut = TimeSpan.FromSeconds(line.ReadNumber(0, 60)) }; break;
                default: throw line.Refuse();
            }
        }
        return options;
    }
}

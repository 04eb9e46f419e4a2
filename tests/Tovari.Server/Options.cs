using System.Globalization;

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

    public int Port { get; private set; } = 2006;

    public string Data { get; private set; } = Path.Combine("artifacts", "server");

    public int Players { get; private set; } = 10;

    public TimeSpan Later { get; private set; }

    public TimeSpan Round { get; private set; } = TimeSpan.FromHours(1);

    public LineFaults Faults { get; private set; } = new();

    /// <summary>A <see cref="FormatException"/> tells what is wrong.</summary>
    public static Options Read(string[] args)
    {
        var options = new Options();
        for (var i = 0; i < args.Length; i += 2)
            options.Set(args[i], i + 1 < args.Length ? args[i + 1] : throw new FormatException(args[i] + " needs a value"));
        return options;
    }

    private static int ToNumber(string name, string value)
        => int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : throw new FormatException($"{name} needs a number, not {value}");

    private void Set(string name, string value)
    {
        if (name == "--data")
        {
            Data = value;
            return;
        }
        var number = ToNumber(name, value);
        switch (name)
        {
            case "--port":
                Port = number;
                break;
            case "--players":
                Players = number;
                break;
            case "--later":
                Later = TimeSpan.FromHours(number);
                break;
            case "--round":
                Round = TimeSpan.FromMinutes(Math.Max(1, number));
                break;
            case "--loss":
                Faults = Faults with { Loss = number };
                break;
            case "--duplicate":
                Faults = Faults with { Duplicate = number };
                break;
            case "--delay":
                Faults = Faults with { Delay = number };
                break;
            case "--jitter":
                Faults = Faults with { Jitter = number };
                break;
            case "--cut":
                Faults = Faults with { Cut = TimeSpan.FromSeconds(number) };
                break;
            default:
                throw new FormatException("There is no option " + name);
        }
    }
}

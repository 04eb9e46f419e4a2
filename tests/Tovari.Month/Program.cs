using System.Reflection;
using Tovari.Battles;
using Tovari.Engine;

namespace Tovari.Month;

/// <summary>Plays the first month of three kinds of player without a window, and tells what it gave them.</summary>
public static class Program
{
    private const string HELP = """
        Plays the first 30 days of three kinds of player by a sensible plan, on the game's own rules and masters, and judges them.

          dotnet run --project tests/Tovari.Month -c Release -- [short|regular|evening] [OPTIONS]

          --days N            instead of 30
          --luck N            other results of free battles, and other sides to attack from
          --sessions          what opens in each session, and what lies ahead at its end
          --hours             all gains, payments and losses by hours of play
          --evening STAGE     how the stage goes by its plan before and after one hour on the second day
          --check             ends with an error when a limit is broken, in this month and in most others
        """;

    public static int Main(string[] args)
    {
        if (args.Contains("--help"))
        {
            Console.WriteLine(HELP);
            return 0;
        }
        if (FindMistake(args) is { } mistake)
        {
            Console.Error.WriteLine(mistake);
            return 1;
        }
        LogService.Logger = LogService.DefaultLogger = SilentLogger.Create();
        DebugLog.Output = TextWriter.Null;
        GameContent.Load();
        if (GetNumber(args, "--evening", 0) is > 0 and var stage)
        {
            var (before, after) = PlayedMonth.MeasureEvening(stage, day: 1);
            Console.WriteLine($"Stage {stage} by its plan: {before.Destroyed:F0} % and {before.Stars:F1} stars before the evening, "
                + $"{after.Destroyed:F0} % and {after.Stars:F1} stars after it");
            return 0;
        }
        var (days, luck) = (GetNumber(args, "--days", PlayedMonth.DAYS), GetNumber(args, "--luck", 0));
        var wanted = Habit.All.Where(habit => args.Contains(habit.Name)).ToList();
        var faults = 0;
        wanted = wanted.Count > 0 ? wanted : [.. Habit.All];
        foreach (var (habit, diary) in wanted.Zip(PlayedMonth.PlayAll(wanted, days, luck)))
        {
            diary.PrintDays(Console.Out);
            if (args.Contains("--sessions"))
                diary.PrintSessions(Console.Out);
            if (args.Contains("--hours"))
                diary.PrintHours(Console.Out);
            var found = PlayedMonth.Judge(habit, diary, days, luck);
            Console.WriteLine($"{diary.Name}: {found.Count} faults in {diary.HoursPlayed:F0} hours");
            found.ForEach(static fault => Console.WriteLine("  " + fault));
            faults += found.Count;
        }
        return args.Contains("--check") ? Math.Min(faults, 1) : 0;
    }

    /// <summary>Before minutes go by for another month than the one that was meant.</summary>
    private static string? FindMistake(string[] args)
    {
        for (var i = 0; i < args.Length; i++)
        {
            var name = args[i];
            if (name is "--days" or "--luck" or "--evening")
            {
                if (++i == args.Length || !int.TryParse(args[i], out var number) || number < 1 && name != "--luck")
                    return name + " needs a number";
            }
            else if (name is not ("--sessions" or "--hours" or "--check") && !Habit.All.Any(habit => habit.Name == name))
                return $"There is no option {name}; --help lists them";
        }
        return null;
    }

    private static int GetNumber(string[] args, string name, int usual) =>
        Array.IndexOf(args, name) is >= 0 and var index ? int.Parse(args[index + 1]) : usual;
}

/// <summary>When somebody plays: minutes, and the hour of the day at which they begin.</summary>
public record Habit(string Name, Func<int, (int Hour, int Minutes)[]> GetSessions)
{
    public static readonly Habit[] All =
    [
        new("short", static _ => [(11, 10)]),
        new("regular", static day => day == 0 ? [(10, 30), (20, 30)] : [(8, 30), (20, 30)]),
        new("evening", static day => day == 0 ? [(9, 240)] : [(10, 60)]),
    ];
}

/// <summary>The plan tries much that the rules refuse.</summary>
public class SilentLogger : DispatchProxy
{
    public static ILogger Create() => Create<ILogger, SilentLogger>();

    protected override object? Invoke(MethodInfo? method, object?[]? args) => method?.ReturnType == typeof(string) ? "" : null;
}

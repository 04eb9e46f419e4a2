/*
 * Reads the command line, lets SimulatedMonth play the chosen schedules and prints each
 * MonthReport with its faults. Run first reads all options, then silences the logs and loads the
 * game content, which the simulation needs. With --evening it only compares one stage before and
 * after a session, and plays no month. The result of Run becomes the exit code.
 */
using System.Reflection;
using Tovari.Battles;
using Tovari.Engine;

namespace Tovari.Month;

/// <summary>Simulates the first month of three kinds of players and prints the results.</summary>
public static class Program
{
    private const string HELP = """
        Simulates the first 30 days of three types of players, who follow a sensible strategy, with the game's own rules and master
        data. Reports times without anything new or anything to do, and loot that players can't store or use.

          tools/dotnet run --project tests/Tovari.Month -c Release -- [short|regular|evening] [OPTIONS]

        short, regular and evening are the types of players: one short session a day, two of half an hour, or one of an hour
        (four hours on the first day).

          --days N            number of days (default: 30)
          --luck N            seed for everything random: results of battles, rewards, and the sides from which the player attacks
          --sessions          prints what is new in each session, and the reasons to return after it
          --hours             prints all gains, payments and losses per hour of play
          --evening STAGE     attacks the stage with its plan before and after the session on the second day, and prints both results
          --check             returns an error if a fault appears in this month and in most of five simulated months
        """;

    public static int Main(string[] args)
    {
        if (args.Contains("--help"))
        {
            Console.WriteLine(HELP);
            return 0;
        }
        return CommandLine.Run(() => Run(args));
    }

    private static int Run(string[] args)
    {
        var (arguments, schedules) = (new CommandLine(args), new List<PlaySchedule>());
        var (days, randomSeed, stage) = (SimulatedMonth.DAYS, 0, 0);
        while (arguments.ReadOption())
        {
            switch (arguments.Option)
            {
                case "--days": days = arguments.ReadNumber(1); break;
                case "--luck": randomSeed = arguments.ReadNumber(); break;
                case "--evening": stage = arguments.ReadNumber(1); break;
                // These switches are looked up in args later. They are accepted here only so that
                // they aren't taken for the name of a schedule.
                case "--sessions" or "--hours" or "--check": break;
                // Anything else must be the name of a schedule. Several names can be given, and
                // their reports follow in that order.
                default: schedules.Add(Array.Find(PlaySchedule.All, schedule => schedule.Name == arguments.Option) ?? throw arguments.CreateUnknownOptionError()); break;
            }
        }
        // Set before the content is loaded, so that messages from loading don't mix with the
        // results either.
        LogService.Logger = LogService.DefaultLogger = SilentLogger.Create();
        DebugLog.Output = TextWriter.Null;
        GameContent.Load();
        // 0 means that --evening wasn't given. This mode ignores the chosen schedules and returns
        // 0 whatever the result.
        if (stage > 0)
        {
            // Days are counted from 0, so day 1 is the second.
            var (before, after) = SimulatedMonth.MeasureEvening(stage, day: 1);
            Console.WriteLine($"Before the session on the second day, the plan for stage {stage} destroys {before.Destroyed:F0} % and wins {before.Stars:F1} stars. "
                + $"After the session, it destroys {after.Destroyed:F0} % and wins {after.Stars:F1} stars");
            return 0;
        }
        var faults = 0;
        schedules = schedules.Count > 0 ? schedules : [.. PlaySchedule.All];
        // Zip pairs by position, so PlayAll must return its reports in the order of the schedules.
        foreach (var (schedule, report) in schedules.Zip(SimulatedMonth.PlayAll(schedules, days, randomSeed)))
        {
            report.PrintDays(Console.Out);
            if (args.Contains("--sessions"))
                report.PrintSessions(Console.Out);
            if (args.Contains("--hours"))
                report.PrintHours(Console.Out);
            // Takes the same number of days and the same seed as the month just played, besides
            // its report.
            var found = SimulatedMonth.FindFaults(schedule, report, days, randomSeed);
            Console.WriteLine($"{report.Name}: {found.Count} faults in {report.HoursPlayed:F0} hours");
            found.ForEach(static fault => Console.WriteLine("  " + fault));
            faults += found.Count;
        }
        // Limits the exit code to 0 or 1, so 7 faults give 1. Without --check, faults are printed
        // but the program still succeeds.
        return args.Contains("--check") ? Math.Min(faults, 1) : 0;
    }
}

/// <summary>The sessions of a kind of player on each day: starting hour in UTC and length in minutes.</summary>
public record PlaySchedule(string Name, Func<int, (int Hour, int Minutes)[]> GetSessions)
{
    /// <summary>
    /// The names are also the command line options, so a new name belongs in HELP too. The function
    /// gets the day counted from 0: "evening" plays 240 minutes from 9:00 on day 0 and 60 minutes
    /// from 10:00 on later days.
    /// </summary>
    public static readonly PlaySchedule[] All =
    [
        new("short", static _ => [(11, 10)]),
        new("regular", static day => day == 0 ? [(10, 30), (20, 30)] : [(8, 30), (20, 30)]),
        new("evening", static day => day == 0 ? [(9, 240)] : [(10, 60)]),
    ];
}

/// <summary>Discards all log messages, so that the program prints only its results.</summary>
public class SilentLogger : DispatchProxy
{
    /// <summary>
    /// DispatchProxy creates a subclass at run time that implements ILogger and passes its calls to
    /// Invoke. The class therefore can't be sealed and needs a parameterless constructor.
    /// </summary>
    public static ILogger Create() => Create<ILogger, SilentLogger>();

    /// <summary>
    /// Methods that return a string give an empty one, so callers that use the text don't get null.
    /// </summary>
    protected override object? Invoke(MethodInfo? method, object?[]? args) => method?.ReturnType == typeof(string) ? "" : null;
}

using System.Reflection;

namespace Tovari.Bench;

/// <summary>
/// Runs the benchmarks whose names contain one of the given words, or all benchmarks if no word is given. With --brief, each runs only long enough to
/// show that it works.
/// </summary>
public static class Program
{
    public static bool IsBrief { get; private set; }

    public static int Main(string[] arguments)
    {
        IsBrief = arguments.Contains("--brief");
        var words = Array.FindAll(arguments, static argument => argument != "--brief");
        var benches = Assembly.GetExecutingAssembly().GetTypes()
            .Where(t => typeof(IBench).IsAssignableFrom(t) && !t.IsInterface)
            .OrderBy(t => t.Name, StringComparer.Ordinal)
            .ToArray();
        if (words.Contains("--help"))
        {
            Console.WriteLine($"Usage: Tovari.Bench [--brief] [PART-OF-NAME ...]\nRuns the benchmarks whose names contain one of the parts, or all benchmarks if no part is given. With --brief, only checks that they work.\nBenchmarks: {string.Join(", ", benches.Select(b => b.Name))}");
            return 0;
        }
        if (Array.Find(words, word => !benches.Any(bench => IsMatch(bench, word))) is { } unknown)
        {
            Console.Error.WriteLine($"No benchmark has a name that contains \"{unknown}\". --help lists all benchmarks");
            return 2;
        }
        foreach (var type in benches.Where(bench => words.Length == 0 || words.Any(word => IsMatch(bench, word))))
        {
            Console.WriteLine($"== {type.Name}");
            ((IBench)Activator.CreateInstance(type)!).Run(Console.Out);
        }
        return 0;
    }

    private static bool IsMatch(Type bench, string word) => bench.Name.Contains(word, StringComparison.OrdinalIgnoreCase);
}

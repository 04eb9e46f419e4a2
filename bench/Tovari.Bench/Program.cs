using System.Reflection;

namespace Tovari.Bench;

/// <summary>
/// Runs the benchmarks whose names hold one of the given words, or all of them. With --brief each runs only long enough to show that it can.
/// </summary>
public static class Program
{
    public static bool IsBrief { get; private set; }

    public static void Main(string[] arguments)
    {
        IsBrief = arguments.Contains("--brief");
        var words = Array.FindAll(arguments, static argument => argument != "--brief");
        var benches = Assembly.GetExecutingAssembly().GetTypes()
            .Where(t => typeof(IBench).IsAssignableFrom(t) && !t.IsInterface)
            .OrderBy(t => t.Name, StringComparer.Ordinal)
            .ToArray();
        var chosen = Array.FindAll(benches, t => words.Length == 0 || words.Any(w => t.Name.Contains(w, StringComparison.OrdinalIgnoreCase)));
        if (chosen.Length == 0)
            Console.WriteLine($"Usage: Tovari.Bench [--brief] [PART-OF-A-NAME ...]\nBenches: {string.Join(", ", benches.Select(b => b.Name))}");
        foreach (var type in chosen)
        {
            Console.WriteLine($"== {type.Name}");
            ((IBench)Activator.CreateInstance(type)!).Run(Console.Out);
        }
    }
}

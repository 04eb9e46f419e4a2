using System.Reflection;

namespace Tovari.Bench;

/// <summary>Runs the benchmarks whose names hold one of the given words, or all of them.</summary>
public static class Program
{
    public static void Main(string[] words)
    {
        var benches = Assembly.GetExecutingAssembly().GetTypes()
            .Where(t => typeof(IBench).IsAssignableFrom(t) && !t.IsInterface)
            .OrderBy(t => t.Name, StringComparer.Ordinal)
            .ToArray();
        var chosen = Array.FindAll(benches, t => words.Length == 0 || words.Any(w => t.Name.Contains(w, StringComparison.OrdinalIgnoreCase)));
        if (chosen.Length == 0)
            Console.WriteLine($"Usage: Tovari.Bench [PART-OF-A-NAME ...]\nBenches: {string.Join(", ", benches.Select(b => b.Name))}");
        foreach (var type in chosen)
        {
            Console.WriteLine($"== {type.Name}");
            ((IBench)Activator.CreateInstance(type)!).Run(Console.Out);
        }
    }
}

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
            .Where(t => words.Length == 0 || words.Any(w => t.Name.Contains(w, StringComparison.OrdinalIgnoreCase)));
        foreach (var type in benches)
        {
            Console.WriteLine($"== {type.Name}");
            ((IBench)Activator.CreateInstance(type)!).Run(Console.Out);
        }
    }
}

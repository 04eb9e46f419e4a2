using System.Diagnostics;

namespace Tovari;

/// <summary>Measures execution times in seconds.</summary>
public static class Watch
{
    public static double Run(Action action)
    {
        var sw = Stopwatch.StartNew();
        action();
        return ToSeconds(sw);
    }

    /// <summary>Only runs the action: neither the label nor the measured time is used.</summary>
    public static void Run(string label, Action action) => Run(action);

    public static double ToSeconds(Stopwatch stopwatch) => (double)stopwatch.ElapsedTicks / Stopwatch.Frequency;
}

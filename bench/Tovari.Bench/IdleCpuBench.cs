using System.Diagnostics;
using Tovari.Engine;
using static SDL.SDL3;

namespace Tovari.Bench;

/// <summary>
/// Measures the processor load of the game without input from the player: with a visible town and with a hidden one. Compared with an empty
/// window.
/// </summary>
public sealed unsafe class IdleCpuBench : IBench
{
    private static readonly TimeSpan Duration = TimeSpan.FromSeconds(Program.IsBrief ? 0.1 : 4);

    public void Run(TextWriter output)
    {
        if (Environment.GetEnvironmentVariable("DISPLAY") == null)
        {
            output.WriteLine("skipped: no display");
            return;
        }
        using (var world = new World())
        using (var window = new GameWindow(world, "Empty", 320, 180))
            Measure("an empty window", window, output);
        using var game = new HeadlessGame();
        using var town = new GameWindow(game.World, "Town");
        Measure("a town", town, output);
        int count;
        SDL_HideWindow(SDL_GetWindows(&count)[0]);
        Measure("a hidden town", town, output);
    }

    private static void Measure(string what, GameWindow window, TextWriter output)
    {
        // Not measured, because .NET compiles code during the first frames.
        for (var i = 0; i < 30; i++)
            window.Step();
        var (frames, start, began) = (0, CpuClock.ProcessMilliseconds, Stopwatch.GetTimestamp());
        for (; Stopwatch.GetElapsedTime(began) < Duration; frames++)
            window.Step();
        var (work, seconds) = (CpuClock.ProcessMilliseconds - start, Stopwatch.GetElapsedTime(began).TotalSeconds);
        output.WriteLine($"{what}: {frames / seconds:0} frames per second, {work / frames:0.00} ms each, {work / seconds / 10:0.0} % of one processor core");
    }
}

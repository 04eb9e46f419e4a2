using System.Diagnostics;
using Tovari.Engine.Tests;

namespace Tovari.Walkthrough.Tests;

/// <summary>Every walk in the folder "Walks", through the real program. Each has a process of its own, as players have.</summary>
public class GameWalkTests
{
    private static readonly TimeSpan Longest = TimeSpan.FromMinutes(5);

    public static TheoryData<string> Walks { get; }
        = new(Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "Walks"), "*.walk").Select(Path.GetFileName).Order(StringComparer.Ordinal)!);

    [WindowTheory]
    [MemberData(nameof(Walks))]
    public void The_game_can_be_walked_through(string file)
    {
        var (folder, pictures) = (AppContext.BaseDirectory, Path.Combine(AppContext.BaseDirectory, "pictures"));
        var start = new ProcessStartInfo("dotnet", [Path.Combine(folder, "Tovari.Walkthrough.dll"), Path.Combine(folder, "Walks", file), "--pictures", pictures])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        };
        using var walk = Process.Start(start)!;
        var (output, errors) = (walk.StandardOutput.ReadToEndAsync(), walk.StandardError.ReadToEndAsync());
        if (!walk.WaitForExit(Longest))
            walk.Kill();
        Assert.True(walk.ExitCode == 0, errors.Result + output.Result);
    }
}

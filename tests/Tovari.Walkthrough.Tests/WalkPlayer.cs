using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text;

namespace Tovari.Walkthrough.Tests;

/// <summary>The real program in a process of its own. It stays for the next walk, as its start takes longer than many a walk.</summary>
internal sealed class WalkPlayer
{
    private static readonly ConcurrentBag<WalkPlayer> Idle = [];

    /// <summary>
    /// Players' machines get the memory of decoded pictures back at once. Here the next walk takes it, which saves a sixth of the work, but
    /// in the end more than a gigabyte for each program.
    /// </summary>
    private static readonly Dictionary<string, string> KeepMemory = GC.GetGCMemoryInfo().TotalAvailableMemoryBytes < 8L << 30 ? [] : new()
    {
        ["MALLOC_MMAP_MAX_"] = "0", ["MALLOC_TRIM_THRESHOLD_"] = "4000000000", ["MALLOC_TOP_PAD_"] = "67108864",
    };

    private readonly Process process;
    private readonly Task<string> errors;

    private WalkPlayer(Dictionary<string, string> environment)
    {
        process = GameWalkTests.Start("Tovari.Walkthrough.dll", [WalkQueue.Option, Pictures.Folder], environment);
        errors = process.StandardError.ReadToEndAsync();
    }

    public static void Play(string file)
    {
        var player = Idle.TryTake(out var idle) ? idle : new WalkPlayer(KeepMemory);
        player.PlayNext(file);
        // One that failed has ended.
        Idle.Add(player);
    }

    /// <summary>In a program of its own, for a walk that looks at its memory: what other walks took would count.</summary>
    public static void PlayAlone(string file)
    {
        var player = new WalkPlayer([]);
        player.PlayNext(file);
        player.process.StandardInput.Close();
    }

    private void PlayNext(string file)
    {
        process.StandardInput.WriteLine(file);
        process.StandardInput.Flush();
        using var watch = new HangWatch(process);
        var output = new StringBuilder();
        string? line;
        while ((line = process.StandardOutput.ReadLine()) != null && line != WalkQueue.Done)
        {
            if (line.StartsWith(WalkQueue.At, StringComparison.Ordinal))
                watch.Hear(line[1..]);
            else
                output.AppendLine(line);
        }
        // The error output has an end only then.
        if (line == null)
            Assert.Fail(watch.Verdict + errors.Result + output);
    }
}

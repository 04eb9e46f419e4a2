using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text;

namespace Tovari.Walkthrough.Tests;

/// <summary>A process that runs walks, one after another. <see cref="Play"/> reuses idle processes, because starting one takes time.</summary>
internal sealed class WalkProcess
{
    private static readonly ConcurrentBag<WalkProcess> idleProcesses = [];

    /// <summary>
    /// Environment variables that make malloc keep freed memory for the next walk. This saves time, but each process takes more memory, so it is only
    /// done on machines with at least 8 GB.
    /// </summary>
    private static readonly Dictionary<string, string> mallocEnvironmentVariables = GC.GetGCMemoryInfo().TotalAvailableMemoryBytes < 8L << 30 ? [] : new()
    {
        ["MALLOC_MMAP_MAX_"] = "0", ["MALLOC_TRIM_THRESHOLD_"] = "4000000000", ["MALLOC_TOP_PAD_"] = "67108864",
    };

    private readonly Process process;
    private readonly Task<string> errorOutput;

    private WalkProcess(Dictionary<string, string> environment)
    {
        process = GameWalkTests.Start("Tovari.Walkthrough.dll", [WalkQueue.Option, Pictures.Folder], environment);
        errorOutput = process.StandardError.ReadToEndAsync();
    }

    public static void Play(string file)
    {
        var player = idleProcesses.TryTake(out var idle) ? idle : new WalkProcess(mallocEnvironmentVariables);
        player.PlayNext(file);
        // Only reached after a success: a failed walk ends the process.
        idleProcesses.Add(player);
    }

    /// <summary>Runs a walk that checks the memory use. It needs a new process, because earlier walks would add to the memory use.</summary>
    public static void PlayInNewProcess(string file)
    {
        var player = new WalkProcess([]);
        player.PlayNext(file);
        player.process.StandardInput.Close();
    }

    private void PlayNext(string file)
    {
        process.StandardInput.WriteLine(file);
        process.StandardInput.Flush();
        using var watch = new HangDetector(process);
        var output = new StringBuilder();
        string? line;
        while ((line = process.StandardOutput.ReadLine()) != null && line != WalkQueue.SuccessMark)
        {
            if (line.StartsWith(WalkQueue.ProgressMark, StringComparison.Ordinal))
                watch.ReportStep(line[1..]);
            else
                output.AppendLine(line);
        }
        // At the end of the output, the process has ended, so its error output is complete.
        if (line == null)
            Assert.Fail(watch.KillReason + errorOutput.Result + output);
    }
}

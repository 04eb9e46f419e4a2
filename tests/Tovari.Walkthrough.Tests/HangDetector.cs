using System.ComponentModel;
using System.Diagnostics;

namespace Tovari.Walkthrough.Tests;

/// <summary>
/// Kills a program that hangs: one whose threads only sleep, or one that works without progress. Elapsed time alone is no criterion, because a
/// program may get no processor time or disk access for minutes on a busy machine.
/// </summary>
internal sealed class HangDetector : IDisposable
{
    /// <summary>A program that only sleeps is killed after this number of checks, that is after five minutes.</summary>
    private const int MaxSleepingChecks = 300;

    /// <summary>
    /// Each check that finds the program working cancels this number of checks that found it asleep. It doesn't cancel all of them, because a hanging
    /// program can wake up briefly.
    /// </summary>
    private const int SleepingChecksPerWorkingCheck = 10;

    private static readonly TimeSpan CheckInterval = TimeSpan.FromSeconds(1);

    /// <summary>Applies to the whole program if no steps are reported.</summary>
    private static readonly TimeSpan MaxProcessorTimePerStep = TimeSpan.FromMinutes(4);

    private readonly Process process;
    private readonly System.Threading.Timer timer;
    private volatile string step = "somewhere";
    private string stepAtLastCheck = "";
    private TimeSpan processorTimeAtStepStart;
    private int sleepingChecks;

    public HangDetector(Process process)
    {
        this.process = process;
        processorTimeAtStepStart = GetProcessorTime();
        timer = new(_ => Check(), null, CheckInterval, CheckInterval);
    }

    /// <summary>Reason why the program was killed, or an empty string.</summary>
    public string KillReason { get; private set; } = "";

    public void Dispose() => timer.Dispose();

    /// <summary>Called with the program's current step. A new step counts as progress.</summary>
    public void ReportStep(string step) => this.step = step;

    private void Check()
    {
        var work = GetProcessorTime();
        if (stepAtLastCheck != step)
            (stepAtLastCheck, processorTimeAtStepStart, sleepingChecks) = (step, work, 0);
        sleepingChecks = IsAsleep() ? sleepingChecks + 1 : Math.Max(0, sleepingChecks - SleepingChecksPerWorkingCheck);
        if (sleepingChecks < MaxSleepingChecks && work - processorTimeAtStepStart < MaxProcessorTimePerStep)
            return;
        KillReason = $"The program hung {step} and was killed: it {(sleepingChecks < MaxSleepingChecks ? "kept working without progress" : "only slept")}\n";
        process.Kill(entireProcessTree: true);
    }

    /// <summary>Returns whether all threads sleep: none of them runs, waits for the disk or was stopped by a signal.</summary>
    private bool IsAsleep()
    {
        try
        {
            // The state follows the thread's name, which is in parentheses and can contain any character.
            return Directory.EnumerateDirectories($"/proc/{process.Id}/task").Select(static thread => File.ReadAllText(thread + "/stat"))
                .All(static stat => stat[stat.LastIndexOf(')') + 2] == 'S');
        }
        catch (Exception error) when (error is IOException or InvalidOperationException)
        {
            // A thread has just ended, or the whole program.
            return false;
        }
    }

    private TimeSpan GetProcessorTime()
    {
        try
        {
            return process.TotalProcessorTime;
        }
        catch (Exception error) when (error is InvalidOperationException or Win32Exception)
        {
            // The program has ended, which the test notices itself.
            return default;
        }
    }
}

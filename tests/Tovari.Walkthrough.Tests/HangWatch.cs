using System.ComponentModel;
using System.Diagnostics;

namespace Tovari.Walkthrough.Tests;

/// <summary>
/// Kills a program that hangs: one whose threads only sleep, or one that works without progress. Elapsed time is no criterion, because a program
/// may get no processor time or disk access for minutes on a busy machine.
/// </summary>
internal sealed class HangWatch : IDisposable
{
    private const int MostSleep = 300;

    /// <summary>
    /// Number of checks with a sleeping program that one check with a working program cancels. It doesn't cancel all of them, because a hanging
    /// program can wake up briefly.
    /// </summary>
    private const int WorthOfWork = 10;

    private static readonly TimeSpan Round = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan MostWork = TimeSpan.FromMinutes(4);

    private readonly Process process;
    private readonly System.Threading.Timer timer;
    private volatile string place = "somewhere";
    private string lastPlace = "";
    private TimeSpan start;
    private int sleep;

    public HangWatch(Process process)
    {
        this.process = process;
        start = FindWork();
        timer = new(_ => Look(), null, Round, Round);
    }

    /// <summary>Reason why the program was killed, or an empty string.</summary>
    public string Verdict { get; private set; } = "";

    public void Dispose() => timer.Dispose();

    /// <summary>Called with the program's current step. A new step counts as progress.</summary>
    public void Hear(string place) => this.place = place;

    private void Look()
    {
        var work = FindWork();
        if (lastPlace != place)
            (lastPlace, start, sleep) = (place, work, 0);
        sleep = IsAsleep() ? sleep + 1 : Math.Max(0, sleep - WorthOfWork);
        if (sleep < MostSleep && work - start < MostWork)
            return;
        Verdict = $"The program hung {place} and was killed: it {(sleep < MostSleep ? "kept working without progress" : "only slept")}\n";
        process.Kill(entireProcessTree: true);
    }

    /// <summary>Returns whether all threads sleep, so that none of them runs, waits for the disk or was stopped by a signal.</summary>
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

    private TimeSpan FindWork()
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

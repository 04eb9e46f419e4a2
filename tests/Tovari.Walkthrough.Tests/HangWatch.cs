using System.ComponentModel;
using System.Diagnostics;

namespace Tovari.Walkthrough.Tests;

/// <summary>
/// Kills a program that hangs: one that only sleeps, or works without an end and gets no further. Neither the time of day nor little
/// work tells: a busy machine may take processor and disk away from it for as long as it likes.
/// </summary>
internal sealed class HangWatch : IDisposable
{
    private const int MostSleep = 300;

    /// <summary>A program that hangs may still have threads that wake now and then.</summary>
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

    /// <summary>Why it was killed; empty for one that wasn't.</summary>
    public string Verdict { get; private set; } = "";

    public void Dispose() => timer.Dispose();

    /// <summary>The program says where it is.</summary>
    public void Hear(string place) => this.place = place;

    private void Look()
    {
        var work = FindWork();
        if (lastPlace != place)
            (lastPlace, start, sleep) = (place, work, 0);
        sleep = IsAsleep() ? sleep + 1 : Math.Max(0, sleep - WorthOfWork);
        if (sleep < MostSleep && work - start < MostWork)
            return;
        Verdict = $"It hung {place} and was killed: it {(sleep < MostSleep ? "worked without an end" : "did nothing any more")}\n";
        process.Kill(entireProcessTree: true);
    }

    /// <summary>Whether all its threads wait for something else than a processor or the disk, and nobody has stopped them.</summary>
    private bool IsAsleep()
    {
        try
        {
            // The state follows the name, which stands in brackets and may hold anything.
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
            // It has ended, and whoever waits for it knows.
            return default;
        }
    }
}

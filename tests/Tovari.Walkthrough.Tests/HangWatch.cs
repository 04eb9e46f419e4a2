using System.Diagnostics;

namespace Tovari.Walkthrough.Tests;

/// <summary>
/// Kills a program that hangs: one that has stopped working, or works without an end. The time of the day alone doesn't tell: a busy
/// machine may give it a tenth of a processor, and a slow disk even less to do.
/// </summary>
internal sealed class HangWatch : IDisposable
{
    private static readonly TimeSpan Round = TimeSpan.FromMinutes(5);
    private static readonly TimeSpan LeastWork = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan MostWork = TimeSpan.FromMinutes(4);

    private readonly Process process;
    private readonly TimeSpan start;
    private readonly System.Threading.Timer timer;
    private TimeSpan last;
    private volatile bool goesOn;

    public HangWatch(Process process)
    {
        this.process = process;
        start = last = FindWork();
        timer = new(_ => Look(), null, Round, Round);
    }

    public void Dispose() => timer.Dispose();

    /// <summary>The program says that it goes on, however little it works.</summary>
    public void Hear() => goesOn = true;

    private void Look()
    {
        var work = FindWork();
        if (!goesOn && work - last < LeastWork || work - start > MostWork)
            process.Kill(entireProcessTree: true);
        (last, goesOn) = (work, false);
    }

    private TimeSpan FindWork()
    {
        try
        {
            return process.TotalProcessorTime;
        }
        catch (InvalidOperationException)
        {
            // It has ended, and whoever waits for it knows.
            return default;
        }
    }
}

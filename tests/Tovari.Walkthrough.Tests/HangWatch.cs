using System.Diagnostics;

namespace Tovari.Walkthrough.Tests;

/// <summary>
/// Kills a program that hangs: one that has stopped working, or works without an end. The time of the day alone doesn't tell: a busy
/// machine may give it a tenth of a processor.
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

    public HangWatch(Process process)
    {
        this.process = process;
        start = last = FindWork();
        timer = new(_ => Look(), null, Round, Round);
    }

    public void Dispose() => timer.Dispose();

    private void Look()
    {
        var work = FindWork();
        if (work - last < LeastWork || work - start > MostWork)
            process.Kill(entireProcessTree: true);
        last = work;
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

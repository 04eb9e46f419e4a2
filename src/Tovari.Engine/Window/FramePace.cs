using System.Diagnostics;

namespace Tovari.Engine;

/// <summary>
/// How many frames a second the window is worth, and the sleep between them. Whoever works in another window, or looks at a
/// scene that rests, gets half; a hidden window only goes on.
/// </summary>
internal sealed class FramePace(Clock clock)
{
    private const int BackgroundRate = 30;
    private const int HiddenRate = 20;

    private static readonly TimeSpan TimeToRest = TimeSpan.FromSeconds(10);

    private long due = Stopwatch.GetTimestamp();
    private long lastUse = Stopwatch.GetTimestamp();

    /// <summary>The player has just touched something.</summary>
    public void Wake() => lastUse = Stopwatch.GetTimestamp();

    /// <summary>Sleeps until the next frame is due. To wait out the last part of a millisecond would take a twentieth of a processor.</summary>
    public void Wait(bool isHidden, bool isFocused)
    {
        var now = Stopwatch.GetTimestamp();
        // From due time to due time, so that the rests of milliseconds add up to the right rate. What came too late isn't made up for.
        due = Math.Max(due + Stopwatch.Frequency / FindRate(isHidden, isFocused, Stopwatch.GetElapsedTime(lastUse, now)), now);
        Thread.Sleep((int)((due - now) * 1000 / Stopwatch.Frequency));
    }

    internal int FindRate(bool isHidden, bool isFocused, TimeSpan untouched)
    {
        var rate = clock.TargetFrameRate;
        if (isHidden)
            return Math.Min(rate, HiddenRate);
        return !isFocused || (clock.MayRest && untouched > TimeToRest) ? Math.Min(rate, BackgroundRate) : rate;
    }
}

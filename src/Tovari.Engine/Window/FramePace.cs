using System.Diagnostics;

namespace Tovari.Engine;

/// <summary>
/// Limits the frame rate by sleeping once per frame. The limit is lower while another window has the focus, or without input if
/// <see cref="Clock.AllowsLowFrameRate"/> is set, and lowest while the window is hidden.
/// </summary>
internal sealed class FramePace(Clock clock)
{
    // In frames per second.
    private const int UnfocusedOrIdleRate = 30;
    private const int HiddenRate = 20;

    private static readonly TimeSpan IdleThreshold = TimeSpan.FromSeconds(10);

    private long nextFrameTime = Stopwatch.GetTimestamp();
    private long lastInputTime = Stopwatch.GetTimestamp();

    /// <summary>To be called after each input of the player.</summary>
    public void RegisterInput() => lastInputTime = Stopwatch.GetTimestamp();

    /// <summary>Sleeps until the frame is due. Ignores fractions of a millisecond, which would need a busy wait.</summary>
    public void Wait(bool isHidden, bool isFocused)
    {
        var now = Stopwatch.GetTimestamp();
        // Counted from the time when the last frame was due, so that rounding doesn't change the average rate. Late frames aren't made up for.
        nextFrameTime = Math.Max(nextFrameTime + Stopwatch.Frequency / GetFrameRate(isHidden, isFocused, Stopwatch.GetElapsedTime(lastInputTime, now)), now);
        Thread.Sleep((int)((nextFrameTime - now) * 1000 / Stopwatch.Frequency));
    }

    internal int GetFrameRate(bool isHidden, bool isFocused, TimeSpan idleTime)
    {
        var rate = clock.TargetFrameRate;
        if (isHidden)
            return Math.Min(rate, HiddenRate);
        return !isFocused || (clock.AllowsLowFrameRate && idleTime > IdleThreshold) ? Math.Min(rate, UnfocusedOrIdleRate) : rate;
    }
}

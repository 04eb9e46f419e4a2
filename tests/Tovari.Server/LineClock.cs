namespace Tovari.Server;

/// <summary>The clock for the timers of both ends of a line. It hurries through the times when the line is dead.</summary>
public sealed class LineClock
{
    private static readonly TimeSpan Stride = TimeSpan.FromMilliseconds(250);

    private TimeSpan ahead;
    private TimeSpan left;

    public DateTime UtcNow => DateTime.UtcNow + ahead;

    public bool IsCut => left > TimeSpan.Zero;

    /// <summary>Nothing passes for so long.</summary>
    public void Cut(TimeSpan span) => left = span;

    /// <summary>To be called in each frame: both ends live through the whole cut, but nobody waits for it.</summary>
    public void Step()
    {
        if (IsCut)
            (ahead, left) = (ahead + Stride, left - Stride);
        else
            ahead = TimeSpan.Zero;
    }
}

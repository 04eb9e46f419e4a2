namespace Tovari.Server;

/// <summary>The clock for the timers of both ends of a line. It hurries through the times when the line is dead.</summary>
public sealed class LineClock
{
    private static readonly TimeSpan Stride = TimeSpan.FromMilliseconds(100);

    /// <summary>After such a leap both ends call each other. Then the whole silence is that of the cut.</summary>
    private static readonly TimeSpan Leap = TimeSpan.FromSeconds(7);

    private static readonly TimeSpan TimeToSpeak = TimeSpan.FromSeconds(1);

    private TimeSpan ahead;
    private TimeSpan span;
    private TimeSpan slept;
    private DateTime start;
    private DateTime end;

    public DateTime UtcNow => Now + ahead;

    public bool IsCut { get; private set; }

    private static DateTime Now => ReliableUDPClient.Time.GetUtcNow().UtcDateTime;

    /// <summary>Soon nothing passes for so long.</summary>
    public void Cut(TimeSpan span) => (this.span, ahead, start) = (span, Leap, Now + TimeToSpeak);

    /// <summary>To be called in each frame: both ends live through the whole cut, but nobody waits for it.</summary>
    public void Step()
    {
        if (IsCut)
        {
            ahead += Stride;
            IsCut = UtcNow < end;
            // At once: a line that is opened now would take what the clock is ahead for a long sleep.
            if (!IsCut)
                ahead = default;
        }
        else if (span != default && Now >= start)
        {
            (end, span, IsCut) = (UtcNow + span, default, true);
        }
    }

    /// <summary>Wakes the game's machine after so long. Its connections learn of that by the clock, while the server's have lived on.</summary>
    public void Wake(TimeSpan slept, Action wake)
    {
        this.slept = slept;
        wake();
        // A line that is opened now hasn't slept.
        this.slept = default;
    }

    /// <summary>The game that was opened last runs its connections by this clock.</summary>
    public void Share() => GameLogicComponent.ServerLink = new Link(this);

    private sealed class Link(LineClock clock) : ServerLink
    {
        public override DateTime UtcNow => clock.UtcNow + clock.slept;
    }
}

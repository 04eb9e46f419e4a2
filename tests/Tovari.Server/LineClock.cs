namespace Tovari.Server;

/// <summary>The clock for the timeouts at both ends of a connection. While the connection is cut, the clock runs faster than real time.</summary>
public sealed class LineClock
{
    private static readonly TimeSpan Stride = TimeSpan.FromMilliseconds(100);

    /// <summary>Added to the clock before a cut. It makes both ends send a ping, so that their silence lasts exactly as long as the cut.</summary>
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

    /// <summary>Cuts the connection for this time. The cut begins a second later.</summary>
    public void Cut(TimeSpan span) => (this.span, ahead, start) = (span, Leap, Now + TimeToSpeak);

    /// <summary>Must be called in each frame. During a cut, moves the clock forward so that the cut soon ends.</summary>
    public void Step()
    {
        if (IsCut)
        {
            ahead += Stride;
            IsCut = UtcNow < end;
            // Reset immediately. Otherwise a connection that is opened now would mistake the difference for a sleep of the machine.
            if (!IsCut)
                ahead = default;
        }
        else if (span != default && Now >= start)
        {
            (end, span, IsCut) = (UtcNow + span, default, true);
        }
    }

    /// <summary>
    /// Simulates that the game's machine wakes up after this time: the clock jumps for the game's connections, but not for the server's.
    /// </summary>
    public void Wake(TimeSpan slept, Action wake)
    {
        this.slept = slept;
        wake();
        // New connections must not see the jump.
        this.slept = default;
    }

    /// <summary>Makes the current game use this clock for its connections.</summary>
    public void Share() => GameLogicComponent.ServerConnector = new Link(this);

    private sealed class Link(LineClock clock) : ServerConnector
    {
        public override DateTime UtcNow => clock.UtcNow + clock.slept;
    }
}

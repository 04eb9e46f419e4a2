namespace Tovari.Server;

/// <summary>A clock for the timeouts of connections. Simulates cuts of the network, during which it runs faster than real time.</summary>
public sealed class ConnectionClock
{
    /// <summary>How far each call of <see cref="Step"/> moves the clock forward during a cut.</summary>
    private static readonly TimeSpan StepDuringCut = TimeSpan.FromMilliseconds(100);

    /// <summary>
    /// Added to the clock a second before a cut. Longer than the interval between pings, so that each end receives a ping right before the cut and
    /// its timeout starts then.
    /// </summary>
    private static readonly TimeSpan PingTriggerOffset = TimeSpan.FromSeconds(7);

    private static readonly TimeSpan DelayBeforeCut = TimeSpan.FromSeconds(1);

    private TimeSpan offset;
    private TimeSpan cutDuration;
    private TimeSpan sleepDuration;

    /// <summary>Start of the next cut, compared with <see cref="Now"/>.</summary>
    private DateTime cutStart;

    /// <summary>End of the current cut, compared with <see cref="UtcNow"/>, which runs faster during the cut.</summary>
    private DateTime cutEnd;

    public DateTime UtcNow => Now + offset;

    public bool IsDisconnected { get; private set; }

    private static DateTime Now => ReliableUDPClient.Time.GetUtcNow().UtcDateTime;

    /// <summary>Cuts the connection for the given time, measured by this clock. The cut begins a second later.</summary>
    public void Disconnect(TimeSpan cutDuration) => (this.cutDuration, offset, cutStart) = (cutDuration, PingTriggerOffset, Now + DelayBeforeCut);

    /// <summary>Starts a requested cut, then moves the clock forward so that the cut soon ends. Must be called repeatedly.</summary>
    public void Step()
    {
        if (IsDisconnected)
        {
            offset += StepDuringCut;
            IsDisconnected = UtcNow < cutEnd;
            // Reset immediately. Otherwise a connection that is opened now would mistake the offset for a sleep of the machine.
            if (!IsDisconnected)
                offset = default;
        }
        else if (cutDuration != default && Now >= cutStart)
        {
            (cutEnd, cutDuration, IsDisconnected) = (UtcNow + cutDuration, default, true);
        }
    }

    /// <summary>
    /// Simulates that the game's machine wakes up after sleeping for the given time: the clock jumps for the game's connections, but not for the
    /// server's.
    /// </summary>
    public void WakeAfterSleep(TimeSpan sleepDuration, Action wake)
    {
        this.sleepDuration = sleepDuration;
        wake();
        // New connections must not see the jump.
        this.sleepDuration = default;
    }

    /// <summary>Makes the current game use this clock for its connections.</summary>
    public void SetServerConnector() => GameLogicComponent.ServerConnector = new ClockConnector(this);

    private sealed class ClockConnector(ConnectionClock clock) : ServerConnector
    {
        public override DateTime UtcNow => clock.UtcNow + clock.sleepDuration;
    }
}

namespace Tovari;

/// <summary>
/// Works around an error of some peers: when an old request for missing packets reaches them late, they treat packets as delivered that they have
/// never sent. Both ends would then wait forever. So for a while after each request, if no new packets arrive, this end also requests the packets
/// after the newest received one, although they may not exist yet.
/// </summary>
internal struct MissingPacketProbe()
{
    // How long to wait for a new packet before the next probe, in milliseconds.
    private const int MIN_WAIT = 100;
    private const int INITIAL_WAIT = 1000;

    /// <summary>
    /// The probing ends when the time between two requests reaches this value, in milliseconds: old requests are unlikely to arrive that late.
    /// </summary>
    private const int MAX_WAIT = 10_000;

    private int wait = MAX_WAIT;
    private long waitStart;

    /// <summary>The maximum number of slots to request next time.</summary>
    private int nextSlotCount = 1;

    /// <summary>The maximum number of slots in the last request; 0 before the first one.</summary>
    private int lastSlotCount;

    /// <summary>Starts the probing. If it is already running, shortens a long wait.</summary>
    public void OnMissingPacketsRequested() => wait = Math.Min(wait, INITIAL_WAIT);

    public void OnNewPacket(long now)
    {
        waitStart = now;
        if (wait >= MAX_WAIT)
            return;
        // The packet counts as an answer to the last request, so the next one is for twice as many slots.
        (wait, nextSlotCount) = lastSlotCount > 0 ? (MIN_WAIT, Math.Min(lastSlotCount * 2, SendWindow.MAX_IN_FLIGHT)) : (INITIAL_WAIT, 1);
    }

    /// <param name="roundTripTime">The estimated time that the peer needs to answer, in milliseconds.</param>
    /// <returns>The maximum number of slots to request; 0 if no request is due.</returns>
    public int StartProbeIfDue(long now, int roundTripTime)
    {
        if (wait >= MAX_WAIT || now - waitStart < Math.Max(wait, 3 * roundTripTime))
            return 0;
        // Some peers ignore a request that begins with a slot that they haven't used, so after a failed request only one slot is requested.
        (lastSlotCount, nextSlotCount) = (nextSlotCount, 1);
        (waitStart, wait) = (now, Math.Max(wait * 2, INITIAL_WAIT));
        return lastSlotCount;
    }
}

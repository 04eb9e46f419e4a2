namespace Tovari;

/// <summary>
/// Works around an error of some peers: they mistake a late copy of a request for a new request, and then believe that packets were delivered which
/// they have never sent. Both ends would wait for ever. So for a while after each request, if the peer is silent, this end also requests the slots
/// after the last received packet, although it doesn't know whether they were used.
/// </summary>
internal struct MissingPacketProbe()
{
    private const int SHORTEST_WAIT = 100;
    private const int FIRST_WAIT = 1000;

    /// <summary>
    /// These requests end when the time between two of them reaches this value, in milliseconds: no copy of an earlier request arrives that late.
    /// </summary>
    private const int END = 10_000;

    private int wait = END;
    private long since;
    private int count = 1;
    private int lastCount;

    public void Begin() => wait = Math.Min(wait, FIRST_WAIT);

    public void TakeNews(long now)
    {
        since = now;
        if (wait >= END)
            return;
        // After a successful request, more slots are requested.
        (wait, count) = lastCount > 0 ? (SHORTEST_WAIT, Math.Min(lastCount * 2, SendWindow.IN_FLIGHT)) : (FIRST_WAIT, 1);
    }

    /// <param name="roundTripTime">The estimated time that the peer needs to answer, in milliseconds.</param>
    /// <returns>How many slots to request, usually 0.</returns>
    public int Make(long now, int roundTripTime)
    {
        if (wait >= END || now - since < Math.Max(wait, 3 * roundTripTime))
            return 0;
        // Peers ignore a request that begins with a slot that they haven't used, so after a failed guess only one slot is requested.
        (lastCount, count) = (count, 1);
        (since, wait) = (now, Math.Max(wait * 2, FIRST_WAIT));
        return lastCount;
    }
}

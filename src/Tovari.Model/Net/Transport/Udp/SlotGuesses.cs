namespace Tovari;

/// <summary>
/// Some peers take a request that comes late for a new one, and then packets for delivered that they have never sent. They would wait for
/// ever. So for a while after each request they are asked for slots of which nothing is known here, whenever they fall silent.
/// </summary>
internal struct SlotGuesses()
{
    private const int SHORTEST_WAIT = 100;
    private const int FIRST_WAIT = 1000;

    /// <summary>No request is late by so much.</summary>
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
        // Who has asked with success asks for more.
        (wait, count) = lastCount > 0 ? (SHORTEST_WAIT, Math.Min(lastCount * 2, SendWindow.IN_FLIGHT)) : (FIRST_WAIT, 1);
    }

    /// <param name="answerTime">Packets may be on their way for so long.</param>
    /// <returns>How many slots to ask for, 0 most of the time.</returns>
    public int Make(long now, int answerTime)
    {
        if (wait >= END || now - since < Math.Max(wait, 3 * answerTime))
            return 0;
        // Peers drop a request that begins with a slot that they haven't used, so after a failure it is one again.
        (lastCount, count) = (count, 1);
        (since, wait) = (now, Math.Max(wait * 2, FIRST_WAIT));
        return lastCount;
    }
}

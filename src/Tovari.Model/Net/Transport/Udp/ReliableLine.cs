namespace Tovari;

/// <summary>
/// One end of a reliable, ordered line for messages, without socket, thread or clock: it is told the time in milliseconds and what
/// datagrams came, and is asked for those to send. A datagram that is taken and never sent counts as lost.
/// </summary>
public sealed class ReliableLine
{
    private const int PING_TIME = 6250;

    /// <summary>From then on the peer's ping is overdue. Both ends soon give up, so they call each other more often.</summary>
    private const int SILENCE = 7000;

    private const int CALL_TIME = 500;

    /// <summary>A peer that was silent for so long is lost.</summary>
    internal const int PATIENCE = 40_000;

    /// <summary>A peer that calls hears nothing, though he is heard well. Answers come so rarely that nobody takes them for calls.</summary>
    private const int ANSWER_TIME = 4 * CALL_TIME;

    /// <summary>Fewer delivered packets wait for <see cref="Update"/> with their acknowledgement.</summary>
    public const int PACKETS_PER_ACKNOWLEDGEMENT = 30;

    private readonly PacketKeys keys;
    private readonly SendWindow sending;
    private readonly ReceiveWindow receiving;

    private readonly byte[] request = new byte[ReliableUDPClient.HEADER_SIZE + ReliableUDPClient.MAX_COUNT];
    private readonly byte[] done = new byte[ReliableUDPClient.HEADER_SIZE + 1];
    private int requestSize;
    private int unacknowledged;
    private byte doneSequence;
    private bool needDone;
    private bool needPing = true;
    private long spokeAt;
    private bool hasHeard;
    private long calledAt = -PATIENCE;
    private long updatedAt;
    private bool hasSlept;

    /// <param name="encryptionStr">Both ends use the same.</param>
    public ReliableLine(string encryptionStr, long now)
    {
        keys = new PacketKeys(encryptionStr);
        sending = new SendWindow(keys);
        receiving = new ReceiveWindow(keys);
        spokeAt = updatedAt = HeardAt = now;
    }

    /// <summary>When the last datagram came that only the peer can have sent.</summary>
    public long HeardAt { get; private set; }

    /// <summary>Nobody is there any more: the peer was silent for too long, or this end, which the peer takes for the same.</summary>
    public bool IsLost => hasSlept || updatedAt - HeardAt >= PATIENCE;

    /// <summary>Whether it is worth while to ask for a datagram.</summary>
    public bool HasDatagram => requestSize > 0 || needDone || needPing || sending.HasDatagram;

    /// <summary>Tells the peer that this end closes. It may get lost.</summary>
    public ReadOnlySpan<byte> Farewell => keys.ForceClose;

    /// <summary>Takes a message to send; false when there is no room for it now.</summary>
    public bool TryEnqueue(ReadOnlySpan<byte> message) => sending.TryAdd(message);

    /// <summary>Takes bytes of a stream, as far as there is room. They arrive in order, but in messages of any length.</summary>
    /// <returns>How many it has taken.</returns>
    public int Write(ReadOnlySpan<byte> bytes) => sending.AddStream(bytes);

    public Reception Receive(ReadOnlySpan<byte> datagram, long now)
    {
        var reception = datagram.Length is > ReliableUDPClient.HEADER_SIZE and <= ReliableUDPClient.MTU
            ? ReceivePacket(ReliableUDPClient.ReadHeader(datagram), datagram[ReliableUDPClient.HEADER_SIZE..], now)
            : ReceivePing(datagram);
        if (reception != Reception.Accepted)
            return reception;
        (HeardAt, hasHeard) = (now, true);
        if (datagram.Length <= ReliableUDPClient.HEADER_SIZE || !ReliableUDPClient.ReadHeader(datagram).IsData)
        {
            needPing |= sending.IsAtRest && now - calledAt <= 2 * CALL_TIME && now - spokeAt >= ANSWER_TIME;
            calledAt = now;
        }
        return reception;
    }

    /// <summary>Gives the next whole message, until <see cref="Release"/> is called.</summary>
    public bool TryRead(long now, out PartialByteArray message) => receiving.TryRead(now, out message);

    public void Release()
    {
        unacknowledged += receiving.Release();
        needDone |= unacknowledged >= PACKETS_PER_ACKNOWLEDGEMENT;
    }

    /// <summary>Lets the peer hear of this end without waiting for the timer.</summary>
    public void Call() => needPing = true;

    /// <summary>Runs the timers. Everything else is served at once.</summary>
    public void Update(long now)
    {
        // What the peer sent meanwhile is only read now and makes it look present.
        hasSlept |= now - updatedAt >= PATIENCE;
        updatedAt = now;
        needDone |= unacknowledged > 0;
        // A server that has missed the first call doesn't know yet where to answer.
        needPing |= now - spokeAt >= (hasHeard && now - HeardAt <= SILENCE ? PING_TIME : CALL_TIME);
        sending.Update(now, HeardAt);
        TryRequest(now);
    }

    /// <summary>Gives the next datagram to send. It is valid until the next call.</summary>
    public bool TryTake(long now, out ReadOnlySpan<byte> datagram)
    {
        if (requestSize > 0)
        {
            datagram = request.AsSpan(0, requestSize);
            requestSize = 0;
            return true;
        }
        if (needDone || needPing)
        {
            // The last acknowledgement serves as a ping, in case that it was lost.
            if (unacknowledged > 0)
                WriteDone();
            (needDone, needPing, spokeAt) = (false, false, now);
            datagram = doneSequence == 0 ? keys.Ping : done;
            return true;
        }
        return sending.TryTake(now, out datagram);
    }

    private Reception ReceivePing(ReadOnlySpan<byte> datagram)
    {
        if (datagram.SequenceEqual(keys.Ping))
            return Reception.Accepted;
        return datagram.SequenceEqual(keys.ForceClose) ? Reception.Farewell : Reception.Refused;
    }

    private Reception ReceivePacket(ReliableUDPClient.HeaderData header, ReadOnlySpan<byte> payload, long now)
    {
        var isFitting = header.IsData ? ReceiveData(header, payload, now) : ReceiveControl(header, payload, now);
        return isFitting ? Reception.Accepted : Reception.Refused;
    }

    private bool ReceiveData(ReliableUDPClient.HeaderData header, ReadOnlySpan<byte> payload, long now)
    {
        var arrival = receiving.Receive(header, payload, now);
        needDone |= arrival == ReceiveWindow.Arrival.AfterDelivery && (doneSequence > 0 || unacknowledged > 0);
        TryRequest(now);
        return arrival != ReceiveWindow.Arrival.Damaged;
    }

    private bool ReceiveControl(ReliableUDPClient.HeaderData header, ReadOnlySpan<byte> payload, long now)
    {
        if (payload.Length > ReliableUDPClient.MAX_COUNT)
            return false;
        Span<byte> slots = stackalloc byte[payload.Length];
        keys.Apply(header.idx, payload, slots);
        if (ReliableUDPClient.GetParityByte(slots) != header.parity)
            return false;
        if (header.idx == ReliableUDPClient.RESEND_MSG_ID)
            return sending.TryRequest(slots, now);

        sending.Acknowledge(header.idx, slots[0], now);
        return true;
    }

    private void TryRequest(long now)
    {
        if (requestSize > 0)
            return;
        var slots = request.AsSpan(ReliableUDPClient.HEADER_SIZE);
        var count = receiving.ListRequests(now, slots);
        if (count > 0)
            requestSize = WriteControl(request, ReliableUDPClient.RESEND_MSG_ID, slots[..count]);
    }

    private void WriteDone()
    {
        unacknowledged = 0;
        doneSequence = doneSequence == byte.MaxValue ? (byte)1 : (byte)(doneSequence + 1);
        WriteControl(done, doneSequence, [receiving.LastSlot]);
    }

    private int WriteControl(byte[] datagram, byte id, ReadOnlySpan<byte> slots)
    {
        new ReliableUDPClient.HeaderData(id, id, false, ReliableUDPClient.GetParityByte(slots)).Write(datagram);
        keys.Apply(id, slots, datagram.AsSpan(ReliableUDPClient.HEADER_SIZE));
        return ReliableUDPClient.HEADER_SIZE + slots.Length;
    }

    public enum Reception
    {
        /// <summary>Not from the peer, or damaged: nothing has changed.</summary>
        Refused,
        Accepted,

        /// <summary>The peer has closed its end.</summary>
        Farewell
    }
}

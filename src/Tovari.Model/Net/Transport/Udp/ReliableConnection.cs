namespace Tovari;

/// <summary>
/// The protocol of one end of a reliable, ordered connection for messages, without socket, thread or clock. The caller passes received
/// datagrams and the time in milliseconds, and takes the datagrams to send. A datagram that is taken but not sent counts as lost.
/// </summary>
public sealed class ReliableConnection
{
    private const int PING_TIME = 6250;

    /// <summary>
    /// Silence of the peer, in milliseconds, after which its ping is overdue. This end then sends pings more often, to reach the peer before
    /// the time-out.
    /// </summary>
    private const int PING_OVERDUE_TIME = 7000;

    private const int FREQUENT_PING_INTERVAL = 500;

    /// <summary>Silence of the peer, in milliseconds, after which the connection is lost.</summary>
    internal const int TIMEOUT = 40_000;

    /// <summary>
    /// The minimum time between two answers to frequent pings, in milliseconds. If the answers were as frequent as these pings, both ends would
    /// answer each other without end.
    /// </summary>
    private const int ANSWER_INTERVAL = 4 * FREQUENT_PING_INTERVAL;

    /// <summary>
    /// The number of delivered packets after which an acknowledgement is sent immediately. Fewer packets are acknowledged after the next
    /// <see cref="Update"/> at the latest.
    /// </summary>
    public const int PACKETS_PER_ACKNOWLEDGEMENT = 30;

    private readonly PacketKeys keys;
    private readonly SendWindow sendWindow;
    private readonly ReceiveWindow receiveWindow;

    private readonly byte[] resendRequest = new byte[ReliableUDPClient.HEADER_SIZE + ReliableUDPClient.MAX_COUNT];
    private readonly byte[] acknowledgement = new byte[ReliableUDPClient.HEADER_SIZE + 1];
    private int resendRequestSize;

    /// <summary>Number of delivered packets that this end hasn't acknowledged yet.</summary>
    private int unacknowledgedCount;

    /// <summary>The id of the last acknowledgement that was sent; 0 before the first.</summary>
    private byte doneSequence;

    private bool needAcknowledgement;
    private bool needPing = true;
    private long pingSentAt;
    private bool hasReceivedFromPeer;

    /// <summary>When the last ping or control packet arrived. Starts so low that the first one doesn't look like a frequent ping.</summary>
    private long controlPacketReceivedAt = -TIMEOUT;
    private long updatedAt;
    private bool wasSuspended;

    /// <param name="encryptionStr">Must be the same at both ends.</param>
    public ReliableConnection(string encryptionStr, long now)
    {
        keys = new PacketKeys(encryptionStr);
        sendWindow = new SendWindow(keys);
        receiveWindow = new ReceiveWindow(keys);
        pingSentAt = updatedAt = LastReceivedAt = now;
    }

    /// <summary>When the last accepted datagram of the peer arrived; before the first one, when the connection was created.</summary>
    public long LastReceivedAt { get; private set; }

    /// <summary>
    /// Whether the connection has timed out: the peer was silent for too long, or this end was suspended for so long that the peer has given
    /// up.
    /// </summary>
    public bool IsLost => wasSuspended || updatedAt - LastReceivedAt >= TIMEOUT;

    /// <summary>Whether <see cref="TryGetDatagram"/> may return a datagram.</summary>
    public bool HasDatagram => resendRequestSize > 0 || needAcknowledgement || needPing || sendWindow.HasDatagram;

    /// <summary>The datagram that notifies the peer that this end closes. It may get lost.</summary>
    public ReadOnlySpan<byte> CloseDatagram => keys.ForceClose;

    /// <summary>Adds a message to send. Returns false if there is no room for it now.</summary>
    public bool TryEnqueue(ReadOnlySpan<byte> message) => sendWindow.TryAdd(message);

    /// <summary>Adds the bytes of a stream as messages of any length, until one doesn't fit.</summary>
    /// <returns>The number of bytes that were added.</returns>
    public int Write(ReadOnlySpan<byte> bytes) => sendWindow.AddStreamData(bytes);

    public ReceiveResult Receive(ReadOnlySpan<byte> datagram, long now)
    {
        var result = datagram.Length is > ReliableUDPClient.HEADER_SIZE and <= ReliableUDPClient.MTU
            ? ReceivePacket(ReliableUDPClient.ReadHeader(datagram), datagram[ReliableUDPClient.HEADER_SIZE..], now)
            : ReceivePingOrClose(datagram);
        if (result != ReceiveResult.Accepted)
            return result;
        (LastReceivedAt, hasReceivedFromPeer) = (now, true);
        if (datagram.Length <= ReliableUDPClient.HEADER_SIZE || !ReliableUDPClient.ReadHeader(datagram).IsDataPacket)
        {
            // Frequent pings show that the peer receives nothing, so a ping is sent as an answer.
            needPing |= sendWindow.IsAllAcknowledged && now - controlPacketReceivedAt <= 2 * FREQUENT_PING_INTERVAL && now - pingSentAt >= ANSWER_INTERVAL;
            controlPacketReceivedAt = now;
        }
        return result;
    }

    /// <summary>Returns the next complete message, which is valid until <see cref="Release"/> is called.</summary>
    public bool TryRead(long now, out PartialByteArray message) => receiveWindow.TryRead(now, out message);

    public void Release()
    {
        unacknowledgedCount += receiveWindow.Release();
        needAcknowledgement |= unacknowledgedCount >= PACKETS_PER_ACKNOWLEDGEMENT;
    }

    public void RequestPing() => needPing = true;

    /// <summary>Runs the timers, such as those for pings, time-outs and repeated packets.</summary>
    public void Update(long now)
    {
        // After such a long pause, the peer has given up. LastReceivedAt doesn't show this: datagrams from the pause are only read now.
        wasSuspended |= now - updatedAt >= TIMEOUT;
        updatedAt = now;
        needAcknowledgement |= unacknowledgedCount > 0;
        // Pings are frequent until the peer answers, because a server that has missed the first ping doesn't have this end's address yet.
        needPing |= now - pingSentAt >= (hasReceivedFromPeer && now - LastReceivedAt <= PING_OVERDUE_TIME ? PING_TIME : FREQUENT_PING_INTERVAL);
        sendWindow.Update(now, LastReceivedAt);
        RequestMissingPackets(now);
    }

    /// <summary>Returns the next datagram to send. It is valid until the next call of any method of the connection.</summary>
    public bool TryGetDatagram(long now, out ReadOnlySpan<byte> datagram)
    {
        if (resendRequestSize > 0)
        {
            datagram = resendRequest.AsSpan(0, resendRequestSize);
            resendRequestSize = 0;
            return true;
        }
        if (needAcknowledgement || needPing)
        {
            // If there is nothing new to acknowledge, the last acknowledgement is sent again instead of a ping, in case it was lost.
            if (unacknowledgedCount > 0)
                WriteAcknowledgement();
            (needAcknowledgement, needPing, pingSentAt) = (false, false, now);
            datagram = doneSequence == 0 ? keys.Ping : acknowledgement;
            return true;
        }
        return sendWindow.TryGetDatagram(now, out datagram);
    }

    private ReceiveResult ReceivePingOrClose(ReadOnlySpan<byte> datagram)
    {
        if (datagram.SequenceEqual(keys.Ping))
            return ReceiveResult.Accepted;
        return datagram.SequenceEqual(keys.ForceClose) ? ReceiveResult.CloseDatagram : ReceiveResult.Ignored;
    }

    private ReceiveResult ReceivePacket(ReliableUDPClient.HeaderData header, ReadOnlySpan<byte> payload, long now)
    {
        var isValid = header.IsDataPacket ? ReceiveData(header, payload, now) : ReceiveControl(header, payload, now);
        return isValid ? ReceiveResult.Accepted : ReceiveResult.Ignored;
    }

    private bool ReceiveData(ReliableUDPClient.HeaderData header, ReadOnlySpan<byte> payload, long now)
    {
        var arrival = receiveWindow.Receive(header, payload, now);
        // A copy of a delivered packet means that the acknowledgement may be lost, so it is sent again. Before the first delivery, there is none.
        needAcknowledgement |= arrival == ReceiveWindow.Arrival.CopyOfDelivered && (doneSequence > 0 || unacknowledgedCount > 0);
        RequestMissingPackets(now);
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
            return sendWindow.TryResend(slots, now);

        sendWindow.Acknowledge(header.idx, slots[0], now);
        return true;
    }

    private void RequestMissingPackets(long now)
    {
        // The previous request hasn't been sent yet.
        if (resendRequestSize > 0)
            return;
        var slots = resendRequest.AsSpan(ReliableUDPClient.HEADER_SIZE);
        var count = receiveWindow.WriteSlotsToRequest(now, slots);
        if (count > 0)
            resendRequestSize = WriteControl(resendRequest, ReliableUDPClient.RESEND_MSG_ID, slots[..count]);
    }

    private void WriteAcknowledgement()
    {
        unacknowledgedCount = 0;
        // Skips 0, which is the id of requests to resend packets.
        doneSequence = doneSequence == byte.MaxValue ? (byte)1 : (byte)(doneSequence + 1);
        WriteControl(acknowledgement, doneSequence, [receiveWindow.LastDeliveredSlot]);
    }

    private int WriteControl(byte[] datagram, byte id, ReadOnlySpan<byte> slots)
    {
        new ReliableUDPClient.HeaderData(id, id, false, ReliableUDPClient.GetParityByte(slots)).Write(datagram);
        keys.Apply(id, slots, datagram.AsSpan(ReliableUDPClient.HEADER_SIZE));
        return ReliableUDPClient.HEADER_SIZE + slots.Length;
    }

    public enum ReceiveResult
    {
        /// <summary>The datagram is damaged, outdated or not from the peer, and was ignored.</summary>
        Ignored,
        Accepted,

        /// <summary>The peer has closed its end.</summary>
        CloseDatagram
    }
}

namespace Tovari;

/// <summary>The packets that are on their way to the peer or wait for it. Numbers grow for ever; a packet's slot is its number's last byte.</summary>
internal sealed class SendWindow(PacketKeys keys)
{
    /// <summary>
    /// The peer takes this many slots ahead for new packets and all others for old ones. More in flight, and a late copy of an old
    /// packet would pass for the new one with its number.
    /// </summary>
    public const int IN_FLIGHT = 64;

    private const int MAX_RESERVED = ReliableUDPClient.MAX_COUNT - 1;
    private const int QUICK_TRIES = 3;
    private const int MIN_WAIT = 150;

    /// <summary>Peers may skip a number now and then.</summary>
    private const int MAX_LEFT_OUT = 1;

    private readonly byte[] buffers = new byte[ReliableUDPClient.MAX_COUNT * ReliableUDPClient.MTU];
    private readonly Packet[] packets = new Packet[ReliableUDPClient.MAX_COUNT];

    // oldest <= next <= sentEnd <= end, where "next" goes back to what must be sent again.
    private int oldest;
    private int next;
    private int sentEnd;
    private int end;

    private AnswerTime roundTrip = new(600);
    private long answeredAt;
    private bool isImpatient;

    /// <summary>What may be sent now: a message that is longer than the window goes out whole, since the peer acknowledges only whole ones.</summary>
    private int SendableEnd
    {
        get
        {
            if (oldest == end)
                return end;
            var header = ReliableUDPClient.ReadHeader(Buffer(oldest));
            var length = header.isFirst ? (byte)(header.param - header.idx) + 1 : 0;
            return Math.Min(end, oldest + Math.Max(length, IN_FLIGHT));
        }
    }

    public bool HasDatagram => next - SendableEnd < 0;

    /// <summary>False when the message has no room now.</summary>
    public bool TryAdd(ReadOnlySpan<byte> message)
    {
        var count = (message.Length + ReliableUDPClient.DATA_MTU - 1) / ReliableUDPClient.DATA_MTU;
        if (end + count - oldest > MAX_RESERVED)
            return false;

        var (first, last) = ((byte)end, (byte)(end + count - 1));
        for (; !message.IsEmpty; end++)
        {
            var payload = message[..Math.Min(message.Length, ReliableUDPClient.DATA_MTU)];
            message = message[payload.Length..];
            Write((byte)end, payload, first, last);
        }
        return true;
    }

    public bool TryTake(long now, out ReadOnlySpan<byte> datagram)
    {
        for (var sendableEnd = SendableEnd; next - sendableEnd < 0; next++)
        {
            ref var packet = ref packets[(byte)next];
            if (!packet.IsDue)
                continue;
            packet.IsDue = false;
            packet.SentAt = now;
            packet.Tries++;
            datagram = Buffer(next)[..packet.Size];
            next++;
            sentEnd = Math.Max(sentEnd, next);
            return true;
        }
        datagram = default;
        return false;
    }

    /// <summary>The peer has delivered all packets up to this one.</summary>
    /// <param name="news">How many acknowledgements it has sent since the last one that came, with this one.</param>
    public bool TryAcknowledge(byte slot, int news, long now)
    {
        var (delivered, messages) = (oldest, 0);
        do
        {
            delivered = FindEnd(delivered);
            messages++;
            if (delivered - sentEnd > 0)
                return false;
        }
        while ((byte)(delivered - 1) != slot);
        // Each was for another message. One that is late by a whole round of their numbers seems to come after many more.
        if (news > messages + MAX_LEFT_OUT)
            return false;

        // Where packets were lost, the acknowledgement had to wait for others.
        var isSmooth = true;
        for (; oldest != delivered; oldest++)
            isSmooth &= packets[(byte)oldest].Tries == 1;
        if (isSmooth)
            MeasureRoundTrip(slot, now);
        answeredAt = now;
        next = Math.Max(next, oldest);
        return true;
    }

    /// <summary>
    /// The peer got a packet that it had delivered. If that was sent again for want of an answer, the line is slower than believed.
    /// </summary>
    public void TakeRepeatedAcknowledgement()
    {
        if (isImpatient)
            roundTrip.Lengthen();
        isImpatient = false;
    }

    /// <summary>The peer misses these packets, newest first.</summary>
    public bool TryRequest(ReadOnlySpan<byte> slots, long now)
    {
        // Measured against what was sent: a late request knows nothing of packets that are still to go.
        var isFitting = false;
        foreach (var slot in slots)
        {
            var offset = (byte)(slot - oldest);
            if (offset >= sentEnd - oldest)
                continue;
            // Only one: after a cut each of them seems to have taken as long as that.
            if (!isFitting)
                MeasureRoundTrip(slot, now);
            SendAgain(oldest + offset);
            isFitting = true;
        }
        if (isFitting)
            answeredAt = now;
        return isFitting;
    }

    /// <summary>
    /// After a silence the newest packet shows the peer all that it misses, and the oldest makes it repeat an acknowledgement that was
    /// lost. The rest goes again only when it is asked for.
    /// </summary>
    public void Update(long now)
    {
        ref readonly var packet = ref packets[(byte)oldest];
        var wait = Math.Max(roundTrip.Value * 2, MIN_WAIT);
        if (packet.Tries > QUICK_TRIES)
            wait *= 2;
        if (oldest == sentEnd || packet.IsDue || now - Math.Max(packet.SentAt, answeredAt) < wait)
            return;
        isImpatient = true;
        SendAgain(sentEnd - 1);
        SendAgain(oldest);
    }

    /// <summary>The answer to a packet that was sent twice may belong to either.</summary>
    private void MeasureRoundTrip(byte slot, long now)
    {
        ref readonly var packet = ref packets[slot];
        if (packet.Tries == 1)
            roundTrip.Measure(now - packet.SentAt);
    }

    /// <summary>Where the message ends that begins here.</summary>
    private int FindEnd(int first) => first + (byte)(ReliableUDPClient.ReadHeader(Buffer(first)).param - first) + 1;

    private void SendAgain(int number)
    {
        packets[(byte)number].IsDue = true;
        next = Math.Min(next, number);
    }

    private void Write(byte slot, ReadOnlySpan<byte> payload, byte first, byte last)
    {
        var datagram = Buffer(slot);
        var isFirst = slot == first;
        new ReliableUDPClient.HeaderData(slot, isFirst ? last : first, isFirst, ReliableUDPClient.GetParityByte(payload)).Write(datagram);
        keys.Apply(slot, payload, datagram[ReliableUDPClient.HEADER_SIZE..]);
        packets[slot] = new Packet { Size = ReliableUDPClient.HEADER_SIZE + payload.Length, IsDue = true };
    }

    private Span<byte> Buffer(int number) => buffers.AsSpan((byte)number * ReliableUDPClient.MTU, ReliableUDPClient.MTU);

    private struct Packet
    {
        public int Size;
        public int Tries;
        public long SentAt;
        public bool IsDue;
    }
}

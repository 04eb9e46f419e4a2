namespace Tovari;

/// <summary>The packets that are on their way to the peer or wait for it. Numbers grow for ever; a packet's slot is its number's last byte.</summary>
internal sealed partial class SendWindow(PacketKeys keys)
{
    /// <summary>
    /// The peer takes this many slots ahead for new packets and all others for old ones. More in flight, and a late copy of an old
    /// packet would pass for the new one with its number.
    /// </summary>
    public const int IN_FLIGHT = 64;

    private const int MAX_RESERVED = ReliableUDPClient.MAX_COUNT - 1;

    /// <summary>The last delivered packets stay here, too: they may only have seemed to be delivered.</summary>
    private const int KEPT = 2 * ReliableUDPClient.MAX_COUNT;

    /// <summary>From further back the peer would take a packet for a new one, if it had it after all.</summary>
    private const int MAX_BACK = ReliableUDPClient.MAX_COUNT - 2 * IN_FLIGHT;

    private const int QUICK_TRIES = 3;
    private const int MIN_WAIT = 150;
    private const int LONG_SILENCE = 1000;

    /// <summary>Peers may skip a number now and then.</summary>
    private const int MAX_LEFT_OUT = 1;

    private readonly byte[] buffers = new byte[KEPT * ReliableUDPClient.MTU];
    private readonly Packet[] packets = new Packet[KEPT];

    // oldest <= next <= sentEnd <= end, where "next" goes back to what must be sent again.
    private int oldest;
    private int next;
    private int sentEnd;
    private int end;

    private AnswerTime roundTrip = new(600);
    private long updatedAt;
    private long answeredAt;
    private long allSentAt;
    private bool isImpatient;

    // The last acknowledgement that was believed, and the last one that came.
    private byte lastDoneReceived = byte.MaxValue;
    private (byte Id, byte Slot) heard;

    /// <summary>What may be sent now: a message that is longer than the window goes out whole, since the peer acknowledges only whole ones.</summary>
    private int SendableEnd
    {
        get
        {
            if (oldest == end)
                return end;
            var header = Header(oldest);
            var length = header.isFirst ? (byte)(header.param - header.idx) + 1 : 0;
            return Math.Min(end, oldest + Math.Max(length, IN_FLIGHT));
        }
    }

    public bool HasDatagram => next - SendableEnd < 0;

    /// <summary>The peer has all.</summary>
    public bool IsAtRest => oldest == end;

    /// <summary>False when the message has no room now.</summary>
    public bool TryAdd(ReadOnlySpan<byte> message)
    {
        var count = CountPackets(message);
        if (end + count - oldest > MAX_RESERVED)
            return false;

        var (first, last) = ((byte)end, (byte)(end + count - 1));
        for (; !message.IsEmpty; end++)
        {
            var payload = message[..Math.Min(message.Length, ReliableUDPClient.DATA_MTU)];
            message = message[payload.Length..];
            Write(end, payload, first, last);
        }
        return true;
    }

    public bool TryTake(long now, out ReadOnlySpan<byte> datagram)
    {
        for (var sendableEnd = SendableEnd; next - sendableEnd < 0; next++)
        {
            ref var packet = ref packets[next % KEPT];
            if (!packet.IsDue)
                continue;
            packet.IsDue = false;
            packet.SentAt = now;
            sent.Add((byte)next, packet.Mark, now);
            packet.Tries++;
            datagram = Buffer(next)[..packet.Size];
            next++;
            sentEnd = Math.Max(sentEnd, next);
            return true;
        }
        datagram = default;
        return false;
    }

    /// <summary>
    /// The peer has delivered all packets up to this one. Numbers and slots soon come round again, so a very old acknowledgement may fit by
    /// chance. That comes out when the peer repeats the true one: what it says twice holds, be it more or less than was believed.
    /// </summary>
    public void Acknowledge(byte id, byte slot, long now)
    {
        var isRepeated = heard == (id, slot);
        heard = (id, slot);
        if (isRepeated)
        {
            // It was asked for want of an answer, which has come all the same: the line is slower than believed. Copies that come together
            // answer together.
            if (isImpatient && now - answeredAt >= MIN_WAIT / 2)
            {
                roundTrip.Lengthen();
                isImpatient = false;
            }
            if (TryGoBack((byte)(slot + 1)))
                lastDoneReceived = id;
        }

        var (delivered, messages) = (oldest, 0);
        do
        {
            delivered = FindEnd(delivered);
            messages++;
            if (delivered - sentEnd > 0)
                return;
        }
        while ((byte)(delivered - 1) != slot);
        // Each was for another message, and after the last number comes 1.
        var news = (id - lastDoneReceived + byte.MaxValue) % byte.MaxValue;
        if (!isRepeated && (news == 0 || news > messages + MAX_LEFT_OUT))
            return;

        // Where packets were lost, the acknowledgement had to wait for others.
        var isSmooth = true;
        for (; oldest != delivered; oldest++)
            isSmooth &= packets[oldest % KEPT].Tries == 1;
        if (isSmooth)
            MeasureRoundTrip(oldest - 1, now);
        lastDoneReceived = id;
        answeredAt = now;
        next = Math.Max(next, oldest);
    }

    /// <summary>The peer misses these packets, newest first.</summary>
    public bool TryRequest(ReadOnlySpan<byte> slots, long now)
    {
        if (isImpatient)
            TryGoBack(slots[^1]);
        // Measured against what was sent: a late request knows nothing of packets that are still to go.
        var isFitting = false;
        foreach (var slot in slots)
        {
            var offset = (byte)(slot - oldest);
            if (offset >= sentEnd - oldest)
                continue;
            // Only one: after a cut each of them seems to have taken as long as that.
            if (!isFitting)
                MeasureRoundTrip(oldest + offset, now);
            SendAgain(oldest + offset);
            isFitting = true;
        }
        if (isFitting)
            answeredAt = now;
        // Who asks for the next packet has all others.
        return isFitting || slots[^1] == (byte)sentEnd;
    }

    /// <summary>
    /// After a silence the newest packet shows the peer all that it misses, and the oldest makes it repeat an acknowledgement that was
    /// lost. The rest goes again when it is asked for, or when a peer that is there says nothing for long: some forget to ask.
    /// </summary>
    /// <param name="heardAt">When the peer has last given a sign of life.</param>
    public void Update(long now, long heardAt)
    {
        updatedAt = now;
        ref readonly var packet = ref packets[oldest % KEPT];
        var wait = Math.Max(roundTrip.Value * 2, MIN_WAIT);
        if (packet.Tries > QUICK_TRIES)
            wait *= 2;
        if (oldest == sentEnd || packet.IsDue || now - Math.Max(packet.SentAt, answeredAt) < wait)
            return;
        isImpatient = true;
        var newest = Math.Min(sentEnd, SendableEnd) - 1;
        SendAgain(newest);
        SendAgain(oldest);
        if (heardAt <= allSentAt || now - answeredAt < Math.Max(2 * wait, LONG_SILENCE))
            return;
        allSentAt = now;
        for (var number = oldest + 1; number < newest; number++)
            SendAgain(number);
    }

    /// <summary>The answer to a packet that was sent twice may belong to either.</summary>
    private void MeasureRoundTrip(int number, long now)
    {
        ref readonly var packet = ref packets[number % KEPT];
        if (packet.Tries == 1)
            roundTrip.Measure(now - packet.SentAt);
    }

    /// <summary>Where the message ends that begins here.</summary>
    private int FindEnd(int first) => first + (byte)(Header(first).param - first) + 1;

    /// <summary>The peer lacks this packet. True when it had passed for delivered.</summary>
    private bool TryGoBack(byte slot)
    {
        var back = (byte)(oldest - slot);
        if (back == 0 || back > oldest)
            return false;
        var header = Header(oldest - back);
        var all = header.isFirst ? back : back + (byte)(header.idx - header.param);
        if (all > Math.Min(oldest, MAX_BACK))
            return false;
        oldest -= all;
        return true;
    }

    private static int CountPackets(ReadOnlySpan<byte> message) =>
        (message.Length + ReliableUDPClient.DATA_MTU - 1) / ReliableUDPClient.DATA_MTU;

    private static ReliableUDPClient.HeaderData MakeHeader(byte slot, byte first, byte last, ReadOnlySpan<byte> payload) =>
        new(slot, slot == first ? last : first, slot == first, ReliableUDPClient.GetParityByte(payload));

    private void SendAgain(int number)
    {
        packets[number % KEPT].IsDue = true;
        next = Math.Min(next, number);
    }

    private void Write(int number, ReadOnlySpan<byte> payload, byte first, byte last)
    {
        var datagram = Buffer(number);
        var header = MakeHeader((byte)number, first, last, payload);
        header.Write(datagram);
        keys.Apply(header.idx, payload, datagram[ReliableUDPClient.HEADER_SIZE..]);
        packets[number % KEPT] = new Packet
        {
            Size = ReliableUDPClient.HEADER_SIZE + payload.Length, Mark = PacketMemory.Mark(header, payload), IsDue = true
        };
    }

    private ReliableUDPClient.HeaderData Header(int number) => ReliableUDPClient.ReadHeader(Buffer(number));

    private Span<byte> Buffer(int number) => buffers.AsSpan(number % KEPT * ReliableUDPClient.MTU, ReliableUDPClient.MTU);

    private struct Packet
    {
        public int Size;
        public uint Mark;
        public int Tries;
        public long SentAt;
        public bool IsDue;
    }
}

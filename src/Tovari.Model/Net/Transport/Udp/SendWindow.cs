namespace Tovari;

/// <summary>
/// The packets that wait to be sent or acknowledged. Packet numbers only increase, and the lowest byte of a number is the packet's slot.
/// </summary>
internal sealed partial class SendWindow(PacketKeys keys)
{
    /// <summary>
    /// The maximum number of sent packets that aren't acknowledged yet; only a longer message may exceed it. Slots are reused, so the peer treats
    /// packets further ahead as late copies of old ones.
    /// </summary>
    public const int MAX_IN_FLIGHT = 64;

    /// <summary>
    /// The maximum number of packets that wait to be sent or acknowledged. With one more, a repeated acknowledgement could seem to confirm them all.
    /// </summary>
    private const int MAX_PENDING_PACKETS = ReliableUDPClient.MAX_COUNT - 1;

    /// <summary>The number of packets in the buffer. The last delivered ones are kept, too, in case an acknowledgement was wrong.</summary>
    private const int BUFFERED_PACKETS = 2 * ReliableUDPClient.MAX_COUNT;

    /// <summary>
    /// How many packets <see cref="TryUnacknowledge"/> can go back. If it went back further by mistake, the peer could take the repeated packets for
    /// new ones, because slots are reused.
    /// </summary>
    private const int MAX_PACKETS_BACK = ReliableUDPClient.MAX_COUNT - 2 * MAX_IN_FLIGHT;

    /// <summary>If the oldest packet was sent more often than this, the time before it is sent again is doubled.</summary>
    private const int TRIES_BEFORE_LONG_WAIT = 3;

    /// <summary>The minimum time to wait for an answer before packets are sent again, in milliseconds.</summary>
    private const int MIN_RESEND_WAIT = 150;

    /// <summary>The minimum time without an answer before all packets are sent again, in milliseconds.</summary>
    private const int LONG_SILENCE = 1000;

    /// <summary>How many ids a peer may skip between two accepted acknowledgements. Normally, acknowledgements have consecutive ids.</summary>
    private const int MAX_SKIPPED_IDS = 1;

    private readonly byte[] buffers = new byte[BUFFERED_PACKETS * ReliableUDPClient.MTU];
    private readonly Packet[] packets = new Packet[BUFFERED_PACKETS];

    // Packet numbers: oldest <= next <= sentEnd <= end. Packets before "oldest" are acknowledged, and packets before "sentEnd" have been sent at
    // least once. "next" goes back to packets that must be sent again.
    private int oldest;
    private int next;
    private int sentEnd;
    private int end;

    private RoundTripTime roundTripTime = new(600);
    private long updatedAt;
    private long lastAnswerAt;
    private long allResentAt;

    /// <summary>Set when packets are sent again after a silence. Reset when a repeated acknowledgement shows that this was too early.</summary>
    private bool hasResent;

    // The id of the last accepted acknowledgement, and the last received acknowledgement.
    private byte lastDoneReceived = byte.MaxValue;
    private (byte Id, byte Slot) lastAcknowledgement;

    /// <summary>
    /// The end of the packets that may be sent now. A message that is longer than the window is sent as a whole, because the peer only
    /// acknowledges complete messages.
    /// </summary>
    private int SendableEnd
    {
        get
        {
            if (oldest == end)
                return end;
            var header = GetHeader(oldest);
            var length = header.isFirst ? (byte)(header.param - header.idx) + 1 : 0;
            return Math.Min(end, oldest + Math.Max(length, MAX_IN_FLIGHT));
        }
    }

    public bool HasDatagram => next - SendableEnd < 0;

    public bool IsAllAcknowledged => oldest == end;

    /// <summary>Returns false if there is no room for the message now.</summary>
    public bool TryAdd(ReadOnlySpan<byte> message)
    {
        var count = CountPackets(message);
        if (end + count - oldest > MAX_PENDING_PACKETS)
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

    public bool TryGetDatagram(long now, out ReadOnlySpan<byte> datagram)
    {
        for (var sendableEnd = SendableEnd; next - sendableEnd < 0; next++)
        {
            ref var packet = ref packets[next % BUFFERED_PACKETS];
            if (!packet.IsDue)
                continue;
            packet.IsDue = false;
            packet.SentAt = now;
            sentPackets.Add((byte)next, packet.Checksum, now);
            packet.SendCount++;
            datagram = GetBuffer(next)[..packet.Size];
            next++;
            sentEnd = Math.Max(sentEnd, next);
            return true;
        }
        datagram = default;
        return false;
    }

    /// <summary>
    /// Called when the peer acknowledges all packets up to this slot. Ids and slots are soon reused, so a very old acknowledgement may be accepted by
    /// mistake. An acknowledgement that arrives twice in a row corrects this: the packets after its slot count as unacknowledged again.
    /// </summary>
    public void Acknowledge(byte id, byte slot, long now)
    {
        var isRepeated = lastAcknowledgement == (id, slot);
        lastAcknowledgement = (id, slot);
        if (isRepeated)
        {
            // A repeated acknowledgement shows that packets were sent again too early, so the connection is slower than estimated. It doesn't count
            // right after another answer, because many datagrams arrive together after an interruption.
            if (hasResent && now - lastAnswerAt >= MIN_RESEND_WAIT / 2)
            {
                roundTripTime.Increase();
                hasResent = false;
            }
            if (TryUnacknowledge((byte)(slot + 1)))
                lastDoneReceived = id;
        }

        var (delivered, messages) = (oldest, 0);
        do
        {
            delivered = FindMessageEnd(delivered);
            messages++;
            if (delivered - sentEnd > 0)
                return;
        }
        while ((byte)(delivered - 1) != slot);
        // Each acknowledgement confirms at least one more message, which limits how far the id can have advanced. The id after 255 is 1.
        var idAdvance = (id - lastDoneReceived + byte.MaxValue) % byte.MaxValue;
        if (!isRepeated && (idAdvance == 0 || idAdvance > messages + MAX_SKIPPED_IDS))
            return;

        // If packets were lost, the acknowledgement had to wait for their copies, so it doesn't show the round trip time.
        var isNothingResent = true;
        for (; oldest != delivered; oldest++)
            isNothingResent &= packets[oldest % BUFFERED_PACKETS].SendCount == 1;
        if (isNothingResent)
            MeasureRoundTrip(oldest - 1, now);
        lastDoneReceived = id;
        lastAnswerAt = now;
        next = Math.Max(next, oldest);
    }

    /// <summary>Called when the peer requests missing packets, newest first. Returns false if the request can't be valid.</summary>
    public bool TryResend(ReadOnlySpan<byte> slots, long now)
    {
        // After a silence, the oldest missing packet may be one that had counted as delivered by mistake.
        if (hasResent)
            TryUnacknowledge(slots[^1]);
        // Ignores slots beyond the last sent packet: the request is late and refers to earlier packets in these slots, or the peer only checks for
        // new packets (see MissingPacketProbe).
        var isValid = false;
        foreach (var slot in slots)
        {
            var offset = (byte)(slot - oldest);
            if (offset >= sentEnd - oldest)
                continue;
            // Only one packet is measured: after an interruption, the time of each packet would include the whole interruption.
            if (!isValid)
                MeasureRoundTrip(oldest + offset, now);
            MarkForResending(oldest + offset);
            isValid = true;
        }
        if (isValid)
            lastAnswerAt = now;
        // A request for the next packet, which hasn't been sent yet, is valid, too: the peer has received all others.
        return isValid || slots[^1] == (byte)sentEnd;
    }

    /// <summary>
    /// Sends packets again after a silence: the newest, which shows the peer what it has missed, and the oldest, which makes it repeat a lost
    /// acknowledgement. The others are repeated on request. If the peer still sends datagrams, but hasn't answered for a long time, all are repeated,
    /// because some peers forget to request them.
    /// </summary>
    /// <param name="lastReceivedAt">When the last datagram of the peer arrived.</param>
    public void Update(long now, long lastReceivedAt)
    {
        updatedAt = now;
        ref readonly var packet = ref packets[oldest % BUFFERED_PACKETS];
        var wait = Math.Max(roundTripTime.Value * 2, MIN_RESEND_WAIT);
        if (packet.SendCount > TRIES_BEFORE_LONG_WAIT)
            wait *= 2;
        if (oldest == sentEnd || packet.IsDue || now - Math.Max(packet.SentAt, lastAnswerAt) < wait)
            return;
        hasResent = true;
        var newest = Math.Min(sentEnd, SendableEnd) - 1;
        MarkForResending(newest);
        MarkForResending(oldest);
        if (lastReceivedAt <= allResentAt || now - lastAnswerAt < Math.Max(2 * wait, LONG_SILENCE))
            return;
        allResentAt = now;
        for (var number = oldest + 1; number < newest; number++)
            MarkForResending(number);
    }

    /// <summary>Ignores packets that were sent more than once, because the answer may belong to any of the copies.</summary>
    private void MeasureRoundTrip(int number, long now)
    {
        ref readonly var packet = ref packets[number % BUFFERED_PACKETS];
        if (packet.SendCount == 1)
            roundTripTime.AddMeasurement(now - packet.SentAt);
    }

    /// <summary>Returns the end of the message that begins with this packet.</summary>
    private int FindMessageEnd(int first) => first + (byte)(GetHeader(first).param - first) + 1;

    /// <summary>
    /// Called when the peer hasn't delivered the packet in this slot yet. If the packet had counted as delivered, marks its message and all later
    /// ones as unacknowledged and returns true.
    /// </summary>
    private bool TryUnacknowledge(byte slot)
    {
        var packetsBack = (byte)(oldest - slot);
        if (packetsBack == 0 || packetsBack > oldest)
            return false;
        var header = GetHeader(oldest - packetsBack);
        var count = header.isFirst ? packetsBack : packetsBack + (byte)(header.idx - header.param);
        if (count > Math.Min(oldest, MAX_PACKETS_BACK))
            return false;
        oldest -= count;
        return true;
    }

    private static int CountPackets(ReadOnlySpan<byte> message) =>
        (message.Length + ReliableUDPClient.DATA_MTU - 1) / ReliableUDPClient.DATA_MTU;

    private static ReliableUDPClient.HeaderData CreateHeader(byte slot, byte first, byte last, ReadOnlySpan<byte> payload) =>
        new(slot, slot == first ? last : first, slot == first, ReliableUDPClient.GetParityByte(payload));

    private void MarkForResending(int number)
    {
        packets[number % BUFFERED_PACKETS].IsDue = true;
        next = Math.Min(next, number);
    }

    private void Write(int number, ReadOnlySpan<byte> payload, byte first, byte last)
    {
        var datagram = GetBuffer(number);
        var header = CreateHeader((byte)number, first, last, payload);
        header.Write(datagram);
        keys.Apply(header.idx, payload, datagram[ReliableUDPClient.HEADER_SIZE..]);
        packets[number % BUFFERED_PACKETS] = new Packet
        {
            Size = ReliableUDPClient.HEADER_SIZE + payload.Length, Checksum = DuplicatePacketFilter.GetChecksum(header, payload), IsDue = true
        };
    }

    private ReliableUDPClient.HeaderData GetHeader(int number) => ReliableUDPClient.ReadHeader(GetBuffer(number));

    private Span<byte> GetBuffer(int number) => buffers.AsSpan(number % BUFFERED_PACKETS * ReliableUDPClient.MTU, ReliableUDPClient.MTU);

    private struct Packet
    {
        public int Size;
        public uint Checksum;
        public int SendCount;
        public long SentAt;
        public bool IsDue;
    }
}

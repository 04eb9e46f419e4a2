namespace Tovari;

/// <summary>Holds received packets until their message is complete and all earlier messages are delivered.</summary>
internal sealed class ReceiveWindow(PacketKeys keys)
{
    private const int MAX_COUNT = ReliableUDPClient.MAX_COUNT;
    private const int DATA_MTU = ReliableUDPClient.DATA_MTU;
    private const int MIN_PATIENCE = 5;

    private readonly byte[] ring = new byte[MAX_COUNT * DATA_MTU];
    private readonly Packet[] packets = new Packet[MAX_COUNT];
    private readonly DuplicatePacketFilter memory = new();

    // Buffers for packets that aren't stored, and for messages that continue at the start of the ring.
    private readonly byte[] unkept = new byte[DATA_MTU];
    private byte[] unwrapped = [];

    private byte oldest;

    // The number of slots from the oldest one to the newest packet that has arrived.
    private int spread;
    private int missing;
    private bool isReading;

    // How long to wait before requesting a missing packet, in milliseconds. Packets overtake each other, so an immediate request would often bring a
    // second copy.
    private int patience = MIN_PATIENCE;
    private RoundTripTime roundTripTime = new(100);
    private MissingPacketProbe guesses = new();
    private long learntAt;

    /// <summary>The last slot of the last delivered message.</summary>
    public byte LastSlot => (byte)(oldest - 1);

    public Arrival Receive(ReliableUDPClient.HeaderData header, ReadOnlySpan<byte> payload, long now)
    {
        var slot = header.idx;
        var ahead = (byte)(slot - oldest);
        var isNew = !packets[slot].IsHere && (ahead < SendWindow.IN_FLIGHT || IsOfLongMessage(header, ahead));
        var plain = isNew ? ring.AsSpan(slot * DATA_MTU, payload.Length) : unkept.AsSpan(0, payload.Length);
        keys.Apply(slot, payload, plain);
        if (ReliableUDPClient.GetParityByte(plain) != header.parity)
            return Arrival.Damaged;
        if (!isNew)
            return ReceiveAgain(header, plain, now);

        // A message begins at the oldest slot or later, and only its last packet may be short.
        if (header.isFirst ? header.param != slot && payload.Length < DATA_MTU : (byte)(header.param - oldest) >= ahead)
            return Arrival.Damaged;

        var mark = DuplicatePacketFilter.Mark(header, plain);
        if (memory.IsLateCopy(slot, mark, now))
            return Arrival.Again;
        Store(header, mark, payload.Length, ahead, now);
        return Arrival.New;
    }

    /// <summary>
    /// Returns the next message, if it is complete. It is valid until <see cref="Release"/> is called, and no other message is returned before that.
    /// </summary>
    public bool TryRead(long now, out PartialByteArray message)
    {
        message = default;
        if (isReading || !packets[oldest].IsHere)
            return false;
        if (!packets[oldest].IsFirst)
        {
            // A message has just ended, so only the first packet of another one can follow. This packet is old.
            Miss(oldest, now);
            return false;
        }
        var last = packets[oldest].Param;
        var count = (byte)(last - oldest) + 1;
        if (!packets[last].IsHere || !IsWhole(count, now))
            return false;

        isReading = true;
        for (var i = 0; i < count; i++)
            memory.Add((byte)(oldest + i), packets[(byte)(oldest + i)].Mark, now);
        message = Slice(oldest * DATA_MTU, (count - 1) * DATA_MTU + packets[last].Size);
        return true;
    }

    /// <summary>Frees the slots of the message that was read.</summary>
    /// <returns>The number of freed slots.</returns>
    public int Release()
    {
        var count = (byte)(packets[oldest].Param - oldest) + 1;
        for (var i = 0; i < count; i++)
            packets[(byte)(oldest + i)].IsHere = false;
        oldest += (byte)count;
        spread -= count;
        isReading = false;
        return count;
    }

    /// <summary>Lists the slots whose packets the peer must send again, newest first.</summary>
    public int ListRequests(long now, Span<byte> slots)
    {
        var count = 0;
        for (var (ahead, left) = (spread - 1, missing); left > 0; ahead--)
        {
            var slot = (byte)(oldest + ahead);
            ref var packet = ref packets[slot];
            if (packet.IsHere)
                continue;
            left--;
            if (now - packet.Since < (packet.Requests == 0 ? patience : patience + roundTripTime.Value * 3 / 2))
                continue;
            packet.Since = now;
            packet.Requests++;
            slots[count++] = slot;
        }
        if (count > 0)
            guesses.Begin();
        return missing > 0 ? count : ListGuesses(now, slots);
    }

    private int ListGuesses(long now, Span<byte> slots)
    {
        // A message that is longer than the window is sent as a whole.
        ref readonly var first = ref packets[oldest];
        var length = first is { IsHere: true, IsFirst: true } ? (byte)(first.Param - oldest) + 1 : 0;
        var sendable = Math.Max(length, SendWindow.IN_FLIGHT) - spread;
        var count = Math.Min(guesses.Make(now, roundTripTime.Value), Math.Max(sendable, 1));
        for (var i = 0; i < count; i++)
            slots[i] = (byte)(oldest + spread + count - 1 - i);
        return count;
    }

    /// <summary>
    /// Returns whether a packet beyond the window belongs to a message that is longer than the window. The peer sends such a message as a
    /// whole. Any other packet there is an old one.
    /// </summary>
    private bool IsOfLongMessage(ReliableUDPClient.HeaderData header, int ahead)
    {
        ref readonly var first = ref packets[oldest];
        return first is { IsHere: true, IsFirst: true } && ahead <= (byte)(first.Param - oldest) && !header.isFirst && header.param == oldest;
    }

    private Arrival ReceiveAgain(ReliableUDPClient.HeaderData header, ReadOnlySpan<byte> plain, long now)
    {
        ref var packet = ref packets[header.idx];
        var isWaiting = packet.IsHere;
        if (isWaiting && !isReading && !plain.SequenceEqual(ring.AsSpan(header.idx * DATA_MTU, packet.Size)))
        {
            // Two different packets for one slot: either may be wrong, so the slot is requested again.
            if (!memory.IsLateCopy(header.idx, DuplicatePacketFilter.Mark(header, plain), now))
                Miss(header.idx, now);
            return Arrival.Again;
        }
        if (packet.Requests > 1 && now - learntAt >= roundTripTime.Value)
        {
            roundTripTime.Lengthen();
            learntAt = now;
        }
        if (packet.Requests == 1)
        {
            // The first copy arrived too soon after the request to be its answer, so it was only late. This copy is the answer.
            if (packet.AnswerTime < roundTripTime.Value / 2)
                patience = Math.Min(patience + packet.AnswerTime + 1, roundTripTime.Value);
            roundTripTime.Measure(now - packet.Since);
        }
        packet.Requests = 0;
        return isWaiting ? Arrival.Again : Arrival.AfterDelivery;
    }

    private void Store(ReliableUDPClient.HeaderData header, uint mark, int size, int ahead, long now)
    {
        guesses.TakeNews(now);
        ref var packet = ref packets[header.idx];
        if (ahead < spread)
        {
            missing--;
            if (packet.Requests == 1)
            {
                packet.AnswerTime = (int)(now - packet.Since);
                if (packet.AnswerTime >= roundTripTime.Value / 2)
                    patience = Math.Max(patience - patience / 8, MIN_PATIENCE);
                roundTripTime.Measure(packet.AnswerTime);
            }
        }
        else
        {
            packet.Requests = 0;
        }
        for (; spread < ahead; spread++)
            Miss((byte)(oldest + spread), now);
        spread = Math.Max(spread, ahead + 1);
        (packet.IsHere, packet.IsFirst, packet.Param, packet.Size, packet.Mark) = (true, header.isFirst, header.param, (short)size, mark);
    }

    private void Miss(byte slot, long now)
    {
        missing++;
        packets[slot] = new Packet { Since = now };
    }

    /// <summary>
    /// Returns whether all packets of the message are there and belong together. If two don't, either may be a foreign or an old one, so both
    /// are requested again.
    /// </summary>
    private bool IsWhole(int count, long now)
    {
        for (var i = 1; i < count; i++)
        {
            var slot = (byte)(oldest + i);
            ref readonly var packet = ref packets[slot];
            if (!packet.IsHere)
                return false;
            if (!packet.IsFirst && packet.Param == oldest && (packet.Size == DATA_MTU || i == count - 1))
                continue;
            Miss(oldest, now);
            Miss(slot, now);
            return false;
        }
        return true;
    }

    private PartialByteArray Slice(int start, int length)
    {
        var beforeEnd = ring.Length - start;
        if (length <= beforeEnd)
            return new PartialByteArray(ring, start, length);
        if (unwrapped.Length < length)
            unwrapped = new byte[length];
        ring.AsSpan(start).CopyTo(unwrapped);
        ring.AsSpan(0, length - beforeEnd).CopyTo(unwrapped.AsSpan(beforeEnd));
        return new PartialByteArray(unwrapped, 0, length);
    }

    public enum Arrival
    {
        Damaged,
        New,

        /// <summary>A copy of a packet that is still in the window, or of an old packet.</summary>
        Again,

        /// <summary>A copy of a packet whose message was delivered. The peer hasn't received the acknowledgement yet.</summary>
        AfterDelivery
    }

    private struct Packet
    {
        public bool IsHere;
        public bool IsFirst;
        public byte Param;
        public short Size;
        public uint Mark;

        /// <summary>
        /// How often the packet was requested. Kept after its arrival, to measure the peer's answer time when a second copy arrives.
        /// </summary>
        public short Requests;

        public int AnswerTime;

        /// <summary>When the packet was first missing, or last requested.</summary>
        public long Since;
    }
}

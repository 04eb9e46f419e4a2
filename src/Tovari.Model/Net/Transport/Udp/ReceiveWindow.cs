namespace Tovari;

/// <summary>Holds received packets until their message is complete and all earlier messages are delivered.</summary>
internal sealed class ReceiveWindow(PacketKeys keys)
{
    private const int MAX_COUNT = ReliableUDPClient.MAX_COUNT;
    private const int DATA_MTU = ReliableUDPClient.DATA_MTU;
    private const int MIN_REQUEST_DELAY = 5;

    private readonly byte[] ringBuffer = new byte[MAX_COUNT * DATA_MTU];
    private readonly Packet[] packets = new Packet[MAX_COUNT];
    private readonly DuplicatePacketFilter duplicateFilter = new();

    // Buffers for packets that aren't stored, and for messages that wrap around in the ring buffer.
    private readonly byte[] discardBuffer = new byte[DATA_MTU];
    private byte[] joinBuffer = [];

    // The slot of the first packet of the next message to deliver.
    private byte oldestSlot;

    // The number of slots from the oldest one to the newest packet that has arrived.
    private int slotCount;
    private int missingCount;
    private bool isReading;

    // How long to wait before the first request for a missing packet, in milliseconds. Packets can overtake each other, and an immediate request
    // would then bring a second copy.
    private int requestDelay = MIN_REQUEST_DELAY;
    private RoundTripTime roundTripTime = new(100);
    private MissingPacketProbe probe = new();
    private long roundTripTimeIncreasedAt;

    /// <summary>The last slot of the last delivered message.</summary>
    public byte LastDeliveredSlot => (byte)(oldestSlot - 1);

    public Arrival Receive(ReliableUDPClient.HeaderData header, ReadOnlySpan<byte> payload, long now)
    {
        var slot = header.idx;
        var offset = (byte)(slot - oldestSlot);
        var isNew = !packets[slot].HasArrived && (offset < SendWindow.MAX_IN_FLIGHT || BelongsToLongMessage(header, offset));
        var plain = isNew ? ringBuffer.AsSpan(slot * DATA_MTU, payload.Length) : discardBuffer.AsSpan(0, payload.Length);
        keys.Apply(slot, payload, plain);
        if (ReliableUDPClient.GetParityByte(plain) != header.parity)
            return Arrival.Damaged;
        if (!isNew)
            return ReceiveCopy(header, plain, now);

        // A message begins at the oldest slot or later, and only its last packet may be short.
        if (header.isFirst ? header.param != slot && payload.Length < DATA_MTU : (byte)(header.param - oldestSlot) >= offset)
            return Arrival.Damaged;

        var checksum = DuplicatePacketFilter.GetChecksum(header, plain);
        if (duplicateFilter.IsLateCopy(slot, checksum, now))
            return Arrival.Copy;
        Store(header, checksum, payload.Length, offset, now);
        return Arrival.New;
    }

    /// <summary>
    /// Returns the next message, if it is complete. It is valid until <see cref="Release"/> is called, and no other message is returned before that.
    /// </summary>
    public bool TryRead(long now, out PartialByteArray message)
    {
        message = default;
        if (isReading || !packets[oldestSlot].HasArrived)
            return false;
        if (!packets[oldestSlot].IsFirst)
        {
            // The oldest slot must contain the first packet of a message, so this packet is wrong and is requested again.
            MarkAsMissing(oldestSlot, now);
            return false;
        }
        var last = packets[oldestSlot].Param;
        var count = (byte)(last - oldestSlot) + 1;
        if (!packets[last].HasArrived || !IsMessageComplete(count, now))
            return false;

        isReading = true;
        for (var i = 0; i < count; i++)
            duplicateFilter.Add((byte)(oldestSlot + i), packets[(byte)(oldestSlot + i)].Checksum, now);
        message = GetBytes(oldestSlot * DATA_MTU, (count - 1) * DATA_MTU + packets[last].Size);
        return true;
    }

    /// <summary>Frees the slots of the message that was read.</summary>
    /// <returns>The number of freed slots.</returns>
    public int Release()
    {
        var count = (byte)(packets[oldestSlot].Param - oldestSlot) + 1;
        for (var i = 0; i < count; i++)
            packets[(byte)(oldestSlot + i)].HasArrived = false;
        oldestSlot += (byte)count;
        slotCount -= count;
        isReading = false;
        return count;
    }

    /// <summary>Writes the slots to request from the peer now, newest first. Returns their number.</summary>
    public int WriteSlotsToRequest(long now, Span<byte> slots)
    {
        var count = 0;
        for (var (offset, remaining) = (slotCount - 1, missingCount); remaining > 0; offset--)
        {
            var slot = (byte)(oldestSlot + offset);
            ref var packet = ref packets[slot];
            if (packet.HasArrived)
                continue;
            remaining--;
            if (now - packet.WaitStart < (packet.RequestCount == 0 ? requestDelay : requestDelay + roundTripTime.Value * 3 / 2))
                continue;
            packet.WaitStart = now;
            packet.RequestCount++;
            slots[count++] = slot;
        }
        if (count > 0)
            probe.OnMissingPacketsRequested();
        return missingCount > 0 ? count : WriteSlotsToProbe(now, slots);
    }

    /// <summary>Writes the slots after the newest packet, if a probe is due. <see cref="MissingPacketProbe"/> explains why.</summary>
    private int WriteSlotsToProbe(long now, Span<byte> slots)
    {
        // Only packets in the first MAX_IN_FLIGHT slots are accepted, or those of one message if that is longer.
        ref readonly var first = ref packets[oldestSlot];
        var length = first is { HasArrived: true, IsFirst: true } ? (byte)(first.Param - oldestSlot) + 1 : 0;
        var freeSlots = Math.Max(length, SendWindow.MAX_IN_FLIGHT) - slotCount;
        var count = Math.Min(probe.StartProbeIfDue(now, roundTripTime.Value), Math.Max(freeSlots, 1));
        for (var i = 0; i < count; i++)
            slots[i] = (byte)(oldestSlot + slotCount + count - 1 - i);
        return count;
    }

    /// <summary>
    /// Returns whether a packet beyond the window is known to belong to a message that is longer than the window. The peer sends such a message as a
    /// whole.
    /// </summary>
    private bool BelongsToLongMessage(ReliableUDPClient.HeaderData header, int offset)
    {
        ref readonly var first = ref packets[oldestSlot];
        return first is { HasArrived: true, IsFirst: true } && offset <= (byte)(first.Param - oldestSlot) && !header.isFirst && header.param == oldestSlot;
    }

    private Arrival ReceiveCopy(ReliableUDPClient.HeaderData header, ReadOnlySpan<byte> plain, long now)
    {
        ref var packet = ref packets[header.idx];
        var isInWindow = packet.HasArrived;
        if (isInWindow && !isReading && !plain.SequenceEqual(ringBuffer.AsSpan(header.idx * DATA_MTU, packet.Size)))
        {
            // Two different packets for one slot. Unless the new one is a late copy, either may be wrong, so the slot is requested again.
            if (!duplicateFilter.IsLateCopy(header.idx, DuplicatePacketFilter.GetChecksum(header, plain), now))
                MarkAsMissing(header.idx, now);
            return Arrival.Copy;
        }
        // The packet was requested more often than necessary, so the estimated time was too short.
        if (packet.RequestCount > 1 && now - roundTripTimeIncreasedAt >= roundTripTime.Value)
        {
            roundTripTime.Increase();
            roundTripTimeIncreasedAt = now;
        }
        if (packet.RequestCount == 1)
        {
            // A packet that arrived so soon after the request can't be the answer to it: it was late, not lost.
            if (packet.AnswerTime < roundTripTime.Value / 2)
                requestDelay = Math.Min(requestDelay + packet.AnswerTime + 1, roundTripTime.Value);
            roundTripTime.AddMeasurement(now - packet.WaitStart);
        }
        packet.RequestCount = 0;
        return isInWindow ? Arrival.Copy : Arrival.CopyOfDelivered;
    }

    private void Store(ReliableUDPClient.HeaderData header, uint checksum, int size, int offset, long now)
    {
        probe.OnNewPacket(now);
        ref var packet = ref packets[header.idx];
        if (offset < slotCount)
        {
            missingCount--;
            if (packet.RequestCount == 1)
            {
                packet.AnswerTime = (int)(now - packet.WaitStart);
                // The request was probably necessary, so the next ones can be sent earlier.
                if (packet.AnswerTime >= roundTripTime.Value / 2)
                    requestDelay = Math.Max(requestDelay - requestDelay / 8, MIN_REQUEST_DELAY);
                roundTripTime.AddMeasurement(packet.AnswerTime);
            }
        }
        else
        {
            packet.RequestCount = 0;
        }
        for (; slotCount < offset; slotCount++)
            MarkAsMissing((byte)(oldestSlot + slotCount), now);
        slotCount = Math.Max(slotCount, offset + 1);
        (packet.HasArrived, packet.IsFirst, packet.Param, packet.Size, packet.Checksum) = (true, header.isFirst, header.param, (short)size, checksum);
    }

    private void MarkAsMissing(byte slot, long now)
    {
        missingCount++;
        packets[slot] = new Packet { WaitStart = now };
    }

    /// <summary>
    /// Returns whether all packets of the message have arrived and belong together. If two packets don't match, either may be foreign or old, so both
    /// are requested again.
    /// </summary>
    private bool IsMessageComplete(int count, long now)
    {
        for (var i = 1; i < count; i++)
        {
            var slot = (byte)(oldestSlot + i);
            ref readonly var packet = ref packets[slot];
            if (!packet.HasArrived)
                return false;
            if (!packet.IsFirst && packet.Param == oldestSlot && (packet.Size == DATA_MTU || i == count - 1))
                continue;
            MarkAsMissing(oldestSlot, now);
            MarkAsMissing(slot, now);
            return false;
        }
        return true;
    }

    private PartialByteArray GetBytes(int start, int length)
    {
        var beforeEnd = ringBuffer.Length - start;
        if (length <= beforeEnd)
            return new PartialByteArray(ringBuffer, start, length);
        if (joinBuffer.Length < length)
            joinBuffer = new byte[length];
        ringBuffer.AsSpan(start).CopyTo(joinBuffer);
        ringBuffer.AsSpan(0, length - beforeEnd).CopyTo(joinBuffer.AsSpan(beforeEnd));
        return new PartialByteArray(joinBuffer, 0, length);
    }

    public enum Arrival
    {
        Damaged,
        New,

        /// <summary>A second packet for a slot that is already filled, or a late copy of a packet from an earlier use of the slot.</summary>
        Copy,

        /// <summary>A packet outside the window. It is taken for a copy of a delivered one, whose acknowledgement may be lost.</summary>
        CopyOfDelivered
    }

    private struct Packet
    {
        public bool HasArrived;
        public bool IsFirst;

        /// <summary>In the first packet of a message, the slot of the last packet; in the others, the slot of the first packet.</summary>
        public byte Param;

        public short Size;
        public uint Checksum;

        /// <summary>
        /// How often the packet was requested. Kept after its arrival, to measure the peer's answer time when a second copy arrives.
        /// </summary>
        public short RequestCount;

        /// <summary>Time from the request to the arrival, in milliseconds. Only valid if the packet was requested exactly once.</summary>
        public int AnswerTime;

        /// <summary>When the packet was first missing, or last requested.</summary>
        public long WaitStart;
    }
}

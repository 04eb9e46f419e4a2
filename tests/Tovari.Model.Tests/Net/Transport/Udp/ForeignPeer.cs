namespace Tovari;

/// <summary>
/// An endpoint with a different implementation of the protocol, as some servers have. It keeps up to 255 packets in flight, never requests missing
/// ones, and silently ignores duplicates. It resends packets after two seconds. After a request for missing packets, it no longer sends the other
/// packets before the newest requested one, even those that it has never sent.
/// </summary>
internal sealed class ForeignPeer : SimulatedNetwork.Endpoint
{
    private const int RESEND_INTERVAL = 2000;

    private readonly PacketKeys keys = new("key");
    private readonly Packet[] outgoing = new Packet[ReliableUDPClient.MAX_COUNT];
    private readonly (ReliableUDPClient.HeaderData Header, byte[]? Payload)[] incoming = new (ReliableUDPClient.HeaderData, byte[]?)[ReliableUDPClient.MAX_COUNT];
    private readonly Queue<byte[]> outgoingAcknowledgements = new();
    // Number of the oldest packet that isn't acknowledged yet. The lowest byte of a packet's number is its slot.
    private int oldestNumber;
    private int nextNumber;
    private byte nextSlotToDeliver;
    private byte lastSentAcknowledgementId;
    private byte lastReceivedAcknowledgementId;
    private bool mustSendAcknowledgement;

    public override void Update(long now)
    {
        if (!mustSendAcknowledgement)
            return;
        mustSendAcknowledgement = false;
        lastSentAcknowledgementId = lastSentAcknowledgementId == byte.MaxValue ? (byte)1 : (byte)(lastSentAcknowledgementId + 1);
        var newest = (byte)(nextSlotToDeliver - 1);
        outgoingAcknowledgements.Enqueue(CreateDatagram(new(lastSentAcknowledgementId, lastSentAcknowledgementId, false, 0), [newest]));
    }

    public override bool TryGetDatagram(long now, out ReadOnlySpan<byte> datagram)
    {
        EnqueueWaitingMessages();
        if (outgoingAcknowledgements.TryDequeue(out var acknowledgement))
        {
            datagram = acknowledgement;
            return true;
        }
        for (var number = oldestNumber; number < nextNumber; number++)
        {
            ref var packet = ref outgoing[(byte)number];
            if (!packet.IsDue && (packet.IsResendSuspended || now - packet.SentAt < RESEND_INTERVAL))
                continue;
            (packet.IsDue, packet.SentAt) = (false, now);
            datagram = packet.Datagram;
            return true;
        }
        datagram = default;
        return false;
    }

    public override void Receive(byte[] datagram, long now)
    {
        if (datagram.Length <= ReliableUDPClient.HEADER_SIZE)
            return;
        var header = ReliableUDPClient.ReadHeader(datagram);
        var payload = datagram[ReliableUDPClient.HEADER_SIZE..];
        keys.Apply(header.idx, payload, payload);
        if (header.IsDataPacket)
            Receive(header, payload);
        else if (header.idx == ReliableUDPClient.RESEND_MSG_ID)
            ReceiveResendRequest(payload);
        // An acknowledgement contains the newest delivered slot. It is ignored if it is outdated or if no packet in this slot is in flight.
        else if ((byte)(header.idx - lastReceivedAcknowledgementId) is > 0 and < 128 && (byte)(payload[0] - oldestNumber) < nextNumber - oldestNumber)
            (lastReceivedAcknowledgementId, oldestNumber) = (header.idx, oldestNumber + (byte)(payload[0] - oldestNumber) + 1);
    }

    private void ReceiveResendRequest(byte[] missingSlots)
    {
        // The request lists the slots from the newest to the oldest.
        var newestOffset = (byte)(missingSlots[0] - oldestNumber);
        if (newestOffset >= nextNumber - oldestNumber)
            return;
        for (var i = 0; i < newestOffset; i++)
            (outgoing[(byte)(oldestNumber + i)].IsDue, outgoing[(byte)(oldestNumber + i)].IsResendSuspended) = (false, true);
        foreach (var slot in missingSlots)
            (outgoing[slot].IsDue, outgoing[slot].IsResendSuspended) = (true, false);
    }

    private void Receive(ReliableUDPClient.HeaderData header, byte[] payload)
    {
        if ((byte)(header.idx - nextSlotToDeliver) >= 128 || incoming[header.idx].Payload != null)
            return;
        incoming[header.idx] = (header, payload);
        while (incoming[nextSlotToDeliver] is { Payload: not null, Header: { isFirst: true, param: var last } })
        {
            var slots = Enumerable.Range(nextSlotToDeliver, (byte)(last - nextSlotToDeliver) + 1).Select(static slot => (byte)slot).ToArray();
            if (slots.Any(slot => incoming[slot].Payload == null))
                return;
            Deliver([.. slots.SelectMany(slot => incoming[slot].Payload!)]);
            Array.ForEach(slots, slot => incoming[slot].Payload = null);
            nextSlotToDeliver = (byte)(last + 1);
            mustSendAcknowledgement = true;
        }
    }

    protected override bool TryEnqueue(byte[] message)
    {
        var pieces = message.Chunk(ReliableUDPClient.DATA_MTU).ToArray();
        if (nextNumber + pieces.Length - oldestNumber >= ReliableUDPClient.MAX_COUNT)
            return false;
        var (first, last) = ((byte)nextNumber, (byte)(nextNumber + pieces.Length - 1));
        foreach (var piece in pieces)
        {
            var slot = (byte)nextNumber++;
            // The header of the first packet contains the last slot of the message. The other headers contain the first slot.
            outgoing[slot] = new Packet { Datagram = CreateDatagram(new(slot, slot == first ? last : first, slot == first, 0), piece), IsDue = true };
        }
        return true;
    }

    private byte[] CreateDatagram(ReliableUDPClient.HeaderData header, byte[] payload)
    {
        var datagram = new byte[ReliableUDPClient.HEADER_SIZE + payload.Length];
        (header with { parity = ReliableUDPClient.GetParityByte(payload) }).Write(datagram);
        keys.Apply(header.idx, payload, datagram.AsSpan(ReliableUDPClient.HEADER_SIZE));
        return datagram;
    }

    private struct Packet
    {
        public byte[] Datagram;
        public long SentAt;
        public bool IsDue;
        public bool IsResendSuspended;
    }
}

namespace Tovari;

internal sealed partial class SendWindow
{
    /// <summary>
    /// Stream data up to this length, in bytes, is sent as one message, because some peers expect a complete object in each message. It fits
    /// into the window even if the peer hasn't acknowledged the last packets yet.
    /// </summary>
    public const int LONGEST_MESSAGE = (IN_FLIGHT - ReliableConnection.PACKETS_PER_ACKNOWLEDGEMENT) * ReliableUDPClient.DATA_MTU;

    /// <summary>
    /// The length of the messages into which longer data is split, in bytes. Short messages keep the window moving. They have 15 packets,
    /// not 16: 16 divides the 256 slots, so a packet that is late by a whole round could be taken for a new one.
    /// </summary>
    private const int PIECE = 15 * ReliableUDPClient.DATA_MTU;

    /// <summary>How many lengths to try: more than the number of packets that the peer remembers per slot.</summary>
    private const int LENGTHS = 2 * DuplicatePacketFilter.ROUNDS;

    private readonly DuplicatePacketFilter sent = new();
    private byte shortening;

    /// <summary>Adds as many bytes as there is room for, split into messages of any length.</summary>
    /// <returns>The number of bytes that were added.</returns>
    public int AddStream(ReadOnlySpan<byte> bytes)
    {
        var rest = bytes;
        while (!rest.IsEmpty)
        {
            var length = ChooseLength(rest);
            if (!TryAdd(rest[..length]))
                break;
            rest = rest[length..];
        }
        return bytes.Length - rest.Length;
    }

    /// <summary>
    /// Returns the length of the next message. The peer ignores a packet as a late copy if it has seen the same one in the same slot, so
    /// repetitive data is split differently each time.
    /// </summary>
    private int ChooseLength(ReadOnlySpan<byte> bytes)
    {
        var longest = bytes.Length <= LONGEST_MESSAGE ? bytes.Length : PIECE;
        if (LooksNew(bytes[..longest]))
            return longest;
        var packet = Math.Min(longest, ReliableUDPClient.DATA_MTU);
        var lengths = Math.Min(packet - 1, LENGTHS);
        for (var tries = lengths; tries > 0; tries--, shortening++)
        {
            var length = packet - 1 - shortening % lengths;
            if (LooksNew(bytes[..length]))
                return length;
        }
        return longest;
    }

    private bool LooksNew(ReadOnlySpan<byte> message)
    {
        var (first, last) = ((byte)end, (byte)(end + CountPackets(message) - 1));
        for (var slot = first; !message.IsEmpty; slot++)
        {
            var payload = message[..Math.Min(message.Length, ReliableUDPClient.DATA_MTU)];
            message = message[payload.Length..];
            if (sent.IsFresh(slot, DuplicatePacketFilter.Mark(MakeHeader(slot, first, last, payload), payload), updatedAt))
                return false;
        }
        return true;
    }
}

namespace Tovari;

internal sealed partial class SendWindow
{
    /// <summary>
    /// Stream data up to this length, in bytes, is normally sent as one message, because some peers expect a complete object in each message. It fits
    /// into the window even if the peer hasn't acknowledged the last packets yet.
    /// </summary>
    public const int MAX_UNSPLIT_LENGTH = (MAX_IN_FLIGHT - ReliableConnection.PACKETS_PER_ACKNOWLEDGEMENT) * ReliableUDPClient.DATA_MTU;

    /// <summary>
    /// The length of the messages into which data longer than <see cref="MAX_UNSPLIT_LENGTH"/> is split, in bytes. They are short, because the peer
    /// only acknowledges complete messages. They have 15 packets, not 16: 16 divides the 256 slots, so each message would use the same slots as an
    /// earlier one, and late packets could pass for new ones.
    /// </summary>
    private const int SPLIT_LENGTH = 15 * ReliableUDPClient.DATA_MTU;

    /// <summary>The maximum number of lengths to try: more than the number of packets that the peer remembers per slot.</summary>
    private const int MAX_LENGTHS_TO_TRY = 2 * DuplicatePacketFilter.PACKETS_PER_SLOT;

    /// <summary>
    /// The checksums of sent packets. With them, <see cref="SelectLength"/> avoids packets that the peer would ignore as late copies.
    /// </summary>
    private readonly DuplicatePacketFilter sentPackets = new();

    /// <summary>The counter from which <see cref="SelectLength"/> calculates the lengths to try.</summary>
    private byte nextShortening;

    /// <summary>Adds the bytes as messages of any length, until one doesn't fit.</summary>
    /// <returns>The number of bytes that were added.</returns>
    public int AddStreamData(ReadOnlySpan<byte> bytes)
    {
        var remainingBytes = bytes;
        while (!remainingBytes.IsEmpty)
        {
            var length = SelectLength(remainingBytes);
            if (!TryAdd(remainingBytes[..length]))
                break;
            remainingBytes = remainingBytes[length..];
        }
        return bytes.Length - remainingBytes.Length;
    }

    /// <summary>
    /// Returns the length of the next message. The peer ignores a packet as a late copy if it has recently received the same one in the same slot,
    /// so repetitive data may be split differently.
    /// </summary>
    private int SelectLength(ReadOnlySpan<byte> bytes)
    {
        var maxLength = bytes.Length <= MAX_UNSPLIT_LENGTH ? bytes.Length : SPLIT_LENGTH;
        if (IsNewToPeer(bytes[..maxLength]))
            return maxLength;
        var packetLength = Math.Min(maxLength, ReliableUDPClient.DATA_MTU);
        var lengthCount = Math.Min(packetLength - 1, MAX_LENGTHS_TO_TRY);
        for (var tries = lengthCount; tries > 0; tries--, nextShortening++)
        {
            var length = packetLength - 1 - nextShortening % lengthCount;
            if (IsNewToPeer(bytes[..length]))
                return length;
        }
        return maxLength;
    }

    private bool IsNewToPeer(ReadOnlySpan<byte> message)
    {
        var (first, last) = ((byte)end, (byte)(end + CountPackets(message) - 1));
        for (var slot = first; !message.IsEmpty; slot++)
        {
            var payload = message[..Math.Min(message.Length, ReliableUDPClient.DATA_MTU)];
            message = message[payload.Length..];
            if (sentPackets.PeerMayRemember(slot, DuplicatePacketFilter.GetChecksum(CreateHeader(slot, first, last, payload), payload), updatedAt))
                return false;
        }
        return true;
    }
}

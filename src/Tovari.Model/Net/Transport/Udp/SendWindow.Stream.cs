namespace Tovari;

internal sealed partial class SendWindow
{
    /// <summary>
    /// So much stays whole: some peers look for an object in each message, and not across them. It fits into the window also when the peer
    /// hasn't acknowledged yet what came before.
    /// </summary>
    public const int LONGEST_MESSAGE = (IN_FLIGHT - ReliableLine.PACKETS_PER_ACKNOWLEDGEMENT) * ReliableUDPClient.DATA_MTU;

    /// <summary>
    /// For what is longer. Short messages keep the window moving. With 16 packets they would lie on the same slots in each round, and a
    /// packet that comes a whole round too late would fit in unnoticed.
    /// </summary>
    private const int PIECE = 15 * ReliableUDPClient.DATA_MTU;

    /// <summary>More than the peer remembers of a slot.</summary>
    private const int LENGTHS = 2 * PacketMemory.ROUNDS;

    private readonly PacketMemory sent = new();
    private byte shortening;

    /// <summary>Takes bytes as far as there is room, and cuts them into messages as it likes.</summary>
    /// <returns>How many it has taken.</returns>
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
    /// The peer takes a packet for a late copy when it has seen the like on the same slot. Bytes that repeat themselves are cut differently
    /// each time, so that their packets never look alike.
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
            if (sent.IsFresh(slot, PacketMemory.Mark(MakeHeader(slot, first, last, payload), payload), updatedAt))
                return false;
        }
        return true;
    }
}

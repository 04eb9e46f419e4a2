using System.Buffers.Binary;

namespace Tovari;

public sealed partial class ReliableUDPClient
{
    /// <summary>The number of slots for packets. A slot's number is one byte, so the slots are reused after so many packets.</summary>
    public const int MAX_COUNT = 256;

    public const int HEADER_SIZE = 3;

    /// <summary>The size of the largest datagram, in bytes. Practically all networks transmit it without fragmentation.</summary>
    public const int MTU = 1232;

    public const int DATA_MTU = MTU - HEADER_SIZE;

    /// <summary>The id of control packets that request packets again. All other control packets are acknowledgements.</summary>
    public const byte RESEND_MSG_ID = 0;

    private const byte FIRST_FLAG = 0x80;

    public static HeaderData ReadHeader(ReadOnlySpan<byte> data) =>
        new(data[0], data[1], (data[2] & FIRST_FLAG) != 0, (byte)(data[2] & ~FIRST_FLAG));

    /// <param name="lastIdx">The end of the range, exclusive.</param>
    public static byte GetParityByte(byte[] src, int srcPos, int lastIdx) => GetParityByte(src.AsSpan(srcPos, lastIdx - srcPos));

    /// <summary>Returns a checksum of seven bits over the decrypted payload, which detects most damaged packets.</summary>
    public static byte GetParityByte(ReadOnlySpan<byte> plain)
    {
        var words = 0UL;
        for (; plain.Length >= sizeof(ulong); plain = plain[sizeof(ulong)..])
            words ^= BinaryPrimitives.ReadUInt64LittleEndian(plain);
        words ^= words >> 32;
        words ^= words >> 16;
        var parity = (byte)(words ^ (words >> 8));
        foreach (var value in plain)
            parity ^= value;
        return (parity & FIRST_FLAG) == 0 ? parity : (byte)~parity;
    }

    /// <param name="idx">The slot of a data packet, or the id of a control packet.</param>
    /// <param name="param">
    /// In the first packet of a message, the slot of the last packet; in the others, the slot of the first packet. Control packets repeat their id.
    /// </param>
    public readonly record struct HeaderData(byte idx, byte param, bool isFirst, byte parity)
    {
        // Control packets have equal idx and param and aren't marked as first.
        public bool IsDataPacket => isFirst || idx != param;

        public void Write(Span<byte> datagram)
        {
            datagram[0] = idx;
            datagram[1] = param;
            datagram[2] = isFirst ? (byte)(parity | FIRST_FLAG) : parity;
        }
    }
}

using System.Buffers.Binary;

namespace Tovari;

public sealed partial class ReliableUDPClient
{
    /// <summary>Packets are numbered in a circle of so many slots.</summary>
    public const int MAX_COUNT = 256;

    public const int HEADER_SIZE = 3;

    /// <summary>The largest datagram. It passes every line unbroken.</summary>
    public const int MTU = 1232;

    public const int DATA_MTU = MTU - HEADER_SIZE;

    /// <summary>The id of a resend request. Other control packets acknowledge.</summary>
    public const byte RESEND_MSG_ID = 0;

    private const byte FIRST_FLAG = 0x80;

    public static HeaderData ReadHeader(ReadOnlySpan<byte> data) =>
        new(data[0], data[1], (data[2] & FIRST_FLAG) != 0, (byte)(data[2] & ~FIRST_FLAG));

    public static byte GetParityByte(byte[] src, int srcPos, int lastIdx) => GetParityByte(src.AsSpan(srcPos, lastIdx - srcPos));

    /// <summary>Seven bits that tell a plain payload from a damaged one most of the time.</summary>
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
    /// In a message's first packet the slot of its last one, in the others that of the first. Control packets repeat their id.
    /// </param>
    public readonly record struct HeaderData(byte idx, byte param, bool isFirst, byte parity)
    {
        public bool IsData => isFirst || idx != param;

        public void Write(Span<byte> datagram)
        {
            datagram[0] = idx;
            datagram[1] = param;
            datagram[2] = isFirst ? (byte)(parity | FIRST_FLAG) : parity;
        }
    }
}

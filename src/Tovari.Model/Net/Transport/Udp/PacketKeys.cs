using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Tovari;

/// <summary>
/// The keys that both ends of a connection derive from its encryption string. They only serve to recognize foreign datagrams, not to keep data
/// secret: the key repeats every eight bytes, so anybody who knows how a packet's content begins can decrypt the rest of the packet.
/// </summary>
internal sealed class PacketKeys
{
    private readonly ulong[] xorKeys = new ulong[ReliableUDPClient.MAX_COUNT];

    public PacketKeys(string encryptionStr)
    {
        var text = new byte[Encoding.UTF8.GetByteCount(encryptionStr) + 1];
        Encoding.UTF8.GetBytes(encryptionStr, text);
        Span<byte> digest = stackalloc byte[MD5.HashSizeInBytes];
        for (var number = 0; number < xorKeys.Length; number++)
        {
            text[^1] = (byte)number;
            MD5.HashData(text, digest);
            digest[0] = Math.Max(digest[0], (byte)1);
            xorKeys[number] = BinaryPrimitives.ReadUInt64LittleEndian(digest);
        }
        Ping = [(byte)xorKeys[1], (byte)xorKeys[2], (byte)xorKeys[3]];
        ForceClose = [Ping[0], Ping[1], (byte)~Ping[2]];
    }

    public byte[] Ping { get; }

    public byte[] ForceClose { get; }

    /// <summary>Encrypts or decrypts a payload.</summary>
    /// <param name="number">The first byte of the packet's header.</param>
    public void Apply(byte number, ReadOnlySpan<byte> from, Span<byte> to)
    {
        var block = xorKeys[number];
        for (; from.Length >= sizeof(ulong); from = from[sizeof(ulong)..], to = to[sizeof(ulong)..])
            BinaryPrimitives.WriteUInt64LittleEndian(to, BinaryPrimitives.ReadUInt64LittleEndian(from) ^ block);
        for (var i = 0; i < from.Length; i++, block >>= 8)
            to[i] = (byte)(from[i] ^ block);
    }
}

using System.Numerics;
using System.Runtime.InteropServices;

namespace Tovari;

/// <summary>
/// Distinguishes late copies of old packets from new packets. Slots are reused after 256 packets, so the header of an old packet can also fit a new
/// message, and only the payload shows the difference.
/// </summary>
internal sealed class DuplicatePacketFilter
{
    /// <summary>The number of packets to remember per slot. Together these are 20 megabytes of data.</summary>
    public const int ROUNDS = 64;

    private const int SPAN = 5000;

    /// <summary>
    /// The number of copies after which a packet is accepted. New data can be identical to old data and is then mistaken for a late copy, but the
    /// peer sends it again until it is acknowledged.
    /// </summary>
    private const int MAX_COPIES = 3;

    private readonly uint[] marks = new uint[ReliableUDPClient.MAX_COUNT * ROUNDS];
    private readonly long[] times = new long[ReliableUDPClient.MAX_COUNT * ROUNDS];
    private readonly byte[] rounds = new byte[ReliableUDPClient.MAX_COUNT];

    /// <summary>Returns a checksum of the packet. Never 0, which stands for no packet.</summary>
    public static uint Mark(ReliableUDPClient.HeaderData header, ReadOnlySpan<byte> plain)
    {
        // The initial value isn't 0, because packets of zeros would then have the same checksum whatever their length.
        var mark = BitOperations.Crc32C(BitOperations.Crc32C(uint.MaxValue, header.param), header.isFirst ? (byte)1 : (byte)0);
        var words = MemoryMarshal.Cast<byte, ulong>(plain);
        foreach (var word in words)
            mark = BitOperations.Crc32C(mark, word);
        foreach (var value in plain[(words.Length * sizeof(ulong))..])
            mark = BitOperations.Crc32C(mark, value);
        return Math.Max(mark, 1);
    }

    /// <summary>Remembers a packet that was sent, or whose message was delivered.</summary>
    public void Add(byte slot, uint mark, long now)
    {
        var place = Find(slot, mark);
        if (place < 0)
            place = slot * ROUNDS + rounds[slot]++ % ROUNDS;
        (marks[place], times[place]) = (mark, now);
    }

    /// <summary>Returns whether the peer may still remember this packet, which it would then ignore as a copy.</summary>
    public bool IsFresh(byte slot, uint mark, long now) => Find(slot, mark) is >= 0 and var place && now - times[place] < 2 * SPAN;

    /// <summary>Returns whether a received packet is a late copy. Must be called only once per packet, because it counts the copies.</summary>
    public bool IsLateCopy(byte slot, uint mark, long now)
    {
        var place = Find(slot, mark);
        if (place < 0 || now - times[place] >= SPAN)
            return false;
        times[place] -= SPAN / MAX_COPIES;
        return true;
    }

    private int Find(byte slot, uint mark)
    {
        var round = marks.AsSpan(slot * ROUNDS, ROUNDS).IndexOf(mark);
        return round < 0 ? -1 : slot * ROUNDS + round;
    }
}

using System.Numerics;
using System.Runtime.InteropServices;

namespace Tovari;

/// <summary>
/// Tells late copies of packets from new packets. Slots soon come round again, and then the header of an old packet fits a new message
/// as well: only what it carries gives it away.
/// </summary>
internal sealed class PacketMemory
{
    /// <summary>So often a slot may come round before a packet is forgotten: after 20 megabytes, or when its time is over.</summary>
    public const int ROUNDS = 64;

    private const int SPAN = 5000;

    /// <summary>New data may repeat old data to the letter. It is known by this, that the peer doesn't stop sending it.</summary>
    private const int MAX_COPIES = 3;

    private readonly uint[] marks = new uint[ReliableUDPClient.MAX_COUNT * ROUNDS];
    private readonly long[] times = new long[ReliableUDPClient.MAX_COUNT * ROUNDS];
    private readonly byte[] rounds = new byte[ReliableUDPClient.MAX_COUNT];

    /// <summary>Never 0, which stands for no packet.</summary>
    public static uint Mark(ReliableUDPClient.HeaderData header, ReadOnlySpan<byte> plain)
    {
        // Not from 0, which zeros don't change, however many they are.
        var mark = BitOperations.Crc32C(BitOperations.Crc32C(uint.MaxValue, header.param), header.isFirst ? (byte)1 : (byte)0);
        var words = MemoryMarshal.Cast<byte, ulong>(plain);
        foreach (var word in words)
            mark = BitOperations.Crc32C(mark, word);
        foreach (var value in plain[(words.Length * sizeof(ulong))..])
            mark = BitOperations.Crc32C(mark, value);
        return Math.Max(mark, 1);
    }

    /// <summary>Takes down a packet that was sent, or whose message is delivered.</summary>
    public void Add(byte slot, uint mark, long now)
    {
        var place = Find(slot, mark);
        if (place < 0)
            place = slot * ROUNDS + rounds[slot]++ % ROUNDS;
        (marks[place], times[place]) = (mark, now);
    }

    /// <summary>Whether a peer may still remember a packet that was sent.</summary>
    public bool IsFresh(byte slot, uint mark, long now) => Find(slot, mark) is >= 0 and var place && now - times[place] < 2 * SPAN;

    /// <summary>To be asked once for each packet that comes.</summary>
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

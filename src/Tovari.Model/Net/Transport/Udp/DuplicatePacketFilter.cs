using System.Numerics;
using System.Runtime.InteropServices;

namespace Tovari;

/// <summary>
/// Distinguishes late copies of old packets from new packets. The header only contains the lowest byte of a packet's number, the slot, so both can
/// have the same header, and only the payload shows the difference.
/// </summary>
internal sealed class DuplicatePacketFilter
{
    /// <summary>The maximum number of packets whose checksums are remembered per slot.</summary>
    public const int PACKETS_PER_SLOT = 64;

    /// <summary>How long after a packet's delivery an identical one counts as a late copy, in milliseconds.</summary>
    private const int MAX_COPY_AGE = 5000;

    /// <summary>
    /// How often a packet can be ignored as a late copy before it is accepted. New data can be identical to old data and is then mistaken for a late
    /// copy, but the peer sends it again until it is acknowledged.
    /// </summary>
    private const int MAX_COPIES = 3;

    private readonly uint[] checksums = new uint[ReliableUDPClient.MAX_COUNT * PACKETS_PER_SLOT];
    private readonly long[] times = new long[ReliableUDPClient.MAX_COUNT * PACKETS_PER_SLOT];

    /// <summary>For each slot, the index of the next checksum to overwrite, modulo <see cref="PACKETS_PER_SLOT"/>.</summary>
    private readonly byte[] nextIndices = new byte[ReliableUDPClient.MAX_COUNT];

    /// <summary>Returns a checksum of the packet. Never 0, which stands for no packet.</summary>
    public static uint GetChecksum(ReliableUDPClient.HeaderData header, ReadOnlySpan<byte> plain)
    {
        // The initial value isn't 0, because the checksum of zeros would then be 0 whatever their number.
        var checksum = BitOperations.Crc32C(BitOperations.Crc32C(uint.MaxValue, header.param), header.isFirst ? (byte)1 : (byte)0);
        var words = MemoryMarshal.Cast<byte, ulong>(plain);
        foreach (var word in words)
            checksum = BitOperations.Crc32C(checksum, word);
        foreach (var value in plain[(words.Length * sizeof(ulong))..])
            checksum = BitOperations.Crc32C(checksum, value);
        return Math.Max(checksum, 1);
    }

    /// <summary>Remembers a packet that is being sent or delivered.</summary>
    public void Add(byte slot, uint checksum, long now)
    {
        var index = Find(slot, checksum);
        if (index < 0)
            index = slot * PACKETS_PER_SLOT + nextIndices[slot]++ % PACKETS_PER_SLOT;
        (checksums[index], times[index]) = (checksum, now);
    }

    /// <summary>
    /// Returns whether an identical packet was sent in this slot so recently that the peer may ignore the new one as a late copy.
    /// </summary>
    public bool PeerMayRemember(byte slot, uint checksum, long now) => Find(slot, checksum) is >= 0 and var index && now - times[index] < 2 * MAX_COPY_AGE;

    /// <summary>Returns whether a received packet counts as a late copy. Must be called only once per packet, because it counts the copies.</summary>
    public bool IsLateCopy(byte slot, uint checksum, long now)
    {
        var index = Find(slot, checksum);
        if (index < 0 || now - times[index] >= MAX_COPY_AGE)
            return false;
        // Shortens the time for further copies, so that at most MAX_COPIES are ignored.
        times[index] -= MAX_COPY_AGE / MAX_COPIES;
        return true;
    }

    private int Find(byte slot, uint checksum)
    {
        var i = checksums.AsSpan(slot * PACKETS_PER_SLOT, PACKETS_PER_SLOT).IndexOf(checksum);
        return i < 0 ? -1 : slot * PACKETS_PER_SLOT + i;
    }
}

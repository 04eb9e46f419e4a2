using System.Buffers.Binary;

namespace Tovari;

public static partial class MathUtils
{
    /// <summary>For each byte, a number with its bits at the even positions.</summary>
    private static readonly ushort[] MortonTable256 = BuildMortonTable();

    public static uint ReverseBytes(uint value) => BinaryPrimitives.ReverseEndianness(value);

    /// <summary>Returns a number with the bits of <paramref name="val"/> at the even positions and zeros between them.</summary>
    public static uint InterleaveZeros(ushort val) => (uint)(MortonTable256[val >> 8] << 16) | MortonTable256[val & 255];

    /// <summary>
    /// Returns a number with the bits of <paramref name="a"/> at the even positions and those of <paramref name="b"/> at the odd ones.
    /// </summary>
    public static uint Interleave(ushort a, ushort b) => InterleaveZeros(a) | (InterleaveZeros(b) << 1);

    /// <inheritdoc cref="Interleave(ushort, ushort)"/>
    public static ulong Interleave(uint a, uint b) =>
        ((ulong)Interleave((ushort)(a >> 16), (ushort)(b >> 16)) << 32) | Interleave((ushort)a, (ushort)b);

    private static ushort[] BuildMortonTable()
    {
        var table = new ushort[256];
        for (var i = 0; i < table.Length; i++)
        {
            for (var bit = 0; bit < 8; bit++)
                table[i] |= (ushort)((i & (1 << bit)) << bit);
        }
        return table;
    }
}

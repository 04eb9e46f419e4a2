using System.Buffers.Binary;

namespace Tovari;

/// <summary>
/// Compresses and decompresses data in the LZF format: runs of plain bytes, and repetitions of earlier bytes. The compressed data don't contain the
/// uncompressed length.
/// </summary>
internal static class Lzf
{
    // Limits of the format, in bytes.
    private const int MaxPlainLength = 32;
    private const int MaxRepeatedLength = 264;
    private const int MaxDistance = 1 << 13;
    // Length of the hashes by which Compress finds earlier occurrences of the same bytes, in bits.
    private const int HashBits = 14;

    public static byte[] Compress(ReadOnlySpan<byte> data)
    {
        // Data that can't be compressed grow by one byte for each run of up to 32 bytes.
        var compressed = new byte[data.Length + (data.Length / MaxPlainLength) + 1];
        var rest = compressed.AsSpan();
        // The last position of each hash. Its lower 16 bits are sufficient, because repetitions reach back at most MaxDistance bytes.
        var lastPositions = new ushort[1 << HashBits];
        var plainStart = 0;
        for (var position = 0; position <= data.Length - sizeof(uint);)
        {
            var bytes = ReadThreeBytes(data, position);
            ref var lastPosition = ref lastPositions[Hash(bytes)];
            var distance = (ushort)(position - lastPosition);
            lastPosition = (ushort)position;
            if (distance is 0 or > MaxDistance || distance > position || ReadThreeBytes(data, position - distance) != bytes)
            {
                position++;
                continue;
            }
            var repeated = data.Slice(position, Math.Min(MaxRepeatedLength, data.Length - position)).CommonPrefixLength(data[(position - distance)..]);
            rest = WriteRepetition(repeated, distance, WritePlainBytes(data[plainStart..position], rest));
            plainStart = position + repeated;
            // Also stores the last two positions of the repetition, so that later repetitions can refer to them.
            for (position = plainStart - 2; position < plainStart && position <= data.Length - sizeof(uint); position++)
                lastPositions[Hash(ReadThreeBytes(data, position))] = (ushort)position;
            position = plainStart;
        }
        rest = WritePlainBytes(data[plainStart..], rest);
        return compressed[..^rest.Length];
    }

    public static byte[] Decompress(ReadOnlySpan<byte> compressed, int maxLength)
    {
        var length = GetUncompressedLength(compressed);
        if (length > maxLength)
            throw new InvalidDataException($"The uncompressed length of {length} bytes exceeds the limit of {maxLength} bytes");
        var data = new byte[length];
        var written = 0;
        for (var i = 0; i < compressed.Length;)
        {
            var control = compressed[i++];
            if (control < MaxPlainLength)
            {
                compressed.Slice(i, control + 1).CopyTo(data.AsSpan(written));
                i += control + 1;
                written += control + 1;
                continue;
            }
            var end = written + (control >> 5) + 2;
            if (control >> 5 == 7)
                end += compressed[i++];
            var from = written - ((control & 31) << 8) - compressed[i++] - 1;
            if (from < 0)
                throw new InvalidDataException("The compressed data are damaged");
            // Byte by byte, because a repetition can include bytes that it has just written.
            while (written < end)
                data[written++] = data[from++];
        }
        return data;
    }

    /// <summary>Returns the uncompressed length without decompressing the data.</summary>
    private static long GetUncompressedLength(ReadOnlySpan<byte> compressed)
    {
        long length = 0;
        var i = 0;
        while (i < compressed.Length)
        {
            var control = compressed[i++];
            if (control < MaxPlainLength)
            {
                // A run of plain bytes.
                length += control + 1;
                i += control + 1;
                continue;
            }
            // A repetition of earlier bytes. From a length of 9 on, an additional byte contains the rest of the length.
            length += (control >> 5) + 2;
            if (control >> 5 == 7 && i < compressed.Length)
                length += compressed[i++];
            i++;
        }
        return length > 0 && i == compressed.Length ? length : throw new InvalidDataException("The compressed data are damaged");
    }

    /// <summary>Returns three bytes, because the shortest repetition has this length. The shift removes the fourth byte.</summary>
    private static uint ReadThreeBytes(ReadOnlySpan<byte> data, int at) => BinaryPrimitives.ReadUInt32LittleEndian(data[at..]) << 8;

    private static uint Hash(uint bytes) => bytes * 0x9E3779B1 >> (32 - HashBits);

    private static Span<byte> WritePlainBytes(ReadOnlySpan<byte> data, Span<byte> compressed)
    {
        while (data.Length > 0)
        {
            var run = data[..Math.Min(MaxPlainLength, data.Length)];
            compressed[0] = (byte)(run.Length - 1);
            run.CopyTo(compressed[1..]);
            compressed = compressed[(run.Length + 1)..];
            data = data[run.Length..];
        }
        return compressed;
    }

    /// <summary>
    /// Writes a repetition and returns the rest of the buffer. The first byte contains length − 2 in the upper 3 bits, or 7 if a second byte with the
    /// rest of the length follows, and the upper 5 bits of distance − 1. The last byte contains the lower 8 bits.
    /// </summary>
    /// <param name="distance">How many bytes before the repetition the repeated bytes begin.</param>
    private static Span<byte> WriteRepetition(int length, int distance, Span<byte> compressed)
    {
        compressed[0] = (byte)((Math.Min(length - 2, 7) << 5) | ((distance - 1) >> 8));
        if (length >= 9)
        {
            compressed[1] = (byte)(length - 9);
            compressed = compressed[1..];
        }
        compressed[1] = (byte)(distance - 1);
        return compressed[2..];
    }
}

using System.Buffers.Binary;

namespace Tovari;

/// <summary>
/// Compresses messages in the LZF format: runs of plain bytes, and repetitions of earlier bytes. The data don't contain their
/// uncompressed length.
/// </summary>
internal static class Lzf
{
    private const int MaxPlain = 32;
    private const int MaxRepeated = 264;
    private const int MaxDistance = 1 << 13;
    private const int HashBits = 14;

    public static byte[] Compress(ReadOnlySpan<byte> data)
    {
        // Data that can't be compressed grow by one byte in 32.
        var packed = new byte[data.Length + (data.Length / MaxPlain) + 1];
        var rest = packed.AsSpan();
        // The last position of each hash. Its lower 16 bits are sufficient, because repetitions don't reach back further.
        var places = new ushort[1 << HashBits];
        var plain = 0;
        for (var at = 0; at <= data.Length - sizeof(uint);)
        {
            var bytes = ReadThree(data, at);
            ref var place = ref places[Hash(bytes)];
            var distance = (ushort)(at - place);
            place = (ushort)at;
            if (distance is 0 or > MaxDistance || distance > at || ReadThree(data, at - distance) != bytes)
            {
                at++;
                continue;
            }
            var repeated = data.Slice(at, Math.Min(MaxRepeated, data.Length - at)).CommonPrefixLength(data[(at - distance)..]);
            rest = WriteRepeated(repeated, distance, WritePlain(data[plain..at], rest));
            plain = at + repeated;
            // Adds the last positions of the repetition as well, because the next one often begins there.
            for (at = plain - 2; at < plain && at <= data.Length - sizeof(uint); at++)
                places[Hash(ReadThree(data, at))] = (ushort)at;
            at = plain;
        }
        rest = WritePlain(data[plain..], rest);
        return packed[..^rest.Length];
    }

    public static byte[] Decompress(ReadOnlySpan<byte> packed, int maxLength)
    {
        var length = Measure(packed);
        if (length > maxLength)
            throw new InvalidDataException($"The uncompressed length of {length} bytes exceeds the limit");
        var data = new byte[length];
        var written = 0;
        for (var i = 0; i < packed.Length;)
        {
            var control = packed[i++];
            if (control < MaxPlain)
            {
                packed.Slice(i, control + 1).CopyTo(data.AsSpan(written));
                i += control + 1;
                written += control + 1;
                continue;
            }
            var end = written + (control >> 5) + 2;
            if (control >> 5 == 7)
                end += packed[i++];
            var from = written - ((control & 31) << 8) - packed[i++] - 1;
            if (from < 0)
                throw new InvalidDataException("The compressed data are damaged");
            // Byte by byte, because a repetition can include bytes that it has just written.
            while (written < end)
                data[written++] = data[from++];
        }
        return data;
    }

    /// <summary>Returns the uncompressed length without decompressing the data.</summary>
    private static long Measure(ReadOnlySpan<byte> packed)
    {
        long length = 0;
        var i = 0;
        while (i < packed.Length)
        {
            var control = packed[i++];
            if (control < MaxPlain)
            {
                // A run of plain bytes.
                length += control + 1;
                i += control + 1;
                continue;
            }
            // A repetition of earlier bytes. The longest ones have an additional byte for the rest of their length.
            length += (control >> 5) + 2;
            if (control >> 5 == 7 && i < packed.Length)
                length += packed[i++];
            i++;
        }
        return length > 0 && i == packed.Length ? length : throw new InvalidDataException("The compressed data are damaged");
    }

    /// <summary>Returns three bytes, the length of the shortest repetition. The shift removes the fourth byte.</summary>
    private static uint ReadThree(ReadOnlySpan<byte> data, int at) => BinaryPrimitives.ReadUInt32LittleEndian(data[at..]) << 8;

    private static uint Hash(uint bytes) => bytes * 0x9E3779B1 >> (32 - HashBits);

    private static Span<byte> WritePlain(ReadOnlySpan<byte> data, Span<byte> packed)
    {
        while (data.Length > 0)
        {
            var run = data[..Math.Min(MaxPlain, data.Length)];
            packed[0] = (byte)(run.Length - 1);
            run.CopyTo(packed[1..]);
            packed = packed[(run.Length + 1)..];
            data = data[run.Length..];
        }
        return packed;
    }

    private static Span<byte> WriteRepeated(int length, int distance, Span<byte> packed)
    {
        packed[0] = (byte)((Math.Min(length - 2, 7) << 5) | ((distance - 1) >> 8));
        if (length >= 9)
        {
            packed[1] = (byte)(length - 9);
            packed = packed[1..];
        }
        packed[1] = (byte)(distance - 1);
        return packed[2..];
    }
}

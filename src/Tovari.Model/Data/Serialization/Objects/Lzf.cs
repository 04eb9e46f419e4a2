using System.Buffers.Binary;

namespace Tovari;

/// <summary>
/// The packed form of messages, LZF: runs of plain bytes, and repetitions of earlier ones. It doesn't hold its unpacked length.
/// </summary>
internal static class Lzf
{
    private const int MaxPlain = 32;
    private const int MaxRepeated = 264;
    private const int MaxDistance = 1 << 13;
    private const int HashBits = 14;

    public static byte[] Compress(ReadOnlySpan<byte> data)
    {
        // What can't be packed grows by one byte in 32.
        var packed = new byte[data.Length + (data.Length / MaxPlain) + 1];
        var rest = packed.AsSpan();
        // Where bytes like these stood last. Its lower half is enough of a place, as no repetition reaches back further.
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
            // The next repetition often begins where this one ends.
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
            throw new InvalidDataException($"Packed data of {length} bytes are out of bounds");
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
                throw new InvalidDataException("Packed data are damaged");
            // One by one, as a repetition may go on with what it has just written.
            while (written < end)
                data[written++] = data[from++];
        }
        return data;
    }

    /// <summary>Adds up the lengths of all runs, without unpacking them.</summary>
    private static long Measure(ReadOnlySpan<byte> packed)
    {
        long length = 0;
        var i = 0;
        while (i < packed.Length)
        {
            var control = packed[i++];
            if (control < MaxPlain)
            {
                // So many bytes follow as they are.
                length += control + 1;
                i += control + 1;
                continue;
            }
            // A repetition of earlier bytes; the longest ones tell the rest of their length in a byte of its own.
            length += (control >> 5) + 2;
            if (control >> 5 == 7 && i < packed.Length)
                length += packed[i++];
            i++;
        }
        return length > 0 && i == packed.Length ? length : throw new InvalidDataException("Packed data are damaged");
    }

    /// <summary>As many as the shortest repetition has. The fourth is shifted away.</summary>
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

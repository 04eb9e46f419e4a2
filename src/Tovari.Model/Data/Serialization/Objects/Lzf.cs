using System.Runtime.InteropServices;

namespace Tovari;

/// <summary>The packed form of messages: the plain output of the LZF library, which doesn't hold its unpacked length.</summary>
internal static partial class Lzf
{
    private const string Library = "liblzf.so.1";

    public static byte[] Compress(ReadOnlySpan<byte> data)
    {
        // What can't be packed grows by one byte in 32.
        var packed = new byte[data.Length + (data.Length / 16) + 16];
        var length = lzf_compress(data, (uint)data.Length, packed, (uint)packed.Length);
        return packed.AsSpan(0, (int)length).ToArray();
    }

    public static byte[] Decompress(ReadOnlySpan<byte> packed, int maxLength)
    {
        var length = Measure(packed);
        if (length > maxLength)
            throw new InvalidDataException($"Packed data of {length} bytes are out of bounds");
        var data = new byte[length];
        if (length == 0 || lzf_decompress(packed, (uint)packed.Length, data, (uint)data.Length) != length)
            throw new InvalidDataException("Packed data are damaged");
        return data;
    }

    /// <summary>Adds up the lengths of all runs, without unpacking them.</summary>
    private static long Measure(ReadOnlySpan<byte> packed)
    {
        long length = 0;
        for (var i = 0; i < packed.Length;)
        {
            var control = packed[i++];
            if (control < 32)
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
        return length;
    }

    [LibraryImport(Library)]
    private static partial uint lzf_compress(ReadOnlySpan<byte> data, uint length, Span<byte> packed, uint packedLength);

    [LibraryImport(Library)]
    private static partial uint lzf_decompress(ReadOnlySpan<byte> packed, uint packedLength, Span<byte> data, uint length);
}

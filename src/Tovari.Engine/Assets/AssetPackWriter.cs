using System.IO.Compression;
using System.Text;

namespace Tovari.Engine;

/// <summary>Writes files for <see cref="AssetPack"/>. The order in which the assets are passed doesn't affect the file.</summary>
public static class AssetPackWriter
{
    /// <summary>Number of bytes from the beginning of a large asset that are compressed as a test.</summary>
    private const int CompressionTestLength = 4096;

    public static void Write(Stream to, IEnumerable<(string Name, byte[] Bytes)> assets)
    {
        var all = assets.OrderBy(a => a.Name, StringComparer.Ordinal)
            .Select(a => (a.Name, Stored: Compress(a.Bytes), a.Bytes.Length))
            .ToList();
        using var writer = new BinaryWriter(to, Encoding.UTF8, leaveOpen: true);
        writer.Write(AssetPack.Magic);
        writer.Write(all.Count);
        long offset = sizeof(ulong) + sizeof(int) + all.Sum(a => GetTableEntryLength(a.Name));
        foreach (var (name, stored, length) in all)
        {
            writer.Write(name);
            writer.Write(offset);
            writer.Write(stored.Length);
            writer.Write(length);
            offset += stored.Length;
        }
        foreach (var (_, stored, _) in all)
            writer.Write(stored);
    }

    private static int GetTableEntryLength(string name)
    {
        var nameLength = Encoding.UTF8.GetByteCount(name);
        // BinaryWriter writes the length before the name, with 7 bits per byte. The offset and two lengths follow.
        return nameLength + (nameLength < 0x80 ? 1 : nameLength < 0x4000 ? 2 : 3) + sizeof(long) + 2 * sizeof(int);
    }

    /// <summary>
    /// Returns the bytes unchanged if compression saves a tenth at most, as for PNG and Ogg files. For large assets, this is first tested with the
    /// beginning, to save time.
    /// </summary>
    private static byte[] Compress(byte[] bytes)
        => (bytes.Length < 4 * CompressionTestLength || TryCompress(bytes.AsSpan(0, CompressionTestLength)) != null) && TryCompress(bytes) is { } stored ? stored : bytes;

    private static byte[]? TryCompress(ReadOnlySpan<byte> bytes)
    {
        using var memory = new MemoryStream();
        using (var deflate = new DeflateStream(memory, CompressionLevel.Optimal, leaveOpen: true))
            deflate.Write(bytes);
        return memory.Length < bytes.Length * 9L / 10 ? memory.ToArray() : null;
    }
}

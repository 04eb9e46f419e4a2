using System.IO.Compression;

namespace Tovari.Engine;

/// <summary>An archive of assets by name. It may come from a server, so the sizes of the assets are checked before they are used.</summary>
public sealed class AssetPack : IDisposable
{
    /// <summary>The first eight bytes of every pack: "TVPACK1\n".</summary>
    internal const ulong Magic = 0x0a314b4341505654;

    /// <summary>In bytes: 512 MB. A pack with a longer asset is treated as damaged.</summary>
    private const int MaxAssetLength = 512 << 20;

    /// <summary>
    /// Slightly more than the highest compression ratio of Deflate. If the sizes of an asset have a higher ratio, the pack is damaged, and reading
    /// the asset would waste memory.
    /// </summary>
    private const long MaxCompressionRatio = 1100;

    private readonly Stream stream;
    private readonly Dictionary<string, Entry> entries = new(StringComparer.OrdinalIgnoreCase);

    private readonly record struct Entry(long Offset, int StoredLength, int Length);

    private AssetPack(string name, Stream stream)
    {
        Name = name;
        this.stream = stream;
        try
        {
            ReadEntryTable();
        }
        catch (Exception error)
        {
            stream.Dispose();
            throw error is InvalidDataException ? error : new InvalidDataException($"{name} isn't an asset pack, or is damaged", error);
        }
        Names = new AssetNames(entries.Keys);
    }

    public string Name { get; }

    public AssetNames Names { get; }

    /// <summary>Throws an <see cref="InvalidDataException"/> if the file isn't a pack.</summary>
    public static AssetPack Open(string file) => Open(Path.GetFileNameWithoutExtension(file), File.OpenRead(file));

    /// <summary>The pack disposes of the stream.</summary>
    public static AssetPack Open(string name, Stream stream) => new(name, stream);

    public static AssetPack Open(string name, byte[] bytes) => new(name, new MemoryStream(bytes, writable: false));

    public void Dispose() => stream.Dispose();

    /// <summary>Thread-safe.</summary>
    public byte[] Read(string name)
    {
        if (!entries.TryGetValue(name, out var entry))
            throw new FileNotFoundException($"{name} isn't in the pack {Name}");
        var stored = GC.AllocateUninitializedArray<byte>(entry.StoredLength);
        lock (stream)
        {
            stream.Position = entry.Offset;
            stream.ReadExactly(stored);
        }
        if (entry.StoredLength == entry.Length)
            return stored;

        var bytes = GC.AllocateUninitializedArray<byte>(entry.Length);
        using var inflated = new DeflateStream(new MemoryStream(stored), CompressionMode.Decompress);
        if (inflated.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false) < bytes.Length || inflated.ReadByte() >= 0)
            throw new InvalidDataException($"{name} in the pack {Name} is damaged");
        return bytes;
    }

    private void ReadEntryTable()
    {
        using var reader = new BinaryReader(stream, System.Text.Encoding.UTF8, leaveOpen: true);
        if (reader.ReadUInt64() != Magic)
            throw new InvalidDataException($"{Name} isn't an asset pack");
        for (var left = reader.ReadInt32(); left > 0; left--)
        {
            var name = reader.ReadString();
            var entry = new Entry(reader.ReadInt64(), reader.ReadInt32(), reader.ReadInt32());
            if (entry.Offset < 0 || entry.StoredLength < 0 || entry.Offset > stream.Length - entry.StoredLength || entry.Length is < 0 or > MaxAssetLength
                || entry.Length > entry.StoredLength * MaxCompressionRatio)
                throw new InvalidDataException($"{name} in the pack {Name} has an invalid size or position. The pack is damaged.");
            if (!entries.TryAdd(name, entry))
                throw new InvalidDataException($"The pack {Name} contains {name} twice");
        }
    }
}

namespace Tovari.Engine;

/// <summary>One file of a pack, as passed to an <see cref="AssetLoader"/>.</summary>
/// <param name="Name">With folders and extension.</param>
public sealed record AssetFile(string Name, AssetPack Pack, AssetStore Store)
{
    private byte[]? bytes;

    public string ShortName => Path.GetFileNameWithoutExtension(Name);

    public byte[] Bytes => bytes ??= Read();

    /// <summary>Reads the file without keeping its bytes in memory, for assets that read it again later.</summary>
    public byte[] Read() => Pack.Read(Name);

    /// <summary>Loads an asset that this file needs. Searches only the same pack, because the asset in a newer pack might not fit.</summary>
    public T LoadFromSamePack<T>(string name) where T : class
        => Store.LoadFrom<T>(Pack, name) ?? throw new FileNotFoundException($"{Name} needs {name}, but the pack {Pack.Name} doesn't contain this file");
}

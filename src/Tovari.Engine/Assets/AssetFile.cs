namespace Tovari.Engine;

/// <summary>What a loader gets: one file of a pack.</summary>
/// <param name="Name">With its folders and ending.</param>
public sealed record AssetFile(string Name, AssetPack Pack, AssetStore Store)
{
    private byte[]? bytes;

    public string ShortName => Path.GetFileNameWithoutExtension(Name);

    public byte[] Bytes => bytes ??= Read();

    /// <summary>For assets that read the file again later, and don't want its bytes to stay in memory until then.</summary>
    public byte[] Read() => Pack.Read(Name);

    /// <summary>
    /// Loads what this file is made of. It comes from the same pack: that of a newer one might not fit.
    /// </summary>
    public T LoadBeside<T>(string name) where T : class
        => Store.LoadFrom<T>(Pack, name) ?? throw new FileNotFoundException($"{Name} needs {name}, but the pack {Pack.Name} doesn't hold it");
}

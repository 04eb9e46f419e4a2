namespace Tovari.Engine;

/// <summary>What a loader gets: one file of a pack, and the store for whatever else it needs.</summary>
/// <param name="Name">With its folders and ending.</param>
public sealed record AssetFile(string Name, byte[] Bytes, AssetStore Store)
{
    public string ShortName => Path.GetFileNameWithoutExtension(Name);
}

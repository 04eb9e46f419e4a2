namespace Tovari.Engine;

public sealed partial class AssetStore
{
    /// <summary>Open packs that <see cref="Load{T}"/> doesn't search, such as newer ones from a server.</summary>
    private readonly List<AssetPack> additionalPacks = [];

    /// <summary>
    /// Called first for assets that other files refer to by path, such as the pictures of a template. Returns null to use the program's own packs.
    /// </summary>
    public Func<Type, string, object?>? FindNewerAsset { get; set; }

    /// <summary>Adds a pack that only <see cref="LoadFrom{T}"/> searches. The store disposes of it.</summary>
    public void AddAdditionalPack(AssetPack pack) => additionalPacks.Add(pack);

    /// <summary>
    /// Loads an asset that another file refers to by path. Uses <see cref="FindNewerAsset"/> first, and <see cref="Load(Type, string, bool)"/> if it
    /// finds nothing.
    /// </summary>
    internal object? LoadReferenced(Type type, string path, bool allowNull = false) => FindNewerAsset?.Invoke(type, path) ?? Load(type, path, allowNull);
}

namespace Tovari.Engine;

/// <summary>Packs beside the program's own, such as newer ones from a server. Their owner says what they stand in for.</summary>
public sealed partial class AssetStore
{
    private readonly List<AssetPack> aside = [];

    /// <summary>Asked first for what assets refer to, such as the pictures of a template. Null for what only the program's own packs hold.</summary>
    public Func<Type, string, object?>? Newer { get; set; }

    /// <summary>Takes over a pack into which only <see cref="LoadFrom{T}"/> looks.</summary>
    public void OpenAside(AssetPack pack) => aside.Add(pack);

    internal object? LoadReferenced(Type type, string path, bool allowNull = false) => Newer?.Invoke(type, path) ?? Load(type, path, allowNull);
}

namespace Tovari.Engine;

/// <summary>How one kind of asset is read. Register it with <see cref="AssetLoaders.Register"/>.</summary>
/// <param name="Type">What <see cref="AssetStore.Load{T}"/> is asked for.</param>
/// <param name="Endings">The files it can read, with their dots; these endings needn't be named in paths.</param>
public sealed record AssetLoader(Type Type, string[] Endings, Func<AssetFile, object> Load)
{
    /// <summary>Stands in for every missing asset of the kind. Without one a missing asset is an error.</summary>
    public Func<object>? Placeholder { get; init; }

    /// <summary>Takes a file of any ending when its full name is given.</summary>
    public bool TakesAll { get; init; }
}

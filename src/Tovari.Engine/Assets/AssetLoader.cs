namespace Tovari.Engine;

/// <summary>Loads assets of one type. Register it with <see cref="AssetLoaders.Register"/>.</summary>
/// <param name="Type">The type that callers pass to <see cref="AssetStore.Load{T}"/>.</param>
/// <param name="Extensions">Extensions of the files that the loader can read, with dots. Paths can leave these extensions out.</param>
public sealed record AssetLoader(Type Type, string[] Extensions, Func<AssetFile, object> Load)
{
    /// <summary>Creates the placeholder for missing assets of this type. Null to throw an exception instead.</summary>
    public Func<object>? CreatePlaceholder { get; init; }

    /// <summary>Whether the loader also reads files with other extensions if their full name is given.</summary>
    public bool AcceptsAllExtensions { get; init; }
}

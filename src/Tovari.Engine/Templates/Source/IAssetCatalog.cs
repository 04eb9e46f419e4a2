namespace Tovari.Engine;

/// <summary>Finds existing assets by path, for checks while content is built.</summary>
public interface IAssetCatalog
{
    bool Contains(Type type, string path);

    /// <summary>Returns the end of an error message that suggests existing names; empty if there are no suggestions.</summary>
    string FormatSuggestion(Type type, string path);
}

namespace Tovari.Engine;

/// <summary>The names of all existing assets, for checks while content is built.</summary>
public interface IAssetCatalog
{
    bool Contains(Type type, string path);

    /// <summary>Returns the end of an error message with similar names; empty if there are none.</summary>
    string Suggest(Type type, string path);
}

namespace Tovari.Engine;

/// <summary>Which assets there are, for checks while content is built.</summary>
public interface IAssetCatalog
{
    bool Has(Type type, string path);

    /// <summary>What the author may have meant, to be put behind a message; nothing where no name is near.</summary>
    string Suggest(Type type, string path);
}

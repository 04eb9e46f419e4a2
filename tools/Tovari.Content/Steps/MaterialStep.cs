using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Checks and packs materials. A material is a shader with values for its properties.</summary>
public sealed class MaterialStep : IContentStep, IChecksAssets
{
    public string Version => GameCode.Version;

    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
        => pool.TakeFiles(".mat").Select(f => new ContentJob([f.Path], [f], output =>
        {
            var source = f.ReadXml();
            MaterialBinder.Bind(source, output.Catalog);
            output.Add(f.Path, SourceSerializer.ToBytes(source));
        }));
}

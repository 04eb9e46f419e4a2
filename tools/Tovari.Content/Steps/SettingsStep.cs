using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Checks and packs settings. The root element of a settings file is named after a class, and sets its fields as in templates.</summary>
public sealed class SettingsStep : IContentStep, IChecksAssets
{
    public string Version => GameCode.Version;

    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
        => pool.TakeFiles(".asset").Select(f => new ContentJob([f.Path], [f], output =>
        {
            var source = TemplateExpander.Expand(f.ReadXml(), new TemplateSources());
            RecordBinder.Bind(source, output.Catalog);
            output.Add(f.Path, SourceSerializer.ToBytes(source));
        }));
}

using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Checks templates against the code. Packs them with their parts and nested templates already inserted, so that the game doesn't have to do it while
/// loading.
/// </summary>
public sealed class TemplateStep : IContentStep, IChecksAssets
{
    private const string PartsExtension = ".parts.xml";

    public string Version => GameCode.Version;

    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
    {
        var parts = pool.TakeFiles(f => f.Path.EndsWith(PartsExtension, StringComparison.OrdinalIgnoreCase));
        var templates = pool.TakeFiles(".xml");
        var sources = new Lazy<Sources>(() => new Sources(parts, templates));
        foreach (var file in parts)
            yield return new ContentJob([file.Path], [file], _ => CheckParts(file));
        foreach (var file in templates)
            yield return new ContentJob([file.PathWithoutExtension + ".prefab"], [file, .. parts], output => Build(file, sources.Value, output));
        // Only for the game's own content, which has a main scene. Other content lacks the objects that the game's code looks for.
        if (templates.Find(static file => file.PathWithoutExtension == GUITemplatePaths.MAIN_SCENE_UI) is { } scene)
            yield return new ContentJob([scene.Path + ".screens"], [.. parts, .. templates], _ => new ObjectNameCheck(sources.Value, sources.Value.TemplateFiles).Check(ScreenNames.All));
    }

    private static void Build(ContentFile file, Sources sources, ContentOutput output)
    {
        var tracked = new TrackedSources(sources, output);
        var source = file.ReadXml();
        if (source.FindAttribute("name") == null)
            source.SetAttribute(new SourceAttribute("name", file.NameWithoutExtension, source.Place));
        var expanded = TemplateExpander.Expand(source, tracked);
        var template = TemplateBinder.Bind(expanded, output.Catalog, sources);
        AnimatorTargetValidator.Check(template, path => AnimatorStep.Read(path, output), output.Catalog);
        output.Add(file.PathWithoutExtension + ".prefab", SourceSerializer.ToBytes(expanded));
    }

    /// <summary>Checks the file and the names of its parts. The contents of parts are checked in the templates that use them.</summary>
    private static void CheckParts(ContentFile file) => new TemplateSources().AddParts(file.ReadXml());

    private sealed class Sources : TemplateSources
    {
        public Sources(List<ContentFile> parts, List<ContentFile> templates)
        {
            // Skips names that differ only in case from an earlier one. ContentBuilder reports them.
            TemplateFiles = templates.DistinctBy(f => f.PathWithoutExtension, StringComparer.OrdinalIgnoreCase).ToDictionary(f => f.PathWithoutExtension, StringComparer.OrdinalIgnoreCase);
            foreach (var file in parts)
                AddParts(file.ReadXml());
        }

        public Dictionary<string, ContentFile> TemplateFiles { get; }

        public override SourceElement? FindTemplate(string path) => TemplateFiles.GetValueOrDefault(path)?.ReadXml();
    }

    /// <summary>Records which other templates a job has read.</summary>
    private sealed class TrackedSources(Sources sources, ContentOutput output) : TemplateSources
    {
        public override IEnumerable<string> PartNames => sources.PartNames;

        public override SourceElement? FindPart(string name) => sources.FindPart(name);

        public override SourceElement? FindTemplate(string path)
        {
            if (sources.TemplateFiles.GetValueOrDefault(path) is not { } file)
                return null;
            output.Dependencies.Add(file);
            return file.ReadXml();
        }
    }
}

using System.Collections.Concurrent;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Builds an atlas from each folder "Name.atlas" of SVG files and paintings. Each file becomes a sprite of the same name, and each
/// "Name.building" one sprite per level, except for the levels that <see cref="BuildingStep"/> builds.
/// </summary>
public sealed class AtlasStep : IContentStep
{
    internal const string FolderEnding = ".atlas";

    private static readonly string[] Known = [".svg", Painting.Ending, BuildingSources.Ending, BuildingSources.PartsEnding, BuildingSources.PaintsEnding];

    public IEnumerable<ContentJob> Plan(SourcePool tree)
    {
        var figures = FigureSources.Of(tree);
        var files = tree.Take(f => f.Folder.EndsWith(FolderEnding, StringComparison.Ordinal));
        List<ContentFile> shared = [.. files.Where(FigureSources.IsShared), .. tree.Take(FigureSources.IsShared)];
        var people = tree.Left.Where(Painting.IsShared).ToList();
        return files.GroupBy(f => f.Folder)
            .Select(folder => Plan(folder.Key, [.. folder], shared, people, figures));
    }

    /// <param name="shared">The files that figures on buildings are made of.</param>
    /// <param name="people">The files that paintings are made of.</param>
    private static ContentJob Plan(string atlas, List<ContentFile> files, List<ContentFile> shared, List<ContentFile> people, Lazy<FigureSources> figures)
    {
        var drawings = files.FindAll(f => f.Ending is ".svg" or Painting.Ending or BuildingSources.Ending);
        if (!drawings.Exists(static f => f.Ending == BuildingSources.Ending))
            shared = [];
        shared = [.. shared, .. drawings.Where(static f => f.Ending == Painting.Ending).SelectMany(f => Painting.Needs(f, people)).Distinct()];
        return new ContentJob([atlas], [.. files, .. shared], output => Build(atlas, files, drawings, shared, figures, output))
        {
            Inner = [.. drawings.SelectMany(static f => f.Ending == BuildingSources.Ending ? BuildingSources.Names(f).Take(BuildingStep.CountCommon(f)) : [f.ShortName]).Select(name => $"{atlas}:{name}")],
        };
    }

    /// <summary>Reads the file "atlas.asset". Returns the defaults if it is missing.</summary>
    internal static AtlasSettings ReadSettings(IEnumerable<ContentFile> files)
    {
        if (files.FirstOrDefault(static f => f.Ending == ".asset") is not { } file)
            return new AtlasSettings();
        TemplateTypes.Register(typeof(AtlasSettings).Assembly);
        return (AtlasSettings)RecordBinder.Bind(file.ReadXml()).Make([])!;
    }

    private static void Build(string atlas, List<ContentFile> files, List<ContentFile> drawings, List<ContentFile> shared, Lazy<FigureSources> figures, ContentOutput output)
    {
        if (files.Find(static f => f.Ending == ".asset" ? f.ShortName != "atlas" : !Known.Contains(f.Ending)) is { } stranger)
            throw new ContentException(new SourcePlace(stranger.Path, 1, 1), "ATL01", "An atlas folder can only contain drawings and atlas.asset");
        var settings = ReadSettings(files);
        var mistakes = new ConcurrentBag<ContentMistake>();
        var buildings = new BuildingSources(files, figures);
        var pictures = drawings.AsParallel().AsOrdered().SelectMany(Draw).ToList();
        if (!mistakes.IsEmpty)
            throw new ContentException([.. mistakes]);
        AtlasPages.Write(atlas, pictures, settings, output);

        IEnumerable<DrawnPicture> Draw(ContentFile file)
        {
            try
            {
                return file.Ending switch
                {
                    ".svg" => [SvgDrawing.Draw(file, settings)],
                    Painting.Ending => [new Painting(file, shared.Where(Painting.IsShared)).Draw(settings)],
                    _ => buildings.Draw(file, settings, ..BuildingStep.CountCommon(file)),
                };
            }
            catch (ContentException error)
            {
                foreach (var mistake in error.Mistakes)
                    mistakes.Add(mistake);
                return [];
            }
        }
    }
}

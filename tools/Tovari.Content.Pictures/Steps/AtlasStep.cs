/*
 * Turns each atlas folder into one job. CreateJobs collects the files, and PlanJob lists the
 * inputs and sprite names of each job in advance. Build runs as the job's action: it checks the
 * files, reads the settings, draws the pictures in parallel and passes them to AtlasPages. The
 * names planned and the pictures drawn both depend on BuildingStep.CountLevelsInFolderAtlas, so a
 * change to one side must be made to the other.
 */
using System.Collections.Concurrent;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Builds an atlas from each folder "Name.atlas". Each SVG file and painting becomes a sprite of the same name. Each ".building" file becomes one
/// sprite per level. For some levels, <see cref="BuildingStep"/> builds separate atlases instead.
/// </summary>
public sealed class AtlasStep : IContentStep
{
    internal const string FolderExtension = ".atlas";

    /// <summary>
    /// Parts and paints are allowed in the folder but don't become sprites themselves; PlanJob
    /// leaves them out of the drawings.
    /// </summary>
    private static readonly string[] SupportedExtensions = [".svg", Painting.FileExtension, BuildingSources.FileExtension, BuildingSources.PartsExtension, BuildingSources.PaintsExtension];

    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
    {
        var figures = FigureSources.GetShared(pool);
        var files = pool.TakeFiles(f => f.Folder.EndsWith(FolderExtension, StringComparison.Ordinal));
        // Shared files can lie inside an atlas folder or elsewhere, so they are gathered from both
        // places.
        List<ContentFile> shared = [.. files.Where(FigureSources.IsShared), .. pool.TakeFiles(FigureSources.IsShared)];
        var characterFiles = pool.RemainingFiles.Where(Painting.IsShared).ToList();
        return files.GroupBy(f => f.Folder)
            .Select(folder => PlanJob(folder.Key, [.. folder], shared, characterFiles, figures));
    }

    /// <param name="shared">The files that figures on buildings are made of.</param>
    /// <param name="characterFiles">The files that paintings are made of.</param>
    private static ContentJob PlanJob(string atlas, List<ContentFile> files, List<ContentFile> shared, List<ContentFile> characterFiles, Lazy<FigureSources> figures)
    {
        var drawings = files.FindAll(f => f.Extension is ".svg" or Painting.FileExtension or BuildingSources.FileExtension);
        // Without a building, the files for figures would be inputs that the atlas has no use for.
        // The sources of paintings are added afterwards, once each, even if several paintings
        // depend on the same file.
        if (!drawings.Exists(static f => f.Extension == BuildingSources.FileExtension))
            shared = [];
        shared = [.. shared, .. drawings.Where(static f => f.Extension == Painting.FileExtension).SelectMany(f => Painting.FindDependencies(f, characterFiles)).Distinct()];
        // A building adds as many names as it has levels in this atlas: with a count of 3, its
        // first three picture names are planned, and Build draws the range ..3.
        return new ContentJob([atlas], [.. files, .. shared], output => Build(atlas, files, drawings, shared, figures, output))
        {
            SubAssetNames = [.. drawings.SelectMany(static f => f.Extension == BuildingSources.FileExtension ? BuildingSources.GetPictureNames(f).Take(BuildingStep.CountLevelsInFolderAtlas(f)) : [f.NameWithoutExtension]).Select(name => $"{atlas}:{name}")],
        };
    }

    /// <summary>Reads the file "atlas.asset". Returns the defaults if it is missing.</summary>
    internal static AtlasSettings ReadSettings(IEnumerable<ContentFile> files)
    {
        // Only the extension is examined here. Build has already refused .asset files with other
        // names when it calls this.
        if (files.FirstOrDefault(static f => f.Extension == ".asset") is not { } file)
            return new AtlasSettings();
        TemplateTypes.Register(typeof(AtlasSettings).Assembly);
        return (AtlasSettings)RecordBinder.Bind(file.ReadXml()).Make([])!;
    }

    private static void Build(string atlas, List<ContentFile> files, List<ContentFile> drawings, List<ContentFile> shared, Lazy<FigureSources> figures, ContentOutput output)
    {
        if (files.Find(static f => f.Extension == ".asset" ? f.NameWithoutExtension != "atlas" : !SupportedExtensions.Contains(f.Extension)) is { } unknown)
            throw new ContentException(new SourcePlace(unknown.Path, 1, 1), "ATL01", "An atlas folder can only contain drawings, their parts and paints, and atlas.asset");
        var settings = ReadSettings(files);
        // Draw runs on several threads, which add their mistakes at the same time; an ordinary
        // list could be corrupted.
        var mistakes = new ConcurrentBag<ContentMistake>();
        var buildings = new BuildingSources(files, figures);
        // AsOrdered keeps the pictures in the order of the files, whichever thread finishes first.
        // ToList makes the query run here; otherwise the test for mistakes below would come before
        // any drawing.
        var pictures = drawings.AsParallel().AsOrdered().SelectMany(Draw).ToList();
        if (!mistakes.IsEmpty)
            throw new ContentException([.. mistakes]);
        AtlasPages.Write(atlas, pictures, settings, output);

        IEnumerable<DrawnPicture> Draw(ContentFile file)
        {
            try
            {
                // The last case can only be a building, because PlanJob selects just three
                // extensions as drawings.
                return file.Extension switch
                {
                    ".svg" => [SvgDrawing.Draw(file, settings)],
                    Painting.FileExtension => [new Painting(file, shared.Where(Painting.IsShared)).Draw(settings)],
                    _ => buildings.Draw(file, settings, ..BuildingStep.CountLevelsInFolderAtlas(file)),
                };
            }
            catch (ContentException error)
            {
                // Catching the error for each file lets the others be drawn, so Build can report
                // the mistakes of all files together. The empty result is never packed, because
                // Build throws first.
                foreach (var mistake in error.Mistakes)
                    mistakes.Add(mistake);
                return [];
            }
        }
    }
}

/*
 * Plans one job for each folder whose name ends in ".atlas" and packs the drawings in it into
 * atlas pages. Planning only groups the files and names the results; reading and drawing wait
 * until the job runs Build. Build settles the settings first, since each drawing needs them, then
 * draws all files, and writes pages only if none of them failed.
 */
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>A folder "Name.atlas" of SVG files becomes one atlas; each file is a sprite of its name.</summary>
public sealed class AtlasStep : IContentStep
{
    internal const string FolderEnding = ".atlas";

    public IEnumerable<ContentJob> Plan(ContentTree tree)
        => tree.Take(f => f.Folder.EndsWith(FolderEnding, StringComparison.Ordinal))
            .GroupBy(f => f.Folder)
            .Select(folder => Plan(folder.Key, [.. folder]));

    private static ContentJob Plan(string atlas, List<ContentFile> files)
    {
        // The job's inputs are all files of the folder, but only the drawings are announced as
        // inner names, such as "X.atlas:sword" for sword.svg.
        var drawings = files.FindAll(f => f.Ending == ".svg");
        return new ContentJob([atlas], files, output => Build(atlas, files, drawings, output))
        {
            Inner = drawings.ConvertAll(f => $"{atlas}:{f.ShortName}"),
        };
    }

    private static void Build(string atlas, List<ContentFile> files, List<ContentFile> drawings, ContentOutput output)
    {
        // These defaults stay in force when the folder has no atlas.asset.
        var settings = new AtlasSettings();
        foreach (var file in files.Except(drawings))
        {
            if (file.ShortName != "atlas" || file.Ending != ".asset")
                throw new ContentException(new SourcePlace(file.Path, 1, 1), "ATL01", "An atlas folder holds SVG files and atlas.asset only");
            TemplateTypes.Register(typeof(AtlasSettings).Assembly);
            settings = (AtlasSettings)RecordBinder.Bind(file.ReadXml()).Make([])!;
        }
        // Mistakes are gathered over all drawings, so that one run reports every broken file
        // instead of the first alone.
        var mistakes = new List<ContentMistake>();
        var pictures = new List<DrawnPicture>();
        foreach (var file in drawings)
        {
            try
            {
                pictures.Add(SvgDrawing.Draw(file, settings));
            }
            catch (ContentException error)
            {
                mistakes.AddRange(error.Mistakes);
            }
        }
        if (mistakes.Count > 0)
            throw new ContentException(mistakes);
        AtlasPages.Write(atlas, pictures, settings, output);
    }
}

namespace Tovari.Content;

/// <summary>
/// Builds separate atlases for higher levels of buildings, for building sites and for buildings in winter, so that only those in use take memory. The
/// common atlas contains the first level of each building, and all levels of pieces such as those of walls.
/// </summary>
public sealed class BuildingStep : IContentStep
{
    private const string CommonAtlas = "FieldElements/Textures/Buildings" + AtlasStep.FolderExtension;
    private const string LevelFolder = "FieldElements/Levels/";
    private const string WinterFolder = "FieldElements/Winter/";

    /// <summary>
    /// Returns how many levels of a building are in the atlas of its folder; int.MaxValue means all. In the common atlas, building sites have none
    /// and buildings only the first. Pieces, such as Wall_0, have all levels there, so that hundreds of them can be drawn in few batches.
    /// </summary>
    internal static int CountLevelsInFolderAtlas(ContentFile building)
        => building.Folder != CommonAtlas ? int.MaxValue : building.NameWithoutExtension.StartsWith("Site_", StringComparison.Ordinal) ? 0
            : building.NameWithoutExtension.Contains('_') ? int.MaxValue : 1;

    /// <summary>Leaves the sources in the pool, because later steps need them, too.</summary>
    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
    {
        var files = pool.RemainingFiles.Where(static f => f.Folder == CommonAtlas).ToList();
        var shared = files.FindAll(static f => f.Extension is BuildingSources.PartsExtension or BuildingSources.PaintsExtension or ".asset");
        var models = pool.RemainingFiles.Where(FigureSources.IsShared).ToList();
        var figures = FigureSources.GetShared(pool);
        var sources = new Lazy<BuildingSources>(() => new BuildingSources(shared, figures));
        foreach (var file in files.Where(static f => f.Extension == BuildingSources.FileExtension))
        {
            if (PlanJob(file, CountLevelsInFolderAtlas(file).., false) is { } levels)
                yield return levels;
            if (CountLevelsInFolderAtlas(file) == 1 && PlanJob(file, ..BuildingSources.CountWinterLevels(file), true) is { } winter)
                yield return winter;
        }
        // Pieces share an atlas in winter, too: "Winter/Wall" contains all pieces of walls.
        foreach (var pieces in files.Where(static f => CountLevelsInFolderAtlas(f) == int.MaxValue && BuildingSources.CountWinterLevels(f) > 0).GroupBy(static f => f.NameWithoutExtension.Split('_')[0]))
        {
            var atlas = GetAtlasPath(pieces.Key, true);
            yield return new ContentJob([atlas], [.. pieces, .. shared, .. models], output => BuildWinterPieces(sources.Value, atlas, pieces, shared, output))
            {
                SubAssetNames = [.. pieces.SelectMany(static f => BuildingSources.GetPictureNames(f).Take(BuildingSources.CountWinterLevels(f))).Select(name => $"{atlas}:{name}")],
            };
        }

        ContentJob? PlanJob(ContentFile file, Range levels, bool isWinter)
        {
            var names = BuildingSources.GetPictureNames(file).Take(levels).ToList();
            var atlases = names.ConvertAll(name => GetAtlasPath(name, isWinter));
            return names.Count == 0 ? null : new ContentJob(atlases, [file, .. shared, .. models], output => Build(sources.Value, file, shared, output, levels, isWinter))
            {
                SubAssetNames = [.. atlases.Zip(names, static (atlas, name) => $"{atlas}:{name}")],
            };
        }
    }

    private static string GetAtlasPath(string name, bool isWinter) => (isWinter ? WinterFolder : LevelFolder) + name + AtlasStep.FolderExtension;

    private static void BuildWinterPieces(BuildingSources sources, string atlas, IEnumerable<ContentFile> pieces, List<ContentFile> shared, ContentOutput output)
    {
        var settings = AtlasStep.ReadSettings(shared);
        settings.FewColors = true;
        AtlasPages.Write(atlas, [.. pieces.SelectMany(file => sources.Draw(file, settings, ..BuildingSources.CountWinterLevels(file), isWinter: true))], settings, output);
    }

    private static void Build(BuildingSources sources, ContentFile file, List<ContentFile> shared, ContentOutput output, Range levels, bool isWinter)
    {
        var settings = AtlasStep.ReadSettings(shared);
        settings.FewColors = true;
        foreach (var picture in sources.Draw(file, settings, levels, isWinter))
        {
            settings.PageSize = Math.Max(picture.Width, picture.Height) + settings.Padding;
            AtlasPages.Write(GetAtlasPath(picture.Name, isWinter), [picture], settings, output);
        }
    }
}

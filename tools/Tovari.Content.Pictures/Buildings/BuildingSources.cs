using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Reads and draws buildings, with the parts and paints that they share.</summary>
internal sealed class BuildingSources
{
    public const string FileExtension = ".building";
    public const string PartsExtension = ".parts";
    public const string PaintsExtension = ".paints";

    private const string WinterPaintsName = "Winter";

    private readonly TemplateSources parts = new();
    private readonly Dictionary<string, Paint> paints = [];

    /// <summary>The paints in winter: those of the file "Winter", and the normal ones for all other names.</summary>
    private readonly Dictionary<string, Paint> winterPaints = [];
    private readonly Lazy<FigureSources> figures;

    /// <param name="shared">The files with the shared parts and paints; other files are ignored.</param>
    /// <param name="figures">The figures that can stand on buildings.</param>
    public BuildingSources(IEnumerable<ContentFile> shared, Lazy<FigureSources> figures)
    {
        this.figures = figures;
        foreach (var file in shared)
        {
            if (file.Extension == PartsExtension)
                parts.AddParts(file.ReadXml());
            else if (file.Extension != PaintsExtension)
                continue;
            else if (file.NameWithoutExtension == WinterPaintsName)
                AddPaints(winterPaints, file.ReadXml());
            else
                AddPaints(paints, file.ReadXml());
        }
        foreach (var (name, paint) in paints)
            winterPaints.TryAdd(name, paint);
    }

    /// <summary>Draws one picture per level, named "Castle_01" and so on.</summary>
    /// <param name="levels">The levels to draw, counted from 0; null for all.</param>
    /// <param name="isWinter">Whether to draw them with snow.</param>
    public List<DrawnPicture> Draw(ContentFile file, AtlasSettings settings, Range? levels = null, bool isWinter = false)
    {
        var (building, pictures) = (Read(file), GetPictureNames(file).Select(static (name, i) => (Name: name, Level: i + 1)).Take(levels ?? Range.All).ToArray());
        try
        {
            return [.. pictures.AsParallel().AsOrdered().Select(p => SvgDrawing.Draw(p.Name, building.Place, ToSvg(building, p.Level, isWinter), settings))];
        }
        catch (AggregateException errors) when (errors.InnerExceptions.All(static error => error is ContentException))
        {
            // Usually all levels report the same mistake.
            throw new ContentException([.. errors.InnerExceptions.SelectMany(static error => ((ContentException)error).Mistakes).Distinct()]);
        }
    }

    public string ToSvg(ContentFile file, int level) => ToSvg(Read(file), level);

    /// <summary>
    /// Returns the names of the pictures, one per level. Doesn't check the file, because templates need the names before it is built. A suffix in
    /// the file name moves behind the level: "Wall_2" becomes "Wall_01_2". Statues keep theirs in front: "Statue_Tomrel" becomes "Statue_Tomrel_01".
    /// Rubble has other names, which the attribute "names" lists.
    /// </summary>
    public static IEnumerable<string> GetPictureNames(ContentFile file)
    {
        if (ReadAttribute(file, "names") is { } names)
            return names.Split(' ');
        var levels = ReadCount(file, "levels") ?? 1;
        var (kind, variant) = !file.NameWithoutExtension.StartsWith("Statue", StringComparison.Ordinal) && file.NameWithoutExtension.IndexOf('_') is >= 0 and var underscore ? (file.NameWithoutExtension[..underscore], file.NameWithoutExtension[underscore..]) : (file.NameWithoutExtension, "");
        return Enumerable.Range(1, levels).Select(level => $"{kind}_{level:00}{variant}");
    }

    /// <summary>Returns how many levels, from the first one on, need pictures with snow.</summary>
    public static int CountWinterLevels(ContentFile file) => ReadCount(file, "winter") ?? 0;

    private static int? ReadCount(ContentFile file, string attribute) => int.TryParse(ReadAttribute(file, attribute), out var count) ? count : null;

    /// <summary>Returns the first attribute with this name, null if there is none. Doesn't parse the XML, because it may contain mistakes.</summary>
    private static string? ReadAttribute(ContentFile file, string attribute)
    {
        var text = file.ReadText();
        var at = text.IndexOf(attribute + "=\"", StringComparison.Ordinal);
        if (at < 0)
            return null;
        at += attribute.Length + 2;
        return text[at..text.IndexOf('"', at)];
    }

    private string ToSvg(SourceElement building, int level, bool isWinter = false)
        => BuildingDrawing.ToSvg(FigureModels.ReplaceModels(figures.Value, building, level), level, isWinter ? winterPaints : paints, isWinter);

    private SourceElement Read(ContentFile file) => TemplateExpander.Expand(file.ReadXml(), parts);

    internal static void AddPaints(Dictionary<string, Paint> paints, SourceElement list)
    {
        foreach (var attribute in list.Attributes)
        {
            paints[attribute.Name] = Color.TryParse(attribute.Value, out var color)
                ? new Paint(color)
                : throw new ContentException(attribute.Place, "BLD02", $"\"{attribute.Value}\" isn't a colour, such as ffcc00");
        }
    }
}

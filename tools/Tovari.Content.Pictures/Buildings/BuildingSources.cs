using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Reads buildings, and the parts and paints that they share.</summary>
internal sealed class BuildingSources
{
    public const string Ending = ".building";
    public const string PartsEnding = ".parts";
    public const string PaintsEnding = ".paints";

    private readonly TemplateSources parts = new();
    private readonly Dictionary<string, Paint> paints = [];
    private readonly Lazy<FigureSources> figures;

    /// <param name="shared">Files of parts and paints.</param>
    /// <param name="figures">Models that stand on buildings.</param>
    public BuildingSources(IEnumerable<ContentFile> shared, Lazy<FigureSources> figures)
    {
        this.figures = figures;
        foreach (var file in shared)
        {
            if (file.Ending == PartsEnding)
                parts.AddParts(file.ReadXml());
            else if (file.Ending == PaintsEnding)
                AddPaints(paints, file.ReadXml());
        }
    }

    /// <summary>One picture for each level, named "Castle_01" and so on.</summary>
    /// <param name="levels">Which of them, counted from 0 on; none for all.</param>
    public List<DrawnPicture> Draw(ContentFile file, AtlasSettings settings, Range? levels = null)
    {
        var (building, pictures) = (Read(file), Names(file).Select(static (name, i) => (Name: name, Level: i + 1)).Take(levels ?? Range.All).ToArray());
        return [.. pictures.AsParallel().AsOrdered().Select(p => SvgDrawing.Draw(p.Name, building.Place, ToSvg(building, p.Level), settings))];
    }

    public string ToSvg(ContentFile file, int level) => ToSvg(Read(file), level);

    /// <summary>
    /// Known before anything is checked, so that templates can name them. What follows a line in the file's name comes after the level:
    /// "Wall_2" draws "Wall_01_2". A statue's belongs to its name: "Statue_Tomrel_01".
    /// </summary>
    public static IEnumerable<string> Names(ContentFile file)
    {
        var text = file.ReadText();
        var at = text.IndexOf("levels=\"", StringComparison.Ordinal) + 8;
        var levels = at >= 8 && int.TryParse(text[at..text.IndexOf('"', at)], out var count) ? count : 1;
        var (kind, variant) = !file.ShortName.StartsWith("Statue", StringComparison.Ordinal) && file.ShortName.IndexOf('_') is >= 0 and var line ? (file.ShortName[..line], file.ShortName[line..]) : (file.ShortName, "");
        return Enumerable.Range(1, levels).Select(level => $"{kind}_{level:00}{variant}");
    }

    private string ToSvg(SourceElement building, int level) => BuildingDrawing.ToSvg(FigureModels.Add(figures.Value, building, level), level, paints);

    private SourceElement Read(ContentFile file) => TemplateExpander.Expand(file.ReadXml(), parts);

    internal static void AddPaints(Dictionary<string, Paint> paints, SourceElement list)
    {
        foreach (var attribute in list.Attributes)
        {
            paints[attribute.Name] = Color.TryParse(attribute.Value, out var color)
                ? new Paint(color)
                : throw new ContentException(attribute.Place, "BLD02", $"\"{attribute.Value}\" is no colour");
        }
    }
}

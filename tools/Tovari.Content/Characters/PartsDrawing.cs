using System.Security;
using System.Text;
using System.Text.RegularExpressions;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Writes an SVG file from a drawing that names parts and paints. An element whose name is a part's stands for that part, and its
/// attributes may change the part's paints. "hair-" is the darker and "hair+" the lighter shade of a paint.
/// </summary>
internal sealed partial class PartsDrawing(IEnumerable<SourceElement> parts)
{
    private const int MostSteps = 4;

    private static readonly string[] PaintedAttributes = ["fill", "stroke", "stop-color"];
    private static readonly HashSet<string> Shapes =
        ["g", "path", "circle", "ellipse", "rect", "line", "polygon", "polyline", "defs", "linearGradient", "radialGradient", "stop", "clipPath"];

    private readonly Dictionary<string, SourceElement> parts = parts.ToDictionary(static part => part["id"] ?? "");

    /// <param name="level">Of evolution or rarity. What has a higher "from" or a lower "to" is left out.</param>
    public byte[] ToSvg(SourceElement drawing, int level, Shot shot)
    {
        var size = $"width=\"{shot.Width}\" height=\"{shot.Height}\"";
        var svg = new StringBuilder($"<svg xmlns=\"http://www.w3.org/2000/svg\" {size} viewBox=\"{shot.Left} {shot.Top} {shot.Width} {shot.Height}\">")
            .Append($"<defs><clipPath id=\"shot\"><rect x=\"{shot.Left}\" y=\"{shot.Top}\" {size} rx=\"{(shot.IsRound ? shot.Width / 2 : 0)}\"/></clipPath></defs>")
            .Append("<g clip-path=\"url(#shot)\" stroke=\"#4a3548\" stroke-width=\"6\" stroke-linejoin=\"round\" stroke-linecap=\"round\">");
        if (shot.Backdrop != null)
            Write(new SourceElement(shot.Backdrop, drawing.Place), [drawing]);
        WriteAll(drawing.Children, [drawing]);
        return Encoding.UTF8.GetBytes(svg.Append("</g></svg>").ToString());

        void WriteAll(List<SourceElement> elements, List<SourceElement> owners)
        {
            foreach (var element in elements.Where(e => level >= Read(e, "from", 0) && level <= Read(e, "to", int.MaxValue)))
                Write(element, owners);
        }

        void Write(SourceElement element, List<SourceElement> owners)
        {
            if (Shapes.Contains(element.Name))
            {
                svg.Append('<').Append(element.Name);
                foreach (var attribute in element.Attributes.Where(static a => a.Name is not ("from" or "to")))
                    svg.Append($" {attribute.Name}=\"{SecurityElement.Escape(GetValue(attribute, owners))}\"");
                svg.Append('>');
                WriteAll(element.Children, owners);
                svg.Append("</").Append(element.Name).Append('>');
                return;
            }
            if (!parts.TryGetValue(element.Name, out var part))
                throw new ContentException(element.Place, "CHR01", $"There is no part \"{element.Name}\"{Spelling.Suggest(element.Name, parts.Keys)}");
            svg.Append(element["transform"] is { } transform ? $"<g transform=\"{SecurityElement.Escape(transform)}\">" : "<g>");
            WriteAll(part.Children, [element, .. owners, part]);
            svg.Append("</g>");
        }
    }

    private static int Read(SourceElement element, string name, int otherwise)
    {
        if (element.Find(name) is not { } attribute)
            return otherwise;
        return TextValues.TryParse<int>(attribute.Value, out var value)
            ? value
            : throw new ContentException(attribute.Place, "CHR02", $"{name} can't be \"{attribute.Value}\"");
    }

    /// <summary>The nearest owner that names a paint decides, and the part itself when no other does. A paint can be that of another.</summary>
    private static string GetValue(SourceAttribute attribute, List<SourceElement> owners)
    {
        if (!PaintedAttributes.Contains(attribute.Name) || PaintName().Match(attribute.Value) is not { Success: true } match)
            return attribute.Value;
        var name = match.Groups[1].Value;
        if (name == "none")
            return name;
        var value = name;
        for (var step = 0; step < MostSteps && owners.Select(owner => owner[value]).FirstOrDefault(static found => found != null) is { } next; step++)
            value = next;
        if (!FigurePaint.TryParse(value, out var paint))
            throw new ContentException(attribute.Place, "CHR03", $"There is no paint \"{value}\"");
        return match.Groups[2].Value switch
        {
            "-" => paint.Darker(0.22f).Hex,
            "+" => paint.Lighter(0.3f).Hex,
            _ => paint.Hex,
        };
    }

    [GeneratedRegex("^([a-z0-9]+)([+-]?)$")]
    private static partial Regex PaintName();

    /// <summary>What to show of a drawing, in its own units, and how many pixels each of them gets.</summary>
    public sealed record Shot(int Left, int Top, int Width, int Height, float Density)
    {
        /// <summary>A part to draw behind all else.</summary>
        public string? Backdrop { get; init; }

        public bool IsRound { get; init; }
    }
}

/*
 * Walks the element tree of one drawing twice: the first pass gathers the ids, the second compares
 * names, numbers, colours, path data and links with what is allowed. Run creates an instance for
 * the drawing, which holds the ids and the mistakes, and throws one ContentException with
 * everything found, so that an author can correct it all at once. The ids must be complete before
 * the second pass, because a fill or link can refer to an element further down.
 */
using System.Text.RegularExpressions;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Finds mistakes in SVG files that the drawing library doesn't report. The library would omit the faulty shape, for example, or paint it black.
/// </summary>
internal sealed partial class SvgCheck
{
    /// <summary>
    /// Compared with exact case, so "lineargradient" is reported. Filter primitives aren't listed:
    /// Check accepts names that begin with "fe".
    /// </summary>
    private static readonly string[] Elements =
    [
        "svg", "g", "defs", "symbol", "use", "path", "rect", "circle", "ellipse", "line", "polyline", "polygon", "image", "text", "style",
        "linearGradient", "radialGradient", "stop", "pattern", "clipPath", "mask", "marker", "filter", "title", "desc", "metadata", "a", "switch",
    ];

    /// <summary>
    /// SvgDrawing reads these names from the root element. A new one must be added here too, or Run
    /// rejects the files that use it.
    /// </summary>
    private static readonly string[] SpriteAttributes = ["data-pivot", "data-border", "data-density"];

    /// <summary>
    /// Only these attributes are compared with LengthPattern. One that is missing here, and has no
    /// case of its own in Check, passes with any value.
    /// </summary>
    private static readonly string[] NumberAttributes =
    [
        "x", "y", "x1", "y1", "x2", "y2", "cx", "cy", "r", "rx", "ry", "width", "height", "stroke-width", "opacity", "fill-opacity", "stroke-opacity",
    ];

    private readonly List<ContentMistake> mistakes = [];
    private readonly HashSet<string> ids = [];

    public static void Run(SourceElement drawing)
    {
        var check = new SvgCheck();
        check.CollectIds(drawing);
        // Either viewBox alone or both lengths are enough; a drawing with only a width is
        // reported.
        if (drawing.FindAttribute("viewBox") == null && (drawing.FindAttribute("width") == null || drawing.FindAttribute("height") == null))
            check.AddMistake(drawing.Place, "A drawing needs the attributes width and height, or viewBox");
        // Only the root is examined here, because the sprite's properties are read from it. Nested
        // elements can have other data- attributes.
        foreach (var attribute in drawing.Attributes.Where(a => a.Name.StartsWith("data-", StringComparison.Ordinal) && !SpriteAttributes.Contains(a.Name)))
            check.AddMistake(attribute.Place, $"Sprites have no attribute {attribute.Name}{Spelling.FormatSuggestion(attribute.Name, SpriteAttributes)}");
        check.Check(drawing);
        if (check.mistakes.Count > 0)
            throw new ContentException(check.mistakes);
    }

    /// <summary>
    /// Descends into every element, even those whose content Check skips, so a link to something
    /// inside them isn't reported.
    /// </summary>
    private void CollectIds(SourceElement element)
    {
        if (element["id"] is { } id)
            ids.Add(id);
        foreach (var child in element.Children)
            CollectIds(child);
    }

    /// <summary>
    /// Returning early skips the children as well. After an unknown element, however, the
    /// attributes and children are still checked, so one misspelt name doesn't hide further
    /// mistakes.
    /// </summary>
    private void Check(SourceElement element)
    {
        // Drawing programs store their own data in elements with a namespace prefix.
        if (element.Name.Contains(':') || element.Name is "metadata" or "style")
            return;
        if (element.Name == "text")
            AddMistake(element.Place, "Drawings can't contain text. Convert it to paths, or put a Label over the picture.");
        else if (!Elements.Contains(element.Name) && !element.Name.StartsWith("fe", StringComparison.Ordinal))
            AddMistake(element.Place, $"There is no element {element.Name}{Spelling.FormatSuggestion(element.Name, Elements)}");
        foreach (var attribute in element.Attributes)
            Check(element, attribute);
        foreach (var child in element.Children)
            Check(child);
    }

    private void Check(SourceElement element, SourceAttribute attribute)
    {
        var value = attribute.Value.Trim();
        switch (attribute.Name)
        {
            case "d":
                if (PathData.FindMistake(value) is { } mistake)
                    AddMistake(attribute.Place, mistake);
                break;
            case "points":
                if (!PointListPattern().IsMatch(value))
                    AddMistake(attribute.Place, "The attribute points must contain pairs of numbers");
                break;
            case "style":
                // Treats each declaration as an attribute: "fill:red;stroke-width:2" leads to two
                // more calls, for fill and stroke-width, which report the place of the whole style
                // attribute. The limit of 2 keeps further colons in the value, and the empty part
                // after a final semicolon is dropped.
                foreach (var part in value.Split(';').Select(p => p.Split(':', 2)).Where(p => p.Length == 2))
                    Check(element, new SourceAttribute(part[0].Trim(), part[1], attribute.Place));
                break;
            case "fill" or "stroke" or "stop-color" or "flood-color":
                CheckColor(attribute, value);
                break;
            case "href" or "xlink:href":
                CheckLink(element, attribute, value);
                break;
            default:
                if (NumberAttributes.Contains(attribute.Name) && !LengthPattern().IsMatch(value))
                    AddMistake(attribute.Place, $"{attribute.Name} must be a number, not \"{value}\"");
                break;
        }
    }

    private void CheckColor(SourceAttribute attribute, string value)
    {
        // For "url(#sky)", group 1 is "sky". A reference never reaches the colour tests below,
        // which would reject it.
        if (ReferencePattern().Match(value) is { Success: true } link)
        {
            if (!ids.Contains(link.Groups[1].Value))
                AddMistake(attribute.Place, $"No element of the drawing has the id {link.Groups[1].Value}{Spelling.FormatSuggestion(link.Groups[1].Value, ids)}");
            return;
        }
        // FromName doesn't fail for unknown names but returns a colour that isn't known. Names of
        // system colours, such as "Control", are known to .NET but have no place in a drawing.
        var isName = System.Drawing.Color.FromName(value) is { IsKnownColor: true, IsSystemColor: false };
        if (!isName && !ColorCodePattern().IsMatch(value) && value is not ("none" or "currentColor" or "inherit"))
            AddMistake(attribute.Place, $"\"{value}\" isn't a colour, such as #4a3548");
    }

    private void CheckLink(SourceElement element, SourceAttribute attribute, string value)
    {
        // The first branch applies to images alone. Elsewhere, only links that begin with # are
        // looked up among the ids, and other addresses pass.
        if (element.Name == "image" && !value.StartsWith("data:", StringComparison.Ordinal))
            AddMistake(attribute.Place, $"The picture {value} is a separate file. Embed it in the drawing.");
        else if (value.StartsWith('#') && !ids.Contains(value[1..]))
            AddMistake(attribute.Place, $"No element of the drawing has the id {value[1..]}{Spelling.FormatSuggestion(value[1..], ids)}");
    }

    private void AddMistake(SourcePlace place, string text) => mistakes.Add(new ContentMistake(place, "SVG05", text));

    [GeneratedRegex(@"^\s*(([+-]?(\d+\.?\d*|\.\d+)([eE][+-]?\d+)?)[\s,]*([+-]?(\d+\.?\d*|\.\d+)([eE][+-]?\d+)?)[\s,]*)+$")]
    private static partial Regex PointListPattern();

    /// <summary>
    /// A unit must follow the number directly. In "2em", the e isn't taken for an exponent, because
    /// no digits follow it.
    /// </summary>
    [GeneratedRegex(@"^([+-]?(\d+\.?\d*|\.\d+)([eE][+-]?\d+)?(px|pt|pc|mm|cm|in|em|ex|%)?|inherit|auto)$")]
    private static partial Regex LengthPattern();

    /// <summary>
    /// There is no anchor at the end, so a fallback colour after the bracket is allowed: "url(#sky)
    /// red" still matches.
    /// </summary>
    [GeneratedRegex(@"^url\(\s*['""]?#([^'"")]+)['""]?\s*\)")]
    private static partial Regex ReferencePattern();

    [GeneratedRegex(@"^(#([0-9a-fA-F]{3,4}|[0-9a-fA-F]{6}|[0-9a-fA-F]{8})|(rgb|hsl)a?\([\d\s.,%/]+\))$")]
    private static partial Regex ColorCodePattern();
}

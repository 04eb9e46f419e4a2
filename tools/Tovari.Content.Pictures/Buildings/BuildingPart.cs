using System.Text.RegularExpressions;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>An element of a building at one level. Attributes can depend on the level: "thatch 4:teal" is teal from level 4 on.</summary>
internal sealed partial class BuildingPart(SourceElement source, int level, Dictionary<string, Paint> paints, bool isWinter = false)
{
    public SourceElement Source => source;

    public string Name => source.Name;

    /// <summary>Whether the building is drawn with snow.</summary>
    public bool IsWinter => isWinter;

    /// <summary>The child elements that exist at the current level.</summary>
    public IEnumerable<BuildingPart> Children => source.Children.Select(child => new BuildingPart(child, level, paints, isWinter))
        .Where(child => child.Read("from", 0) <= level && child.Read("to", int.MaxValue) >= level);

    public bool HasAttribute(string name) => GetAttribute(name) != null;

    public string? GetAttribute(string name) => source.FindAttribute(name) is { } attribute ? SelectValueForLevel(attribute.Value) : null;

    public T Read<T>(string name, T fallback)
    {
        if (GetAttribute(name) is not { } text)
            return fallback;
        return ValueParser.TryParse<T>(text, out var value) ? value : throw CreateException(name, $"{name} has the invalid value \"{text}\"");
    }

    public Paint GetPaint(string name, string fallback) => FindPaintByName(name, GetAttribute(name) ?? fallback);

    public Paint GetPaint(string name, Paint fallback) => GetAttribute(name) is { } text ? FindPaintByName(name, text) : fallback;

    /// <summary>Returns the colour code of a paint: "gold", "gold+" for its lighter and "gold-" for its darker tone. Null if unknown.</summary>
    public string? FindColorCode(string text)
    {
        if (!paints.TryGetValue(text.TrimEnd('+', '-'), out var paint))
            return null;
        return (text[^1] switch { '+' => paint.Light, '-' => paint.Shade, _ => paint }).Hex;
    }

    /// <param name="attribute">The attribute with the mistake; empty for a mistake in the element itself.</param>
    public ContentException CreateException(string attribute, string text) => new(source.FindAttribute(attribute)?.Place ?? source.Place, "BLD01", text);

    private Paint FindPaintByName(string attribute, string text)
    {
        if (paints.TryGetValue(text, out var paint))
            return paint;
        return Color.TryParse(text, out var color)
            ? new Paint(color)
            : throw CreateException(attribute, $"There is no paint \"{text}\"{Spelling.FormatSuggestion(text, paints.Keys)}");
    }

    /// <summary>Returns the value that applies to the current level; null if all values are for higher levels.</summary>
    private string? SelectValueForLevel(string text)
    {
        if (!LevelPattern().IsMatch(text))
            return text;
        string? value = null;
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var colon = LevelPattern().IsMatch(word) ? word.IndexOf(':') : -1;
            if (colon < 0 || int.Parse(word[..colon]) <= level)
                value = word[(colon + 1)..];
        }
        return value;
    }

    [GeneratedRegex(@"(^|\s)\d+:")]
    private static partial Regex LevelPattern();
}

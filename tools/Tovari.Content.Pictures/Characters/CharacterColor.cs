/*
 * Wraps an engine colour for drawings: it is parsed from a name or colour text, mixed lighter or
 * darker into new values, and written as a hex string for output.
 */
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>A colour of character drawings. Common colours have names.</summary>
internal readonly record struct CharacterColor(Color Value)
{
    private static readonly Color Shade = new(0.29f, 0.21f, 0.34f);

    private static readonly Dictionary<string, string> ColorsByName = new()
    {
        ["skin"] = "f3cfa8", ["wood"] = "a9744f", ["bark"] = "7b4f3a", ["straw"] = "d8b365", ["steel"] = "9aa5b5", ["iron"] = "5d6273",
        ["dark"] = "453a4a", ["gold"] = "f4c04e", ["white"] = "fffaf0", ["red"] = "c9463f", ["green"] = "7fa65a", ["stone"] = "c9bfb0",
        ["horse"] = "9c6b49", ["chestnut"] = "b0703f", ["gray"] = "a39a97", ["spark"] = "8fe3f0", ["coral"] = "e8836a", ["mouth"] = "8f3d48",
        ["leather"] = "9a6844", ["leaf"] = "a3c974",
    };

    public string Hex => $"#{ToHexByte(Value.R)}{ToHexByte(Value.G)}{ToHexByte(Value.B)}";

    public static bool TryParse(string text, out CharacterColor paint)
    {
        // A text that isn't a known name is parsed as a colour itself. Names are case-sensitive,
        // so "Red" isn't looked up as "red". The out value is set even if parsing fails, so check
        // the result first.
        var known = Color.TryParse(ColorsByName.GetValueOrDefault(text, text), out var value);
        paint = new CharacterColor(value);
        return known;
    }

    public CharacterColor Lighter(float part) => new(Color.Lerp(Value, Color.White, part));

    /// <summary>
    /// Mixes towards a dark violet instead of black, so shades keep some colour.
    /// </summary>
    public CharacterColor Darker(float part) => new(Color.Lerp(Value, Shade, part));

    /// <summary>
    /// Clamping keeps two digits per channel: 1.2 becomes "ff", and 0.5 becomes "80".
    /// </summary>
    private static string ToHexByte(float part) => ((int)MathF.Round(Math.Clamp(part, 0, 1) * 255)).ToString("x2");
}

/*
 * Holds the palette of the sketches and turns colours into the text that SVG needs. TryParse takes
 * a name of the palette or a colour's own notation, Lighter and Darker derive shades as new
 * values, and Hex writes the result.
 */
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>The paints of the field, so that all its things look like one world.</summary>
internal readonly record struct SketchColor(Color Value)
{
    private static readonly Dictionary<string, string> Paints = new()
    {
        ["plaster"] = "f7efe0", ["stone"] = "c9bfb0", ["rock"] = "a39a97", ["wood"] = "a9744f", ["bark"] = "7b4f3a", ["plank"] = "c79668",
        ["teal"] = "4f8f97", ["coral"] = "d9735a", ["blue"] = "5b78a8", ["straw"] = "d8b365", ["purple"] = "8d6fa8", ["green"] = "7fa65a",
        ["grass"] = "a3c974", ["earth"] = "b98d63", ["soil"] = "8f6a4c", ["iron"] = "5d6273", ["steel"] = "9aa5b5", ["dark"] = "453a4a",
        ["gold"] = "f4c04e", ["wheat"] = "eec05a", ["milk"] = "f6f7fb", ["water"] = "7cc4dd", ["red"] = "c9463f", ["white"] = "fffaf0",
        ["leaf"] = "5f9a5c", ["blossom"] = "f2a6bd", ["pine"] = "4d8272", ["light"] = "ffe3a1", ["spark"] = "8fe3f0", ["grape"] = "6d5a94",
    };

    /// <summary>
    /// Darker mixes towards this dusky violet instead of black, which keeps shaded sides coloured.
    /// </summary>
    private static readonly SketchColor Shade = new(new Color(0.29f, 0.21f, 0.34f));

    /// <summary>
    /// Leaves out alpha; the pen writes opacity as a separate attribute.
    /// </summary>
    public string Hex => $"#{Byte(Value.R)}{Byte(Value.G)}{Byte(Value.B)}";

    public static bool TryParse(string text, out SketchColor color)
    {
        // A text that isn't in the palette is passed on unchanged, so a sketch can also use a
        // plain colour value.
        var known = Color.TryParse(Paints.GetValueOrDefault(text, text), out var value);
        color = new SketchColor(value);
        return known;
    }

    public SketchColor Lighter(float part) => new(Color.Lerp(Value, Color.White, part));

    public SketchColor Darker(float part) => new(Color.Lerp(Value, Shade.Value, part));

    /// <summary>
    /// Clamping keeps the number within two digits, and x2 keeps a leading zero: 0.5 becomes 80 and
    /// 0 becomes 00.
    /// </summary>
    private static string Byte(float part) => ((int)MathF.Round(Math.Clamp(part, 0, 1) * 255)).ToString("x2");
}

using SkiaSharp;

namespace Tovari.Engine;

/// <summary>
/// The fonts of Windows and macOS. There the drawing library has the system's own service: it knows each family by its names in all
/// languages, also those that only this user has.
/// </summary>
internal static class SystemFonts
{
    private static readonly Dictionary<string, FontFace> Opened = [];

    /// <summary>See <see cref="InstalledFonts.Find"/>.</summary>
    public static FontFace? Find(string family, bool bold) => Open(SKFontManager.Default.MatchFamily(family, Style(bold)));

    /// <summary>The one that this system takes for such characters in a Japanese text, or null.</summary>
    public static FontFace? FindWith(string characters, bool bold)
        => Open(SKFontManager.Default.MatchCharacter(null, Style(bold), ["ja"], char.ConvertToUtf32(characters, 0)));

    private static SKFontStyle Style(bool bold) => bold ? SKFontStyle.Bold : SKFontStyle.Normal;

    private static FontFace? Open(SKTypeface? typeface)
    {
        if (typeface == null || !FontFace.HasShapes(typeface))
            return null;
        var name = $"{typeface.FamilyName} {typeface.FontWeight}";
        // The service hands out the same typeface to all who ask, and lets nobody close it.
        return Opened.TryGetValue(name, out var known) ? known : Opened[name] = new FontFace(typeface, () => typeface);
    }
}

using SkiaSharp;

namespace Tovari.Engine;

/// <summary>Finds fonts on Windows and macOS, where Skia uses the system's font service.</summary>
internal static class SystemFonts
{
    private static readonly Dictionary<string, FontFace> FacesByNameAndWeight = [];

    /// <summary>See <see cref="InstalledFonts.Find"/>.</summary>
    public static FontFace? Find(string family, bool bold) => GetOrCreateFace(SKFontManager.Default.MatchFamily(family, GetStyle(bold)));

    /// <summary>Returns the face that the system uses for the first of these characters in a Japanese text, or null.</summary>
    public static FontFace? FindFaceWith(string characters, bool bold)
        => GetOrCreateFace(SKFontManager.Default.MatchCharacter(null, GetStyle(bold), ["ja"], char.ConvertToUtf32(characters, 0)));

    private static SKFontStyle GetStyle(bool bold) => bold ? SKFontStyle.Bold : SKFontStyle.Normal;

    private static FontFace? GetOrCreateFace(SKTypeface? typeface)
    {
        if (typeface == null || !FontFace.HasOutlines(typeface))
            return null;
        var name = $"{typeface.FamilyName} {typeface.FontWeight}";
        // The face may open and dispose of the same typeface repeatedly, because Dispose has no effect on typefaces from SKFontManager.
        return FacesByNameAndWeight.TryGetValue(name, out var known) ? known : FacesByNameAndWeight[name] = new FontFace(typeface, () => typeface);
    }
}

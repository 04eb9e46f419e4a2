namespace Tovari;

public enum TrueTypeFonts
{
    NONE,
    RODINPRO_B,
    MATISSEPRO_B,
    MATISSEPRO_EB,
}

/// <summary>Fonts that can have pictures in place of letters and digits, named after their files.</summary>
public enum BitmapFonts
{
    NONE,
    VKFONT_A,
    VKFONT_B,
    VKFONT_C,
    VKFONT_D,
    VKFONT_E,
    VKFONT_EVOLUTION,
    VKFONT_STARS,
    VKFONT_F,
    VKFONT_G,
}

public static partial class UIUtils
{
    private static readonly string[] TrueTypeFontFiles = ["", "FOT-RODINPRO-B.OTF", "FOT-MATISSEPRO-B.OTF", "FOT-MatissePro-EB.otf"];

    private static readonly string[] BitmapFontNames =
        ["", "VKFont_A", "VKFont_B", "VKFont_C", "VKFont_D", "VKFont_E", "VKFont_Evolution", "VKFont_Stars", "VKFont_F", "VKFont_G"];

    /// <summary>Returns the font with this name, or <c>NONE</c> if the name is unknown.</summary>
    public static TrueTypeFonts GetTTFFromName(string? name)
        => (TrueTypeFonts)Math.Max(Array.FindIndex(TrueTypeFontFiles, 1, file => FileUtils.RemoveExtension(file) == name), 0);

    public static string GetTTFPath(TrueTypeFonts font)
        => font is > TrueTypeFonts.NONE and <= TrueTypeFonts.MATISSEPRO_EB ? "LocalData/UI/Fonts/" + TrueTypeFontFiles[(int)font] : "";

    /// <inheritdoc cref="GetTTFFromName"/>
    public static BitmapFonts GetBitmapFontFromName(string? name) => (BitmapFonts)Math.Max(Array.IndexOf(BitmapFontNames, name, 1), 0);

    public static string GetBitmapFontPath(BitmapFonts font)
        => font is > BitmapFonts.NONE and <= BitmapFonts.VKFONT_G ? "UI/UIResource/Fonts/" + BitmapFontNames[(int)font] : "";
}

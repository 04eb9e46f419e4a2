using System.Globalization;
using System.Text;

namespace Tovari.Engine;

/// <summary>
/// Letters of installed fonts. Pictures can replace some of them. A character that the first family lacks is taken from the next one that has it,
/// otherwise from any installed font.
/// </summary>
public sealed class Font
{
    internal static readonly string[] SansFamilies =
    [
        "Noto Sans CJK JP", "Noto Sans JP", "IPAexGothic", "IPAPGothic", "IPAGothic", "VL PGothic", "VL Gothic",
        // On Windows and macOS.
        "Yu Gothic UI", "Meiryo UI", "MS PGothic", "Hiragino Sans", "Hiragino Kaku Gothic ProN",
    ];

    internal static readonly string[] SerifFamilies =
    [
        "Noto Serif CJK JP", "Noto Serif JP", "IPAexMincho", "IPAPMincho", "IPAMincho", "Yu Mincho", "MS PMincho", "Hiragino Mincho ProN",
        .. SansFamilies,
    ];

    /// <summary>Decorative letters, for titles, buttons and large numbers.</summary>
    internal static readonly string[] DisplayFamilies = ["RocknRoll One", .. SansFamilies];

    private static readonly Lazy<Font> LazySans = new(() => new Font(SansFamilies));

    // Glyphs by code point, in 0x1100 blocks of 256. Each block is created when the first of its glyphs is needed.
    private readonly Glyph?[]?[] regularGlyphs = new Glyph?[0x1100][];
    private readonly Glyph?[]?[] boldGlyphs = new Glyph?[0x1100][];
    private readonly IReadOnlyList<string> families;
    private readonly FontFace regularFace;
    private readonly FontFace boldFace;
    private readonly bool alwaysBold;
    private readonly Dictionary<int, Glyph> pictureGlyphs = [];

    /// <summary>Uses the first family that is installed, otherwise any font with Japanese letters.</summary>
    /// <exception cref="PlatformNotSupportedException">None of the families is installed, and no other font has Japanese letters.</exception>
    public Font(IReadOnlyList<string> families, bool isBold = false)
    {
        this.families = families;
        regularFace = FindFace(families, false);
        boldFace = FindFace(families, true);
        alwaysBold = isBold;
    }

    /// <summary>The Japanese sans-serif font.</summary>
    public static Font Sans => LazySans.Value;

    /// <summary>Reads a font file, see <see cref="FontDescription"/>.</summary>
    /// <exception cref="FormatException">A line is invalid. The message contains its number.</exception>
    public static Font Parse(string description, Func<string, Sprite?> findSprite) => FontDescription.Read(description, findSprite);

    /// <summary>Replaces a character with a picture. Must be called before the character is first used, because glyphs are cached.</summary>
    /// <param name="advance">Distance to the next letter, relative to the font size.</param>
    internal void SetPicture(Rune character, FontPicture picture, float advance)
        => pictureGlyphs[character.Value] = new Glyph(regularFace, 0, advance, false, picture);

    /// <summary>Thread-safe: glyphs are immutable, and references are written atomically.</summary>
    internal Glyph GetGlyph(int codePoint, bool isBold)
    {
        isBold |= alwaysBold;
        var blocks = isBold ? boldGlyphs : regularGlyphs;
        var block = blocks[codePoint >> 8] ??= new Glyph?[256];
        return block[codePoint & 255] ??= CreateGlyph(codePoint, isBold);
    }

    private Glyph CreateGlyph(int codePoint, bool isBold)
    {
        if (pictureGlyphs.TryGetValue(codePoint, out var picture))
            return picture;
        var face = isBold ? boldFace : regularFace;
        if (IsInvisible(new Rune(codePoint)))
            // A blank without width.
            return new Glyph(face, face.GetGlyphId(' '), 0, false);
        var id = face.GetGlyphId(codePoint);
        if (id == 0 && FindFallbackFace(codePoint, isBold) is { } other)
        {
            face = other;
            id = face.GetGlyphId(codePoint);
        }
        return new Glyph(face, id, face.GetAdvance(id), isBold && !face.IsBold);
    }

    private FontFace? FindFallbackFace(int codePoint, bool isBold)
        => families.Select(f => InstalledFonts.Find(f, isBold)).FirstOrDefault(f => f?.GetGlyphId(codePoint) > 0)
            ?? InstalledFonts.FindFaceWith(char.ConvertFromUtf32(codePoint), isBold);

    /// <summary>Whether the character is never visible, such as a variation selector. Players can enter such characters in their texts.</summary>
    private static bool IsInvisible(Rune it)
        => it.Value is >= 0xFE00 and <= 0xFE0F or >= 0xE0100 and <= 0xE01EF || Rune.GetUnicodeCategory(it) is UnicodeCategory.Control or UnicodeCategory.Format;

    private static FontFace FindFace(IReadOnlyList<string> families, bool isBold)
        => families.Select(f => InstalledFonts.Find(f, isBold)).FirstOrDefault(f => f != null)
            ?? InstalledFonts.FindFaceWith("あア漢、", isBold)
            ?? throw new PlatformNotSupportedException("No installed font has Japanese letters. Install one, such as the package fonts-noto-cjk.");
}

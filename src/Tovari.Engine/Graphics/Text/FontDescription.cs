using System.Globalization;
using System.Text;

namespace Tovari.Engine;

/// <summary>
/// Reads a font file. Each line holds one setting; "//" starts a comment:
/// <code>
/// letters sans bold            // or serif, display, or installed families: letters Noto Serif CJK JP, IPAexMincho
/// size 40                      // in the lines below, a picture 40 pixels high is as high as a letter, others in proportion
/// d UI/UIResource/Images/Atlases/Common:icon_gold scale 1.2     // a picture that replaces "d"
/// 7 LocalData/UI/Fonts/DamageFont:DamageFont_7 advance 22 offset 1 -2 tinted
/// </code>
/// Advance and offset are in pixels of the picture. By default the advance is the picture's width. Without size and scale, every picture is as high
/// as a letter. Tinted pictures take the colours of the text.
/// </summary>
internal sealed class FontDescription(Func<string, Sprite?> findSprite)
{
    private readonly List<(Rune Character, FontPicture Picture, float Advance)> pictures = [];
    private string familyNames = "sans";
    private bool bold;
    private float size;

    public static Font Read(string text, Func<string, Sprite?> findSprite)
    {
        var description = new FontDescription(findSprite);
        foreach (var (line, mistake) in description.ReadAndCollectMistakes(text))
            throw new FormatException($"line {line}: {mistake}");
        return description.CreateFont();
    }

    /// <summary>Returns the mistakes of a font file. Doesn't need any installed fonts.</summary>
    public static List<(int Line, string Text)> Check(string text, Func<string, Sprite?> findSprite) => new FontDescription(findSprite).ReadAndCollectMistakes(text);

    private List<(int Line, string Text)> ReadAndCollectMistakes(string text)
    {
        var mistakes = new List<(int Line, string Text)>();
        var number = 0;
        foreach (var line in text.EnumerateLines())
        {
            number++;
            var remark = line.IndexOf("//");
            var words = (remark < 0 ? line : line[..remark]).ToString().Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0)
                continue;
            try
            {
                ReadLine(words);
            }
            catch (FormatException error)
            {
                mistakes.Add((number, error.Message));
            }
        }
        return mistakes;
    }

    private void ReadLine(string[] words)
    {
        if (words.Length < 2)
            throw new FormatException($"Expected a value after \"{words[0]}\"");
        if (words[0] == "letters")
            ReadFamilyNames(words);
        else if (words[0] == "size")
            size = ReadNumber(words, 1);
        else if (Rune.DecodeFromUtf16(words[0], out var character, out var length) == 0 && length == words[0].Length)
            ReadPicture(character, words);
        else
            throw new FormatException($"{words[0]} is neither a single character nor one of the words \"letters\" and \"size\"");
    }

    private void ReadFamilyNames(string[] words)
    {
        bold = words.Length > 2 && words[^1] == "bold";
        familyNames = string.Join(' ', words[1..(bold ? ^1 : ^0)]);
    }

    private void ReadPicture(Rune character, string[] words)
    {
        var sprite = findSprite(words[1]) ?? throw new FormatException($"There is no picture {words[1]}");
        var (advance, x, y, scale, tinted) = ((float)sprite.Width, 0f, 0f, 1f, false);
        for (var i = 2; i < words.Length; i++)
        {
            switch (words[i])
            {
                case "advance":
                    advance = ReadNumber(words, ++i);
                    break;
                case "offset":
                    x = ReadNumber(words, ++i);
                    y = ReadNumber(words, ++i);
                    break;
                case "scale":
                    scale = ReadNumber(words, ++i);
                    break;
                case "tinted":
                    tinted = true;
                    break;
                default:
                    throw new FormatException($"Unknown word {words[i]}");
            }
        }
        // Size of one pixel of the picture, relative to the font size.
        var pixelSize = scale / (size > 0 ? size : sprite.Height);
        // Smaller and larger pictures are centred in the line.
        var bottom = y * pixelSize + (1 - sprite.Height * pixelSize) / 2;
        pictures.Add((character, new FontPicture(sprite, x * pixelSize, bottom, sprite.Width * pixelSize, sprite.Height * pixelSize, tinted), advance * pixelSize));
    }

    private Font CreateFont()
    {
        var font = familyNames switch
        {
            "sans" => new Font(Font.SansFamilies, bold),
            "serif" => new Font(Font.SerifFamilies, bold),
            // If the decorative font isn't installed, its replacement is bold: plain letters would be too thin for titles and buttons.
            "display" => new Font(Font.DisplayFamilies, bold || InstalledFonts.Find(Font.DisplayFamilies[0], bold) == null),
            _ => new Font(familyNames.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries), bold),
        };
        foreach (var (character, picture, advance) in pictures)
            font.SetPicture(character, picture, advance);
        return font;
    }

    private static float ReadNumber(string[] words, int index)
        => index < words.Length && float.TryParse(words[index], NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
            ? value
            : throw new FormatException($"Expected a number after \"{words[Math.Min(index, words.Length) - 1]}\"");
}

/*
 * Renders the drawing once per size as PNG, then writes the ICO header, one directory entry per
 * picture and the pictures themselves, in the order of the sizes.
 */
using System.Text;

namespace Tovari.Content;

/// <summary>Converts a drawing to the icon of a Windows program, which contains a picture for each common size.</summary>
internal static class WindowsIcon
{
    private static readonly int[] Sizes = [16, 20, 24, 32, 40, 48, 64, 96, 256];

    public static void Write(string drawing, string icon)
    {
        var source = new ContentFile(Path.GetFileName(drawing), drawing);
        // Drawn at density 1 only to measure it: if it is 512 wide, 32 pixels need a density of
        // 0.0625.
        var drawingWidth = SvgDrawing.Draw(source, new AtlasSettings { Density = 1 }).Width;
        var pictures = Array.ConvertAll(Sizes, size =>
        {
            var picture = SvgDrawing.Draw(source, new AtlasSettings { Density = (float)size / drawingWidth });
            return Pixels.ToPng(picture.Pixels, picture.Width, picture.Height);
        });
        // Created after all drawing, so that a drawing that fails leaves an existing icon
        // untouched.
        using var file = new BinaryWriter(File.Create(icon), Encoding.ASCII);
        file.Write((short)0);
        file.Write((short)1);
        file.Write((short)Sizes.Length);
        // The first picture follows the header and nine entries, at 6 + 16 * 9 = 150.
        var offset = 6 + 16 * Sizes.Length;
        foreach (var (size, picture) in Sizes.Zip(pictures))
        {
            // The format stores 256 as 0.
            file.Write((byte)size);
            file.Write((byte)size);
            // Two one-byte fields: no palette, and a reserved 0.
            file.Write((short)0);
            file.Write((short)1);
            file.Write((short)32);
            file.Write(picture.Length);
            file.Write(offset);
            offset += picture.Length;
        }
        foreach (var picture in pictures)
            file.Write(picture);
    }
}

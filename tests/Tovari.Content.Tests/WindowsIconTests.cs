/*
 * Converts a small SVG drawing to a Windows icon and checks its size and two of its pixels.
 */
using SkiaSharp;

namespace Tovari.Content;

public class WindowsIconTests
{
    [Fact]
    public void A_Windows_icon_shows_the_drawing_it_was_made_from()
    {
        var folder = Directory.CreateTempSubdirectory();
        var (drawing, icon) = (Path.Combine(folder.FullName, "shield.svg"), Path.Combine(folder.FullName, "shield.ico"));
        // The red square covers 16 to 48 of 64 units, hence 64 to 192 of 256 pixels: 128 is inside
        // and 8 outside.
        File.WriteAllText(drawing, """<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64"><path d="M16 16H48V48H16Z" fill="#ff0000"/></svg>""");

        WindowsIcon.Write(drawing, icon);

        using var picture = SKBitmap.Decode(icon);
        folder.Delete(recursive: true);
        Assert.Equal((256, 256), (picture.Width, picture.Height));
        Assert.Equal((SKColors.Red, SKColors.Empty), (picture.GetPixel(128, 128), picture.GetPixel(8, 8)));
    }
}

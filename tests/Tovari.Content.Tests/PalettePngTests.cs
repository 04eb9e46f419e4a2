using SkiaSharp;

namespace Tovari.Content.Tests;

public class PalettePngTests
{
    /// <summary>The picture has a gradient with more colours than a palette holds, a plain area and a transparent area.</summary>
    [Fact]
    public void Reducing_a_picture_to_256_colours_preserves_its_appearance()
    {
        const int Side = 64;
        var pixels = new byte[Side * Side * 4];
        for (var i = 0; i < Side * Side; i++)
        {
            var (x, y) = (i % Side, i / Side);
            byte[] color = x < 16 ? [200, 40, 90, 255] : y < 16 ? [0, 0, 0, 0] : [(byte)(x * 4), (byte)(y * 4), 128, 255];
            color.CopyTo(pixels, i * 4);
        }

        using var picture = SKBitmap.Decode(PalettePng.Write(pixels, Side, Side));
        Assert.Equal((Side, Side), (picture.Width, picture.Height));
        Assert.Equal(new SKColor(200, 40, 90), picture.GetPixel(3, 50));
        Assert.Equal(0, picture.GetPixel(40, 5).Alpha);
        // Single pixels may differ, but not the average of an area.
        foreach (var (left, top) in new[] { (20, 20), (40, 30), (52, 52) })
        {
            var area = Enumerable.Range(0, 64).Select(i => (X: left + i % 8, Y: top + i / 8)).ToList();
            Assert.Equal(area.Average(p => p.X * 4), area.Average(p => (double)picture.GetPixel(p.X, p.Y).Red), 3.0);
            Assert.Equal(area.Average(p => p.Y * 4), area.Average(p => (double)picture.GetPixel(p.X, p.Y).Green), 3.0);
        }
    }
}

using System.Xml.Linq;
using Tovari.Engine;

namespace Tovari.Content.Tests;

public sealed class SpriteTests
{
    /// <summary>Maximum width of the strip that an edge may cut off, in units of the drawing. Players don't notice such a thin strip.</summary>
    private const int MaxCutLength = 2;

    [Fact]
    public void No_sprite_is_cut_off_at_its_edge()
    {
        var drawings = Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "Sprites"), "*.svg", SearchOption.AllDirectories);
        Assert.NotEmpty(drawings);
        // rush.svg is repeated horizontally: its streaks continue in the next copy.
        Assert.Empty(drawings.AsParallel().Where(IsCut).Select(Path.GetFileName).Where(static name => name != "rush.svg"));
    }

    /// <summary>
    /// Returns whether the drawing continues more than <see cref="MaxCutLength"/> beyond an edge. Ignores edges that it fills almost completely, as
    /// backgrounds do.
    /// </summary>
    private static bool IsCut(string file)
    {
        const int margin = MaxCutLength + 1;
        var drawing = XElement.Load(file);
        var area = drawing.Attribute("viewBox")?.Value.Split(' ').Select(float.Parse).ToArray() ?? [0, 0, (float)drawing.Attribute("width")!, (float)drawing.Attribute("height")!];
        drawing.SetAttributeValue("viewBox", $"{area[0] - margin} {area[1] - margin} {area[2] + 2 * margin} {area[3] + 2 * margin}");
        drawing.SetAttributeValue("width", area[2] + 2 * margin);
        drawing.SetAttributeValue("height", area[3] + 2 * margin);
        drawing.SetAttributeValue("data-density", 1);
        var picture = SvgDrawing.Draw(file, new SourcePlace(file, 1, 1), drawing.ToString(), new AtlasSettings());
        var (right, bottom) = (picture.Width - 1, picture.Height - 1);
        return IsCutAt(bottom, static (along, depth) => (depth, along)) || IsCutAt(bottom, (along, depth) => (right - depth, along))
            || IsCutAt(right, static (along, depth) => (along, depth)) || IsCutAt(right, (along, depth) => (along, bottom - depth));

        bool IsCutAt(int length, Func<int, int, (int X, int Y)> toPixel) => Count(length, toPixel, 0) > 0 && Count(length, toPixel, margin) < length * 9 / 10;

        int Count(int length, Func<int, int, (int X, int Y)> toPixel, int depth) => Enumerable.Range(0, length).Count(along =>
        {
            var (x, y) = toPixel(along, depth);
            return picture.Pixels[(y * picture.Width + x) * 4 + 3] > 128;
        });
    }
}

/*
 * Renders each given source file to pictures and lays them out on a single PNG sheet of fixed
 * width. The file extension decides which class draws a source, and the files it shares with
 * others are found through the content folder above it. Each source starts a new line on the sheet
 * and wraps onto further lines when its pictures don't fit. All drawing happens before the bitmap
 * is created, because its height depends on the finished lines.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tovari.Content;

/// <summary>Writes a preview picture with all levels of the given buildings. Also accepts characters, figures and paintings.</summary>
internal static class BuildingPreview
{
    private const int Gap = 12;
    private const int Width = 1900;

    private static readonly SKColor BackgroundColor = new(0xa6, 0xc0, 0x74);

    /// <param name="density">Pixels per unit of the drawing.</param>
    public static void Write(string picture, IEnumerable<string> buildings, float density)
    {
        var rows = buildings.Select(path => Draw(path, density)).ToList();
        var lines = rows.SelectMany(SplitIntoLines).ToList();
        // A line is as high as its tallest picture. One gap follows each line and another precedes
        // the first, in step with how top advances below.
        using var sheet = new SKBitmap(Width, lines.Sum(static line => line.Max(static p => p.Height) + Gap) + Gap);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(BackgroundColor);
        var top = Gap;
        foreach (var line in lines)
        {
            var (left, height) = (Gap, line.Max(static p => p.Height));
            foreach (var level in line)
            {
                DrawPicture(canvas, level, left, top + height - level.Height);
                left += level.Width + Gap;
            }
            top += height + Gap;
        }
        using var file = File.Create(picture);
        sheet.Encode(file, SKEncodedImageFormat.Png, 90);
    }

    private static List<DrawnPicture> Draw(string path, float density)
    {
        var file = new FileInfo(path);
        var content = file.Directory!;
        // Searches upwards for the content folder, which contains the folder "Masters".
        while (content.Parent != null && content.GetDirectories("Masters").Length == 0)
            content = content.Parent;
        var pool = new SourcePool(content.FullName);
        var files = pool.RemainingFiles;
        // Throws if the pool doesn't have the file, as for .md files and paths with a part that
        // starts with a dot.
        var source = files.First(f => f.FullPath == file.FullName);
        if (source.Extension == CharacterDrawing.FileExtension)
            return new CharacterDrawing(source, new DrawingReader(files.Where(f => f.Folder == source.Folder + "/Parts"))).DrawPreview(density);
        if (source.Extension == Painting.FileExtension)
            return [new Painting(source, files.Where(Painting.IsShared)).Draw(new AtlasSettings { Density = density })];
        var (settings, figures) = (new AtlasSettings { Density = density }, FigureSources.GetShared(pool));
        if (source.Extension == FigureSources.FileExtension)
            return figures.Value.Draw(source, settings);
        var buildings = new BuildingSources(files.Where(f => f.Folder == source.Folder), figures);
        // The range picks the first levels only: with 5 levels and a winter count of 2, five
        // normal pictures are followed by two with snow. A count of 0 adds none.
        return [.. buildings.Draw(source, settings), .. buildings.Draw(source, settings, ..BuildingSources.CountWinterLevels(source), isWinter: true)];
    }

    private static IEnumerable<List<DrawnPicture>> SplitIntoLines(List<DrawnPicture> levels)
    {
        var line = new List<DrawnPicture>();
        foreach (var level in levels)
        {
            // The two extra gaps are the margins at the left and right edge. Pictures 300 wide fit
            // six to a line: 5 * 312 + 300 + 24 = 1884, while a seventh would need 2196. The count
            // check lets a picture wider than the sheet have a line to itself, instead of yielding
            // an empty line before it.
            if (line.Count > 0 && line.Sum(static p => p.Width + Gap) + level.Width + Gap * 2 > Width)
            {
                yield return line;
                line = [];
            }
            line.Add(level);
        }
        yield return line;
    }

    private static void DrawPicture(SKCanvas canvas, DrawnPicture picture, int left, int top)
    {
        var pinned = GCHandle.Alloc(picture.Pixels, GCHandleType.Pinned);
        // Expects four bytes per pixel and rows without padding. The image gets its own copy of
        // the pixels, so the array can be unpinned before the image is drawn.
        using var image = SKImage.FromPixelCopy(new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), pinned.AddrOfPinnedObject());
        pinned.Free();
        canvas.DrawImage(image, left, top, SKSamplingOptions.Default);
    }
}

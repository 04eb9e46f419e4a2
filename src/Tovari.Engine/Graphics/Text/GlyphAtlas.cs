using System.Numerics;
using SkiaSharp;

namespace Tovari.Engine;

/// <summary>
/// Draws letters when they are first needed and caches them in shared textures, the pages. If there are too many pages, the oldest are removed, and
/// layouts must request their letters again.
/// </summary>
internal sealed class GlyphAtlas : WorldModule
{
    /// <summary>In pixels. Larger letters are scaled up from this size.</summary>
    public const int MaxSize = 256;

    /// <summary>Can be exceeded, see <see cref="MinSecondsBetweenRemovals"/>.</summary>
    private const int MaxPages = 8;

    // Minimum time before pages are removed again. If a screen shows more letters than fit, pages are added instead of removing one in every frame.
    private const double MinSecondsBetweenRemovals = 5;

    /// <summary>In pixels. A letter can be larger than its font size, especially with an outline.</summary>
    private const int DrawingBufferSide = 2 * MaxSize;

    private readonly Dictionary<GlyphKey, GlyphImage> images = [];
    private readonly List<GlyphPage> pages = [];
    private readonly List<GlyphPage> recentlyRemovedPages = [];
    private readonly List<GlyphPage> freePages = [];
    private readonly SKBitmap drawingBuffer = new(new SKImageInfo(DrawingBufferSide, DrawingBufferSide, SKColorType.Alpha8));
    private readonly SKPaint paint = new() { IsAntialias = true, Color = SKColors.White, StrokeJoin = SKStrokeJoin.Round };
    private SKCanvas canvas = null!;
    private double lastRemovalTime = double.NegativeInfinity;

    /// <summary>Incremented when letters were removed. Earlier texture coordinates may then be invalid.</summary>
    public int Generation { get; private set; }

    public int PageCount => pages.Count;

    public GlyphImage Get(in GlyphKey key, FontFace face)
    {
        if (!images.TryGetValue(key, out var image))
            images.Add(key, image = Draw(key, face));
        return image;
    }

    /// <summary>Returns any page, for callers that only need <see cref="GlyphPage.Dot"/>.</summary>
    public GlyphPage GetAnyPage()
    {
        if (pages.Count == 0)
            AddPage();
        return pages[^1];
    }

    /// <summary>
    /// Converts a size to half pixels. Sizes above 64 pixels are rounded to whole pixels, and those above 128 to even ones. That isn't visible, and
    /// limits the number of sizes that a growing text needs.
    /// </summary>
    public static ushort ToHalfPixels(float size)
    {
        var halves = Math.Clamp((int)MathF.Round(size * 2), 2, MaxSize * 2);
        var step = halves <= 128 ? 1 : halves <= 256 ? 2 : 4;
        return (ushort)((halves + step / 2) / step * step);
    }

    protected internal override void Attach() => canvas = new SKCanvas(drawingBuffer);

    protected internal override void Detach()
    {
        canvas.Dispose();
        drawingBuffer.Dispose();
        paint.Dispose();
    }

    private GlyphImage Draw(in GlyphKey key, FontFace face)
    {
        using var shape = face.GetOutline(key.Id, key.HalfPixels / 2f, key.Embolden, key.Slant);
        if (shape == null)
            return default;

        var outline = key.OutlineQuarters / 4f;
        var bounds = shape.TightBounds;
        // One transparent pixel on all sides, so that the edges stay smooth when the text is moved or scaled.
        var left = (int)MathF.Floor(bounds.Left - outline) - 1;
        var top = (int)MathF.Floor(bounds.Top - outline) - 1;
        var width = Math.Min((int)MathF.Ceiling(bounds.Right + outline) + 1 - left, DrawingBufferSide);
        var height = Math.Min((int)MathF.Ceiling(bounds.Bottom + outline) + 1 - top, DrawingBufferSide);

        canvas.Clear(SKColors.Transparent);
        canvas.Save();
        canvas.Translate(-left, -top);
        paint.Style = outline > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
        paint.StrokeWidth = outline * 2;
        canvas.DrawPath(shape, paint);
        canvas.Restore();

        var page = Place(width, height, out var x, out var y);
        page.Write(x, y, width, height, drawingBuffer.GetPixelSpan(), drawingBuffer.RowBytes);
        var scale = 1f / GlyphPage.Side;
        return new GlyphImage(page, left, -top - height, width, height, new Vector2(x, y) * scale, new Vector2(x + width, y + height) * scale);
    }

    private GlyphPage Place(int width, int height, out int x, out int y)
    {
        foreach (var page in pages)
        {
            if (page.TryPlace(width, height, out x, out y))
                return page;
        }
        AddPage().TryPlace(width, height, out x, out y);
        return pages[^1];
    }

    private GlyphPage AddPage()
    {
        if (pages.Count >= MaxPages && World.Clock.RealNow - lastRemovalTime >= MinSecondsBetweenRemovals)
            RemoveOldestPages();
        pages.Add(ReuseFreePage() ?? new GlyphPage());
        return pages[^1];
    }

    private void RemoveOldestPages()
    {
        freePages.AddRange(recentlyRemovedPages);
        recentlyRemovedPages.Clear();
        // One more than the excess, to make room for the page that is added next.
        var count = pages.Count - MaxPages + 1;
        // The current frame may still need these pages, so they are reused after the next removal at the earliest.
        recentlyRemovedPages.AddRange(pages[..count]);
        pages.RemoveRange(0, count);
        // .NET allows the removal of entries while a dictionary is enumerated.
        foreach (var (key, image) in images)
        {
            if (image.Page != null && recentlyRemovedPages.Contains(image.Page))
                images.Remove(key);
        }
        lastRemovalTime = World.Clock.RealNow;
        Generation++;
    }

    private GlyphPage? ReuseFreePage()
    {
        if (freePages.Count == 0)
            return null;
        var page = freePages[^1];
        freePages.RemoveAt(freePages.Count - 1);
        page.Clear();
        return page;
    }
}

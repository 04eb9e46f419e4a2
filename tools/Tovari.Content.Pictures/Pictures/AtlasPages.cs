using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Arranges pictures on the pages of an atlas so that no sprite shows the colours of its neighbours at its edges.</summary>
internal static class AtlasPages
{
    private const int MinPageSize = 256;

    public static void Write(string atlas, List<DrawnPicture> pictures, AtlasSettings settings, ContentOutput output)
    {
        pictures = [.. pictures.OrderByDescending(p => p.Height).ThenByDescending(p => p.Width).ThenBy(p => p.Name, StringComparer.Ordinal)];
        var packer = SelectPageSize(pictures, settings);
        var placed = pictures.ConvertAll(p => (Picture: p, At: packer.Place(p.Width + settings.Padding, p.Height + settings.Padding)));
        for (var page = 0; page < packer.PageCount; page++)
        {
            var height = packer.GetUsedHeight(page);
            var pixels = new byte[packer.Size * height * 4];
            foreach (var (picture, at) in placed.Where(p => p.At.Page == page))
                CopyToPage(picture, pixels, packer.Size, at.X + settings.Padding / 2, at.Y + settings.Padding / 2, settings.Padding / 2);
            Pixels.SpreadColors(pixels, packer.Size, height);
            output.Add(AtlasFormat.GetPageName(atlas, page), settings.FewColors ? PalettePng.Write(pixels, packer.Size, height) : Pixels.ToPng(pixels, packer.Size, height));
        }
        output.Add(atlas, AtlasFormat.ToBytes(packer.PageCount, placed.ConvertAll(p => new AtlasFormat.SpriteEntry(
            p.Picture.Name, p.At.Page, p.At.X + settings.Padding / 2, p.At.Y + settings.Padding / 2,
            p.Picture.Width, p.Picture.Height, p.Picture.Pivot, p.Picture.Border, p.Picture.PixelsPerUnit))));
    }

    /// <summary>
    /// Returns a packer with the smallest page size at which one page has room for all pictures, or with the maximum size if they need several pages.
    /// </summary>
    private static PagePacker SelectPageSize(List<DrawnPicture> pictures, AtlasSettings settings)
    {
        var area = pictures.Sum(p => (long)(p.Width + settings.Padding) * (p.Height + settings.Padding));
        var side = pictures.Max(p => Math.Max(p.Width, p.Height)) + settings.Padding;
        for (var size = MinPageSize; size < settings.PageSize; size *= 2)
        {
            if (size < side || (long)size * size < area)
                continue;
            var packer = new PagePacker(size);
            foreach (var picture in pictures)
                packer.Place(picture.Width + settings.Padding, picture.Height + settings.Padding);
            if (packer.PageCount == 1)
                return new PagePacker(size);
        }
        return new PagePacker(settings.PageSize);
    }

    /// <summary>Copies a picture to a page, and repeats its outermost pixels around it, where texture filtering can read them.</summary>
    private static void CopyToPage(DrawnPicture picture, byte[] page, int pageWidth, int left, int top, int margin)
    {
        for (var y = -margin; y < picture.Height + margin; y++)
        {
            var row = Math.Clamp(y, 0, picture.Height - 1) * picture.Width;
            for (var x = -margin; x < picture.Width + margin; x++)
            {
                var from = (row + Math.Clamp(x, 0, picture.Width - 1)) * 4;
                picture.Pixels.AsSpan(from, 4).CopyTo(page.AsSpan(((top + y) * pageWidth + left + x) * 4));
            }
        }
    }
}

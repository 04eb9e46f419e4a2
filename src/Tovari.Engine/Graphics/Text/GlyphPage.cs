using System.Numerics;
using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>
/// A texture that letters share. It is divided into horizontal shelves of different heights, for letters of different sizes.
/// </summary>
internal sealed class GlyphPage
{
    public const int Side = 1024;

    // Transparent white, so that filtering doesn't darken the edges of letters.
    private const uint BlankPixel = 0x00ffffff;

    /// <summary>Width and height of the white spot at the top left, in pixels, see <see cref="Dot"/>.</summary>
    private const int DotSide = 4;

    private readonly List<Shelf> shelves = [];
    private int nextShelfTop;

    public GlyphPage() => Clear();

    public Texture Texture { get; } = new("letters", Side, Side);

    /// <summary>Texture coordinates of an opaque white spot, for lines under letters and through them.</summary>
    public static Vector2 Dot => new(DotSide / 2f / Side);

    public void Clear()
    {
        shelves.Clear();
        var pixels = MemoryMarshal.Cast<byte, uint>(Texture.Pixels.AsSpan());
        pixels.Fill(BlankPixel);
        for (var y = 0; y < DotSide; y++)
            pixels.Slice(y * Side, DotSide).Fill(uint.MaxValue);
        nextShelfTop = DotSide + 1;
        Texture.MarkAsChanged();
    }

    public bool TryPlace(int width, int height, out int x, out int y)
    {
        // Looks for a shelf that is only slightly higher than the letter. If none has room, adds one.
        if (TryPlaceOnShelf(width, height, height * 5 / 4 + 2, out x, out y) || TryAddShelf(height) && TryPlaceOnShelf(width, height, Side, out x, out y))
            return true;
        // The page has no room for another shelf, so the letter may also use one that is much too high.
        return TryPlaceOnShelf(width, height, Side, out x, out y);
    }

    /// <summary>Writes a letter. The coverage has one byte for each pixel.</summary>
    public void Write(int x, int y, int width, int height, ReadOnlySpan<byte> coverage, int stride)
    {
        var pixels = MemoryMarshal.Cast<byte, uint>(Texture.Pixels.AsSpan());
        for (var row = 0; row < height; row++)
        {
            var from = coverage.Slice(row * stride, width);
            var to = pixels.Slice((y + row) * Side + x, width);
            for (var i = 0; i < width; i++)
                to[i] = BlankPixel | (uint)from[i] << 24;
        }
        Texture.MarkAsChanged();
    }

    private bool TryAddShelf(int height)
    {
        if (nextShelfTop + height > Side)
            return false;
        shelves.Add(new Shelf(nextShelfTop, height));
        nextShelfTop += height;
        return true;
    }

    private bool TryPlaceOnShelf(int width, int height, int maxShelfHeight, out int x, out int y)
    {
        foreach (var shelf in shelves)
        {
            if (shelf.Height < height || shelf.Height > maxShelfHeight || shelf.UsedWidth + width > Side)
                continue;
            (x, y) = (shelf.UsedWidth, shelf.Top);
            shelf.UsedWidth += width;
            return true;
        }
        (x, y) = (0, 0);
        return false;
    }

    private sealed class Shelf(int top, int height)
    {
        public readonly int Top = top;
        public readonly int Height = height;
        public int UsedWidth;
    }
}

namespace Tovari.Content;

/// <summary>
/// Packs rectangles into pages with the skyline algorithm: each goes to the first
/// page with room, as far up as possible. Works best if tall rectangles are placed first.
/// </summary>
internal sealed class PagePacker(int size)
{
    /// <summary>The skyline of each page: sections from left to right, which are free from Y downwards.</summary>
    private readonly List<List<(int X, int Y, int Width)>> pages = [];

    public int Size => size;

    public int PageCount => pages.Count;

    public int GetUsedHeight(int page) => pages[page].Max(s => s.Y);

    public (int Page, int X, int Y) Place(int width, int height)
    {
        if (width > size || height > size)
            throw new InvalidDataException($"A sprite needs {width} × {height} pixels with its padding, but an atlas page has only {size} × {size}");
        for (var page = 0; page < pages.Count; page++)
        {
            if (TryPlace(pages[page], width, height) is var (x, y))
                return (page, x, y);
        }
        pages.Add([(0, 0, size)]);
        var (firstX, firstY) = TryPlace(pages[^1], width, height)!.Value;
        return (pages.Count - 1, firstX, firstY);
    }

    private (int X, int Y)? TryPlace(List<(int X, int Y, int Width)> skyline, int width, int height)
    {
        var (best, bestY) = (-1, int.MaxValue);
        for (var i = 0; i < skyline.Count; i++)
        {
            if (skyline[i].X + width > size)
                break;
            var y = FindFirstFreeY(skyline, i, width);
            if (y + height <= size && y < bestY)
                (best, bestY) = (i, y);
        }
        if (best < 0)
            return null;
        var x = skyline[best].X;
        RemoveCovered(skyline, best, x + width);
        skyline.Insert(best, (x, bestY + height, width));
        return (x, bestY);
    }

    private static int FindFirstFreeY(List<(int X, int Y, int Width)> skyline, int from, int width)
    {
        var (y, end) = (0, skyline[from].X + width);
        for (var i = from; i < skyline.Count && skyline[i].X < end; i++)
            y = Math.Max(y, skyline[i].Y);
        return y;
    }

    /// <summary>Removes the part of the skyline that the new rectangle hides.</summary>
    private static void RemoveCovered(List<(int X, int Y, int Width)> skyline, int firstIndex, int endX)
    {
        while (firstIndex < skyline.Count && skyline[firstIndex].X + skyline[firstIndex].Width <= endX)
            skyline.RemoveAt(firstIndex);
        if (firstIndex < skyline.Count && skyline[firstIndex].X < endX)
            skyline[firstIndex] = (endX, skyline[firstIndex].Y, skyline[firstIndex].X + skyline[firstIndex].Width - endX);
    }
}

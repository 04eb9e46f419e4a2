namespace Tovari.Walkthrough;

/// <summary>A set of tiles of one frame.</summary>
internal sealed class TileArea(Frame frame)
{
    private readonly HashSet<int> tiles = [];
    private (int Left, int Bottom, int Right, int Top) edges = (int.MaxValue, int.MaxValue, 0, 0);

    public int Count => tiles.Count;

    /// <summary>The rectangle around all tiles, in pixels from the top left of the frame.</summary>
    public (int Left, int Top, int Right, int Bottom) PixelBounds
        => (edges.Left * Frame.TileSize, (frame.Rows - 1 - edges.Top) * Frame.TileSize, (edges.Right + 1) * Frame.TileSize, (frame.Rows - edges.Bottom) * Frame.TileSize);

    public void Add(int tile)
    {
        var (x, y) = (tile % frame.Columns, tile / frame.Columns);
        tiles.Add(tile);
        edges = (Math.Min(edges.Left, x), Math.Min(edges.Bottom, y), Math.Max(edges.Right, x), Math.Max(edges.Top, y));
    }

    /// <summary>
    /// Counts the tiles whose neighbours to the right, above and to the upper right are also in the set. Lines that are one tile thick have no such
    /// tiles.
    /// </summary>
    public int CountTilesOutsideThinLines() => tiles.Count(tile => tiles.Contains(tile + 1) && tiles.Contains(tile + frame.Columns) && tiles.Contains(tile + frame.Columns + 1));

    /// <summary>Returns all tiles of the rectangle around the set, extended by this number of tiles on each side.</summary>
    public IEnumerable<int> GetTilesAround(int distance)
    {
        for (var y = Math.Max(0, edges.Bottom - distance); y <= Math.Min(frame.Rows - 1, edges.Top + distance); y++)
        {
            for (var x = Math.Max(0, edges.Left - distance); x <= Math.Min(frame.Columns - 1, edges.Right + distance); x++)
                yield return y * frame.Columns + x;
        }
    }
}

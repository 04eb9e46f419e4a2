namespace Tovari.Battles;

/// <summary>From where an attack comes: an edge of the field, and the cell along it where the camp stands.</summary>
public readonly record struct Approach(int Edge, int Along)
{
    /// <summary>At each edge, the second of them in its middle.</summary>
    public const int PLACES = 3;

    private const int EDGES = 4;

    /// <summary>From the edge to the row of cards. Nothing is built this near.</summary>
    private const int CARD_DEPTH = 5;

    /// <summary>Cells between two cards, as near as the game lets them stand.</summary>
    private const int CARD_DISTANCE = 4;

    private const int LAST = Field.EXPECTED_WIDTH - 1;

    /// <summary>Every edge, from its middle and from near its corners.</summary>
    public static IEnumerable<Approach> All =>
        from edge in Enumerable.Range(0, EDGES)
        from along in new[] { LAST / 5, LAST / 2, LAST * 4 / 5 }
        select new Approach(edge, along);

    public (int X, int Y) Camp => GetCell(0, Along);

    /// <summary>The first card stands before the camp, the others in turn on both sides of it.</summary>
    public (int X, int Y) GetCard(int index)
    {
        var step = (index + 1) / 2 * (index % 2 == 0 ? -1 : 1);
        return GetCell(CARD_DEPTH, Math.Clamp(Along + step * CARD_DISTANCE, CARD_DEPTH, LAST - CARD_DEPTH));
    }

    private (int X, int Y) GetCell(int depth, int along) => Edge switch
    {
        0 => (depth, along),
        1 => (along, depth),
        2 => (LAST - depth, along),
        _ => (along, LAST - depth),
    };
}

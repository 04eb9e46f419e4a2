namespace Tovari.Battles;

/// <summary>The position of an attacker's headquarters: an edge of the field, and the cell along that edge.</summary>
public readonly record struct AttackPosition(int Edge, int PositionAlongEdge)
{
    /// <summary>Number of positions at each edge. The second one is in the middle.</summary>
    public const int POSITIONS_PER_EDGE = 3;

    private const int EDGE_COUNT = 4;

    /// <summary>Distance from the edge to the cards, in cells. No building stands that close to the edge.</summary>
    private const int DISTANCE_FROM_EDGE = 5;

    /// <summary>Distance between two cards, in cells. The game requires at least 3.</summary>
    private const int DISTANCE_BETWEEN_CARDS = 4;

    private const int LAST_CELL = Field.EXPECTED_WIDTH - 1;

    /// <summary>Three positions at each edge: the middle and one near each corner.</summary>
    public static IEnumerable<AttackPosition> All =>
        from edge in Enumerable.Range(0, EDGE_COUNT)
        from along in new[] { LAST_CELL / 5, LAST_CELL / 2, LAST_CELL * 4 / 5 }
        select new AttackPosition(edge, along);

    /// <summary>Cell for the headquarters. If it isn't free, they are placed on the nearest free cells.</summary>
    public (int X, int Y) Camp => GetCell(0, PositionAlongEdge);

    /// <summary>Returns the cell of a card. The first card stands in front of the headquarters, the others alternately on both sides of it.</summary>
    public (int X, int Y) GetCardCell(int index)
    {
        var step = (index + 1) / 2 * (index % 2 == 0 ? -1 : 1);
        return GetCell(DISTANCE_FROM_EDGE, Math.Clamp(PositionAlongEdge + step * DISTANCE_BETWEEN_CARDS, DISTANCE_FROM_EDGE, LAST_CELL - DISTANCE_FROM_EDGE));
    }

    /// <summary>Converts a position relative to the edge to a cell of the field. Edge 0 is left, 1 top, 2 right, 3 bottom.</summary>
    private (int X, int Y) GetCell(int distanceFromEdge, int positionAlongEdge) => Edge switch
    {
        0 => (distanceFromEdge, positionAlongEdge),
        1 => (positionAlongEdge, distanceFromEdge),
        2 => (LAST_CELL - distanceFromEdge, positionAlongEdge),
        _ => (positionAlongEdge, LAST_CELL - distanceFromEdge),
    };
}

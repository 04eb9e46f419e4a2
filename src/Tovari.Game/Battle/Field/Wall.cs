/*
 * Gives walls a solid footprint of two by two cells and a walk cost of their own, which depends on
 * whose grid is filled.
 */
namespace Tovari;

public partial class Wall : MapElement
{
    /// <summary>
    /// A new bool array is all false, which means body in each of the four cells. The walls share
    /// this one array, so don't write to it.
    /// </summary>
    private static readonly bool[,] rooms = new bool[2, 2];

    /// <summary>
    /// A count and not a flag: with two spells at work, the end of one leaves 1, and the wall stays
    /// disabled.
    /// </summary>
    protected int disableCount;

    /// <summary>A spell lets units pass.</summary>
    public bool IsDisabled => disableCount > 0;

    public override bool[,] GetRoomsInternal() => rooms;

    public override void FillRoomData(short[] roomMap, bool ignoreWalls)
    {
        // Replaces the base version, which would mark the body BLOCKED and so hide that a wall can
        // be jumped.
        foreach (var pos in GetPositions())
            roomMap[pos] = ignoreWalls ? WalkCost.JUMPABLE : WalkCost.WALL;
    }
}

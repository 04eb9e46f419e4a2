namespace Tovari;

/// <summary>The lists belong to the element: finish with one before asking for the next.</summary>
public abstract partial class MapElement
{
    private readonly List<int> footPrintPositions = [];
    private readonly List<int> positions = [];

    /// <summary>By row and column: true is floor that units walk on, false the element's body.</summary>
    public virtual bool[,] GetRooms() => GetRoomsInternal();

    public abstract bool[,] GetRoomsInternal();

    public VectorFixedPoint2 GetCenterPosition()
    {
        var rooms = GetRooms();
        var halfSize = new VectorFixedPoint2(rooms.GetLength(1), rooms.GetLength(0)) >> 1;
        return Field.Map.GetLeftTopFixedPointPositionFromMapPosition(MapPosition) + halfSize;
    }

    /// <summary>Every cell of the rectangle, row by row.</summary>
    public List<int> GetPositions()
    {
        positions.Clear();
        var rooms = GetRooms();
        for (var i = 0; i < rooms.GetLength(0); i++)
        {
            for (var j = 0; j < rooms.GetLength(1); j++)
                positions.Add(MapPosition + Field.Map.GetPosFromXY(j, i));
        }
        return positions;
    }

    /// <summary>The cells of the body, row by row.</summary>
    public List<int> GetFootPrintPositions()
    {
        footPrintPositions.Clear();
        var rooms = GetRooms();
        for (var i = 0; i < rooms.GetLength(0); i++)
        {
            for (var j = 0; j < rooms.GetLength(1); j++)
            {
                if (!rooms[i, j])
                    footPrintPositions.Add(MapPosition + Field.Map.GetPosFromXY(j, i));
            }
        }
        return footPrintPositions;
    }

    /// <summary>Writes the element into a walk-cost grid. <paramref name="ignoreWalls"/> is for the grid of the wall jumpers.</summary>
    public virtual void FillRoomData(short[] roomMap, bool ignoreWalls)
    {
        foreach (var pos in GetPositions())
            roomMap[pos] = WalkCost.FREE;
        foreach (var pos in GetFootPrintPositions())
            roomMap[pos] = WalkCost.BLOCKED;
    }
}

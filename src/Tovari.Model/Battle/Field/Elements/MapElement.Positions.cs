namespace Tovari;

/// <summary>
/// Where the element's cells and points lie. Lists go row by row and belong to the element: finish with one before asking
/// for the next.
/// </summary>
public abstract partial class MapElement
{
    private readonly List<int> footPrintPositions = [];
    private readonly List<Pair<int, int>> footPrintPairPositions = [];
    private readonly List<int> positions = [];
    private VectorFixedPoint2? centerPosition;

    public override VectorFixedPoint2 Position => GetCenterPosition();

    public override VectorFixedPoint3 Position3d => GetCenterPosition().ToVector3dAppendY(FixedPoint.ZERO);

    public override VectorFixedPoint3 CenterPosition3d => GetCenterPosition().ToVector3dAppendY(FixedPoint.THREE);

    // Only the size counts here, and it is the same in every state.
    private VectorFixedPoint2 HalfSize => new VectorFixedPoint2(Width, Height) >> 1;

    public void GetLeftTopPosition(out int x, out int y)
    {
        var cell = Field.Map.GetXY(mapPosition);
        (x, y) = (cell.t1, cell.t2);
    }

    /// <summary>The cell after the last one.</summary>
    public void GetBottomRightPosition(out int x, out int y)
    {
        GetLeftTopPosition(out x, out y);
        (x, y) = (x + Width, y + Height);
    }

    public VectorFixedPoint2 GetLeftTopPosition() => Field.Map.GetLeftTopFixedPointPositionFromMapPosition(mapPosition);

    public VectorFixedPoint2 GetBottomRightPosition() => GetBottomRightPosition(mapPosition);

    public VectorFixedPoint2 GetBottomRightPosition(int position) =>
        Field.Map.GetLeftTopFixedPointPositionFromMapPosition(position) + new VectorFixedPoint2(Width, Height);

    public override VectorFixedPoint2 GetCenterPosition() => centerPosition ??= GetCenterPosition(GetLeftTopPosition());

    /// <summary>The centre if the upper left corner were there.</summary>
    public VectorFixedPoint2 GetCenterPosition(VectorFixedPoint2 pos) => pos + HalfSize;

    /// <inheritdoc cref="GetCenterPosition(VectorFixedPoint2)"/>
    public VectorFixedPoint2 GetCenterPosition(int tempraryPosition) =>
        GetCenterPosition(Field.Map.GetLeftTopFixedPointPositionFromMapPosition(tempraryPosition));

    public override int GetCenterPositionInt() => mapPosition + Field.Map.GetPosFromXY(Width >> 1, Height >> 1);

    /// <summary>The anchor for elements without a body.</summary>
    public override int GetNearestMapPosition(int sourcePosition)
    {
        var body = GetFootPrintPairPositions();
        return body.Count == 0 ? mapPosition : GetPosition(body[Field.Map.GetClosestIndex(sourcePosition, body)]);
    }

    /// <inheritdoc cref="GetNearestMapPosition"/>
    public override int GetFurthestMapPosition(int sourcePosition)
    {
        var body = GetFootPrintPairPositions();
        return body.Count == 0 ? mapPosition : GetPosition(body[Field.Map.GetFurthestIndex(sourcePosition, body)]);
    }

    public override VectorFixedPoint2 GetNearestMapPositionFixed(int sourcePosition) =>
        Field.Map.GetFixedPointPositionFromMapPosition(GetNearestMapPosition(sourcePosition));

    public override VectorFixedPoint2 GetFurthestMapPositionFixed(int sourcePosition) =>
        Field.Map.GetFixedPointPositionFromMapPosition(GetFurthestMapPosition(sourcePosition));

    /// <summary>The cells of the body.</summary>
    public List<int> GetFootPrintPositions() => FindPositions(false);

    /// <summary>The cells of the floor, in the same list.</summary>
    public List<int> GetNonFootPrintPositions() => FindPositions(true);

    public List<Pair<int, int>> GetFootPrintPairPositions()
    {
        footPrintPairPositions.Clear();
        var rooms = GetRooms();
        GetLeftTopPosition(out var x, out var y);
        for (var i = 0; i < rooms.GetLength(0); i++)
        {
            for (var j = 0; j < rooms.GetLength(1); j++)
            {
                if (!rooms[i, j])
                    footPrintPairPositions.Add(new(x + j, y + i));
            }
        }
        return footPrintPairPositions;
    }

    /// <summary>Every cell of the rectangle.</summary>
    public List<int> GetPositions()
    {
        positions.Clear();
        var (w, h) = (Width, Height);
        for (var i = 0; i < h; i++)
        {
            for (var j = 0; j < w; j++)
                positions.Add(mapPosition + Field.Map.GetPosFromXY(j, i));
        }
        return positions;
    }

    /// <summary>The upper left cells of all 2 × 2 blocks if the element's upper left cell were (x, y).</summary>
    public IEnumerable<Pair<int, int>> GetAllEncompassedPositions(int x, int y)
    {
        for (var i = 0; i < Height; i += 2)
        {
            for (var j = 0; j < Width; j += 2)
                yield return new(x + j, y + i);
        }
    }

    /// <param name="centerPos">The upper left cell, despite its name.</param>
    public IEnumerable<Pair<int, int>> GetAllEncompassedPositions(int centerPos)
    {
        var cell = Field.Map.GetXY(centerPos);
        foreach (var block in GetAllEncompassedPositions(cell.t1, cell.t2))
            yield return block;
    }

    /// <summary>The region from which the element's floor can be reached; 0 for none.</summary>
    public int GetReachable()
    {
        foreach (var pos in GetNonFootPrintPositions())
        {
            if (Field.ReachableMap[pos] is not 0 and var label)
                return label;
        }
        return 0;
    }

    /// <summary>
    /// The cells around the body with the number of body cells that each one touches; without a body the whole floor.
    /// In the order in which they are met: those who go there take the first of equals.
    /// </summary>
    public OrderedDictionary<int, int> GetAroundFootPrintPositions()
    {
        var map = Field.Map;
        var counts = new OrderedDictionary<int, int>();
        var body = GetFootPrintPositions();
        foreach (var cell in body)
        {
            var (x, y) = (cell % map.Width, cell / map.Width);
            for (var row = Math.Max(y - 1, 0); row <= Math.Min(y + 1, map.Height - 1); row++)
            {
                for (var column = Math.Max(x - 1, 0); column <= Math.Min(x + 1, map.Width - 1); column++)
                {
                    var pos = map.GetPosFromXY(column, row);
                    counts[pos] = counts.GetValueOrDefault(pos) + 1;
                }
            }
        }
        body.ForEach(cell => counts.Remove(cell));
        if (counts.Count == 0)
            GetNonFootPrintPositions().ForEach(pos => counts.Add(pos, 1));
        return counts;
    }

    /// <summary>Keeps others off its cells and its surroundings.</summary>
    public bool BlocksPlacement() =>
        MapType is not (MapType.HQ or MapType.Obstacle or MapType.Decoration or MapType.TeslaTower) && !MapElementExtensions.IsTrap(this);

    /// <summary>Whether the whole rectangle would be on the map with its upper left corner there.</summary>
    public bool IsPositionWithinMap(VectorFixedPoint2 pos) =>
        Field.Map.IsFixedPointOnMap(pos) && IsPositionWithinMap(Field.Map.GetPosFromFixedPointPosition(pos));

    /// <inheritdoc cref="IsPositionWithinMap(VectorFixedPoint2)"/>
    public bool IsPositionWithinMap(int pos)
    {
        if (pos < 0)
            return false;
        var cell = Field.Map.GetXY(pos);
        return Field.Map.IsOnMap(cell.t1, cell.t2) && Field.Map.IsOnMap(cell.t1 + Width - 1, cell.t2 + Height - 1);
    }

    /// <summary>Inside of the rectangle.</summary>
    public bool IsOnRoom(int pos)
    {
        var cell = Field.Map.GetXY(pos);
        GetLeftTopPosition(out var x, out var y);
        return cell.t1 >= x && cell.t1 < x + Width && cell.t2 >= y && cell.t2 < y + Height;
    }

    /// <summary>Writes the element into a grid of walk costs.</summary>
    /// <param name="ignoreWalls">The grid is that of the wall jumpers.</param>
    public void FillRoomData(short[] roomMap, bool ignoreWalls)
    {
        if (MapType == MapType.HQ || MapElementExtensions.IsTrap(this))
            return;
        var rooms = GetRooms();
        for (var i = 0; i < rooms.GetLength(0); i++)
        {
            for (var j = 0; j < rooms.GetLength(1); j++)
            {
                roomMap[mapPosition + Field.Map.GetPosFromXY(j, i)] = this is Wall
                    ? ignoreWalls ? WalkCost.JUMPABLE : WalkCost.WALL
                    : rooms[i, j] ? WalkCost.FREE : WalkCost.BLOCKED;
            }
        }
    }

    public void ClearRoomData(short[] roomMap)
    {
        var cost = this is Wall { IsAlive: true, IsDisabled: true } ? WalkCost.JUMPABLE : WalkCost.FREE;
        foreach (var pos in GetPositions())
            roomMap[pos] = cost;
    }

    /// <param name="newPos">The new upper left corner.</param>
    public void Move(VectorFixedPoint2 newPos)
    {
        MoveFirstHalf(newPos);
        MoveSecondHalf(newPos);
    }

    /// <summary>Lifts the element. Several that move together are all lifted before the first is put down.</summary>
    public void MoveFirstHalf(VectorFixedPoint2 newPos) => Field.EraseMapElement(this, true);

    public void MoveSecondHalf(VectorFixedPoint2 newPos)
    {
        Reposition(Field.Map.GetPosFromFixedPointPosition(newPos));
        Field.PutMapElement(this);
        OnMove();
    }

    /// <summary>Changes the anchor alone; the field doesn't learn of it.</summary>
    public void Reposition(int n)
    {
        mapPosition = n;
        centerPosition = null;
    }

    protected virtual void OnMove()
    {
    }

    private int GetPosition(Pair<int, int> cell) => Field.Map.GetPosFromXY(cell.t1, cell.t2);

    private List<int> FindPositions(bool isFloor)
    {
        footPrintPositions.Clear();
        var rooms = GetRooms();
        for (var i = 0; i < rooms.GetLength(0); i++)
        {
            for (var j = 0; j < rooms.GetLength(1); j++)
            {
                if (rooms[i, j] == isFloor)
                    footPrintPositions.Add(mapPosition + Field.Map.GetPosFromXY(j, i));
            }
        }
        return footPrintPositions;
    }
}

namespace Tovari;

/// <summary>
/// Positions of the element and its cells. Lists of cells are ordered by row. They are reused, so later calls overwrite them.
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

    private VectorFixedPoint2 HalfSize => new VectorFixedPoint2(Width, Height) >> 1;

    public void GetLeftTopPosition(out int x, out int y)
    {
        var cell = Field.Map.GetXY(mapPosition);
        (x, y) = (cell.t1, cell.t2);
    }

    /// <summary>Returns the coordinates just after the last column and the last row.</summary>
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

    /// <summary>Returns the centre for a given upper left corner.</summary>
    public VectorFixedPoint2 GetCenterPosition(VectorFixedPoint2 pos) => pos + HalfSize;

    /// <inheritdoc cref="GetCenterPosition(VectorFixedPoint2)"/>
    public VectorFixedPoint2 GetCenterPosition(int tempraryPosition) =>
        GetCenterPosition(Field.Map.GetLeftTopFixedPointPositionFromMapPosition(tempraryPosition));

    public override int GetCenterPositionInt() => mapPosition + Field.Map.GetPosFromXY(Width >> 1, Height >> 1);

    /// <summary>Returns the cell of the body that is nearest to another cell; without a body, the element's upper left cell.</summary>
    public override int GetNearestMapPosition(int sourcePosition)
    {
        var body = GetFootPrintPairPositions();
        return body.Count == 0 ? mapPosition : ToMapPosition(body[Field.Map.GetClosestIndex(sourcePosition, body)]);
    }

    /// <summary>Returns the cell of the body that is furthest from another cell; without a body, the element's upper left cell.</summary>
    public override int GetFurthestMapPosition(int sourcePosition)
    {
        var body = GetFootPrintPairPositions();
        return body.Count == 0 ? mapPosition : ToMapPosition(body[Field.Map.GetFurthestIndex(sourcePosition, body)]);
    }

    public override VectorFixedPoint2 GetNearestMapPositionFixed(int sourcePosition) =>
        Field.Map.GetFixedPointPositionFromMapPosition(GetNearestMapPosition(sourcePosition));

    public override VectorFixedPoint2 GetFurthestMapPositionFixed(int sourcePosition) =>
        Field.Map.GetFixedPointPositionFromMapPosition(GetFurthestMapPosition(sourcePosition));

    /// <summary>Returns the cells of the body, without the floor that units can enter.</summary>
    public List<int> GetFootPrintPositions() => FindFloorOrBodyCells(false);

    /// <summary>Returns the cells of the floor, which units can enter. Reuses the list of <see cref="GetFootPrintPositions"/>.</summary>
    public List<int> GetNonFootPrintPositions() => FindFloorOrBodyCells(true);

    /// <summary>Like <see cref="GetFootPrintPositions"/>, but returns the coordinates (x, y).</summary>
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

    /// <summary>Returns all cells of the element's rectangle.</summary>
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

    /// <summary>Returns the upper left cell of each 2 × 2 block that the element would cover if its own upper left cell were (x, y).</summary>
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

    /// <summary>Returns the label of the region from which units can reach the element's floor; 0 for none.</summary>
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
    /// Returns the cells around the body, each with the number of body cells that it touches; without a body, the whole floor. The order matters,
    /// because citizens walk to the first of several equally near cells.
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

    /// <summary>
    /// Returns whether the element prevents units, headquarters and new obstacles from being placed on its cells and those around them.
    /// </summary>
    public bool BlocksPlacement() =>
        MapType is not (MapType.HQ or MapType.Obstacle or MapType.Decoration or MapType.TeslaTower) && !MapElementExtensions.IsTrap(this);

    /// <summary>Returns whether the whole rectangle would be on the map if its upper left corner were at <paramref name="pos"/>.</summary>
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

    /// <summary>Returns whether a cell lies within the element's rectangle.</summary>
    public bool IsOnRoom(int pos)
    {
        var cell = Field.Map.GetXY(pos);
        GetLeftTopPosition(out var x, out var y);
        return cell.t1 >= x && cell.t1 < x + Width && cell.t2 >= y && cell.t2 < y + Height;
    }

    /// <summary>Adds the element to a grid of walk costs, unless units can walk over it.</summary>
    /// <param name="ignoreWalls">Whether the grid is for units that jump over walls.</param>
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

    /// <summary>Makes the element's cells walkable in a grid of walk costs.</summary>
    public void ClearRoomData(short[] roomMap)
    {
        var cost = this is Wall { IsAlive: true, IsDisabled: true } ? WalkCost.JUMPABLE : WalkCost.FREE;
        foreach (var pos in GetPositions())
            roomMap[pos] = cost;
    }

    /// <param name="newPos">A position in the new upper left cell.</param>
    public void Move(VectorFixedPoint2 newPos)
    {
        MoveFirstHalf(newPos);
        MoveSecondHalf(newPos);
    }

    /// <summary>
    /// Removes the element from its current cells. To move several elements together, call this for all of them before the first
    /// <see cref="MoveSecondHalf"/>.
    /// </summary>
    public void MoveFirstHalf(VectorFixedPoint2 newPos) => Field.EraseMapElement(this, true);

    public void MoveSecondHalf(VectorFixedPoint2 newPos)
    {
        Reposition(Field.Map.GetPosFromFixedPointPosition(newPos));
        Field.PutMapElement(this);
        OnMove();
    }

    /// <summary>Changes the position without updating the field.</summary>
    public void Reposition(int n)
    {
        mapPosition = n;
        centerPosition = null;
    }

    protected virtual void OnMove()
    {
    }

    private int ToMapPosition(Pair<int, int> cell) => Field.Map.GetPosFromXY(cell.t1, cell.t2);

    private List<int> FindFloorOrBodyCells(bool isFloor)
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

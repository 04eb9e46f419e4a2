namespace Tovari;

/// <summary>Stores which element is on which cell, and where units, headquarters and new obstacles can't be placed.</summary>
public partial class Field
{
    /// <summary>Added to the cells that the tutorial blocks. Higher than the number of elements that can block a cell.</summary>
    private const sbyte TUTORIAL_BLOCK_VALUE = 50;

    /// <summary>Width of the blocked margin around a building or wall, in cells.</summary>
    private const int FLOOR_MARGIN = 2;

    /// <summary>
    /// Number of elements that block each cell, by row and column, plus <see cref="TUTORIAL_BLOCK_VALUE"/> for cells that the tutorial blocks.
    /// </summary>
    private sbyte[,] placements = null!;

    /// <summary>Elements by cell. Two cells side by side share one entry, because elements stand on even cells and have an even width.</summary>
    private MapElement?[] positionBuildingDictionary = null!;

    /// <summary>The <see cref="MapElement.FieldSequenceId"/>s of elements that were put on a cell of another element.</summary>
    public HashSet<long> OverlapElementIds { get; private set; } = null!;

    public MapElement? GetMapElement(int position) => positionBuildingDictionary[position >> 1];

    public void SetMapElement(int position, MapElement? element) => positionBuildingDictionary[position >> 1] = element;

    /// <summary>Returns the elements at the given positions lazily. An element is repeated for each of the positions that it covers.</summary>
    public IEnumerable<MapElement> GetMapElementByPositions(IEnumerable<int> positions) =>
        positions.Select(GetMapElement).OfType<MapElement>();

    public void AddToAlivedMapElements(MapElement element)
    {
        AliveMapElements.Add(element);
        foreach (var (type, elements) in alivedMapElementDictionary)
        {
            if (type.IsInstanceOfType(element))
                elements.Add(element);
        }
    }

    /// <summary>
    /// Writes an element into the grids. For cells that are already occupied, <see cref="GetMapElement(int)"/> still returns the previous element.
    /// </summary>
    public void PutMapElement(MapElement element)
    {
        PutMapElementRoomData(element);
        var isPlaced = false;
        foreach (var pos in element.GetPositions())
        {
            var occupant = GetMapElement(pos);
            if (occupant == null)
            {
                SetMapElement(pos, element);
                isPlaced = true;
            }
            else if (IsOverlapMapElement(element, occupant))
                ReportOverlap(element, occupant);
        }
        Map.Put(element.MapPosition, (short)element.MapType);
        if (isPlaced)
            AddPlacement(element);
    }

    /// <summary>Writes the element into the grids of walk costs.</summary>
    public void PutMapElementRoomData(MapElement element)
    {
        if (element.MapType == MapType.HQ)
            return;
        element.FillRoomData(WalkCostMap.GetData(), false);
        if (jumpableWalkCostMap != null)
            element.FillRoomData(jumpableWalkCostMap.GetData(), true);
    }

    public void AddPlacement(MapElement element) => UpdatePlacement(element, element.MapPosition, 1);

    /// <summary>Unblocks the cells of a removed element. Outside of battles, the view of a destroyed element calls this.</summary>
    public void RemovePlacement(MapElement element) => UpdatePlacement(element, element.MapPosition, -1);

    /// <summary>If the element blocks placement, adds the value to its cells and those around it: 1 blocks them, −1 unblocks them.</summary>
    public void UpdatePlacement(MapElement element, int updatePosition, sbyte value)
    {
        if (element.BlocksPlacement())
            AddPlacementValue(element, updatePosition, FLOOR_MARGIN, value);
    }

    /// <summary>Like <see cref="UpdatePlacement"/>, but only for obstacles and without the cells around them.</summary>
    public void UpdateNoFloorPlacement(MapElement element, int updatePosition, sbyte value)
    {
        if (!element.CanMove())
            AddPlacementValue(element, updatePosition, 0, value);
    }

    /// <summary>Blocks or unblocks all cells outside of a rectangle for the tutorial. The limits are inclusive.</summary>
    public void UpdateTutorialPlacement(int minX, int maxX, int minY, int maxY, bool activate)
    {
        if (((minX | minY) & 1) != 0)
        {
            LogService.LogWarning("Tried to update tutorial placements with odd MIN coordinates, only even coordinates allowed!");
            (minX, minY) = (minX & ~1, minY & ~1);
        }
        if ((maxX & maxY & 1) == 0)
        {
            LogService.LogWarning("Tried to update tutorial placements with even MAX coordinates, only odd coordinates allowed!");
            (maxX, maxY) = (maxX | 1, maxY | 1);
        }

        var value = activate ? TUTORIAL_BLOCK_VALUE : -TUTORIAL_BLOCK_VALUE;
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                if (x < minX || x > maxX || y < minY || y > maxY)
                    placements[y, x] += (sbyte)value;
            }
        }
    }

    public int GetPlacementValue(int x, int y) => Map.IsOnMap(x, y) ? placements[y, x] : 0;

    /// <summary>Returns whether the tutorial blocks a cell.</summary>
    public bool IsBlockedByTutorial(int x, int y) => GetPlacementValue(x, y) >= TUTORIAL_BLOCK_VALUE;

    /// <summary>Returns whether a cell isn't blocked. Also true outside of the map.</summary>
    public bool IsPlaceable(int x, int y) => GetPlacementValue(x, y) < 1;

    /// <summary>Returns whether a cell on the map isn't blocked.</summary>
    public bool IsPlaceable(int pos)
    {
        var cell = Map.GetXY(pos);
        return placements[cell.t2, cell.t1] < 1;
    }

    public bool IsWall(int pos) => GetMapElement(pos) is Wall;

    /// <summary>Returns false for walls that a spell has opened to units.</summary>
    public bool IsEnabledWall(int pos) => GetMapElement(pos) is Wall { IsDisabled: false };

    public bool IsBuilding(int pos) => GetMapElement(pos) is Building;

    /// <summary>Like <see cref="IsRoom"/>, but also returns true for walls that a spell has opened to units.</summary>
    public bool IsWalkable(int pos) => GetMapElement(pos) switch
    {
        null => true,
        Wall wall => wall.IsDisabled,
        _ => WalkCostMap[pos] != WalkCost.BLOCKED,
    };

    /// <summary>Returns whether units can enter a cell without breaking a wall or jumping over it.</summary>
    public bool IsRoom(int pos) => WalkCostMap[pos] == WalkCost.FREE;

    public bool IsBlockingMapElementAt(int x, int y) =>
        GetMapElement(Map.GetPosFromXY(x, y)) is { IsAlive: true, IsRecreationCancel: false } element && element.BlocksPlacement();

    /// <summary>Returns whether two elements on the same cell count as an overlap. Headquarters on an obstacle don't.</summary>
    public bool IsOverlapMapElement(MapElement a, MapElement b) =>
        a != b && !(a.MapType == MapType.HQ && b.MapType == MapType.Obstacle);

    private void AddPlacementValue(MapElement element, int position, int margin, sbyte value)
    {
        var anchor = Map.GetXY(position);
        var bottom = Math.Min(anchor.t2 + element.Height + margin, height);
        var right = Math.Min(anchor.t1 + element.Width + margin, width);
        for (var y = Math.Max(anchor.t2 - margin, 0); y < bottom; y++)
        {
            for (var x = Math.Max(anchor.t1 - margin, 0); x < right; x++)
                placements[y, x] += value;
        }
    }

    private void ReportOverlap(MapElement element, MapElement occupant)
    {
        LogService.LogWarning($"建物が重なってる恐れがある！（{occupant}と{element}）バグる可能性が非常に高いので修正してください。");
        OverlapElementIds.Add(element.FieldSequenceId);
    }
}

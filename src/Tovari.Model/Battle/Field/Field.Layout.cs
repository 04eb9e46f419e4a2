namespace Tovari;

/// <summary>Creates bases and headquarters, and converts bases that were stored when fields were smaller.</summary>
public partial class Field
{
    private const int FULL_CASTLE_LEVEL = 9;

    /// <summary>Cells that are already occupied during the conversion of a smaller field.</summary>
    private HashSet<int>? resizePosSet;

    /// <summary>Creates the base of a new player.</summary>
    public static Field CreateInitialField(long userId)
    {
        var field = new Field();
        var codes = Map.InitialData.Select((code, index) => (code, index)).Where(entry => entry.code != 0).ToList();
        // Buildings first, so that no obstacle takes their space.
        foreach (var (code, index) in codes.Where(entry => !IsObstacle(entry.code)).Concat(codes.Where(entry => IsObstacle(entry.code))))
        {
            var id = InitialDataCodes.GetMasterId(code);
            var pos = field.Map.GetPosFromXY(2 * (index % Map.INITIAL_DATA_WIDTH), 2 * (index / Map.INITIAL_DATA_WIDTH));
            MapElement.InstantiateFromMaster(field, id, pos, findEmpty: true, nullIfNoSpace: IsObstacle(code))?.SetSequenceId(field);
        }
        return field;

        static bool IsObstacle(int code) => MapElement.GetMapTypeFromId(InitialDataCodes.GetMasterId(code)) == MapType.Obstacle;
    }

    /// <summary>Creates a base with a castle of a high level and all buildings that it allows, each at its highest level.</summary>
    public static Field CreateFullSize(long userId)
    {
        var field = new Field();
        var centre = field.Map.GetPosFromXY(EXPECTED_WIDTH / 2, EXPECTED_HEIGHT / 2);
        field.CreateMapElement(centre, MapType.Castle, 0, FULL_CASTLE_LEVEL, findEmpty: true);
        var masters = MapElement.GetPurchasableBuildingItems(MapElementMasterType.Normal, TimeService.UtcNow);
        // Large buildings first, because they would find no space on a nearly full field.
        foreach (var master in masters.OrderByDescending(master => MapElement.CreateFromMaster(master).Width))
        {
            var id = master.Id + MapElementExtensions.GetMaxLevel(master, MapElementMasterType.Normal) - master.Level;
            for (var count = field.GetBuildingLimit(master.Id); count > 0; count--)
                MapElement.InstantiateFromMaster(field, id, centre, findEmpty: true)!.SetSequenceId(field);
        }
        return field;
    }

    /// <summary>Puts the attacker's headquarters on this field, which is the defender's.</summary>
    public MapElement CreateHQInstantly(int mapPos, Field attackerField)
    {
        var element = CreateMapElement(mapPos, MapType.HQ, 0, attackerField.GetCastleLevel(), initializeContext: true)!;
        element.InitializeBattleContext();
        MapElementRequiringComponentPlacedObservers?.Invoke(element);
        return element;
    }

    /// <summary>Returns new headquarters with the level of this base's castle. They aren't on any field yet.</summary>
    public HQ GetHQInstance() =>
        (HQ)MapElement.CreateFromMaster(MapElement.GetMaster(MapType.HQ, 0, GetCastleLevel(), MapElementMasterType)!);

    /// <summary>Converts a position on a smaller field: its grid is scaled up and centred.</summary>
    public int GetNewMapPosFromOld(int pos, int prevWidth, int prevHeight)
    {
        var (x, y) = (pos % prevWidth, pos / prevWidth);
        var scale = 4 * EXPECTED_WIDTH / prevWidth;
        var offset = (EXPECTED_WIDTH - (prevWidth * scale >> 2)) >> 1;
        return Map.GetPosFromXY((x * scale >> 2) + offset, y * scale / 4 + offset);
    }

    public bool CheckEmptySpaceForResize(int w, int h, int x, int y) =>
        AllCellsMatch(w, h, x, y, static (field, x, y) =>
            field.Map.IsOnBuildableMap(x, y) && !field.resizePosSet!.Contains(field.Map.GetPosFromXY(x, y)));

    /// <summary>Converts the positions of all elements of a smaller field. Obstacles come last, and are removed if there is no free space.</summary>
    private void ConvertLayout(List<MapElement> list, int[] walls)
    {
        resizePosSet = [];
        foreach (var element in list.Where(element => element.MapType != MapType.Obstacle))
        {
            var start = GetStartOfSearch(element.MapPosition);
            var pos = OccupyFreeSpace(element.Width, element.Height, start);
            if (pos < 0)
            {
                LogService.LogWarning("Couldn't find new position for element! Elements overlapping will probably lead to bugs");
                MarkOccupied(element.Width, element.Height, pos = start);
            }
            element.Reposition(pos);
        }
        for (var i = 0; i < walls.Length; i++)
        {
            var start = GetStartOfSearch(walls[i] & WALL_POSITION_MASK);
            var pos = OccupyFreeSpace(2, 2, start);
            if (pos < 0)
                MarkOccupied(2, 2, pos = start);
            walls[i] = walls[i] & ~WALL_POSITION_MASK | pos;
        }
        list.RemoveAll(element => element.MapType == MapType.Obstacle && !TryMoveObstacle(element));
        (width, height) = (EXPECTED_WIDTH, EXPECTED_HEIGHT);
    }

    private bool TryMoveObstacle(MapElement obstacle)
    {
        var pos = OccupyFreeSpace(obstacle.Width, obstacle.Height, GetStartOfSearch(obstacle.MapPosition));
        if (pos >= 0)
            obstacle.Reposition(pos);
        return pos >= 0;
    }

    /// <summary>Converts an old position. Throws if it is outside of the field, because a search that starts far away would take very long.</summary>
    private int GetStartOfSearch(int oldPos)
    {
        if (oldPos >= 0 && oldPos < width * height)
        {
            var start = GetNewMapPosFromOld(oldPos, width, height);
            if (start < EXPECTED_WIDTH * EXPECTED_HEIGHT)
                return start;
        }
        throw RecordVerifier.CreateError(nameof(FieldData), $"has an element at {oldPos}, outside of its {width} × {height} cells");
    }

    private int OccupyFreeSpace(int w, int h, int start)
    {
        var pos = FindEmptySpace(w, h, start, CheckEmptySpaceForResize);
        if (pos >= 0)
            MarkOccupied(w, h, pos);
        return pos;
    }

    private void MarkOccupied(int w, int h, int pos)
    {
        foreach (var cell in new VectorInt2(w, h).All())
            resizePosSet!.Add(pos + Map.GetPosFromVectorInt2(cell));
    }
}

namespace Tovari;

/// <summary>
/// Shapes of elements, indexed by row and column. Many elements share the same arrays, so they must not be changed. In a footprint, true is floor
/// that units can enter and false the element's body. A matrix divides the element's rectangle into equal parts; the centres of the parts that are
/// true are target points. Battles don't use these points: units aim at cells of the body.
/// </summary>
public abstract partial class MapElement
{
    private static readonly Dictionary<int, bool[,]> upgradeFences = new()
    {
        [4] = Rooms.UPGRADE_FENCE_4_4,
        [6] = Rooms.UPGRADE_FENCE_6_6,
        [8] = Rooms.UPGRADE_FENCE_8_8,
        [10] = Rooms.UPGRADE_FENCE_10_10,
    };

    private static readonly Dictionary<int, bool[,]> constructionFences = new()
    {
        [4] = Rooms.UNDER_CONSTRACTION_FENCE_4_4,
        [6] = Rooms.UNDER_CONSTRACTION_FENCE_6_6,
        [8] = Rooms.UNDER_CONSTRACTION_FENCE_8_8,
        [10] = Rooms.UNDER_CONSTRACTION_FENCE_10_10,
    };

    /// <summary>Footprint during an upgrade. It needs no reset, because a new element replaces this one after the upgrade.</summary>
    private bool[,]? upgradeMargeRooms;

    public int Width => GetRoomsInternal().GetLength(1);

    public int Height => GetRoomsInternal().GetLength(0);

    /// <summary>Returns the footprint of the finished element.</summary>
    public abstract bool[,] GetRoomsInternal();

    /// <summary>Returns the matrix of target points.</summary>
    public abstract bool[,] GetMatrix();

    /// <summary>Returns the current footprint, including the builders' fences.</summary>
    public bool[,] GetRooms()
    {
        var rooms = GetRoomsInternal();
        return buildingState switch
        {
            BuildingState.Upgrading => upgradeMargeRooms ??=
                upgradeFences.TryGetValue(Height, out var fence) ? CreateMargeRooms(rooms, fence) : rooms,
            BuildingState.UnderConstruction => constructionFences.GetValueOrDefault(Height, rooms),
            _ => rooms,
        };
    }

    /// <summary>Combines two footprints: only cells that are floor in both are floor in the result.</summary>
    public static bool[,] CreateMargeRooms(bool[,] a, bool[,] b)
    {
        var size = new VectorInt2(a.GetLength(1), a.GetLength(0));
        if (size != new VectorInt2(b.GetLength(1), b.GetLength(0)))
            throw new ArgumentException("床の設定ミスがあります");
        var merged = new bool[size.y, size.x];
        foreach (var cell in size.All())
            merged[cell.y, cell.x] = a[cell.y, cell.x] && b[cell.y, cell.x];
        return merged;
    }

    /// <summary>Parses rows of ones and zeros, separated by spaces.</summary>
    protected static bool[,] ParseRooms(string rows)
    {
        var lines = rows.Split(' ');
        var rooms = new bool[lines.Length, lines[0].Length];
        foreach (var cell in new VectorInt2(lines[0].Length, lines.Length).All())
            rooms[cell.y, cell.x] = lines[cell.y][cell.x] == '1';
        return rooms;
    }

    public static class Rooms
    {
        public static readonly bool[,] HQ = ParseRooms("00 00");
        public static readonly bool[,] WALL = ParseRooms("00 00");
        public static readonly bool[,] COMMON_4_4 = ParseRooms("1111 1001 1001 1111");
        public static readonly bool[,] COMMON_6_6 = ParseRooms("111111 100001 100001 100001 100001 111111");
        public static readonly bool[,] COMMON_8_8 =
            ParseRooms("11111111 10000001 10000001 10000001 10000001 10000001 10000001 11111111");
        public static readonly bool[,] COMMON_10_10 = ParseRooms(
            "1111111111 1000000001 1000000001 1000000001 1000000001 1000000001 1000000001 1000000001 1000000001 1111111111");
        public static readonly bool[,] BARRACK = ParseRooms(
            "1111111111 1111111111 1111111111 1110000111 1110000111 1110000111 1110000111 1111111111 1111111111 1111111111");

        public static readonly bool[,] UPGRADE_FENCE_4_4 = ParseRooms("0000 0111 0111 0111");
        public static readonly bool[,] UPGRADE_FENCE_6_6 = ParseRooms("000001 011111 011111 011111 011111 111111");
        public static readonly bool[,] UPGRADE_FENCE_8_8 =
            ParseRooms("00000000 00000001 00111111 00111111 00111111 00111111 00111111 01111111");
        public static readonly bool[,] UPGRADE_FENCE_10_10 = ParseRooms(
            "1111111111 1111111111 1111111111 1110000111 1110111111 1110111111 1110111111 1111111111 1111111111 1111111111");

        public static readonly bool[,] UNDER_CONSTRACTION_FENCE_4_4 = ParseRooms("0000 0000 0000 0000");
        public static readonly bool[,] UNDER_CONSTRACTION_FENCE_6_6 = ParseRooms("000001 000001 000001 000001 000001 111111");
        public static readonly bool[,] UNDER_CONSTRACTION_FENCE_8_8 =
            ParseRooms("00000000 00000001 00111111 00111111 00111111 00011111 00011111 01111111");
        public static readonly bool[,] UNDER_CONSTRACTION_FENCE_10_10 = BARRACK;

        public static readonly bool[,] EMPTY_6_6 = ParseRooms("111111 111111 111111 111111 111111 111111");
        public static readonly bool[,] EMPTY_4_4 = ParseRooms("1111 1111 1111 1111");
        public static readonly bool[,] EMPTY_2_2 = ParseRooms("11 11");
    }

    public static class Matrix
    {
        public static readonly bool[,] COMMON_6_6 = ParseRooms("000000 010010 000000 000000 010010 000000");
        public static readonly bool[,] TRAP = ParseRooms("0");
        public static readonly bool[,] HQ = ParseRooms("1");
    }
}

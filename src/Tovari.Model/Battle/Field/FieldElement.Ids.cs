namespace Tovari;

/// <summary>
/// Object ids. Buildings, traps, walls and so on have separate ranges. Some collections of elements are sorted by id, so the ids can decide which of
/// several equally near targets a unit selects.
/// </summary>
public abstract partial class FieldElement
{
    public const int BASE_ID_BUILDING = 0;
    public const int BASE_ID_TRAP = 3000;
    public const int BASE_ID_WALL = 6000;
    public const int BASE_ID_DECORATION = 15000;
    public const int BASE_ID_OBSTACLE = 20000;
    public const int BASE_ID_HQ = 99000;
    public const int BASE_ID_UNIT = 100000;

    /// <summary>
    /// Returns the next id in the element's range: one more than the highest so far. After the first call for a range, the ids of removed elements
    /// aren't used again.
    /// </summary>
    public static int GetNextIdMapElem(Field field, IEnumerable<MapElement> elements, MapElement mapElement)
    {
        var (baseId, isSameKind) = GetIdRange(mapElement);
        var id = field.GetCachedMaxId(baseId);
        if (id < 0)
        {
            id = baseId;
            foreach (var element in elements)
            {
                if (isSameKind(element))
                    id = Math.Max(id, element.ObjectId);
            }
        }
        field.CacheMaxId(baseId, ++id);
        return id;
    }

    /// <summary>
    /// Returns a negative id for an element that isn't bought yet. If the player cancels the purchase, the server isn't notified. A regular id would
    /// then be used up only on the client, and later elements would have different ids on client and server. The alive elements are sorted by
    /// id, so the first one has the lowest.
    /// </summary>
    public static int GetNextTemporaryId(Field field) => Math.Min(field.AliveMapElements is { Count: > 0 } elements ? elements[0].ObjectId : 0, 0) - 1;

    /// <summary>Returns the highest id of the units on the field plus 1. Two units created before the first is added get the same id.</summary>
    public static int GetNextIdUnit(Field field)
    {
        var id = BASE_ID_UNIT;
        foreach (var unit in field.Units[BattleSide.Attacker].All)
            id = Math.Max(id, unit.ObjectId);
        foreach (var unit in field.Units[BattleSide.Defence].All)
            id = Math.Max(id, unit.ObjectId);
        return id + 1;
    }

    private static (int BaseId, Func<MapElement, bool> IsSameKind) GetIdRange(MapElement mapElement)
    {
        if (mapElement is Building)
            return (BASE_ID_BUILDING, static element => element is Building);
        if (mapElement.MapType == MapType.Wall)
            return (BASE_ID_WALL, static element => element.MapType == MapType.Wall);
        if (mapElement is Trap)
            return (BASE_ID_TRAP, static element => element is Trap);
        switch (mapElement.MapType)
        {
            case MapType.Obstacle:
                return (BASE_ID_OBSTACLE, static element => element.MapType == MapType.Obstacle);
            case MapType.HQ:
                return (BASE_ID_HQ, static element => element.MapType == MapType.HQ);
            case MapType.Decoration:
                return (BASE_ID_DECORATION, static element => element.MapType == MapType.Decoration);
            default:
                LogService.LogWarning("GetNextIdMapElem: Unknown MapElement type?!");
                return (BASE_ID_BUILDING, static _ => true);
        }
    }

    public class ObjectIdComparer<T> : IComparer<T> where T : FieldElement
    {
        public static readonly ObjectIdComparer<T> Instance = new();

        public int Compare(T? x, T? y) => x!.ObjectId.CompareTo(y!.ObjectId);
    }
}

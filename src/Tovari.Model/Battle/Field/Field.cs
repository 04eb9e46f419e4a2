namespace Tovari;

/// <summary>
/// The grid world of one base: its map elements, the grids that describe them, and everybody who follows their changes.
/// A cell is x + y × 84; −1 stands for no cell. Elements are anchored at the upper left cell of their rectangle, on even
/// cells.
/// </summary>
public partial class Field : IFlatSerializable<FieldData>, IBaseFlatSerializable
{
    public const int EXPECTED_WIDTH = 84;
    public const int EXPECTED_HEIGHT = 84;
    public const int FIELD_AREA = EXPECTED_WIDTH * EXPECTED_HEIGHT;
    public const int EXPECTED_WIDTH_DOUBLE = 2 * EXPECTED_WIDTH;
    public const int EXPECTED_HEIGHT_DOUBLE = 2 * EXPECTED_HEIGHT;

    /// <summary>Nothing can be built this near to the edge.</summary>
    public const int BORDER_WIDTH = 6;

    /// <summary>Reaches the whole field.</summary>
    public const int MAX_RANGE = 31;

    public static readonly FixedPoint MAX_X = FixedPoint.CreateFromRaw((EXPECTED_WIDTH << FixedPoint.FP) - 1);
    public static readonly FixedPoint MAX_Y = FixedPoint.CreateFromRaw((EXPECTED_HEIGHT << FixedPoint.FP) - 1);

    private const CardElement DEFAULT_ELEMENT = CardElement.Fire;

    // A stored record can be smaller until it is converted.
    private int width = EXPECTED_WIDTH;
    private int height = EXPECTED_HEIGHT;
    private List<MapElement> mapElements = [];
    private int mapElementSequence;
    private HQ? hq;
    private int hqPosition = -1;
    private Dictionary<int, int>? maxIdCache;

    public Field() => Initialize();

    /// <summary>The kind of each element at its anchor; 0 elsewhere.</summary>
    public Map Map { get; private set; } = null!;

    /// <summary>Everything on the field in the order in which it was added. In a battle also what was destroyed.</summary>
    public List<MapElement> MapElements => mapElements;

    /// <summary>Null outside of battles.</summary>
    public BattlePlayer? BattlePlayer { get; private set; }

    /// <summary>The owner of the base.</summary>
    public Player? User { get; private set; }

    public long UserId => User?.Id ?? -1;

    public Scheduler? Scheduler { get; private set; }

    public Dictionary<BattleSide, Units> Units { get; private set; } = null!;

    public CardElement Element { get; private set; } = DEFAULT_ELEMENT;

    public bool IsEnableElement => false;

    /// <summary>The set of masters that the elements belong to.</summary>
    public MapElementMasterType MapElementMasterType { get; private set; }

    /// <summary>Buildings keep their stored amount as their capacity.</summary>
    public bool IsFreezeResources { get; set; }

    /// <summary>Another player's base.</summary>
    public bool IsReadOnly { get; set; }

    public bool IsBuildMode => BattlePlayer == null;

    public bool IsBattleMode => BattlePlayer != null && Scheduler!.HasBattleStarted;

    public BattleMode BattleMode => BattlePlayer?.BattleMode ?? BattleMode.Single;

    /// <summary>The attacker's headquarters, once it is placed.</summary>
    public HQ? HQ => hq ??= GetBuildingByType(MapType.HQ) as HQ;

    /// <summary>The cell up and left of the headquarters. Kept until the next common context.</summary>
    public int HQPosition
    {
        get
        {
            if (hqPosition == -1)
            {
                var cell = Map.GetXY(HQ!.MapPosition);
                hqPosition = Map.GetPosFromXY(Math.Max(cell.t1 - 1, 0), Math.Max(cell.t2 - 1, 0));
            }
            return hqPosition;
        }
    }

    public Castle? Castle => GetBuildingByType(MapType.Castle) as Castle;

    public void ChangeElement(CardElement element) => Element = element;

    /// <summary>Starts over with the given elements.</summary>
    /// <param name="isCleanMap">Leaves out what only exists in battles or was never bought, and mends the rest.</param>
    public void RestartWithMapElementList(List<MapElement> list, bool isCleanMap)
    {
        Initialize();
        if (isCleanMap)
            list = CleanMapElements(list);
        mapElements = new List<MapElement>(list.Count);
        list.ForEach(AddMapElement);
    }

    public void UnDestroyEverything() => RestartWithMapElementList(mapElements, false);

    public void AddMapElement(MapElement element)
    {
        element.Field = this;
        AddToAlivedMapElements(element);
        mapElements.Add(element);
        PutMapElement(element);
        // The people of the base keep out of what is new.
        if (BattlePlayer == null)
            reachableMap?.UpdateMoveForBuildMode([element], [-1], [element.MapPosition]);
        AddMapElementObservers?.Invoke(element);
    }

    /// <summary>
    /// Numbers what was bought and puts it behind all others: between the moments when it was put down and when it was bought
    /// some may have come, and a server hears only of the second.
    /// </summary>
    public void TakeFromHand(MapElement element)
    {
        mapElements.Remove(element);
        RemoveFromAlivedMapElements(element);
        element.ObjectId = FieldElement.GetNextIdMapElem(this, AliveMapElements, element);
        AddToAlivedMapElements(element);
        mapElements.Add(element);
    }

    /// <summary>Null only with <paramref name="nullIfNoSpace"/>.</summary>
    public MapElement? CreateMapElement(
        int mapPos, MapType type, int subId, int level, bool findEmpty, bool initializeContext, bool nullIfNoSpace) =>
        MapElement.InstantiateFromMaster(this, type, subId, level, mapPos, findEmpty, initializeContext, false, nullIfNoSpace);

    /// <summary>The highest id handed out for a range of ids; −1 when none was.</summary>
    public int GetCachedMaxId(int baseId) => maxIdCache != null && maxIdCache.TryGetValue(baseId, out var id) ? id : -1;

    public void CacheMaxId(int baseId, int value) => (maxIdCache ??= [])[baseId] = value;

    /// <summary>The record forgets which ids were given out. Whoever reads it anew goes on where the former field was; null begins over.</summary>
    internal void ContinueIds(Field? former) => maxIdCache = former?.maxIdCache;

    /// <summary>The next number in the order of placement.</summary>
    public int GetAndUpdateMapElementSequence() => ++mapElementSequence;

    /// <summary>
    /// A field whose elements can be changed apart from this one's. Everything else, handlers included, is shared, and
    /// the attacker's headquarters stays behind.
    /// </summary>
    public Field Clone()
    {
        var clone = (Field)MemberwiseClone();
        var elements = new List<MapElement>(mapElements.Count);
        foreach (var element in mapElements)
        {
            if (element.MapType == MapType.HQ)
                continue;
            var copy = element.Clone();
            copy.ResetFieldElement();
            copy.InitializeFieldElement(clone);
            elements.Add(copy);
        }
        clone.hq = null;
        clone.reachableMap = null;
        clone.nearestFuncs = [];
        clone.RestartWithMapElementList(elements, false);
        return clone;
    }

    public void LogicUpdate() => Scheduler!.LogicUpdate();

    public void SafeRemoveTask(Action task) => Scheduler?.RemoveTask(task);

    /// <summary>The field's view goes away. The model stays usable.</summary>
    public void Destroy() => DestroyObservers?.Invoke();

    public override string ToString() => $"Field[UserId:{UserId}]";

    private void Initialize()
    {
        Map = new Map(width, height);
        placements = new sbyte[height, width];
        positionBuildingDictionary = new MapElement?[width * height / 2];
        WalkCostMap = new Map(width, height);
        WalkCostMap.Clear(WalkCost.FREE);
        jumpableWalkCostMap = null;
        aStarPathFinders = [];
        reachableMap?.Destroy();
        reachableMap = null;
        AliveMapElements = new MapElementSet();
        alivedMapElementDictionary = [];
        OverlapElementIds = [];
    }
}

namespace Tovari;

/// <summary>
/// The grid of one base, with its map elements. A cell is identified by the number x + y × 84; −1 stands for no cell. An element's
/// <see cref="MapElement.MapPosition"/> is the upper left cell of its rectangle, whose coordinates are even.
/// </summary>
public partial class Field : IFlatSerializable<FieldData>, IBaseFlatSerializable
{
    public const int EXPECTED_WIDTH = 84;
    public const int EXPECTED_HEIGHT = 84;
    public const int FIELD_AREA = EXPECTED_WIDTH * EXPECTED_HEIGHT;
    public const int EXPECTED_WIDTH_DOUBLE = 2 * EXPECTED_WIDTH;
    public const int EXPECTED_HEIGHT_DOUBLE = 2 * EXPECTED_HEIGHT;

    /// <summary>Width of the border on which nothing can be built, in cells.</summary>
    public const int BORDER_WIDTH = 6;

    /// <summary>Units with at least this range, in cells, can hit the whole field.</summary>
    public const int MAX_RANGE = 31;

    public static readonly FixedPoint MAX_X = FixedPoint.CreateFromRaw((EXPECTED_WIDTH << FixedPoint.FP) - 1);
    public static readonly FixedPoint MAX_Y = FixedPoint.CreateFromRaw((EXPECTED_HEIGHT << FixedPoint.FP) - 1);

    private const CardElement DEFAULT_ELEMENT = CardElement.Fire;

    // Fields from old records are smaller until they are converted.
    private int width = EXPECTED_WIDTH;
    private int height = EXPECTED_HEIGHT;
    private List<MapElement> mapElements = [];
    private int mapElementSequence;
    private HQ? hq;
    private int hqPosition = -1;
    private Dictionary<int, int>? maxIdCache;

    public Field() => Initialize();

    /// <summary>The <see cref="MapType"/> of each standing element at its upper left cell; 0 at other cells.</summary>
    public Map Map { get; private set; } = null!;

    /// <summary>All elements in the order in which they were added. In a battle, this includes destroyed ones.</summary>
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

    /// <summary>The set of master records that the elements use.</summary>
    public MapElementMasterType MapElementMasterType { get; private set; }

    /// <summary>Whether the capacity of each resource building is limited to the amount that it stores now.</summary>
    public bool IsFreezeResources { get; set; }

    /// <summary>Whether the base was loaded from a record without private data, such as an opponent's.</summary>
    public bool IsReadOnly { get; set; }

    public bool IsBuildMode => BattlePlayer == null;

    public bool IsBattleMode => BattlePlayer != null && Scheduler!.HasBattleStarted;

    public BattleMode BattleMode => BattlePlayer?.BattleMode ?? BattleMode.Single;

    /// <summary>The attacker's headquarters; null before their placement.</summary>
    public HQ? HQ => hq ??= GetBuildingByType(MapType.HQ) as HQ;

    /// <summary>
    /// The cell diagonally above and to the left of the headquarters, but never outside the map. Cached until the next call of
    /// <see cref="InitializeCommonContext"/>.
    /// </summary>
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

    /// <summary>Resets the field to the given elements.</summary>
    /// <param name="isCleanMap">Whether to leave out elements that only exist in battles or were never bought, and to update the others from their
    /// master records.</param>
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
        // Citizens must not walk through the new element.
        if (BattlePlayer == null)
            reachableMap?.UpdateMoveForBuildMode([element], [-1], [element.MapPosition]);
        AddMapElementObservers?.Invoke(element);
    }

    /// <summary>
    /// Gives an element its final id when it is bought, and moves it to the end of <see cref="MapElements"/>. The server adds the element only at
    /// this moment, and the order must be the same on client and server.
    /// </summary>
    public void AssignFinalId(MapElement element)
    {
        mapElements.Remove(element);
        RemoveFromAlivedMapElements(element);
        element.ObjectId = FieldElement.GetNextIdMapElem(this, AliveMapElements, element);
        AddToAlivedMapElements(element);
        mapElements.Add(element);
    }

    /// <summary>Returns null only if <paramref name="nullIfNoSpace"/> is set.</summary>
    public MapElement? CreateMapElement(
        int mapPos, MapType type, int subId, int level, bool findEmpty = false, bool initializeContext = false, bool nullIfNoSpace = false) =>
        MapElement.InstantiateFromMaster(this, type, subId, level, mapPos, findEmpty, initializeContext, false, nullIfNoSpace);

    /// <summary>Returns the stored highest id of the range that starts at <paramref name="baseId"/>; −1 if there is none.</summary>
    public int GetCachedMaxId(int baseId) => maxIdCache != null && maxIdCache.TryGetValue(baseId, out var id) ? id : -1;

    public void CacheMaxId(int baseId, int value) => (maxIdCache ??= [])[baseId] = value;

    /// <summary>
    /// Takes over the stored highest ids from the previous object for the same base, because they aren't serialized. With null, they are determined
    /// from the elements again.
    /// </summary>
    internal void CopyMaxIdsFrom(Field? former) => maxIdCache = former?.maxIdCache;

    /// <summary>Returns the next sequence number for a placed element.</summary>
    public int GetAndUpdateMapElementSequence() => ++mapElementSequence;

    /// <summary>
    /// Returns a copy of the field with copies of all elements except the attacker's headquarters. Units, grid path finders and the field's event
    /// handlers are shared with the original.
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
        clone.elementAtCellFuncs = [];
        clone.RestartWithMapElementList(elements, false);
        return clone;
    }

    public void LogicUpdate() => Scheduler!.LogicUpdate();

    public void SafeRemoveTask(Action task) => Scheduler?.RemoveTask(task);

    /// <summary>Called when the field's view is closed. The field itself stays usable.</summary>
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

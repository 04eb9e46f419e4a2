using System.Diagnostics.CodeAnalysis;

namespace Tovari;

/// <summary>
/// The path finders that all units with the same reach and the same targets share, and the work that a change of the map
/// makes for them, which is spread over many frames.
/// </summary>
public partial class Field
{
    private SortedDictionary<GridPathFinderStatus, MapElementGridPathFinder> mapElementGridPathFinders = [];
    private List<IFootPrints> fieldFootPrintsList = [];
    private Queue<Recalculable> recalculableQueue = new();
    private Dictionary<Map, AStarPathFinder> aStarPathFinders = [];
    private Map? jumpableWalkCostMap;
    private ReachableMap? reachableMap;

    /// <summary>The cost of entering each cell, see <see cref="WalkCost"/>.</summary>
    public Map WalkCostMap { get; private set; } = null!;

    public Map JumpableWalkCostMap => GetJumpableWalkCostMap();

    public ReachableMap ReachableMap => reachableMap ??= new ReachableMap(this);

    /// <summary>The walk costs of those who jump walls.</summary>
    public Map GetJumpableWalkCostMap() => jumpableWalkCostMap ??=
        new Map([.. WalkCostMap.GetData().Select(static cost => Math.Min(cost, WalkCost.JUMPABLE))], width, height);

    /// <summary>Shared by all who look for a way of their own, one after the other. Clear it before each search.</summary>
    public AStarPathFinder GetAStarPathFinder(Map walkCostMap)
    {
        if (!aStarPathFinders.TryGetValue(walkCostMap, out var finder))
            aStarPathFinders[walkCostMap] = finder = new AStarPathFinder(walkCostMap, CostMode.BreakableWall);
        return finder;
    }

    public void RecreateReachableMap()
    {
        if (reachableMap == null)
            return;
        reachableMap.Destroy();
        reachableMap = new ReachableMap(this);
    }

    /// <summary>The kinds of map element that units of a card look for, the favourite first.</summary>
    public IEnumerable<Type> GetPathFinderTargetMapElementTypes(CardType cardType, CardFavorite favorite)
    {
        if (cardType.IsFlyable || !RoleData.Get(cardType.Role).NeedGrid)
            return [];
        return favorite switch
        {
            CardFavorite.Any or CardFavorite.Barracks => [typeof(Building)],
            CardFavorite.DefenceBuilding or CardFavorite.OtherSideUnit => [typeof(DefenceBuilding), typeof(Building)],
            CardFavorite.Wall => [typeof(Wall), typeof(Building)],
            CardFavorite.Treasure => [typeof(ResourceBuilding), typeof(Building)],
            _ => [],
        };
    }

    /// <summary>Registers the path finders that units of a card need.</summary>
    public void AddGridPathFinder(Card card) =>
        AddGridPathFinder(card, CardTypeExtension.ActualMaxRange(card.Type), card.Type.MinRange, card.Type.Favorite);

    public virtual void AddGridPathFinder(Card card, int range, int minRange, CardFavorite favorite)
    {
        var jumping = card.Type.Role == CardRole.WallJumper;
        // Stays registered for the rest of the battle: nobody releases it.
        if (CardTypeExtension.GetPathFinderCardElement(card.Type) != CardElement.None)
            AddGridPathFinder(range, minRange, typeof(Building), jumping);
        foreach (var type in GetPathFinderTargetMapElementTypes(card.Type, favorite))
            AddGridPathFinder(range, minRange, type, jumping);
    }

    /// <summary>Releases what the same values registered.</summary>
    public virtual void TryRemovePathFinder(Card card, int range, int minRange, CardFavorite favorite)
    {
        foreach (var type in GetPathFinderTargetMapElementTypes(card.Type, favorite))
            TryRemovePathFinder(GridPathFinderStatus.Create(range, minRange, type, card.Type.Role == CardRole.WallJumper), 1);
    }

    /// <summary>The finder of the key, which has one user more from now on. Made if there is none.</summary>
    public MapElementGridPathFinder AddGridPathFinder(GridPathFinderStatus status, Func<MapElementGridPathFinder> newFunc)
    {
        if (mapElementGridPathFinders.TryGetValue(status, out var finder))
            finder.RefCount++;
        else
            mapElementGridPathFinders[status] = finder = newFunc();
        return finder;
    }

    public void AddGridPathFinder(GridPathFinderStatus status, MapElementGridPathFinder finder) => AddGridPathFinder(status, () => finder);

    /// <summary>True when that was the finder's last user.</summary>
    public bool TryRemovePathFinder(GridPathFinderStatus status, int subCount)
    {
        if (!mapElementGridPathFinders.TryGetValue(status, out var finder))
            return false;
        if (subCount >= finder.RefCount)
            return mapElementGridPathFinders.Remove(status);
        finder.RefCount -= subCount;
        return false;
    }

    /// <param name="cardElement">Has no say in which finder it is.</param>
    public bool TryGetGridPathFinder([NotNullWhen(true)] out MapElementGridPathFinder? finder, int range, int minRange, Type type,
        CardElement cardElement, bool jumpability) =>
        mapElementGridPathFinders.TryGetValue(GridPathFinderStatus.Create(range, minRange, type, jumpability), out finder);

    /// <summary>Some units need one only when they find no way of their own, and haven't registered it.</summary>
    public MapElementGridPathFinder GetGridPathFinder(int range, int minRange, Type type, CardElement cardElement, bool jumpability) =>
        TryGetGridPathFinder(out var finder, range, minRange, type, cardElement, jumpability) ? finder : AddGridPathFinder(range, minRange, type, jumpability);

    public bool ContainsGridPathFinder(int range, int minRange, Type type, CardElement cardElement, bool jumpability) =>
        mapElementGridPathFinders.ContainsKey(GridPathFinderStatus.Create(range, minRange, type, jumpability));

    /// <param name="parent">A finder whose targets are all targets of the new one, too: saves it most of the work.</param>
    public MapElementGridPathFinder CreateGridPathFinder(int range, int minRange, Type target, bool jumpWalls, RangeGridPathFinder? parent)
    {
        if (range >= MAX_RANGE)
            return new GlobalGridPathFinder(this, target);
        return parent == null
            ? new RangeGridPathFinder(this, range, minRange, target, jumpWalls)
            : new RangeGridPathFinder(parent, range, minRange, target);
    }

    public void InitializeGridPathFinder() => BattlePlayer!.Team.CardList.ForEach(AddGridPathFinder);

    /// <summary>Queues something once.</summary>
    public void EnqueueRecalculableElement(Recalculable recalculable)
    {
        if (!recalculableQueue.Contains(recalculable))
            recalculableQueue.Enqueue(recalculable);
    }

    public void ProcessRecalculableQueue()
    {
        if (recalculableQueue.TryDequeue(out var recalculable))
            recalculable.Recalculate();
    }

    /// <summary>From where elements of a class lie in range; null when nobody has asked for it yet.</summary>
    /// <param name="minRange">Only counts for whoever makes the footprints: later ones share them.</param>
    public IFootPrints? GetFieldFootPrints(int range, int minRange, Type type)
    {
        range = Math.Min(range, MAX_RANGE);
        if (mapElementGridPathFinders.GetValueOrDefault(GridPathFinderStatus.Create(range, minRange, type, false)) is RangeGridPathFinder finder)
            return finder.FieldFootPrints;
        return fieldFootPrintsList.Find(footPrints => footPrints.Range == range && footPrints.Target == type);
    }

    public IFootPrints GetOrCreateFieldFootPrints(int range, int minRange, Type type)
    {
        if (GetFieldFootPrints(range, minRange, type) is { } known)
            return known;
        IFootPrints created = range < MAX_RANGE ? new FieldFootPrints(this, range, type, minRange) : new GlobalFootPrints(type);
        fieldFootPrintsList.Add(created);
        return created;
    }

    /// <summary>Fills a cache anew with the attacker's units.</summary>
    public void ForceUpdateCloseUnitsCache(CloseUnitsCache cache)
    {
        cache.Clear();
        foreach (var unit in Units[BattleSide.Attacker].All)
            cache.OnMoveUnit(unit, -1, unit.MapPosition);
    }

    private MapElementGridPathFinder AddGridPathFinder(int range, int minRange, Type type, bool jumping) =>
        AddGridPathFinder(
            GridPathFinderStatus.Create(range, minRange, type, jumping), () => CreateGridPathFinder(range, minRange, type, jumping, null));
}

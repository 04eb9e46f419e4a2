using System.Diagnostics.CodeAnalysis;

namespace Tovari;

/// <summary>Path finders, which many units share. Their updates after changes of the map are spread over many frames.</summary>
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

    /// <summary>Returns the walk costs for units that jump over walls.</summary>
    public Map GetJumpableWalkCostMap() => jumpableWalkCostMap ??=
        new Map([.. WalkCostMap.GetData().Select(static cost => Math.Min(cost, WalkCost.JUMPABLE))], width, height);

    /// <summary>Returns a path finder for individual searches. All callers share it, so clear it before each search.</summary>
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

    /// <summary>
    /// Returns the classes of map elements to which units of a card need shared path finders, the preferred class first. Empty for flying units and
    /// for roles without <see cref="RoleData.NeedGrid"/>.
    /// </summary>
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
        // Stays registered for the rest of the battle: TryRemovePathFinder doesn't release this one.
        if (CardTypeExtension.GetPathFinderCardElement(card.Type) != CardElement.None)
            AddGridPathFinder(range, minRange, typeof(Building), jumping);
        foreach (var type in GetPathFinderTargetMapElementTypes(card.Type, favorite))
            AddGridPathFinder(range, minRange, type, jumping);
    }

    /// <summary>Releases path finders that were registered with the same arguments.</summary>
    public virtual void TryRemovePathFinder(Card card, int range, int minRange, CardFavorite favorite)
    {
        foreach (var type in GetPathFinderTargetMapElementTypes(card.Type, favorite))
            TryRemovePathFinder(GridPathFinderStatus.Create(range, minRange, type, card.Type.Role == CardRole.WallJumper), 1);
    }

    /// <summary>Returns the path finder for a key and increments its reference count. Creates the path finder if there is none.</summary>
    public MapElementGridPathFinder AddGridPathFinder(GridPathFinderStatus status, Func<MapElementGridPathFinder> newFunc)
    {
        if (mapElementGridPathFinders.TryGetValue(status, out var finder))
            finder.RefCount++;
        else
            mapElementGridPathFinders[status] = finder = newFunc();
        return finder;
    }

    public void AddGridPathFinder(GridPathFinderStatus status, MapElementGridPathFinder finder) => AddGridPathFinder(status, () => finder);

    /// <summary>Releases a path finder. Returns true if it had no other users.</summary>
    public bool TryRemovePathFinder(GridPathFinderStatus status, int subCount)
    {
        if (!mapElementGridPathFinders.TryGetValue(status, out var finder))
            return false;
        if (subCount >= finder.RefCount)
            return mapElementGridPathFinders.Remove(status);
        finder.RefCount -= subCount;
        return false;
    }

    /// <param name="cardElement">Ignored.</param>
    public bool TryGetGridPathFinder([NotNullWhen(true)] out MapElementGridPathFinder? finder, int range, int minRange, Type type,
        CardElement cardElement, bool jumpability) =>
        mapElementGridPathFinders.TryGetValue(GridPathFinderStatus.Create(range, minRange, type, jumpability), out finder);

    /// <summary>Returns a path finder, and registers it if necessary.</summary>
    public MapElementGridPathFinder GetGridPathFinder(int range, int minRange, Type type, CardElement cardElement, bool jumpability) =>
        TryGetGridPathFinder(out var finder, range, minRange, type, cardElement, jumpability) ? finder : AddGridPathFinder(range, minRange, type, jumpability);

    public bool ContainsGridPathFinder(int range, int minRange, Type type, CardElement cardElement, bool jumpability) =>
        mapElementGridPathFinders.ContainsKey(GridPathFinderStatus.Create(range, minRange, type, jumpability));

    /// <param name="parent">Path finder whose goals are also goals of the new one, so that its costs can be reused; null for none.</param>
    public MapElementGridPathFinder CreateGridPathFinder(int range, int minRange, Type target, bool jumpWalls, RangeGridPathFinder? parent)
    {
        if (range >= MAX_RANGE)
            return new GlobalGridPathFinder(this, target);
        return parent == null
            ? new RangeGridPathFinder(this, range, minRange, target, jumpWalls)
            : new RangeGridPathFinder(parent, range, minRange, target);
    }

    public void InitializeGridPathFinder() => BattlePlayer!.Team.CardList.ForEach(AddGridPathFinder);

    /// <summary>Queues an update, unless the same one is already queued.</summary>
    public void EnqueueRecalculableElement(Recalculable recalculable)
    {
        if (!recalculableQueue.Contains(recalculable))
            recalculableQueue.Enqueue(recalculable);
    }

    /// <summary>Executes only the oldest queued update.</summary>
    public void ProcessRecalculableQueue()
    {
        if (recalculableQueue.TryDequeue(out var recalculable))
            recalculable.Recalculate();
    }

    /// <summary>Returns the cells from which elements of a class are in range; null if they haven't been calculated yet.</summary>
    /// <param name="minRange">Not always used: the result can be one that was created with another minimum range.</param>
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

    /// <summary>Refills the cache of a defence building with the attacker's units in its range.</summary>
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

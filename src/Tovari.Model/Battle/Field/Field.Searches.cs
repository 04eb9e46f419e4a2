namespace Tovari;

/// <summary>
/// Searches for elements near a position. Units choose their targets with these methods, so the order in which elements are found influences battles.
/// </summary>
public partial class Field
{
    /// <summary>Result of <see cref="GetNearestInRangeNoIterator{T}"/>, valid until the next call.</summary>
    private readonly List<FieldElement> getNearestInRangeList = [];

    /// <summary>For each class, the delegate that finds an element of it at a cell. Cached so that searches don't allocate new ones.</summary>
    private Dictionary<Type, Delegate> elementAtCellFuncs = [];

    public T? GetMapElement<T>(int position) where T : FieldElement => GetMapElement(position) as T;

    public T? GetMapElement<T>(VectorFixedPoint2 position) where T : FieldElement =>
        GetMapElement(Map.GetPosFromFixedPointPosition(position)) as T;

    public T? GetAnyMapElement<T>() where T : FieldElement
    {
        foreach (var element in mapElements)
        {
            if (element is T found)
                return found;
        }
        return null;
    }

    public T? GetBuildingByMapElement<T>() where T : FieldElement => GetAnyMapElement<T>();

    /// <summary>
    /// Returns the wall at a cell, or the element whose body covers the cell. Ignores the parts of elements that units can walk on.
    /// </summary>
    public T? GetMapElementsAtNoIterator<T>(int pos) where T : FieldElement =>
        GetMapElement(pos) is T element && (element is Wall || WalkCostMap[pos] == WalkCost.BLOCKED) ? element : null;

    /// <summary>Returns the element whose body covers a cell. Ignores walls.</summary>
    public T? GetBuildingsAtNoIterator<T>(int pos) where T : FieldElement =>
        WalkCostMap[pos] == WalkCost.BLOCKED ? GetMapElement(pos) as T : null;

    /// <summary>Returns any element of type <typeparamref name="T"/> at a cell, not only walls.</summary>
    public T? GetWallAtNoIterator<T>(int pos) where T : FieldElement => GetMapElement(pos) as T;

    public IEnumerable<T> GetMapElementsAt<T>(int pos) where T : FieldElement => ToSequence(GetMapElementsAtNoIterator<T>(pos));

    public IEnumerable<T> GetBuildingsAt<T>(int pos) where T : FieldElement => ToSequence(GetBuildingsAtNoIterator<T>(pos));

    public IEnumerable<T> GetWallAt<T>(int pos) where T : FieldElement => ToSequence(GetWallAtNoIterator<T>(pos));

    /// <summary>Returns the traps at a cell. Moving traps are found at their current position.</summary>
    public IEnumerable<T> GetTrapAt<T>(int pos) where T : FieldElement
    {
        if (GetMapElement(pos) is T standing and not IMoveableTrap)
            yield return standing;
        var count = mapElements.Count;
        for (var i = 0; i < count; i++)
        {
            if (mapElements[i] is T element and IMoveableTrap trap && Map.GetPosFromFixedPointPosition(trap.CurrentPosition) == pos)
                yield return element;
        }
    }

    /// <summary>Returns the method that finds elements of a class at a cell.</summary>
    public Func<int, IEnumerable<T>> GetNearestFunc<T>() where T : FieldElement
    {
        if (typeof(T) == typeof(Wall))
            return GetWallAt<T>;
        return typeof(T).IsAssignableFrom(typeof(Wall)) ? GetMapElementsAt<T> : GetBuildingsAt<T>;
    }

    public Func<int, T?> GetNearestFuncNoIterator<T>() where T : FieldElement
    {
        if (elementAtCellFuncs.TryGetValue(typeof(T), out var cached))
            return (Func<int, T?>)cached;
        Func<int, T?> func = GetBuildingsAtNoIterator<T>;
        if (typeof(T) == typeof(Wall))
            func = GetWallAtNoIterator<T>;
        else if (typeof(T).IsAssignableFrom(typeof(Wall)))
            func = GetMapElementsAtNoIterator<T>;
        elementAtCellFuncs[typeof(T)] = func;
        return func;
    }

    public Func<int, IEnumerable<T>> GetNearestTrap<T>() where T : FieldElement => GetTrapAt<T>;

    /// <summary>
    /// Searches rings of cells around a position, the nearest first, up to the first ring with elements. Returns the first element of each cell
    /// there, lazily. An element is repeated for each of its cells in the ring.
    /// </summary>
    public IEnumerable<T> GetNearestsInRange<T>(Func<int, IEnumerable<T>> positionFunc, RangeCondition rangeCondition)
        where T : FieldElement
    {
        var centre = Map.GetXY(rangeCondition.Position);
        var isFound = false;
        for (var r = rangeCondition.RangeMin; r < rangeCondition.RangeMax && !isFound; r++)
        {
            foreach (var offset in RangeMatrix.Get(r, r + 1).GetInRangeXYsArray())
            {
                var (x, y) = (centre.t1 + offset.x, centre.t2 + offset.y);
                if (!Map.IsOnMap(x, y) || positionFunc(Map.GetPosFromXY(x, y)).FirstOrDefault() is not { } element)
                    continue;
                isFound = true;
                yield return element;
            }
        }
    }

    /// <summary>Checks the cells at the given offsets in order. Returns at most one element: the first one found.</summary>
    public IEnumerable<T> GetNearestsInRange<T>(
        Func<int, IEnumerable<T>> positionFunc, int mapPosition, IEnumerable<VectorInt2> rangePositions)
        where T : FieldElement
    {
        var centre = Map.GetXY(mapPosition);
        foreach (var offset in rangePositions)
        {
            var (x, y) = (centre.t1 + offset.x, centre.t2 + offset.y);
            if (!Map.IsOnMap(x, y) || positionFunc(Map.GetPosFromXY(x, y)).FirstOrDefault() is not { } element)
                continue;
            yield return element;
            yield break;
        }
    }

    /// <summary>
    /// Like <see cref="GetNearestsInRange{T}(Func{int, IEnumerable{T}}, RangeCondition)"/>, but returns a complete list. The next call reuses
    /// the list.
    /// </summary>
    public List<FieldElement> GetNearestInRangeNoIterator<T>(Func<int, T?> positionFunc, RangeCondition rangeCondition)
        where T : FieldElement
    {
        getNearestInRangeList.Clear();
        var centre = Map.GetXY(rangeCondition.Position);
        for (var r = rangeCondition.RangeMin; r < rangeCondition.RangeMax && getNearestInRangeList.Count == 0; r++)
        {
            foreach (var offset in RangeMatrix.Get(r, r + 1).GetInRangeXYsArray())
            {
                var (x, y) = (centre.t1 + offset.x, centre.t2 + offset.y);
                if (Map.IsOnMap(x, y) && positionFunc(Map.GetPosFromXY(x, y)) is { } element)
                    getNearestInRangeList.Add(element);
            }
        }
        return getNearestInRangeList;
    }

    public T? GetNearestMapElement<T>(RangeCondition rangeCondition) where T : FieldElement =>
        GetNearestsInRange(GetNearestFunc<T>(), rangeCondition).FirstOrDefault();

    public T? GetNearestMapElement<T>(int mapPosition, IEnumerable<VectorInt2> rangePositions) where T : FieldElement =>
        GetNearestsInRange(GetNearestFunc<T>(), mapPosition, rangePositions).FirstOrDefault();

    /// <summary>
    /// Only searches the nearest ring of cells that contains elements. If none of these elements passes the filter, returns null, even if one further
    /// away would pass.
    /// </summary>
    public T? GetNearestMapElement<T>(RangeCondition rangeCondition, Func<T, bool> filter) where T : FieldElement
    {
        foreach (var element in GetNearestInRangeNoIterator(GetNearestFuncNoIterator<T>(), rangeCondition))
        {
            if (filter((T)element))
                return (T)element;
        }
        return null;
    }

    /// <summary>Returns the remaining element whose centre is nearest.</summary>
    public T? GetNearestMapElement<T>(VectorFixedPoint2 position) where T : MapElement => GetNearestMapElement(position, typeof(T)) as T;

    /// <summary>Returns the remaining element whose body is nearest.</summary>
    public T? GetNearestMapElementToEdge<T>(VectorFixedPoint2 position) where T : MapElement
    {
        var cell = Map.GetPosFromFixedPointPosition(position);
        var best = FixedPoint.MAX_VALUE;
        MapElement? nearest = null;
        foreach (var element in GetAlivedMapElementsByType(typeof(T)))
        {
            var distance = (element.GetNearestMapPositionFixed(cell) - position).SqrMagnitude;
            if (distance < best)
                (best, nearest) = (distance, element);
        }
        return nearest as T;
    }

    /// <summary>Returns all elements in the range without duplicates, sorted by object id.</summary>
    public T[] GetAllInRange<T>(Func<int, IEnumerable<T>> positionFunc, RangeCondition rangeCondition) where T : FieldElement
    {
        var found = new HashSet<T>();
        foreach (var pos in GetCellsInRange(rangeCondition))
            found.UnionWith(positionFunc(pos));
        return SortById(found);
    }

    /// <summary>Returns all elements in any of the ranges without duplicates, sorted by object id.</summary>
    public T[] GetAllInRange<T>(Func<int, IEnumerable<T>> positionFunc, List<RangeCondition> rangeConditions) where T : FieldElement
    {
        if (rangeConditions.Count == 1)
            return GetAllInRange(positionFunc, rangeConditions[0]);
        var found = new HashSet<T>();
        foreach (var pos in rangeConditions.SelectMany(GetCellsInRange).Distinct())
            found.UnionWith(positionFunc(pos));
        return SortById(found);
    }

    public T[] GetMapElementsInRange<T>(RangeCondition rangeCondition) where T : FieldElement =>
        GetAllInRange(GetNearestFunc<T>(), rangeCondition);

    /// <summary>
    /// Returns the remaining traps in the range, sorted by object id. Loops over the traps, because there are few of them but many cells.
    /// </summary>
    public IEnumerable<T> GetTrapsInRange<T>(RangeCondition rangeCondition) where T : MapElement
    {
        var offsets = RangeMatrix.Get(rangeCondition).GetInRangeXYsSet();
        var centre = Map.GetXY(rangeCondition.Position);
        foreach (var element in GetAlivedMapElementsByType(typeof(T)))
        {
            var isInRange = element is IMoveableTrap trap
                ? IsCellInRange(Map.GetPosFromFixedPointPosition(trap.CurrentPosition))
                : element.GetPositions().Exists(pos => IsCellInRange(pos) && GetMapElement(pos) == element);
            if (isInRange)
                yield return (T)element;
        }

        bool IsCellInRange(int pos)
        {
            var (x, y) = Map.GetXY(pos);
            return Map.IsOnMap(x, y) && offsets.Contains(new VectorInt2(x - centre.t1, y - centre.t2));
        }
    }

    /// <summary>
    /// Returns the remaining elements up to <see cref="RangeCondition.RangeMax"/>, the nearest first. The keys are squared distances in raw units.
    /// Ignores <see cref="RangeCondition.RangeMin"/>.
    /// </summary>
    public PriorityQueue<int, MapElement> GetMapElementsOrderedInBigRange<T>(RangeCondition rangeCondition) where T : MapElement
    {
        var queue = new PriorityQueue<int, MapElement>(AliveMapElementCount);
        var limit = rangeCondition.RangeMax * rangeCondition.RangeMax << 2 * FixedPoint.FP;
        foreach (var element in GetAlivedMapElementsByType(typeof(T)))
        {
            var offset = element.Position - rangeCondition.Position;
            var key = offset.x.GetRaw() * offset.x.GetRaw() + offset.y.GetRaw() * offset.y.GetRaw();
            if (key <= limit)
                queue.Enqueue(key, element);
        }
        return queue;
    }

    /// <summary>Only logs a warning if the range is unlimited.</summary>
    public void CheckGlobal(RangeCondition rangeCondition)
    {
        if (rangeCondition.IsGlobal)
            LogService.LogWarning("WARNING! Field support for global RangeCondition not implemented!");
    }

    /// <summary>Returns whether a position is on the map.</summary>
    public bool IsInRange(VectorFixedPoint2 position) =>
        position.x >= FixedPoint.ZERO && position.x <= MAX_X && position.y >= FixedPoint.ZERO && position.y <= MAX_Y;

    private static IEnumerable<T> ToSequence<T>(T? element) where T : class => element == null ? [] : [element];

    private static T[] SortById<T>(HashSet<T> elements) where T : FieldElement
    {
        T[] sorted = [.. elements];
        Array.Sort(sorted, FieldElement.ObjectIdComparer<T>.Instance);
        return sorted;
    }

    private IEnumerable<int> GetCellsInRange(RangeCondition rangeCondition)
    {
        var centre = Map.GetXY(rangeCondition.Position);
        foreach (var offset in RangeMatrix.Get(rangeCondition).GetInRangeXYsArray())
        {
            var (x, y) = (centre.t1 + offset.x, centre.t2 + offset.y);
            if (Map.IsOnMap(x, y))
                yield return Map.GetPosFromXY(x, y);
        }
    }
}

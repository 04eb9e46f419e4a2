namespace Tovari;

/// <summary>Takes elements off the field. In a battle the shared path finders hear of it a little later, in batches.</summary>
public partial class Field
{
    private Dictionary<Type, MapElementSet> alivedMapElementDictionary = null!;

    /// <summary>What was removed but not reported yet, for each of those who want to know.</summary>
    public Dictionary<IRemoveMapElementHandler, ClearableList<MapElement>> RemovedElemQueue { get; private set; } = null!;

    /// <summary>Everything on the field that was not destroyed.</summary>
    public MapElementSet AliveMapElements { get; private set; } = null!;

    public int AliveMapElementCount => AliveMapElements.Count;

    /// <summary>
    /// Takes away a destroyed or deleted element. In a battle its floor goes on blocking placement and it stays in
    /// <see cref="MapElements"/>.
    /// </summary>
    public void DestroyBuilding(MapElement element)
    {
        EraseMapElement(element, false);
        RemoveFromAlivedMapElements(element);
        MapElementDestroyObservers?.Invoke(element);
        DestroyBuildingLogic(element);

        if (BattlePlayer != null)
        {
            if (IsBonusMapElement(element))
                BattlePlayer.BattleResult.RecordMapElementDestoryTime(element);
            BattlePlayer.BattleResult.OnMapElementDestroy(element);
            return;
        }
        mapElements.Remove(element);
        if (element.RequiresPurchase() || element.IsRecreationCancel && !element.IsUpgrading())
            CancelCreateMapElementObservers?.Invoke(element);
    }

    public void DestroyBuildingLogic(MapElement element)
    {
        EraseMapElementRoomData(element);
        if (BattlePlayer == null)
            return;
        if (element is Wall wall)
            AdjustWallGroups(wall);
        foreach (var handler in GetRemoveMapElementHandlers())
            GetRemovedElements(handler).Add(element);
    }

    /// <summary>For walls that let units pass for a while: they keep their places.</summary>
    public void DestroyBuildingLogic(MapElement[] elements)
    {
        foreach (var element in elements)
            EraseMapElementRoomData(element);
        if (BattlePlayer == null)
            return;
        foreach (var handler in GetRemoveMapElementHandlers())
            GetRemovedElements(handler).AddRange(elements);
    }

    /// <summary>Takes an element out of the grids, also to put it down elsewhere.</summary>
    public void EraseMapElement(MapElement element, bool isRemovePlacement)
    {
        if (element == hq)
            hq = null;
        if (element.MapType != MapType.HQ)
            EraseMapElementRoomData(element);

        var isFreed = false;
        foreach (var pos in element.GetPositions())
        {
            // The second cell of a slot finds it empty.
            if (GetMapElement(pos) != element)
                continue;
            SetMapElement(pos, null);
            isFreed = true;
        }
        Map.Put(element.MapPosition, (short)MapType.Room);
        if (isFreed && isRemovePlacement)
            RemovePlacement(element);
    }

    public void EraseMapElementRoomData(MapElement element)
    {
        element.ClearRoomData(WalkCostMap.GetData());
        if (jumpableWalkCostMap != null)
            element.ClearRoomData(jumpableWalkCostMap.GetData());
    }

    /// <summary>The shared path finders in the order of their keys, then the footprints.</summary>
    public IEnumerable<IRemoveMapElementHandler> GetRemoveMapElementHandlers()
    {
        foreach (var finder in mapElementGridPathFinders.Values)
            yield return finder;
        var count = fieldFootPrintsList.Count;
        for (var i = 0; i < count; i++)
            yield return (IRemoveMapElementHandler)fieldFootPrintsList[i];
    }

    /// <summary>Reports what appeared during a battle, or closed again.</summary>
    public void OnCreatedBattleBuilding(List<MapElement> elements)
    {
        if (BattlePlayer == null)
            return;
        foreach (var handler in GetRemoveMapElementHandlers())
            EnqueueRecalculableElement(new AddMapElementRecalculator(handler, elements));
    }

    public MapElement CreateBuildingOnBattle(int mapPosition, MapType type, int level, BuildingState buildingState)
    {
        var element = CreateMapElement(mapPosition, type, 0, level, false, false, false)!;
        element.ForceChangeState(buildingState);
        element.InitializeCommonContext();
        OnCreatedBattleBuilding([element]);
        return element;
    }

    /// <summary>The standing elements of a class and of those that derive from it. The set stays up to date.</summary>
    public MapElementSet GetAlivedMapElementsByType(Type t)
    {
        if (t == typeof(MapElement))
            return AliveMapElements;
        if (!alivedMapElementDictionary.TryGetValue(t, out var elements))
            alivedMapElementDictionary[t] = elements = CreateAlivedMapElementSet(t);
        return elements;
    }

    /// <summary>Null when none stands.</summary>
    public MapElement? GetNearestMapElement(VectorFixedPoint2 position, Type type)
    {
        MapElement? nearest = null;
        var best = FixedPoint.MAX_VALUE;
        foreach (var element in GetAlivedMapElementsByType(type))
        {
            var distance = (element.Position - position).SqrMagnitude;
            if (nearest == null || distance < best)
                (nearest, best) = (element, distance);
        }
        return nearest;
    }

    /// <summary>
    /// Whether the element counts for the destruction percentage. A tesla trap counts before the battle, the tower that it
    /// turns into when it falls.
    /// </summary>
    public bool RelateBreakPercent(MapElement element, bool preBreaking) => element switch
    {
        TeslaTrap => preBreaking,
        TeslaTower => !preBreaking,
        _ => element is Building,
    };

    public int GetBreakableBuildingNumber() => mapElements.Distinct().Count(element => RelateBreakPercent(element, true));

    private void RemoveFromAlivedMapElements(MapElement element)
    {
        AliveMapElements.Remove(element);
        foreach (var elements in alivedMapElementDictionary.Values)
            elements.Remove(element);
    }

    private MapElementSet CreateAlivedMapElementSet(Type type)
    {
        var elements = new MapElementSet();
        foreach (var element in AliveMapElements)
        {
            if (type.IsInstanceOfType(element))
                elements.Add(element);
        }
        return elements;
    }

    /// <summary>The list that the handler gets at its next recalculation, which is queued with the first element.</summary>
    private ClearableList<MapElement> GetRemovedElements(IRemoveMapElementHandler handler)
    {
        if (!RemovedElemQueue.TryGetValue(handler, out var removed))
            RemovedElemQueue[handler] = removed = new();
        if (removed.size == 0)
            EnqueueRecalculableElement(new RemoveMapElementRecalculator(handler, this));
        return removed;
    }
}

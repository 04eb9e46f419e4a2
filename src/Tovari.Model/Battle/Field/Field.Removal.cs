namespace Tovari;

/// <summary>Removes elements from the field. In a battle, the shared path finders are updated a little later, in batches.</summary>
public partial class Field
{
    private Dictionary<Type, MapElementSet> alivedMapElementDictionary = null!;

    /// <summary>For each handler, the removed elements and opened walls that haven't been reported to it yet.</summary>
    public Dictionary<IRemoveMapElementHandler, ClearableList<MapElement>> RemovedElemQueue { get; private set; } = null!;

    /// <summary>All elements on the field that haven't been destroyed.</summary>
    public MapElementSet AliveMapElements { get; private set; } = null!;

    public int AliveMapElementCount => AliveMapElements.Count;

    /// <summary>Removes a destroyed or deleted element. In a battle, it stays in <see cref="MapElements"/>.</summary>
    public void DestroyBuilding(MapElement element)
    {
        // In a battle, units can't be placed near destroyed buildings. A tesla trap that goes off is still alive, so its cells are unblocked.
        EraseMapElement(element, IsBattleMode && element.IsAlive);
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

    /// <summary>Updates the path finders for walls that let units pass for a while. The walls stay on the field.</summary>
    public void DestroyBuildingLogic(MapElement[] elements)
    {
        foreach (var element in elements)
            EraseMapElementRoomData(element);
        if (BattlePlayer == null)
            return;
        foreach (var handler in GetRemoveMapElementHandlers())
            GetRemovedElements(handler).AddRange(elements);
    }

    /// <summary>Removes an element from the grids, for example to move it.</summary>
    public void EraseMapElement(MapElement element, bool isRemovePlacement)
    {
        if (element == hq)
            hq = null;
        if (element.MapType != MapType.HQ)
            EraseMapElementRoomData(element);

        var isFreed = false;
        foreach (var pos in element.GetPositions())
        {
            // Two cells share an entry, so it is already empty for the second one.
            if (GetMapElement(pos) != element)
                continue;
            SetMapElement(pos, null);
            isFreed = true;
        }
        Map.Put(element.MapPosition, (short)MapType.Room);
        if (isFreed && isRemovePlacement)
            RemovePlacement(element);
    }

    /// <summary>Makes the element's cells walkable in the grids of walk costs.</summary>
    public void EraseMapElementRoomData(MapElement element)
    {
        element.ClearRoomData(WalkCostMap.GetData());
        if (jumpableWalkCostMap != null)
            element.ClearRoomData(jumpableWalkCostMap.GetData());
    }

    /// <summary>Returns the shared path finders in the order of their keys, then the footprints.</summary>
    public IEnumerable<IRemoveMapElementHandler> GetRemoveMapElementHandlers()
    {
        foreach (var finder in mapElementGridPathFinders.Values)
            yield return finder;
        var count = fieldFootPrintsList.Count;
        for (var i = 0; i < count; i++)
            yield return (IRemoveMapElementHandler)fieldFootPrintsList[i];
    }

    /// <summary>Reports new elements, and walls that a spell no longer keeps open, to the path finders.</summary>
    public void OnCreatedBattleBuilding(List<MapElement> elements)
    {
        if (BattlePlayer == null)
            return;
        foreach (var handler in GetRemoveMapElementHandlers())
            EnqueueRecalculableElement(new AddMapElementRecalculator(handler, elements));
    }

    public MapElement CreateBuildingOnBattle(int mapPosition, MapType type, int level, BuildingState buildingState)
    {
        var element = CreateMapElement(mapPosition, type, 0, level)!;
        element.ForceChangeState(buildingState);
        element.InitializeCommonContext();
        OnCreatedBattleBuilding([element]);
        return element;
    }

    /// <summary>Returns the remaining elements of a class, including derived classes. The set is kept up to date.</summary>
    public MapElementSet GetAlivedMapElementsByType(Type t)
    {
        if (t == typeof(MapElement))
            return AliveMapElements;
        if (!alivedMapElementDictionary.TryGetValue(t, out var elements))
            alivedMapElementDictionary[t] = elements = CreateAlivedMapElementSet(t);
        return elements;
    }

    /// <summary>Returns the remaining element of a class whose centre is nearest; null if there is none.</summary>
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

    /// <summary>Returns whether the element counts for the destruction percentage.</summary>
    /// <param name="preBreaking">
    /// True for the total before the battle, which includes tesla traps; false during the battle, when the towers that replace them count instead.
    /// </param>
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

    /// <summary>Returns the handler's list from <see cref="RemovedElemQueue"/>. If it is empty, also queues the update that reports it.</summary>
    private ClearableList<MapElement> GetRemovedElements(IRemoveMapElementHandler handler)
    {
        if (!RemovedElemQueue.TryGetValue(handler, out var removed))
            RemovedElemQueue[handler] = removed = new();
        if (removed.size == 0)
            EnqueueRecalculableElement(new RemoveMapElementRecalculator(handler, this));
        return removed;
    }
}

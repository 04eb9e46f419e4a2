using System.Text;

namespace Tovari;

/// <summary>Checks stored bases, and repairs common damage.</summary>
public partial class Field
{
    /// <summary>
    /// Returns whether the castle allows the numbers and levels of all elements, and the base has all buildings that a new player starts with. If
    /// not, the reason lists all elements and the faults.
    /// </summary>
    public bool IsValidMapElementsCountAndLevel(out string reason)
    {
        Castle!.RefreshForSupportServer();
        var faults = new StringBuilder();
        List<MapElement> examined = [.. mapElements.Where(IsExamined)];
        foreach (var element in examined.DistinctBy(element => element.GetBaseId()))
        {
            var (count, max) = (GetBuildingCount(element), GetBuildingLimit(element));
            if (max < count)
                faults.Append($"\n{NameUtils.GetElementDisplayName(element)}が設置数オーバー:{count}>{max}");
        }
        foreach (var element in examined.Where(element => !element.IsAchieveCastleLevel()))
            faults.Append($"\n{NameUtils.GetElementDisplayName(element)}がレベルオーバー:{GetCastleLevel()}>{element.RequiredCastleLevel}");

        var initial = CreateInitialField(-1);
        foreach (var element in initial.mapElements.Where(IsExamined).DistinctBy(element => element.GetBaseId()))
        {
            var (count, minCount) = (GetBuildingCount(element), initial.GetBuildingCount(element));
            if (count < minCount)
                faults.Append($"\n{NameUtils.GetElementDisplayName(element)}が初期配置より少ない:{count}<{minCount}");
        }

        var all = mapElements.Select(element => $"\n{NameUtils.GetElementDisplayName(element)} Lv{element.Level + 1}");
        reason = faults.Length == 0 ? "" : $"\n【フィールドテータ】{string.Concat(all)}\n【要修正】{faults}";
        return faults.Length == 0;

        static bool IsExamined(MapElement element) => element.MapType is not (MapType.Obstacle or MapType.Castle);
    }

    /// <summary>
    /// Moves elements that overlap others. Returns whether an element was moved: then the field must be initialized again, because only one of its
    /// grids was updated.
    /// </summary>
    public bool FixBrokenData()
    {
        if (OverlapElementIds.Count == 0)
            return false;
        var isMoved = false;
        foreach (var element in mapElements)
        {
            foreach (var pos in element.GetPositions())
            {
                if (GetMapElement(pos) is not { } occupant || !IsOverlapMapElement(element, occupant))
                    continue;
                var free = FindEmptySpace(
                    element.Width, element.Height, pos, element is Wall ? CheckEmptySpace : CheckEmptySpaceFixPosition);
                if (free < 0)
                    continue;
                MoveInElementGrid(element, free);
                isMoved = true;
                break;
            }
        }
        return isMoved;
    }

    /// <summary>Restarts the production in buildings that should produce but don't. Returns whether there were any.</summary>
    public bool FixBrokenResourceProduceBuildingData()
    {
        var isFixed = false;
        foreach (var building in mapElements.OfType<ResourceProduceBuilding>())
            isFixed |= building.FixBrokenData();
        return isFixed;
    }

    public void OverwriteMapElement(MapElement elem, int level, int position, BuildingState state, DateTime buildCompleteTime)
    {
        if (level != elem.Level)
        {
            var element = MapElement.InstantiateFromMaster(this, elem.MapType, elem.GetSubId(), level, 0, findEmpty: true)!;
            element.InheritExceptMaster(elem);
            DestroyBuilding(elem);
            elem = element;
        }
        elem.Overwrite(position, state, buildCompleteTime);
    }

    /// <summary>Returns the element of this field that has the same position as an element of another field.</summary>
    public MapElement? FindEquivalentMapElementInternal(MapElement elem)
    {
        var found = GetMapElement(elem.MapPosition);
        if (found == null)
            LogService.LogWarning($"FindEquivalentMapElementInternal -> null ({this}");
        else if (found.MapPosition != elem.MapPosition)
        {
            LogService.LogWarning($"FindEquivalentMapElementInternal -> different MapPosition ({found.MapPosition} vs {elem.MapPosition})");
            return null;
        }
        return found;
    }

    public MapElement? FindEquivalentMapElement(MapElement elem)
    {
        var found = FindEquivalentMapElementInternal(elem);
        if (found == null || found.MasterId == elem.MasterId)
            return found;
        LogService.LogWarning($"FindEquivalentMapElement -> different id ({found.MasterId} vs {elem.MasterId})");
        return null;
    }

    /// <summary>Like <see cref="FindEquivalentMapElement"/>, but the levels may differ.</summary>
    public MapElement? FindEquivalentBaseMapElement(MapElement elem)
    {
        var found = FindEquivalentMapElementInternal(elem);
        if (found == null || found.GetBaseId() == elem.GetBaseId())
            return found;
        LogService.LogWarning($"FindEquivalentBaseMapElement -> different base id ({found.MasterId} vs {elem.MasterId})");
        return null;
    }

    /// <summary>
    /// Returns whether this field has the same element with the same types of resources. Always true for headquarters, obstacles and tesla towers.
    /// </summary>
    public bool DoesCompatibleMapElementExist(MapElement elem)
    {
        if (elem.MapType is MapType.HQ or MapType.Obstacle or MapType.TeslaTower)
            return true;
        var found = FindEquivalentMapElement(elem);
        if (found == null)
        {
            LogService.LogWarning($"No equivalent of {elem} found");
            return false;
        }
        if (elem is not ResourceBuilding building)
            return true;

        var types = building.StoredResources.Select(resource => resource.Type).Order();
        var foundTypes = ((ResourceBuilding)found).StoredResources.Select(resource => resource.Type).Order();
        if (types.SequenceEqual(foundTypes))
            return true;
        LogService.LogWarning($"Different resource types for {elem} - {found}");
        return false;
    }

    public bool IsCompatible(Field x) =>
        mapElements.TrueForAll(x.DoesCompatibleMapElementExist) && x.mapElements.TrueForAll(DoesCompatibleMapElementExist);

    private void MoveInElementGrid(MapElement element, int position)
    {
        foreach (var pos in element.GetPositions())
        {
            if (GetMapElement(pos) == element)
                SetMapElement(pos, null);
        }
        element.Reposition(position);
        foreach (var pos in element.GetPositions())
            SetMapElement(pos, element);
    }
}

namespace Tovari;

/// <summary>Counts elements, and finds them in the order of <see cref="MapElements"/>.</summary>
public partial class Field
{
    private HashSet<long>? deployedCardIds;

    /// <summary>Elements whose first level is finished.</summary>
    public IEnumerable<MapElement> CreatedMapElements => mapElements.Where(static element => element.IsCreated());

    public MapElement? GetBuildingByType(MapType type)
    {
        foreach (var element in mapElements)
        {
            if (element.MapType == type)
                return element;
        }
        return null;
    }

    public MapElement? GetFirstBuildingByType(MapType type) => GetBuildingByType(type);

    public IEnumerable<MapElement> GetBuildingsByBuildingType(VKBuildingType type) =>
        mapElements.Where(element => element.BuildingType == type);

    public MapElement? GetBuildingByBuildingType(VKBuildingType type) => GetBuildingsByBuildingType(type).FirstOrDefault();

    /// <summary>Returns the first element with the given master record, which identifies variant, kind and level.</summary>
    public MapElement? GetBuildingById(int id) => mapElements.Find(element => element.GetId() == id);

    public MapElement? GetBuildingBySequenceId(int id) => mapElements.Find(element => element.FieldSequenceId == id);

    public List<MapElement> GetListByType(MapType type) => mapElements.FindAll(element => element.MapType == type);

    public List<MapElement> GetListByFunc(Func<MapElement, bool> func) => mapElements.FindAll(element => func(element));

    public int GetCountByType(MapType type) => mapElements.Count(element => element.MapType == type);

    /// <summary>Returns the number of elements of a kind, regardless of their levels.</summary>
    public int GetBuildingCount(int baseId) => mapElements.Count(element => element.GetBaseId() == baseId);

    public int GetBuildingCount(MapElement? element) => element == null ? 0 : GetBuildingCount(element.GetBaseId());

    /// <summary>Returns how many elements of a kind the castle allows.</summary>
    public int GetBuildingLimit(int baseId) => Castle!.GetMaxBuildingCount(baseId);

    public int GetBuildingLimit(MapElement element) => Castle!.GetMaxBuildingCount(element);

    public int GetCastleLevel() => Castle!.Level;

    public bool IsMaxPurchases(MapElementMaster master)
    {
        var baseId = MapElementExtensions.GetBaseId(master);
        return GetBuildingCount(baseId) >= GetBuildingLimit(baseId);
    }

    public bool CanPlaceableMyField(MapElement element) => !IsMaxPurchases(element.Master);

    public bool CanPlaceableMyField(MapElementMaster master) => !IsMaxPurchases(master);

    /// <param name="isIgnoreDummy">Whether to include headquarters that the player can still move.</param>
    public bool IsHQPurchased(bool isIgnoreDummy) =>
        HQ is { } headquarters && !headquarters.IsNotPurchased() && (isIgnoreDummy || !headquarters.IsDummy);

    /// <summary>
    /// Returns how many more buildings the castle allows the player to buy, without builders' huts. For evolution laboratories, the limit is the
    /// number of those that cost gold. Each piece of a wall counts.
    /// </summary>
    public int GetCanPurchasableBuildingCount(Func<MapElementMaster, bool> filter, DateTime serverTime)
    {
        var count = 0;
        foreach (var master in MapElement.GetPurchasableBuildingItems(MapElementMasterType, serverTime))
        {
            if (!filter(master) || master.BuildingType == (int)VKBuildingType.BuildersHut)
                continue;
            var baseId = MapElementExtensions.GetBaseId(master);
            var limit = master.BuildingType == (int)VKBuildingType.EvolutionLaboratory
                ? CountLaboratoriesForGold()
                : GetBuildingLimit(baseId);
            count += Math.Max(limit - GetBuildingCount(baseId), 0);
        }
        return count;
    }

    /// <summary>Returns the unfinished element that costs the fewest gems to finish; null for none.</summary>
    public MapElement? GetCheapestInstantCompletion() =>
        mapElements.Where(element => !element.IsCompleted() && !element.IsNotPurchased())
            .MinBy(element => element.GetInstantCompletionCost());

    /// <summary>Releases the builders of elements whose construction or upgrade has ended.</summary>
    public void TryToFreeBuilders()
    {
        // Copied because handlers replace finished buildings during the loop.
        foreach (var element in mapElements.ToArray())
        {
            if (element.AllocatedBuilders > 0)
                element.CheckCompletion();
        }
    }

    /// <summary>Returns the cards of the units in barracks and reinforcement castles, without duplicates.</summary>
    public List<Card> GetBuiltUnitList() =>
        [.. mapElements.OfType<Barrack>().SelectMany(barrack => barrack.Contents)
            .Concat(mapElements.OfType<ReinforcementCastle>().SelectMany(castle => castle.Contents))
            .Select(unit => unit.Prototype).Distinct()];

    /// <summary>Returns whether the card is assigned to a barrack or an ambush.</summary>
    public bool IsCardDeployed(Card card)
    {
        GuaranteeDeployedCards();
        return deployedCardIds!.Contains(card.Id);
    }

    public void GuaranteeDeployedCards()
    {
        if (deployedCardIds != null)
            return;
        deployedCardIds = [];
        foreach (var element in mapElements)
        {
            var card = element switch
            {
                Barrack barrack => barrack.Card,
                TrapAmbush trap => trap.Card,
                _ => null,
            };
            if (card != null)
                deployedCardIds.Add(card.Id);
        }
    }

    /// <summary>Updates the set of deployed cards if it exists. <see cref="GuaranteeDeployedCards"/> creates it when it is needed.</summary>
    public void AddDeployedCard(Card card) => deployedCardIds?.Add(card.Id);

    public void RemoveDeployedCard(Card card) => deployedCardIds?.Remove(card.Id);

    public bool IsCardEvolving(Card card) =>
        mapElements.OfType<EvolutionLaboratory>().Any(laboratory => laboratory.EvolutionElemId == card.Id);

    // The master data contains one record for each evolution laboratory that a base can have. This method counts the records with a price in gold.
    private int CountLaboratoriesForGold() => MapElementMasterGetter.GetList(MapElementMasterType).Count(master =>
        master.BuildingType == (int)VKBuildingType.EvolutionLaboratory && master.CostType == ResourceType.Gold);
}

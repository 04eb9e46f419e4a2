/*
 * Goes through the map elements and reports values that contradict each other, other tables or the
 * rules of the game. Run checks each element by itself, with helpers for shots, resources and
 * prices, and afterwards looks at the whole table for things that at least one element must
 * provide. Mistakes of one element go to its entry, those of the table to the registry. The
 * lookups rely on how ids are built: the building type in the upper bits, combined with the level
 * in the lowest ones.
 */
namespace Tovari.Content;

/// <summary>Checks buildings for values that the game can't handle, and for prices that players could never pay.</summary>
internal static class BuildingChecks
{
    public static void Run(MasterRegistry registry)
    {
        foreach (var (master, entry) in registry.All<MapElementMaster>())
        {
            CheckShots(master, entry);
            if (master.MaxHp < 1)
                entry.Report(nameof(master.MaxHp), "Must be at least 1. Otherwise the building is destroyed from the start.");
            CheckResources(master, entry);
            CheckPrice(master, entry);
            if (master.BuildingType == (int)VKBuildingType.Wall && master.BuildDurationSpan != 0)
                entry.Report(nameof(master.BuildDurationSpan), "Must be 0 for walls, because saved data doesn't contain the progress of their construction");
            // GetSpecialization gives null for elements of another kind, and null doesn't match
            // the pattern, so only reinforcement castles are checked here.
            if (master.GetSpecialization(new ReinforcementCastleMaster()) is { Damage: <= 0 })
                entry.Report(nameof(ReinforcementCastleMaster.Damage), "Must be at least 1. It is the damage that an attacker must take before he can call the reinforcements.");
            // The id of the tower is its type combined with the trap's level, so a trap of level 3
            // needs a tower of level 3.
            if (master.BuildingType == (int)VKBuildingType.TeslaTrap
                && !Master<MapElementMaster>.Exists((int)VKBuildingType.TeslaTower | master.Level))
                entry.Report(nameof(master.Level), $"This trap turns into a {VKBuildingType.TeslaTower}, which has no level {master.Level}");
            if (master is { BuildingType: (int)VKBuildingType.TeslaTower, SkillPowerValue: > 0 })
                entry.Report(nameof(master.SkillPowerValue), "Must be 0, because only buildings that exist when the battle begins give skill power. This tower appears later.");
            if (master.GetSpecialization(new ObstacleMaster()) is { } obstacle && obstacle.MinReward > obstacle.MaxReward)
                entry.Report(nameof(obstacle.MinReward), "Must not be greater than MaxReward");
        }
        // Elements that aren't obstacles become null in this list. Comparing with false below
        // skips them, so they can't count as obstacles with a small reward.
        var obstacles = Master<MapElementMaster>.GetList().ConvertAll(m => m.GetSpecialization(new ObstacleMaster()));
        if (!obstacles.Exists(o => o?.IsJewel() == false))
            registry.ReportTableMistake("MapElementMaster/ObstacleType", "At least one obstacle must have a MinReward below 10 gems. Otherwise, only obstacles with a higher MinReward would grow, which should be rare.");
        if (!Master<MapElementMaster>.GetList().Exists(m => m.SkillPowerValue > 0))
            registry.ReportTableMistake(nameof(MapElementMaster), "At least one building needs a SkillPowerValue. Otherwise players can't use skills.");
    }

    private static void CheckShots(MapElementMaster master, MasterEntry entry)
    {
        // Elements without defence values have no shots to check.
        if (DefenceBuildingMaster.Extract(master) is not { } defence)
            return;
        if (defence.FireTime < 1)
            entry.Report(nameof(defence.FireTime), "The time between two shots must be at least 1");
        if (defence.MinRange > defence.MaxRange)
            entry.Report(nameof(defence.MinRange), "Must not be greater than MaxRange. Otherwise nothing is in range.");
    }

    private static void CheckResources(MapElementMaster master, MasterEntry entry)
    {
        // The ids of resource buildings, such as GoldMine, contain the resource above the lower 16 bits.
        var resourceInId = master.Id >> 16;
        var producer = master.GetSpecialization(new ResourceProduceBuildingMaster());
        if (producer is { ResourcePerHour: < 1 })
            entry.Report(nameof(producer.ResourcePerHour), "Must be at least 1. Otherwise the building produces nothing.");
        // A building either produces or stores a resource. If it does neither, this is null and
        // the comparison with the id is skipped.
        var resource = producer?.ResourceType ?? master.GetSpecialization(new ResourceStoreBuildingMaster())?.ResourceType;
        if (resource != null && (int)resource != resourceInId)
            entry.Report(nameof(producer.ResourceType), $"Must be {(ResourceType)resourceInId}, the resource of this kind of building");
    }

    /// <summary>Checks that the storages have room for the price, because players can't save more.</summary>
    private static void CheckPrice(MapElementMaster master, MasterEntry entry)
    {
        // Only these three are kept in storages, whose room limits what players can save. Prices
        // in anything else have no such limit here.
        if (master.CostType is not (ResourceType.Gold or ResourceType.Wheat or ResourceType.Milk))
            return;
        // Players pay for a castle level while the castle still has the previous one.
        var castleLevel = master.BuildingType == (int)VKBuildingType.Castle ? master.Level - 1 : master.RequiredCastleLevel;
        // A castle of level 5 must be payable with the storages of level 4. For a castle of level
        // 0 the subtraction gives -1, which is raised to 0, the lowest level that can be looked
        // up.
        var capacity = GetStorageCapacity(master.CostType, Math.Max(0, castleLevel));
        if (master.Price > capacity)
            entry.Report(nameof(master.Price), $"Players can't pay this, because their storages hold only {capacity} {master.CostType} at the castle level that allows the building");
    }

    /// <summary>Returns how much of a resource all storages together can hold at a castle level.</summary>
    private static int GetStorageCapacity(ResourceType resource, int castleLevel)
    {
        // The value of VKBuildingType for the storage of this resource, such as GoldStorage.
        var storageType = (int)resource << 16 | (int)MapType.ResourceStorage << 8;
        var castle = Master<MapElementMaster>.GetOrDefault((int)VKBuildingType.Castle | castleLevel)?.GetSpecialization(new CastleMaster());
        // Takes the last match in the table's order, so this is the best storage only as long as
        // higher levels come after lower ones.
        var bestStorage = Master<MapElementMaster>.GetList().FindLast(m => m.BuildingType == storageType && m.RequiredCastleLevel <= castleLevel);
        var capacityPerStorage = bestStorage?.GetSpecialization(new ResourceStoreBuildingMaster())?.MaxCapacity ?? 0;
        // Assumes that players own as many storages as the castle allows, all at the best level:
        // two storages with room for 5000 each give 10000. If the castle, the storage or its count
        // is missing, the result is 0, and CheckPrice reports any price above that.
        return capacityPerStorage * (castle?.GetMaxBuildingCounts().GetValueOrDefault(storageType) ?? 0);
    }
}

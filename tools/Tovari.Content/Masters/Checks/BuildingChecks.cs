namespace Tovari.Content;

/// <summary>Checks buildings for values that the game can't handle, and for prices that players could never pay.</summary>
internal static class BuildingChecks
{
    public static void Run(MasterRegistry book)
    {
        foreach (var (master, entry) in book.All<MapElementMaster>())
        {
            CheckShots(master, entry);
            if (master.MaxHp < 1)
                entry.Report(nameof(master.MaxHp), "Without hit points it lies in ruins from the start");
            CheckResources(master, entry);
            CheckPrice(master, entry);
            if (master.BuildingType == (int)VKBuildingType.Wall && master.BuildDurationSpan != 0)
                entry.Report(nameof(master.BuildDurationSpan), "Walls are saved without their progress: they have to be built at once");
            if (master.GetSpecialization(new ReinforcementCastleMaster()) is { Damage: <= 0 })
                entry.Report(nameof(ReinforcementCastleMaster.Damage), "Reinforcements would never be ready");
            if (master.BuildingType == (int)VKBuildingType.TeslaTrap
                && !Master<MapElementMaster>.Exists((int)VKBuildingType.TeslaTower | master.Level))
                entry.Report(nameof(master.Level), $"The trap becomes a {VKBuildingType.TeslaTower}, which has no level {master.Level}");
            if (master is { BuildingType: (int)VKBuildingType.TeslaTower, SkillPowerValue: > 0 })
                entry.Report(nameof(master.SkillPowerValue), "Only buildings that exist when the battle begins give skill power");
            if (master.GetSpecialization(new ObstacleMaster()) is { } obstacle && obstacle.MinReward > obstacle.MaxReward)
                entry.Report(nameof(obstacle.MinReward), "The least reward is above the greatest");
        }
        var obstacles = Master<MapElementMaster>.GetList().ConvertAll(m => m.GetSpecialization(new ObstacleMaster()));
        if (!obstacles.Exists(o => o?.IsJewel() == false))
            book.ReportMissing("MapElementMaster/ObstacleType", "Some obstacle has to give less than 10 gems, or nothing grows");
        if (!Master<MapElementMaster>.GetList().Exists(m => m.SkillPowerValue > 0))
            book.ReportMissing(nameof(MapElementMaster), "Some building has to give skill power, or no skill can be paid");
    }

    private static void CheckShots(MapElementMaster master, MasterEntry entry)
    {
        if (DefenceBuildingMaster.Extract(master) is not { } defence)
            return;
        if (defence.FireTime < 1)
            entry.Report(nameof(defence.FireTime), "The time between two shots must be at least 1");
        if (defence.MinRange > defence.MaxRange)
            entry.Report(nameof(defence.MinRange), "Nothing would be in range");
    }

    private static void CheckResources(MapElementMaster master, MasterEntry entry)
    {
        var variant = master.Id >> 16;
        var producer = master.GetSpecialization(new ResourceProduceBuildingMaster());
        if (producer is { ResourcePerHour: < 1 })
            entry.Report(nameof(producer.ResourcePerHour), "It has to produce something");
        var resource = producer?.ResourceType ?? master.GetSpecialization(new ResourceStoreBuildingMaster())?.ResourceType;
        if (resource != null && (int)resource != variant)
            entry.Report(nameof(producer.ResourceType), $"This building is made for {(ResourceType)variant}");
    }

    /// <summary>Checks that the storages have room for the price, because players can't save more.</summary>
    private static void CheckPrice(MapElementMaster master, MasterEntry entry)
    {
        if (master.CostType is not (ResourceType.Gold or ResourceType.Wheat or ResourceType.Milk))
            return;
        var castleLevel = master.BuildingType == (int)VKBuildingType.Castle ? master.Level - 1 : master.RequiredCastleLevel;
        var room = GetStorageRoom(master.CostType, Math.Max(0, castleLevel));
        if (master.Price > room)
            entry.Report(nameof(master.Price), $"Storages hold {room} {master.CostType} at most with the castle that allows this");
    }

    private static int GetStorageRoom(ResourceType resource, int castleLevel)
    {
        var storage = (int)resource << 16 | (int)MapType.ResourceStorage << 8;
        var castle = Master<MapElementMaster>.GetOrDefault((int)VKBuildingType.Castle | castleLevel)?.GetSpecialization(new CastleMaster());
        var best = Master<MapElementMaster>.GetList().FindLast(m => m.BuildingType == storage && m.RequiredCastleLevel <= castleLevel);
        var capacity = best?.GetSpecialization(new ResourceStoreBuildingMaster())?.MaxCapacity ?? 0;
        return capacity * (castle?.GetBuildingStatus().GetValueOrDefault(storage) ?? 0);
    }
}

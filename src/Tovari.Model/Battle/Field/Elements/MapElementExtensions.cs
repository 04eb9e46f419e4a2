namespace Tovari;

/// <summary>Queries on the master record of a map element: its category, price, building conditions and levels.</summary>
public static class MapElementExtensions
{
    private const int LEVEL_MASK = 0xff;

    public static bool IsResourceBuilding(MapElementMaster master) =>
        master.SpecializationType == MapElementSpecialization.ResourceProduceBuildingMaster
        || master.SpecializationType == MapElementSpecialization.ResourceStoreBuildingMaster && !IsType(master, VKBuildingType.ManaStorage);

    /// <summary>Returns false for tesla traps, which count as defence buildings.</summary>
    public static bool IsTrap(MapElementMaster master) => master.SpecializationType switch
    {
        MapElementSpecialization.TrapAmbushMaster or MapElementSpecialization.TrapBallMaster
            or MapElementSpecialization.DamagingRangeTrapMaster or MapElementSpecialization.TrapSpringMaster => true,
        MapElementSpecialization.RangeTrapMaster => !IsType(master, VKBuildingType.TeslaTrap),
        _ => false,
    };

    /// <inheritdoc cref="IsTrap(MapElementMaster)"/>
    public static bool IsTrap(MapElement element) => IsTrap(element.Master);

    public static bool IsDefenceBuilding(MapElementMaster master) => master.SpecializationType switch
    {
        MapElementSpecialization.BallistaMaster or MapElementSpecialization.SpearLauncherMaster
            or MapElementSpecialization.FountainMaster => true,
        MapElementSpecialization.DefenceBuildingMaster => !IsType(master, VKBuildingType.TeslaTower),
        _ => IsType(master, VKBuildingType.TeslaTrap),
    };

    public static bool IsOtherBuilding(MapElementMaster master) =>
        master.SpecializationType is MapElementSpecialization.MagicLaboratoryMaster or MapElementSpecialization.ArmyBuildingMaster
            or MapElementSpecialization.ReinforcementCastleMaster
        || (VKBuildingType)master.BuildingType is VKBuildingType.Wall or VKBuildingType.BuildersHut or VKBuildingType.EvolutionLaboratory;

    public static int GetBuilderCost(MapElementMaster master) => IsType(master, VKBuildingType.BuildersHut) ? 0 : 1;

    /// <summary>Returns the price. For builders' huts and evolution laboratories, it depends on those already on the field.</summary>
    public static (ResourceType Type, int Amount) GetPrice(MapElementMaster master, Field targetField) =>
        (VKBuildingType)master.BuildingType switch
    {
        VKBuildingType.BuildersHut => MapElement.GetBuildersHutPrice(targetField),
        VKBuildingType.EvolutionLaboratory => MapElement.GetEvolutionLaboratoryPrice(targetField),
        _ => (master.CostType, master.Price),
    };

    /// <summary>
    /// Returns whether the element is released, the castle's level is high enough and, for a castle, the necessary stage is cleared.
    /// </summary>
    public static bool CanBeBuilt(MapElementMaster master, Field field) =>
        GetIsReleased(master) && GetUnclearedRequiredStageId(master, field) < 0 && field.GetCastleLevel() >= master.RequiredCastleLevel;

    /// <summary>Returns the stage that must be cleared before a castle can be upgraded to a level; −1 for none.</summary>
    /// <param name="level">New level, counted from 0. The called method expects the current level, counted from 1, which is the same number.</param>
    public static int GetRequiredStageIdForCastleLevel(int level) => SinglePlayerData.Instance.GetUnLockNextCastleLevelStageId(level);

    public static MapType CalculateMapType(MapElementMaster master) => (MapType)(byte)(master.Id >> 8);

    public static MapType ToMapType(VKBuildingType value) => (MapType)(byte)((int)value >> 8);

    /// <summary>Returns the id without the level, which is the id of level 0.</summary>
    public static int GetBaseId(MapElementMaster master) => master.Id & ~LEVEL_MASK;

    public static TimeSpan GetTotalBuildTime(MapElementMaster master) => new(master.BuildDurationSpan);

    public static int GetMaxLevel(MapElementMaster master, MapElementMasterType mapElemMasterId)
    {
        while (MapElementMasterGetter.GetOrDefault(master.Id + 1, mapElemMasterId) is { } next)
            master = next;
        return master.Level;
    }

    public static bool IsMaxLevel(MapElementMaster master, MapElementMasterType mapElemMasterId) =>
        !MapElementMasterGetter.Exists(master.Id + 1, mapElemMasterId);

    public static long GetReleaseDateTime(MapElementMaster master) => master.ReleaseDateTime;

    public static bool GetIsReleased(MapElementMaster master) => TimeService.GetCurrentServerTime().Ticks >= master.ReleaseDateTime;

    /// <summary>
    /// Sets <paramref name="val"/> to the table with the values that only this kind of element has. Returns false if the master record has no such
    /// table.
    /// </summary>
    public static bool GetMasterSpecialization<T>(MapElementMaster? master, MapElementSpecialization kind, ref T? val) where T : Table, new()
    {
        if (kind == MapElementSpecialization.NONE)
            val = null;
        if (kind == MapElementSpecialization.NONE || master == null || master.SpecializationType != kind)
            return false;
        val = master.GetSpecialization(val ?? new T());
        return true;
    }

    /// <summary>Returns the stage that the owner must still clear for this castle level; −1 for none.</summary>
    internal static int GetUnclearedRequiredStageId(MapElementMaster master, Field field)
    {
        if (master.SpecializationType != MapElementSpecialization.CastleMaster)
            return -1;
        var stage = GetRequiredStageIdForCastleLevel(master.Level);
        return stage < 0 || field.User!.StageResults.IsStageCleared(stage) ? -1 : stage;
    }

    private static bool IsType(MapElementMaster master, VKBuildingType type) => master.BuildingType == (int)type;
}

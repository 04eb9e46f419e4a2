namespace Tovari;

/// <summary>Finds master records of map elements.</summary>
public abstract partial class MapElement
{
    /// <summary>Type of the additional table in the master record; NONE if there is none.</summary>
    public virtual MapElementSpecialization SpecializationType => MapElementSpecialization.NONE;

    public int GetDisplayMaxLevel => GetMaxLevel() + 1;

    public static MapElementMaster? GetMaster(MapType type, int subId, int level, MapElementMasterType t) =>
        GetMaster(GetId(type, level, subId), t);

    public static MapElementMaster? GetMaster(int id, MapElementMasterType t) => MapElementMasterGetter.GetOrDefault(id, t);

    public static MapElementMaster? GetFromMaster(MapType type, int level, MapElementMasterType t) => GetMaster(type, 0, level, t);

    /// <summary>Returns the number of levels of a kind.</summary>
    public static int GetCountByType(VKBuildingType buildingType, MapElementMasterType t) =>
        MapElementMasterGetter.GetList(t).Count(master => master.BuildingType == (int)buildingType);

    /// <summary>Returns whether the shop sells the building at that time, regardless of the castle's level.</summary>
    public static bool IsPurchasable(MapElementMaster master, DateTime serverTime) =>
        (VKBuildingType)master.BuildingType is not (VKBuildingType.Castle or VKBuildingType.HQ or VKBuildingType.ObstacleType
            or VKBuildingType.Decoration or VKBuildingType.ManaStorage or VKBuildingType.TeslaTower)
        && serverTime.Ticks >= master.ReleaseDateTime && master.Level == 0;

    public static List<MapElementMaster> GetPurchasableBuildingItems(MapElementMasterType t, DateTime serverTime) =>
        MapElementMasterGetter.GetList(t).FindAll(master => IsPurchasable(master, serverTime));

    /// <summary>Returns the highest level, even if it isn't released yet.</summary>
    public int GetMaxLevel()
    {
        var level = Level;
        while (MapElementMasterGetter.Exists(GetBaseId() + level + 1, MapElementMasterType))
            level++;
        return level;
    }

    /// <summary>Returns the master record of the highest level released so far.</summary>
    public MapElementMaster GetReleasedMaxLevelMaster()
    {
        var best = Master;
        while (GetMaster(GetBaseId() + best.Level + 1, MapElementMasterType) is { } next && MapElementExtensions.GetIsReleased(next))
            best = next;
        return best;
    }

    /// <summary>Returns the master record of the next level; null if there is none or it isn't released yet.</summary>
    public virtual MapElementMaster? GetUpgradeMaster() =>
        GetMaster(GetUpgradeId(), MapElementMasterType) is { } next && MapElementExtensions.GetIsReleased(next) ? next : null;

    public bool CanUpgrade() => GetUpgradeMaster() is { } next && MapElementExtensions.CanBeBuilt(next, Field);

    public bool GetIsReleased() => MapElementExtensions.GetIsReleased(Master);

    public bool IsAchieveCastleLevel() => IsAchieveCastleLevel(Field);

    public bool IsAchieveCastleLevel(Field field) => field.GetCastleLevel() >= RequiredCastleLevel;

    /// <summary>Called after the element's master record has changed.</summary>
    protected virtual void RefreshMaster()
    {
    }

    protected void GetSpecializedMaster<T>(ref T? val) where T : Table, new() => GetSpecializedMaster(SpecializationType, ref val);

    /// <summary>Loads the additional table of the master record into <paramref name="val"/>, if the table is of the given kind.</summary>
    protected void GetSpecializedMaster<T>(MapElementSpecialization kind, ref T? val) where T : Table, new()
    {
        val ??= new T();
        MapElementExtensions.GetMasterSpecialization(master, kind, ref val);
    }

    protected T? GetMaxLevelSpecialization<T>() where T : Table, new()
    {
        T? val = null;
        if (!MapElementExtensions.GetMasterSpecialization(GetReleasedMaxLevelMaster(), SpecializationType, ref val))
            LogService.LogWarning($"Not Found Specialization !!?? : {this} : ");
        return val;
    }
}

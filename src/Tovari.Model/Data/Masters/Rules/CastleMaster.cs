namespace Tovari;

public partial class CastleMaster
{
    /// <summary>Returns the castle records of a set of masters, beginning with level 0; null for a level without castle data.</summary>
    public static IEnumerable<CastleMaster?> GetMastersByLevel(MapElementMasterType mapElemMasterId)
    {
        for (var id = (int)VKBuildingType.Castle; MapElementMasterGetter.GetOrDefault(id, mapElemMasterId) is { } master; id++)
            yield return master.GetSpecialization(new CastleMaster());
    }

    /// <summary>Returns the castle level that unlocks the league, or the number of levels if none does.</summary>
    public static int GetReleaseLeagueLevel(MapElementMasterType mapElemMasterId) =>
        GetMastersByLevel(mapElemMasterId).TakeWhile(castle => castle is not { IsReleasedLeague: true }).Count();

    /// <summary>Returns the castle level that unlocks free battles, or the number of levels if none does.</summary>
    public static int GetReleaseFreeBattleLevel(MapElementMasterType mapElemMasterId) =>
        GetMastersByLevel(mapElemMasterId).TakeWhile(castle => castle is not { IsReleasedFreeBattle: true }).Count();

    /// <summary>Returns the castle level that unlocks a card slot of the teams, or the last level if none does.</summary>
    /// <param name="slot">Index of the slot, from 0.</param>
    public static int GetSlotUnlockLevel(int slot, MapElementMasterType mapElemMasterId)
    {
        var levels = GetMastersByLevel(mapElemMasterId).ToList();
        var level = levels.FindIndex(castle => castle?.MaxCardNum > slot);
        return level < 0 ? levels.Count - 1 : level;
    }

    /// <summary>Returns the first castle level that allows more than <paramref name="count"/> buildings of a kind; −1 if none does.</summary>
    public static int GetUnlockLevel(int baseId, int count, MapElementMasterType mapElemMasterId) =>
        GetMastersByLevel(mapElemMasterId).ToList().FindIndex(castle => castle?.GetMaxBuildingCounts().GetValueOrDefault(baseId) > count);

    /// <summary>Returns the factors for the experience that cards get in a battle, by level of the attacked castle.</summary>
    public static FixedPoint[] GetExperienceCoefficients() =>
        [.. GetMastersByLevel(MapElementMasterType.Normal).Select((castle, level) => castle?.GetExperienceCoefficient() ?? GetFallbackExperienceCoefficient(level))];

    /// <summary>Returns the maximum number of buildings of each kind, by master id without the level.</summary>
    public Dictionary<int, int> GetMaxBuildingCounts() =>
        Enumerable.Range(0, BuildingStatusIdsLength).ToDictionary(GetBuildingStatusIds, GetBuildingStatusCounts);

    /// <summary>Returns the limits of the loot in one battle, by resource type. Battles don't apply them.</summary>
    public Dictionary<ResourceType, int> GetStealResourceLimits() =>
        Enumerable.Range(0, StealResourceLimitsKeysLength).ToDictionary(GetStealResourceLimitsKeys, GetStealResourceLimitsValues);

    /// <summary>Returns how many more buildings of each released kind the next level allows (can be 0), by master id without the level.</summary>
    /// <param name="level">Level of this castle.</param>
    public Dictionary<int, Castle.UnlockBuildingInfo> GetUnlockBuildings(
        int level, CastleMaster next, MapElementMasterType mapElemMasterId, DateTime serverTime)
    {
        var unlocked = next.GetMaxBuildingCounts()
            .Where(kind => kind.Value > 0 && MapElementMasterGetter.Get(kind.Key, mapElemMasterId).ReleaseDateTime < serverTime.Ticks)
            .ToDictionary(kind => kind.Key, kind => new Castle.UnlockBuildingInfo { Count = kind.Value, IsNewBuilding = true });
        foreach (var (id, count) in GetMaxBuildingCounts().Where(kind => kind.Value > 0))
        {
            if (unlocked.TryGetValue(id, out var info))
                (info.Count, info.IsNewBuilding) = (info.Count - count, false);
            else
                LogService.LogWarning($"Incorrect master data: for castle level {level}, unlocked {count} of MapElement baseId {id}, none "
                    + "available next level!");
        }
        return unlocked;
    }

    private FixedPoint GetExperienceCoefficient() => FixedPoint.CreateFromRaw(ExperienceRate);

    /// <summary>Returns 1 for a level without castle data. The log contains the level as players see it, counted from 1.</summary>
    private static FixedPoint GetFallbackExperienceCoefficient(int level)
    {
        LogService.LogSerious($"!!!!!!!! 城レベル{level + 1}の経験値率の取得に失敗しました !!!!!!!!!!");
        return FixedPoint.ONE;
    }
}

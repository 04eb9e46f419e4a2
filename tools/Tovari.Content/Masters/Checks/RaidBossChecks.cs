/*
 * Checks that raids have consistent dates and a map to play on, that maps have a complete set of
 * forts, and that forts and plans point to a map of their own raid. Run expects the set of stage
 * ids already filled by the story checks, because it adds the forts to it to find ids used twice.
 * Raids and maps are checked in their own methods, forts and plans directly in the loops of Run.
 */
using Velmora.RaidBossEvent;

namespace Tovari.Content;

/// <summary>Checks the raids with their maps, forts and plans.</summary>
internal static class RaidBossChecks
{
    /// <summary>
    /// CheckMap compares this with a sorted sequence, so the values must stay in ascending order of
    /// the enum.
    /// </summary>
    private static readonly Difficulty[] RequiredDifficulties = [Difficulty.Easy, Difficulty.Normal, Difficulty.Hard];

    /// <param name="stageIds">The ids of the stages outside of raids. This method adds the ids of the forts.</param>
    public static void Run(MasterRegistry registry, HashSet<int> stageIds)
    {
        foreach (var (raid, entry) in registry.All<RaidBossEventMaster>())
            CheckRaid(raid, entry);
        foreach (var (map, entry) in registry.All<RaidBossEventMapType>())
            CheckMap(map, entry);
        foreach (var (fort, entry) in registry.All<RaidBossEventStageType>())
        {
            // Add returns false if the id is already in the set, whether it came from a story
            // stage or from an earlier fort.
            if (!stageIds.Add(fort.Id))
                entry.Report(nameof(fort.Id), "Another stage has the same id");
            // If the map doesn't exist, the left side is null and differs from every EventId, so
            // one condition covers both a missing map and a map of another raid.
            if (Master<RaidBossEventMapType>.GetOrDefault(fort.OwnerMapTypeId)?.EventId != fort.EventId)
                entry.Report(nameof(fort.OwnerMapTypeId), $"Raid {fort.EventId} has no map {fort.OwnerMapTypeId}");
        }
        foreach (var (plan, entry) in registry.All<StrategyPlanningItemType>())
        {
            // Only plans of the type Normal are compared with a map; for other types EventMapId is
            // ignored.
            if (plan.SettingType == StrategyPlanningSettingType.Normal && Master<RaidBossEventMapType>.GetOrDefault(plan.EventMapId)?.EventId != plan.EventId)
                entry.Report(nameof(plan.EventMapId), $"Raid {plan.EventId} has no map {plan.EventMapId}");
        }
    }

    /// <summary>
    /// Equal dates are allowed within a raid. Two raids overlap only if each is released before the
    /// other closes, so a raid may be released at the moment another closes. Both raids of an
    /// overlapping pair are reported.
    /// </summary>
    private static void CheckRaid(RaidBossEventMaster raid, MasterEntry entry)
    {
        if (raid.ReleaseDate > raid.EndDate || raid.EndDate > raid.CloseDate)
            entry.Report(nameof(raid.EndDate), "Must not be before ReleaseDate or after CloseDate");
        // If several raids are open, players can only play the first.
        if (Master<RaidBossEventMaster>.GetList().Exists(other => other != raid && other.ReleaseDate < raid.CloseDate && raid.ReleaseDate < other.CloseDate))
            entry.Report(nameof(raid.ReleaseDate), "Another raid is open at the same time");
        // Maps with a rate of 0 don't count, so a raid that has only such maps is reported as
        // well.
        if (!Master<RaidBossEventMapType>.GetList().Exists(map => map.EventId == raid.Id && map.AppearanceRate > 0))
            entry.Report(nameof(raid.Id), "The raid needs a map with an AppearanceRate above 0. Players get such a map if they create one without using a plan (StrategyPlanningItemType).");
    }

    private static void CheckMap(RaidBossEventMapType map, MasterEntry entry)
    {
        if (!Master<RaidBossEventMaster>.Exists(map.EventId))
            entry.Report(nameof(map.EventId), $"There is no raid {map.EventId}");
        // Sorting makes the order of the records irrelevant. Easy, Easy, Hard fails because of the
        // duplicate, and Easy, Hard because of the length.
        var forts = Master<RaidBossEventStageType>.GetList().Where(fort => fort.OwnerMapTypeId == map.Id).Select(static fort => fort.Difficulty).Order();
        if (!forts.SequenceEqual(RequiredDifficulties))
            entry.Report(nameof(map.Id), "A map needs exactly one fort for each of the difficulties Easy, Normal and Hard");
        // MaxHp is computed from a parameter, and only its value for 1 is checked.
        if (map.MaxMembers < 1 || map.LifeTimeSpan <= TimeSpan.Zero || map.MaxHp.GetValue(1) < 1)
            entry.Report(nameof(map.Id), "MaxMembers, LifeTimeSpan and MaxHp must be greater than 0");
    }
}

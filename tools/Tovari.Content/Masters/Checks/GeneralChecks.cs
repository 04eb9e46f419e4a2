/*
 * Checks the generals and their abilities, which refer to each other by id. Run first looks for
 * the generals that the code needs, then checks each general, including whether an ability gives
 * it reinforcements from the start, and finally checks each ability's references to generals,
 * skills and other abilities. The tutorial's general is treated like the others, except that
 * players needn't be able to get it.
 */
namespace Tovari.Content;

internal static class GeneralChecks
{
    /// <summary>The first general of every player, and the general of the tutorial.</summary>
    private static readonly int[] RequiredIds = [101, TutorialGeneralId];

    private const int TutorialGeneralId = 999;

    public static void Run(MasterRegistry registry)
    {
        foreach (var id in RequiredIds.Where(id => !Master<GeneralType>.Exists(id)))
            registry.ReportTableMistake(nameof(GeneralType), $"The game's code uses the general {id}, which is missing");
        foreach (var (general, entry) in registry.All<GeneralType>())
        {
            if (!general.IsObtainable && general.Id != TutorialGeneralId)
                entry.Report(nameof(general.IsObtainable), "Must be \"yes\". Otherwise players can never get this general.");
            // A null anywhere along this chain leads to the same report.
            if (general.HqAbilityType?.TargetFinder?.Condition == null)
                entry.Report("HqAbilityType.TargetFinder", "Must be the branch of the units that the headquarters affects, or All");
            // One fitting ability is enough. The release dates are compared because a general that
            // appears before its ability would have no reinforcements until then.
            if (!Master<GeneralAbilityType>.GetList().Exists(ability => IsFirstReinforcement(ability, general)))
                entry.Report(nameof(general.Id), "The general needs an ability with the usage Reinforce, the UnlockGeneralLevel 1, the UnlockCost 0 and a ReleaseDateTime that isn't later than the general's");
            CheckLevelUpCosts(general, entry);
        }
        foreach (var (ability, entry) in registry.All<GeneralAbilityType>())
            CheckAbility(ability, entry);
    }

    /// <summary>
    /// Checks that no level costs less than the one before. If the seed or the coefficient is too large, the calculation of the price overflows at
    /// high levels.
    /// </summary>
    private static void CheckLevelUpCosts(GeneralType general, MasterEntry entry)
    {
        // Stops here, because comparing prices that come from an invalid seed would only add
        // misleading reports.
        if (general.LevelUpCostSeed < 1)
        {
            entry.Report(nameof(general.LevelUpCostSeed), "Must be at least 1");
            return;
        }
        // GetLevelUpCost(level) is the price of going from that level to the next, so the highest
        // level has none. With a MaxLevel of 5, the levels 2, 3 and 4 are each compared with the
        // one before.
        for (var level = 2; level < general.MaxLevel; level++)
        {
            var (previousCost, cost) = (general.GetLevelUpCost(level - 1), general.GetLevelUpCost(level));
            // Equal prices are allowed; only a drop shows the overflow.
            if (cost >= previousCost)
                continue;
            entry.Report(nameof(general.LevelUpCostSeed), $"The calculation of the price overflows: level {level + 1} costs {cost}, but level {level} costs {previousCost}. Reduce this value or LevelUpCostCoefficient.");
            // One report is enough, since later levels would repeat the same cause.
            return;
        }
    }

    /// <summary>Returns whether the ability calls reinforcements and the general has it from the start.</summary>
    private static bool IsFirstReinforcement(GeneralAbilityType ability, GeneralType general) =>
        ability.UnlockableGeneralTypeId == general.Id && ability is { Usage: GeneralAbilityUsage.Reinforce, UnlockGeneralLevel: 1, UnlockCost: 0 }
        && ability.ReleaseDateTime <= general.ReleaseDateTime;

    private static void CheckAbility(GeneralAbilityType ability, MasterEntry entry)
    {
        if (!Master<GeneralType>.Exists(ability.UnlockableGeneralTypeId))
            entry.Report(nameof(ability.UnlockableGeneralTypeId), $"There is no general {ability.UnlockableGeneralTypeId}");
        if (ability.Paramaters is GeneralCallSkillParamaters call && !Master<SkillType>.Exists(call.Id))
            entry.Report("SkillId", $"There is no skill {call.Id}");
        // Links must agree in both directions: if ability 7 has the ParentId 3, ability 3 must
        // have the ChildId 7. A parent that doesn't exist gives null, which differs from any id
        // and is reported too. Ids of 0 or less mean that there is no link.
        if (ability.ParentId > 0 && Master<GeneralAbilityType>.GetOrDefault(ability.ParentId)?.ChildId != ability.Id)
            entry.Report(nameof(ability.ParentId), $"The ChildId of ability {ability.ParentId} doesn't refer to this ability");
        if (ability.ChildId > 0 && Master<GeneralAbilityType>.GetOrDefault(ability.ChildId)?.ParentId != ability.Id)
            entry.Report(nameof(ability.ChildId), $"The ParentId of ability {ability.ChildId} doesn't refer to this ability");
    }
}

namespace Tovari.Content;

internal static class GeneralChecks
{
    /// <summary>The generals of every new player and of the tutorial.</summary>
    private static readonly int[] Needed = [101, TutorialGeneral];

    private const int TutorialGeneral = 999;

    public static void Run(MasterRegistry book)
    {
        foreach (var id in Needed.Where(id => !Master<GeneralType>.Exists(id)))
            book.ReportMissing(nameof(GeneralType), $"The game uses the general {id}");
        foreach (var (general, entry) in book.All<GeneralType>())
        {
            if (!general.IsObtainable && general.Id != TutorialGeneral)
                entry.Report(nameof(general.IsObtainable), "Nobody could ever lead with this general");
            if (general.HqAbilityType?.TargetFinder?.Condition == null)
                entry.Report("HqAbilityType.TargetFinder", "Say whom the headquarters affects, or All");
            if (!Master<GeneralAbilityType>.GetList().Exists(ability => IsFirstReinforcement(ability, general)))
                entry.Report(nameof(general.Id), "The general needs a call for reinforcements that is free at level 1 and released with him");
            CheckLevelUpCosts(general, entry);
        }
        foreach (var (ability, entry) in book.All<GeneralAbilityType>())
            CheckAbility(ability, entry);
    }

    /// <summary>
    /// Checks that no level costs less than the one before. The game's formula gives too low prices for high levels if the seed or the
    /// coefficient is too large.
    /// </summary>
    private static void CheckLevelUpCosts(GeneralType general, MasterEntry entry)
    {
        if (general.LevelUpCostSeed < 1)
        {
            entry.Report(nameof(general.LevelUpCostSeed), "A level must cost something");
            return;
        }
        for (var level = 2; level < general.MaxLevel; level++)
        {
            var (former, cost) = (general.GetLevelUpCost(level - 1), general.GetLevelUpCost(level));
            if (cost >= former)
                continue;
            entry.Report(nameof(general.LevelUpCostSeed), $"Level {level + 1} costs {cost} after {former}; give a smaller seed or LevelUpCostCoefficient");
            return;
        }
    }

    private static bool IsFirstReinforcement(GeneralAbilityType ability, GeneralType general) =>
        ability.UnlockableGeneralTypeId == general.Id && ability is { Usage: GeneralAbilityUsage.Reinforce, UnlockGeneralLevel: 1, UnlockCost: 0 }
        && ability.ReleaseDateTime <= general.ReleaseDateTime;

    private static void CheckAbility(GeneralAbilityType ability, MasterEntry entry)
    {
        if (!Master<GeneralType>.Exists(ability.UnlockableGeneralTypeId))
            entry.Report(nameof(ability.UnlockableGeneralTypeId), $"There is no general {ability.UnlockableGeneralTypeId}");
        if (ability.Paramaters is GeneralCallSkillParamaters call && !Master<SkillType>.Exists(call.Id))
            entry.Report("SkillId", $"There is no skill {call.Id}");
        if (ability.ParentId > 0 && Master<GeneralAbilityType>.GetOrDefault(ability.ParentId)?.ChildId != ability.Id)
            entry.Report(nameof(ability.ParentId), $"Ability {ability.ParentId} doesn't name this one as its child");
        if (ability.ChildId > 0 && Master<GeneralAbilityType>.GetOrDefault(ability.ChildId)?.ParentId != ability.Id)
            entry.Report(nameof(ability.ChildId), $"Ability {ability.ChildId} doesn't name this one as its parent");
    }
}

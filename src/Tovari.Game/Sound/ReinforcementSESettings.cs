/*
 * Turns the number of units per branch into a list of sound types. The list starts with one base
 * sound, which is footsteps, horseshoes or rumbling, and then gets armor, machine and bustle, each
 * by its own threshold. One table links a branch to several sounds, so a unit can raise more than
 * one share and the shares need not add up to 100. Nothing is played here: the result depends only
 * on the counts passed in.
 */
namespace Tovari;

public enum ReinforcementSEType
{
    FOOTSTEPS,
    HORSESHOE,
    RUMBLING,
    ARMOR,
    MACHINE,
    BUSTLE,
}

/// <summary>Selects the sounds of approaching reinforcements, depending on their units.</summary>
public static class ReinforcementSESettings
{
    // Thresholds in percent of all units.
    private const int PLAY_PERCENTAGE_BASE_RUMBLING = 50;
    private const int PLAY_PERCENTAGE_BASE_HORSESHOE = 30;
    private const int PLAY_PERCENTAGE_BASE_FOOTSTEPS = 30;
    private const int PLAY_PERCENTAGE_ARMOR = 20;
    private const int PLAY_PERCENTAGE_MACHINE = 20;
    private const int PLAY_PERCENTAGE_BUSTLE = 50;

    /// <summary>Minimum number of units for <see cref="ReinforcementSEType.BUSTLE"/>.</summary>
    private const int PLAY_UNIT_COUNT_BUSTLE = 4;

    /// <summary>The sounds for which the units of each branch are counted. Mages only count towards the total number of units.</summary>
    private static readonly Dictionary<CardBranch, ReinforcementSEType[]> branchSettings = new()
    {
        [CardBranch.Soldier] = [ReinforcementSEType.FOOTSTEPS, ReinforcementSEType.ARMOR, ReinforcementSEType.BUSTLE],
        [CardBranch.Archer] = [ReinforcementSEType.FOOTSTEPS, ReinforcementSEType.BUSTLE],
        [CardBranch.Bandit] = [ReinforcementSEType.FOOTSTEPS, ReinforcementSEType.BUSTLE],
        [CardBranch.Medic] = [ReinforcementSEType.FOOTSTEPS, ReinforcementSEType.BUSTLE],
        [CardBranch.Cavalry] = [ReinforcementSEType.HORSESHOE, ReinforcementSEType.ARMOR, ReinforcementSEType.BUSTLE],
        [CardBranch.HeavyCavalry] = [ReinforcementSEType.HORSESHOE, ReinforcementSEType.ARMOR, ReinforcementSEType.BUSTLE],
        [CardBranch.ArcheryCavalry] = [ReinforcementSEType.HORSESHOE, ReinforcementSEType.BUSTLE],
        [CardBranch.HeavySoldier] = [ReinforcementSEType.RUMBLING, ReinforcementSEType.ARMOR, ReinforcementSEType.BUSTLE],
        [CardBranch.WarElephant] = [ReinforcementSEType.RUMBLING, ReinforcementSEType.BUSTLE],
        [CardBranch.Berserker] = [ReinforcementSEType.RUMBLING, ReinforcementSEType.BUSTLE],
        [CardBranch.Ram] = [ReinforcementSEType.RUMBLING, ReinforcementSEType.MACHINE],
        [CardBranch.Catapult] = [ReinforcementSEType.RUMBLING, ReinforcementSEType.MACHINE],
    };

    /// <param name="branches">The number of units of each branch.</param>
    public static List<ReinforcementSEType> GetPlaySETypes(Dictionary<CardBranch, int> branches)
    {
        var total = branches.Values.Sum();
        // Covers an empty dictionary as well as counts of zero, and keeps GetPercentage from
        // dividing by zero.
        if (total == 0)
            return [];
        List<ReinforcementSEType> played = [GetBaseSound()];
        if (GetPercentage(ReinforcementSEType.ARMOR) >= PLAY_PERCENTAGE_ARMOR)
            played.Add(ReinforcementSEType.ARMOR);
        if (GetPercentage(ReinforcementSEType.MACHINE) >= PLAY_PERCENTAGE_MACHINE)
            played.Add(ReinforcementSEType.MACHINE);
        // The share alone would let a single soldier, at 100 percent, add this sound. With 2
        // soldiers and 2 rams, both conditions are just met: 4 units and 50 percent.
        if (total >= PLAY_UNIT_COUNT_BUSTLE && GetPercentage(ReinforcementSEType.BUSTLE) >= PLAY_PERCENTAGE_BUSTLE)
            played.Add(ReinforcementSEType.BUSTLE);
        return played;

        // The order of the checks decides when several shares are high enough: 5 rams and 5
        // cavalry give RUMBLING, although HORSESHOE also has 50 percent. RUMBLING is also the
        // fallback when no share reaches its threshold, for example for mages alone.
        ReinforcementSEType GetBaseSound()
        {
            if (GetPercentage(ReinforcementSEType.RUMBLING) >= PLAY_PERCENTAGE_BASE_RUMBLING)
                return ReinforcementSEType.RUMBLING;
            if (GetPercentage(ReinforcementSEType.HORSESHOE) >= PLAY_PERCENTAGE_BASE_HORSESHOE)
                return ReinforcementSEType.HORSESHOE;
            return GetPercentage(ReinforcementSEType.FOOTSTEPS) >= PLAY_PERCENTAGE_BASE_FOOTSTEPS
                ? ReinforcementSEType.FOOTSTEPS
                : ReinforcementSEType.RUMBLING;
        }

        // Branches without a table entry add nothing to the sum but still lower the share through
        // the total. The integer division rounds down, so 2 of 7 units give 28, not 28.57.
        int GetPercentage(ReinforcementSEType type) =>
            branches.Where(entry => branchSettings.TryGetValue(entry.Key, out var types) && types.Contains(type)).Sum(static entry => entry.Value) * 100 / total;
    }
}

/*
 * Folds the state of a running battle into one 64-bit number. Compute starts from the random
 * numbers, adds the battle's totals and map elements, then passes the same hash by reference
 * through AddUnits for both sides. The result depends on order, so equal battles must also list
 * their elements and units in the same sequence.
 */
namespace Tovari.Battles;

/// <summary>Computes a checksum of a battle's state, to compare battles.</summary>
public static class StateChecksum
{
    // The constants of the 64-bit FNV-1a hash.
    private const ulong OFFSET = 14695981039346656037;
    private const ulong PRIME = 1099511628211;

    /// <summary>Must be called on the thread that runs the battle, because the checksum includes the state of that thread's random numbers.</summary>
    public static ulong Compute(BattlePlayer battle)
    {
        var hash = (OFFSET ^ RandomUtils.Random.Fingerprint) * PRIME;
        Add(ref hash, battle.Scheduler.GameTime);
        Add(ref hash, battle.SkillPower);
        Add(ref hash, battle.Mana);
        Add(ref hash, battle.BattleResult.TotalDamageScore);
        foreach (var element in battle.Field.MapElements)
        {
            Add(ref hash, element.ObjectId);
            Add(ref hash, element.Hp);
            Add(ref hash, element.IsStopped ? 1 : 0);
            // An element without a target, or one that isn't a defence building, adds 0, so each
            // element feeds in four values.
            Add(ref hash, (element as DefenceBuilding)?.LockTarget?.ObjectId ?? 0);
        }
        AddUnits(ref hash, battle.Field.Units[BattleSide.Attacker]);
        AddUnits(ref hash, battle.Field.Units[BattleSide.Defence]);
        return hash;
    }

    private static void AddUnits(ref ulong hash, Units units)
    {
        foreach (var unit in units.All)
        {
            Add(ref hash, unit.ObjectId);
            Add(ref hash, unit.Hp);
            Add(ref hash, unit.Position.x.GetRaw());
            Add(ref hash, unit.Position.y.GetRaw());
            Add(ref hash, unit.GetDirection());
            Add(ref hash, unit.GoalTime);
            Add(ref hash, unit.IsStopped ? 1 : 0);
            Add(ref hash, unit.CurrentTarget?.ObjectId ?? 0);
            Add(ref hash, unit.AbilityValue.Value);
            Add(ref hash, unit.AbilitySpeedValue.Value);
            Add(ref hash, unit.AbilityRangeValue.Value);
            Add(ref hash, unit.AbilityDefenceValue.Value);
            Add(ref hash, unit.TargetRangeValue.Value);
            Add(ref hash, unit.VelocityValue.Value);
        }
    }

    /// <summary>
    /// Mixes in all 32 bits in one step, not byte by byte. The cast keeps a negative value out of
    /// the upper half: -1 becomes 4294967295. The product has to wrap around at 64 bits.
    /// </summary>
    private static void Add(ref ulong hash, int value) => hash = (hash ^ (uint)value) * PRIME;
}

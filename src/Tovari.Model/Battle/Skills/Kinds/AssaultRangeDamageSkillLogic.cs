/*
 * Sends its target units on a rush at a fixed speed, each with its own budget of damage.
 * ExecuteForUnit sets up speed, course and budget. LogicUpdateInternal then searches for enemies
 * around each unit at intervals, shares out damage among them and stores what is left of the
 * budget. RemoveSkill ends the rush of one unit, whether its budget is spent, its rush algorithm
 * is destroyed or the skill is invalidated.
 */
namespace Tovari;

/// <summary>Makes units run straight ahead and damage enemies near them. Each unit can only do a limited total of damage.</summary>
public class AssaultRangeDamageSkillLogic : SkillLogic
{
    private readonly int velocityValue;
    private readonly int damageValue;
    private readonly int range;
    private readonly int waitFrame;

    /// <summary>Damage that each unit can still do.</summary>
    private readonly Dictionary<FieldElement, int> remainDamageResources = [];
    private readonly Dictionary<Unit, OverrideAttackerAlgorithm> algorithms = [];

    public AssaultRangeDamageSkillLogic(SkillActivation activation) : base(activation)
    {
        (EffectFrame, velocityValue, damageValue, range) = (GetIntValue(ID_X), GetBaseIntValue(ID_Y), GetIntValue(ID_Z), GetBaseIntValue(ID_A));
        // Text that isn't a whole number counts as 0. The value delays both the rush and the first
        // damage, so the two stay in step.
        waitFrame = int.TryParse(skillType.Effects[ID_B], out var wait) ? wait : 0;
    }

    public override int EffectFrame { get; }

    protected override int LogicUpdateDelay => waitFrame;

    protected override int LogicUpdateSpan => 5;

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.ASSAULT_RANGE_DAMAGE;

    protected override void PreExecute()
    {
        remainDamageResources.Clear();
        algorithms.Clear();
    }

    protected override void ExecuteForUnit(Unit target)
    {
        remainDamageResources[target] = damageValue;
        target.VelocityValue.SetFixedValue(velocityValue);
        var rush = new RushAlgorithm(target, target.GetDirectionVector(), waitFrame);
        algorithms[target] = new OverrideAttackerAlgorithm(target, rush);
        // If the rush has already ended at the edge of the field, the handler is called when the unit next calculates its destination.
        rush.OnDestroyObservers += () => RemoveSkill(target);
    }

    protected override void DestroyForUnit(Unit target) => ResetAlgorithm(target);

    protected override void OnInvalidSkillInternal(Unit target) => RemoveSkill(target);

    protected override void LogicUpdateInternal()
    {
        // Shared by all units of one update, so that a cell hit by several of them shows the
        // effect once.
        var shownCells = new HashSet<int>();
        foreach (var target in Targets.ToArray())
        {
            // A unit without an entry counts as spent. Entries are made for a Unit only, so the
            // cast below can't fail.
            if (!target.IsAlive || remainDamageResources.GetValueOrDefault(target) == 0)
                continue;
            var centre = field.Map.GetFixedPointPositionFromMapPosition(target.MapPosition);
            var enemies = field.GetAllInRange<FieldElement>(GetTargets, new RangeCondition { Position = centre, RangeMax = range });
            var remainingDamage = ExecuteDamage(remainDamageResources[target], enemies, shownCells, target);
            remainDamageResources[target] = remainingDamage;
            if (remainingDamage == 0)
                RemoveSkill((Unit)target);
        }
    }

    private IEnumerable<FieldElement> GetTargets(int pos)
    {
        foreach (var defender in field.Units[BattleSide.Defence].GetByPosition(pos))
            yield return defender;
        if (field.GetMapElement(pos) is { } element && !Unit.IsInvalidAttackBuilding(BattleSide.Attacker, element))
            yield return element;
    }

    /// <summary>Damages the enemies and returns the damage that the unit can still do.</summary>
    private int ExecuteDamage(int remainingDamage, FieldElement[] enemies, HashSet<int> shownCells, FieldElement attacker)
    {
        // All shares are worked out before the first hit, so a hit can't change the share of a
        // later enemy.
        var damages = DistributeDamage(ref remainingDamage, enemies);
        for (var i = 0; i < enemies.Length; i++)
        {
            if (damages[i] <= 0)
                continue;
            enemies[i].TryAcceptDamage(damages[i], null, owner);
            if (shownCells.Add(enemies[i].MapPosition))
                PlaySecondaryAppendEffect(enemies[i], attacker, FieldElementStatusType.NONE, SkillEffectType.Append, true);
        }
        return remainingDamage;
    }

    /// <summary>Distributes the damage evenly, but gives no enemy more than is needed to destroy it. The first enemies get the remainder.</summary>
    private static int[] DistributeDamage(ref int remainingDamage, FieldElement[] enemies)
    {
        var damages = new int[enemies.Length];
        var remainingEnemies = enemies.Count(static enemy => enemy.JustKillDamage > 0);
        // Each pass gives at least 1 point to an enemy that still needs some, so the loop ends.
        // With 100 points and enemies that need 10, 50 and 80, the share is 33 and the first pass
        // gives 10, 33 and 33. The other 24 are split between the last two, which makes 10, 45 and
        // 45. Points that no enemy needs stay in the budget.
        while (remainingEnemies >= 1 && remainingDamage > 0)
        {
            var share = remainingDamage / remainingEnemies;
            for (var i = 0; i < enemies.Length && remainingDamage > 0; i++)
            {
                var damageToKill = enemies[i].JustKillDamage - damages[i];
                if (damageToKill <= 0)
                    continue;
                // With fewer points than enemies the share is 0 and is lifted to 1, so 5 points
                // for three strong enemies become 2, 2 and 1.
                var damage = Math.Min(damageToKill, Math.Max(share, 1));
                damages[i] += damage;
                remainingDamage -= damage;
                if (damage == damageToKill)
                    remainingEnemies--;
            }
        }
        return damages;
    }

    private void ResetAlgorithm(Unit unit)
    {
        // The entry goes first. If ending the override destroys the rush, its handler comes back
        // here through RemoveSkill, finds no entry and returns.
        if (!algorithms.Remove(unit, out var overrideAlgorithm))
            return;
        overrideAlgorithm.EndOverrideAlgorithm(true);
        unit.VelocityValue.SetFixedValue(-1);
    }

    private void RemoveSkill(Unit unit)
    {
        ResetAlgorithm(unit);
        // Makes later updates skip the unit, even if it is still in Targets.
        remainDamageResources[unit] = 0;
        RemovePrimaryEffect(unit);
    }
}

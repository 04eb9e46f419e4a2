/*
 * Leads a charming unit to enemies and converts them on the way. CharmAlgorithm chooses where to
 * go and makes normal attacks, while the attached CharmSubAlgorithm looks for a victim by itself
 * on each update, independently of the target chosen here. Both depend on CanCharm: without it,
 * the sub-behaviour is idle and the target choice changes.
 */
namespace Tovari;

/// <summary>Hunts enemy units. The <see cref="CharmSubAlgorithm"/> converts them to the unit's side.</summary>
public class CharmAlgorithm : AStarOrDirectMoveAlgorithm
{
    public CharmAlgorithm(Unit unit) : base(unit) => AttachSubAlgorithm<CharmSubAlgorithm>();

    protected override Units TargetUnits => Enemies;

    public override void DoAbility(FieldElement elem) => unit.Attack(elem);

    protected override FieldElement? SearchTarget(out int goalPos)
    {
        goalPos = -1;
        var isAttacker = unit.BattleSide == BattleSide.Attacker;
        var canCharm = unit.CanCharm();
        // A defender that can't charm skips this step, so that the headquarters competes with the
        // units by distance below. Enemies with the charm role are left out only while the unit
        // can charm.
        if (canCharm || isAttacker)
        {
            var enemy = Enemies.Public.Where(u => IsTargetableUnit(u) && !(canCharm && u.Card.Type.Role == CardRole.Charm)).GetNearest(unit.Position);
            if (enemy != null)
                return enemy;
        }
        return isAttacker
            ? unit.GetFavoriteNearestMapElement()
            : AttackersAndHQ.Where(attacker => attacker is not Unit u || IsTargetableUnit(u)).GetNearest(unit.Position);
    }
}

/// <summary>
/// Converts a walking enemy in range, and others around him, to the unit's side. The unit's card defines the maximum total number.
/// </summary>
public class CharmSubAlgorithm : SubAlgorithm
{
    public override SubAlgorithmState LogicUpdate() => unit.CanCharm() && TryCharm() ? SubAlgorithmState.Attack : SubAlgorithmState.None;

    private bool TryCharm()
    {
        var enemies = unit.Field.Units[unit.BattleSide.OtherSide()];
        if (enemies.Count == 0)
            return false;
        var main = enemies.GetNearestPublic(static u => !u.IsFlying && u.Card.Type.Role != CardRole.Charm, unit.Position, undying: false);
        if (main == null || !unit.IsInRange(main.GetNearestMapPosition(unit.MapPosition), unit.SubRangeCondition))
            return false;
        // The target is set and true returned even if the ability isn't ready yet, so the state
        // remains Attack while the unit waits.
        unit.CurrentTarget = main;
        if (unit.IsReadyAbility)
            unit.Charm(main, enemies);
        return true;
    }
}

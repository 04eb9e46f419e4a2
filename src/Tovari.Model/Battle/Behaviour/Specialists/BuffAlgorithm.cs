namespace Tovari;

/// <summary>
/// Base class for units that support their allies. Selects the nearest ally that the unit can reach, and keeps this target until it is far away or
/// destroyed. Supporters don't support one another.
/// </summary>
public abstract class BuffAlgorithm(Unit unit) : AStarOrDirectMoveAlgorithm(unit)
{
    // Square of the distance, in cells, up to which the unit keeps its target.
    private static readonly FixedPoint MAX_SQR_DISTANCE_TO_KEEP_TARGET = FixedPoint.Create(14 * 14);

    protected override Units TargetUnits => SelfSideUnits;

    protected override bool IsTargetable(FieldElement elem) => base.IsTargetable(elem) && elem.BattleSide == unit.BattleSide;

    protected override bool IsTargetableUnit(Unit u) => base.IsTargetableUnit(u) && u.Card.Type.IsBuffTarget();

    protected override void OnInvalidPath()
    {
        base.OnInvalidPath();
        ClearPath();
    }

    protected override void ForceRecalculate()
    {
        if (target != null && (target.GetCenterPosition() - unit.GetCenterPosition()).SqrMagnitude > MAX_SQR_DISTANCE_TO_KEEP_TARGET)
            target = null;
        path = null;
        unit.CalculateDestination();
    }

    /// <summary>
    /// Halves the range, so that the path leads closer to the target. The next read of <see cref="Unit.RangeCondition"/> restores the full range,
    /// because the property always returns the same object.
    /// </summary>
    protected override RangeCondition GetActivationRangeCondition(FieldElement elem)
    {
        var range = unit.RangeCondition;
        range.RangeMax = (range.RangeMax + 1) / 2;
        return range;
    }

    protected override FieldElement? SearchTarget(out int goalPos)
    {
        goalPos = -1;
        return GetClosestReachableUnit();
    }

    private Unit? GetClosestReachableUnit()
    {
        var allies = new List<Unit>();
        foreach (var ally in SelfSideUnits.All)
        {
            if (IsTargetableUnit(ally))
                allies.Add(ally);
        }
        var cells = allies.ConvertAll(ally => ally.MapPosition);
        while (allies.Count > 0)
        {
            var i = unit.Field.Map.GetClosestIndex(unit.MapPosition, cells);
            if (unit.IsFlying || IsUnitReachableByFoot(allies[i]))
                return allies[i];
            // The last entry moves to the free position. This order decides between allies at the same distance.
            (allies[i], cells[i]) = (allies[^1], cells[^1]);
            allies.RemoveAt(allies.Count - 1);
            cells.RemoveAt(cells.Count - 1);
        }
        return null;
    }
}

/// <summary>
/// Supports walking allies around the unit. The target only determines where the unit goes and when it uses its ability.
/// </summary>
public abstract class SelfCastingBuffAlgorithm(Unit unit) : BuffAlgorithm(unit)
{
    // Whether the unit prepares its ability. The target then counts as in range.
    private bool isActivating;

    public override bool DoAbilityIfReady(FieldElement elem)
    {
        isActivating = true;
        return base.DoAbilityIfReady(elem);
    }

    protected override void OnFinishedMotion()
    {
        base.OnFinishedMotion();
        isActivating = false;
    }

    protected override bool IsTargetInRange() => isActivating || base.IsTargetInRange();
}

public class AttackRaiserAlgorithm(Unit unit) : SelfCastingBuffAlgorithm(unit)
{
    public override void DoAbility(FieldElement elem) => unit.RaiseRage(unit);
}

public class AttackSpeedRaiserAlgorithm(Unit unit) : SelfCastingBuffAlgorithm(unit)
{
    public override void DoAbility(FieldElement elem) => unit.RaiseAttackSpeed(unit);
}

/// <summary>Some attacks on the unit and on walking allies around it cause no damage.</summary>
public class DamageInvalidatorAlgorithm(Unit unit) : PassiveBuffAlgorithm(unit, BuffType.InvalidDamage)
{
    public override bool IsAttacking => false;

    public override bool DoAbilityIfReady(FieldElement elem) => false;

    public override void DoAbility(FieldElement elem)
    {
    }

    public override bool IsEnabledEffect(Unit other) => other == unit || (!other.IsFlying && other.Card.Type.IsBuffTarget());
}

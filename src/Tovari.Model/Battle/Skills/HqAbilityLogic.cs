/*
 * Create picks the subclass for the general's ability type, and its constructor builds an area
 * around the headquarters and applies the effect for the first time. After that the area's
 * HitObservers drive ExecuteByAOE, which filters what is in the area with the finder and hands it
 * to the Execute methods of the subclass. Those change the strength or speed, while
 * AddSkillEffectObservers receives the matching visual effect. Units and traps are handled on each
 * tick, buildings in a single pass. Destroy stops the renewal.
 */
namespace Tovari;

/// <summary>
/// Applies the ability of a general's headquarters to an area until the headquarters is destroyed. The effect on units lasts only a few frames and is
/// renewed while they are in the area.
/// </summary>
public abstract class HqAbilityLogic
{
    private const int ABILITY_UPDATE_SPAN = 3;
    /// <summary>
    /// Must be longer than ABILITY_UPDATE_SPAN. An effect given at frame 3 lasts 4 frames and is
    /// renewed at frame 6, so it has no gap while the target stays inside, and it fades soon after
    /// the target leaves.
    /// </summary>
    private const int ABILITY_CONTINUATION_TIME = 4;

    protected readonly int value;

    private readonly SkillTargetFinder finder;
    private readonly string effectDurationStateName;
    private readonly SkillEffectParamaters skillEffectParameters;
    private readonly SkillEffectParamaters skillEffectParametersEndless;
    private readonly Units targetUnits;
    private readonly IAreaOfEffect areaOfEffect;
    private bool hasAppliedToBuildings;

    protected HqAbilityLogic(VectorFixedPoint2 startPosition, VectorFixedPoint2 endPosition, Field field, Player player, General general)
    {
        var type = general.Type.HqAbilityType!;
        value = type.GetPower(player, general);
        finder = type.TargetFinder ?? new SkillTargetFinder(null);
        effectDurationStateName = type.EffectDurationStateName;
        // Needs effectDurationStateName, which therefore has to be assigned first.
        skillEffectParameters = CreateSkillEffectParameters(ABILITY_CONTINUATION_TIME);
        skillEffectParametersEndless = CreateSkillEffectParameters(BattleStatus.MATCH_DURATION);
        targetUnits = field.Units[TargetSide];
        areaOfEffect = CreateArea(type, startPosition.ToVector3dAppendY(FixedPoint.ZERO), endPosition, field, type.GetRangeA(player, general));
        areaOfEffect.HitObservers += ExecuteByAOE;
        // The area's startup delays its first event by one span, so the first application is made
        // here. ExecuteByAOE uses all the fields assigned above and has to come last.
        ExecuteByAOE(areaOfEffect);
    }

    protected abstract BattleSide TargetSide { get; }

    /// <param name="endPosition">Position of the castle, towards which a fan opens.</param>
    public static HqAbilityLogic Create(VectorFixedPoint2 startPosition, VectorFixedPoint2 endPosition, Field field, Player player, General general) =>
        general.Type.HqAbilityType!.LogicType switch
        {
            HqAbilityLogicType.AttackUp => new HqAttackUpAbilityLogic(startPosition, endPosition, field, player, general),
            HqAbilityLogicType.AttackDown => new HqAttackDownAbilityLogic(startPosition, endPosition, field, player, general),
            HqAbilityLogicType.MoveUp => new HqMoveUpAbilityLogic(startPosition, endPosition, field, player, general),
            _ => throw new InvalidOperationException("Unkown HqAbilityLogicType !!"),
        };

    public void Destroy()
    {
        // Without further renewals, units and traps lose the effect when the last
        // ABILITY_CONTINUATION_TIME runs out.
        areaOfEffect.HitObservers -= ExecuteByAOE;
        areaOfEffect.Destroy();
    }

    /// <summary>
    /// First called while the base constructor is running, so an override must not depend on
    /// anything that the constructor body of its own class would set.
    /// </summary>
    protected abstract void ExecuteUnit(Unit target, int effectFrame);

    protected virtual void ExecuteDefenceBuilding(DefenceBuilding target, int effectFrame)
    {
    }

    protected virtual void ExecuteAttackableTrap(IAttackableTrap target, int effectFrame)
    {
    }

    private static IAreaOfEffect CreateArea(HqAbilityType type, VectorFixedPoint3 start, VectorFixedPoint2 end, Field field, int maxRange)
    {
        // The area lasts for the rest of the battle, rounded down to whole spans: 1000 frames left
        // give 333 ticks, or 999 frames. With fewer than 3 frames left there are 0 ticks, and the
        // area ends at its first update without raising an event.
        var ticks = field.BattlePlayer!.BattleStatus.FramesLeft / ABILITY_UPDATE_SPAN;
        // Only the fan uses the end position; the line finds the castle through the field. The
        // fan's angle is twice RangeB, taken as degrees and converted to radians: 45 becomes half
        // pi, 30 becomes a third of pi.
        return type.GeometryType switch
        {
            HqAbilityGeometryType.Circle => new CircleAreaOfEffect(field, start, maxRange, ticks, ABILITY_UPDATE_SPAN, false, ABILITY_UPDATE_SPAN),
            HqAbilityGeometryType.Line => new RectangularAreaOfEffect(field, start, maxRange, ticks, ABILITY_UPDATE_SPAN, false, ABILITY_UPDATE_SPAN),
            HqAbilityGeometryType.Fan => new ConeAreaOfEffect(field, start, end, ticks, ABILITY_UPDATE_SPAN,
                FixedPoint.Create(type.RangeB) * FixedPoint.HALF_PI / 45, maxRange, false, ABILITY_UPDATE_SPAN),
            _ => throw new InvalidOperationException("Unknown HqAbilityGeometryType !!"),
        };
    }

    /// <summary>Creates an effect that only sets an animation flag on the element. Other skill effects have a higher priority by default.</summary>
    private SkillEffectParamaters CreateSkillEffectParameters(int removeDelayFrame) => new()
    {
        Condition = new SkillEffectCondition
        {
            DurationStateName = effectDurationStateName,
            Priorities = new() { [SkillEffectType.Duration] = 0 },
        },
        RemoveDelayFrame = removeDelayFrame,
        StatusType = FieldElementStatusType.HQ_RAISE,
        IsDirectPlay = true,
    };

    private void ExecuteByAOE(IAreaOfEffect aoe)
    {
        // The band yields its units while this loop runs, so ExecuteUnit must not add units to the
        // side or remove them from it.
        foreach (var unit in aoe.GetHitUnits(targetUnits))
        {
            if (!finder.IsTarget(unit))
                continue;
            ExecuteUnit(unit, ABILITY_CONTINUATION_TIME);
            unit.AddSkillEffectObservers.Execute(skillEffectParameters);
        }
        // Buildings and traps belong to the defence, so abilities that strengthen attackers are
        // done here.
        if (TargetSide != BattleSide.Defence)
            return;

        if (!hasAppliedToBuildings)
            ApplyToBuildings(aoe);
        // Traps are searched again on each tick, because some can move in or out of the area.
        foreach (var trap in aoe.GetHitTraps<Trap>())
        {
            // Traps that don't take part in the battle have no AttackDamageValue.
            if (trap is not IAttackableTrap { AttackDamageValue: not null } attackable || !finder.IsTarget(trap))
                continue;
            ExecuteAttackableTrap(attackable, ABILITY_CONTINUATION_TIME);
            trap.AddSkillEffectObservers.Execute(skillEffectParameters);
        }
    }

    /// <summary>Applies the effect to buildings. Only called once, because they don't leave the area.</summary>
    private void ApplyToBuildings(IAreaOfEffect aoe)
    {
        hasAppliedToBuildings = true;
        foreach (var building in finder.Calculate(aoe.GetHitMapElements<DefenceBuilding>()))
        {
            // There is no second pass, so a building that isn't completed at this moment stays
            // without the effect.
            if (!building.IsCompleted())
                continue;
            // Lasts longer than a whole match, since nothing renews it.
            ExecuteDefenceBuilding(building, BattleStatus.MATCH_DURATION + 1);
            building.AddSkillEffectObservers.Execute(skillEffectParametersEndless);
        }
    }
}

public class HqAttackUpAbilityLogic(VectorFixedPoint2 startPosition, VectorFixedPoint2 endPosition, Field field, Player player, General general)
    : HqAbilityLogic(startPosition, endPosition, field, player, general)
{
    protected override BattleSide TargetSide => BattleSide.Attacker;

    protected override void ExecuteUnit(Unit target, int effectFrame)
    {
        // The flag suppresses only the raise; the caller still plays the visual effect on the
        // unit.
        if (!target.IsExistsExecutingFountainAroundUnit)
            target.AbilityValue.Raise(RaisableValue.RaiseType.Mul, value, effectFrame, Raiser.Type.HQ, true, null);
    }
}

public class HqMoveUpAbilityLogic(VectorFixedPoint2 startPosition, VectorFixedPoint2 endPosition, Field field, Player player, General general)
    : HqAbilityLogic(startPosition, endPosition, field, player, general)
{
    protected override BattleSide TargetSide => BattleSide.Attacker;

    protected override void ExecuteUnit(Unit target, int effectFrame)
    {
        // Follows the same rule as the attack ability, but raises the speed.
        if (!target.IsExistsExecutingFountainAroundUnit)
            target.VelocityValue.Raise(RaisableValue.RaiseType.Mul, value, effectFrame, Raiser.Type.HQ, true, null);
    }
}

public class HqAttackDownAbilityLogic(VectorFixedPoint2 startPosition, VectorFixedPoint2 endPosition, Field field, Player player, General general)
    : HqAbilityLogic(startPosition, endPosition, field, player, general)
{
    protected override BattleSide TargetSide => BattleSide.Defence;

    protected override void ExecuteUnit(Unit target, int effectFrame) => Weaken(target.AbilityValue, effectFrame);

    /// <summary>
    /// The duration passed in covers the whole match here, unlike the few frames for units and
    /// traps.
    /// </summary>
    protected override void ExecuteDefenceBuilding(DefenceBuilding target, int effectFrame) => Weaken(target.AttackDamageValue!, effectFrame);

    /// <summary>
    /// The caller has already checked that the trap's AttackDamageValue isn't null.
    /// </summary>
    protected override void ExecuteAttackableTrap(IAttackableTrap target, int effectFrame) => Weaken(target.AttackDamageValue!, effectFrame);

    /// <summary>
    /// Shared by all three kinds of target, so that they are weakened by the same power and differ
    /// only in duration. Div makes it the counterpart of the Mul in the two abilities for
    /// attackers.
    /// </summary>
    private void Weaken(RaisableValue strength, int effectFrame) =>
        strength.Raise(RaisableValue.RaiseType.Div, value, effectFrame, Raiser.Type.HQ, false, null);
}

namespace Tovari;

/// <summary>
/// Changes the preferred targets of the card's units and of the units around them. The farther away a unit is, the later it displays the effect.
/// </summary>
public class RangeChangeFavoriteSkillLogic(SkillActivation activation) : ChangeFavoriteSkillLogic(activation)
{
    private const int DELAY_FRAME = 5;

    protected override int EffectRange { get; } = activation.SkillType.GetValue(ID_A, activation.Owner!.Level).ToInt();

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.NONE;

    protected override bool IsPlayPrimaryEffect(FieldElement target) => BelongsToOwner(target) && base.IsPlayPrimaryEffect(target);

    protected override void ExecuteForUnit(Unit target)
    {
        base.ExecuteForUnit(target);
        if (IsChangeAlgorithm(target))
            battlePlayer.Scheduler.AddTask(0, () => PlaySecondaryEffect(target, null, RemainingEffectFrame, FieldElementStatusType.NONE, SkillEffectType.Append, false), GetDelay(target));
    }

    protected override void OnEndAlgorithm(OverrideAttackerAlgorithm overriteAlgorithm)
    {
        base.OnEndAlgorithm(overriteAlgorithm);
        RemoveSecondaryEffect(overriteAlgorithm.Unit);
    }

    protected override void OnAttackHit(FieldElement attacker, FieldElement target)
    {
    }

    /// <summary>Returns the delay of the effect: <see cref="DELAY_FRAME"/> for every two cells to the nearest unit of the card.</summary>
    private int GetDelay(Unit target)
    {
        if (BelongsToOwner(target))
            return 0;
        var nearestSqrDistance = int.MaxValue;
        foreach (var other in Targets)
        {
            if (BelongsToOwner(other))
                nearestSqrDistance = Math.Min(nearestSqrDistance, field.Map.GetSqrDistance(other.MapPosition, target.MapPosition));
        }
        return (MathUtils.Sqrt(nearestSqrDistance) >> 1) * DELAY_FRAME;
    }
}

/*
 * Collects the elements that its units attack or heal in secondTargets, makes each immune on first
 * contact and lifts the immunity from the living ones in DestroyInternal.
 */
namespace Tovari;

/// <summary>Cures the elements that its target units attack or heal, and keeps them immune until the skill ends.</summary>
public class CureSkillLogic : SkillLogic
{
    private readonly AbnormalType invalidType;
    private readonly SortedSet<FieldElement> secondTargets = new(FieldElement.ObjectIdComparer<FieldElement>.Instance);

    /// <summary>
    /// An unknown name of an abnormal type makes Enum.Parse throw, so the skill can't be created.
    /// </summary>
    public CureSkillLogic(SkillActivation activation) : base(activation) =>
        (EffectFrame, invalidType) = (GetIntValue(ID_X), Enum.Parse<AbnormalType>(skillType.Effects[ID_Y]));

    public override int EffectFrame { get; }

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.CURE_ABNORMAL_BUFFER;

    protected override void OnAttackOrHeal(FieldElement attacker, FieldElement target, int damage)
    {
        // Later hits on the same element stop here, so cure, immunity and lasting effect are
        // applied once.
        if (!secondTargets.Add(target))
            return;
        if (invalidType == AbnormalType.Poison)
            target.CurePoison();
        target.SetInvalidAbnormal(invalidType, true, skillType);
        // Lasts as long as the immunity: on contact 100 frames into a skill of 300, it gets 200.
        PlaySecondaryDurationEffect(target, RemainingEffectFrame, FieldElementStatusType.CURE_ABNORMAL_BUFFER);
    }

    protected override void OnAttackHit(FieldElement attacker, FieldElement target) => PlayHitEffect(target, attacker);

    protected override void DestroyInternal()
    {
        foreach (var target in secondTargets)
        {
            if (target.IsAlive)
                target.SetInvalidAbnormal(invalidType, false, skillType);
        }
    }
}

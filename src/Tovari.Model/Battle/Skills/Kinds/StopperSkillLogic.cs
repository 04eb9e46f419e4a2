namespace Tovari;

/// <summary>Stops the elements that its target units attack or heal, if the skill's target finder accepts them.</summary>
public class StopperSkillLogic : SkillLogic
{
    // Whether an element can be stopped is decided at the first hit, and stays the same until the skill ends.
    private readonly Dictionary<FieldElement, bool> isTargetCaches = [];
    private readonly int stopFrame;

    public StopperSkillLogic(SkillActivation activation) : base(activation) => (EffectFrame, stopFrame) = (GetValue(ID_X).ToInt(), GetBaseIntValue(ID_Z));

    public override int EffectFrame { get; }

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.STOPPER;

    protected override void OnAttackOrHeal(FieldElement attacker, FieldElement target, int damage)
    {
        if (!IsTargetOrCached(target))
            return;
        target.Stop(true, stopFrame);
        PlaySecondaryDurationEffect(target, stopFrame, FieldElementStatusType.STOP);
    }

    protected override void OnAttackHit(FieldElement attacker, FieldElement target)
    {
        if (IsTargetOrCached(target))
            PlaySecondaryAppendEffect(target, attacker, FieldElementStatusType.STOP, SkillEffectType.AttackHit, false);
    }

    private bool IsTargetOrCached(FieldElement target)
    {
        if (!isTargetCaches.TryGetValue(target, out var isTarget))
            isTargetCaches[target] = isTarget = skillType.TargetFinder?.IsTarget(target) == true;
        return isTarget;
    }
}

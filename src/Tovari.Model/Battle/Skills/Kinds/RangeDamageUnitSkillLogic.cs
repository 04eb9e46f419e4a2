/*
 * Deals area damage around target units in two delayed stages. Execution only schedules work: a
 * screen shake after one frame and PerformDamage after the skill's own delay. PerformDamage then
 * looks for victims, plays their effect and schedules the actual hit ten frames later.
 */
namespace Tovari;

/// <summary>Damages the area around each target unit once. The units don't have to attack for this.</summary>
public class RangeDamageUnitSkillLogic(SkillActivation activation) : DamageSkillLogic(activation)
{
    private const int DAMAGE_DELAY_FRAMES = 10;

    public override int EffectFrame => 0;

    public override int ShownRange => GetValue(ID_Y).ToInt();

    public override IEnumerable<FieldElement> FindAffectedElements() => base.FindAffectedElements()
        .SelectMany(target => GetVictims(field.Map.GetFixedPointPositionFromMapPosition(target.MapPosition), ShownRange)).Distinct();

    protected override void ExecuteInternal()
    {
        battlePlayer.Scheduler.AddTask(0, PerformDamage, GetBaseIntValue(ID_Z));
        battlePlayer.Scheduler.AddTask(0, () => Shake(skillType.FirstEffectCondition.ScreenShakeEffectName), 1);
    }

    private void PerformDamage()
    {
        // Targets' positions are read now, after the delay, so units that have moved damage their
        // new surroundings.
        var (damage, range) = (GetValue(ID_X).ToInt(), GetValue(ID_Y).ToInt());
        foreach (var target in Targets)
        {
            // Searched per target without removing duplicates: a victim near two targets is hit
            // twice.
            foreach (var victim in GetVictims(field.Map.GetFixedPointPositionFromMapPosition(target.MapPosition), range))
            {
                PlaySecondaryAppendEffect(victim, target, FieldElementStatusType.NONE, SkillEffectType.Append, true);
                // The victim is fixed at this point; its distance is not checked again when the
                // hit lands.
                battlePlayer.Scheduler.AddTask(0, () =>
                {
                    victim.TryAcceptDamage(damage, null, owner, executeDamageEffect: true);
                    Shake(skillType.SecondEffectCondition.ScreenShakeEffectName);
                }, DAMAGE_DELAY_FRAMES);
            }
        }
    }
}

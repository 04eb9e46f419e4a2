namespace Tovari;

/// <summary>Costs its target units a percentage of their maximum hit points, but leaves each of them at least one hit point.</summary>
public class SelfDamageSkillLogic : SkillLogic
{
    public const int DAMAGE_DELAY_FRAME = 25;

    private readonly FixedPoint damageRate;

    public SelfDamageSkillLogic(SkillActivation activation) : base(activation)
    {
        damageRate = CalculateDamageRate(skillType, Level);
        EffectRange = skillType.EffectsToFixedPoint[ID_Z].ToInt();
        EffectFrame = GetValue(ID_A).ToInt();
    }

    public override int EffectFrame { get; }

    protected override int EffectRange { get; }

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.NONE;

    /// <summary>Returns the damage in percent of the maximum hit points. It changes with the level up to a limit.</summary>
    public static FixedPoint CalculateDamageRate(SkillType type, int level)
    {
        var (start, bound) = (type.EffectsToFixedPoint[ID_X], type.EffectsToFixedPoint[ID_Y]);
        var rate = type.GetValue(ID_X, level);
        return start > bound ? MathUtils.Max(rate, bound) : MathUtils.Min(rate, bound);
    }

    protected override void ExecuteForUnit(Unit target) => battlePlayer.Scheduler.AddTask(0, () =>
    {
        var damage = Math.Min((damageRate * target.MaxHp / 100).ToInt(), target.Hp - 1);
        if (damage > 0)
            target.TryAcceptDamage(damage, null, owner, executeDamageEffect: true, checkBattleSide: false);
    }, DAMAGE_DELAY_FRAME);
}

namespace Tovari;

/// <summary>Hurts the units that use it.</summary>
public partial class SelfDamageSkillLogic
{
    /// <summary>Moves with the level from the first parameter toward the second, and stops there.</summary>
    public static FixedPoint CalculateDamageRate(SkillType type, int level)
    {
        var (start, bound) = (type.EffectsToFixedPoint[0], type.EffectsToFixedPoint[1]);
        var rate = start + type.LevelUpRates[0] * (level - 1);
        return start > bound == rate > bound ? rate : bound;
    }
}

namespace Tovari;

/// <summary>Brings back units that have fallen.</summary>
public partial class RevivalSkillLogic
{
    /// <summary>The share of their hit points with which units come back, in percent.</summary>
    public static FixedPoint CalcurateRevivalHpRate(SkillType type, int level)
    {
        var rate = type.EffectsToFixedPoint[2] + type.LevelUpRates[2] * (level - 1);
        return rate < FixedPoint.ONE ? FixedPoint.ONE : rate > FixedPoint.HUNDRED ? FixedPoint.HUNDRED : rate;
    }
}

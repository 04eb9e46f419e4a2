using System.Globalization;

namespace Tovari;

public static class SampleSkill
{
    private const int SLOTS = 7;

    /// <param name="effects">The values of the skill's slots, beginning with X, Y, Z, A, B and C. Missing values are 0.</param>
    public static SkillType Create(int id, SkillLogicType logic, params string[] effects)
    {
        string[] all = [.. effects, .. Enumerable.Repeat("0", SLOTS - effects.Length)];
        return new SkillType(logic)
        {
            Id = id,
            SkillKind = SkillKind.SecretPlan,
            CostByGauge = 1,
            Effects = all,
            EffectsToFixedPoint = Array.ConvertAll(all, Parse),
            LevelUpRates = new FixedPoint[SLOTS],
            EffectConditions = [new SkillEffectCondition(), new SkillEffectCondition()],
        };
    }

    private static FixedPoint Parse(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? FixedPoint.CreateFromFloat(number) : FixedPoint.ZERO;
}

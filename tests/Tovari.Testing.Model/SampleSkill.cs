using System.Globalization;

namespace Tovari;

public static class SampleSkill
{
    private const int ParameterCount = 7;

    /// <param name="effects">The skill's parameters, beginning with X, Y, Z, A, B and C. Missing parameters are 0.</param>
    public static SkillType Create(int id, SkillLogicType logic, params string[] effects)
    {
        string[] values = [.. effects, .. Enumerable.Repeat("0", ParameterCount - effects.Length)];
        return new SkillType(logic)
        {
            Id = id,
            SkillKind = SkillKind.SecretPlan,
            CostByGauge = 1,
            Effects = values,
            EffectsToFixedPoint = Array.ConvertAll(values, Parse),
            LevelUpRates = new FixedPoint[ParameterCount],
            EffectConditions = [new SkillEffectCondition(), new SkillEffectCondition()],
        };
    }

    /// <summary>Returns 0 for parameters that aren't numbers, such as 騎兵 (cavalry).</summary>
    private static FixedPoint Parse(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? FixedPoint.CreateFromFloat(number) : FixedPoint.ZERO;
}

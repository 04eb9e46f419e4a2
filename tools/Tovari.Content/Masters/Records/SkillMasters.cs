using System.Globalization;

namespace Tovari.Content;

/// <summary>Reads skills. A parameter is a value or text, which can be followed by its growth per level: "120 +8".</summary>
internal sealed class SkillMasters() : MasterReader(nameof(SkillType))
{
    /// <summary>The names of the parameters, in the order of <see cref="SkillType.Effects"/>.</summary>
    public static readonly string[] ParameterNames = ["X", "Y", "Z", "A", "B", "C", ShellHeightParameterName];

    private const string ShellHeightParameterName = "ShellMaxHeight";

    public override void Clear() => Master<SkillType>.ForceClearAll();

    protected override void Read(MasterEntry entry, ContentFile file, MasterRegistry registry)
    {
        var skill = ObjectWriter.Fill(new SkillType(entry.Require<SkillLogicType>(nameof(SkillType.SkillLogicType))), entry);
        // The default is 0. For compound skills and the projectile height, it is an empty text, which the game ignores.
        var isCompound = skill.SkillLogicType == SkillLogicType.MultipleLogic;
        var parameters = Array.ConvertAll(ParameterNames, slot => entry.Read(slot, isCompound || slot == ShellHeightParameterName ? "" : "0").Split(" +"));
        skill.Effects = Array.ConvertAll(parameters, p => p[0]);
        skill.EffectsToFixedPoint = Array.ConvertAll(parameters, p => ToFixedPoint(p[0]));
        skill.LevelUpRates = Array.ConvertAll(parameters, p => p.Length > 1 ? ToFixedPoint(p[1]) : FixedPoint.ZERO);
        // Always two, because the game reads both even if the skill has no effects.
        skill.EffectConditions = [ReadEffect(entry, "Effect1."), ReadEffect(entry, "Effect2.")];
        registry.Add(entry.Require<int>(nameof(SkillType.Id)), skill, entry);
    }

    private static SkillEffectCondition ReadEffect(MasterEntry entry, string prefix) =>
        ObjectWriter.Fill(new SkillEffectCondition(), entry, prefix);

    /// <summary>Returns 0 for words, such as the names of branches.</summary>
    private static FixedPoint ToFixedPoint(string text) =>
        decimal.TryParse(text, CultureInfo.InvariantCulture, out _) ? (FixedPoint)MasterValues.Parse(text, typeof(FixedPoint)) : FixedPoint.ZERO;
}

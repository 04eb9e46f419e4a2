using Newtonsoft.Json;

namespace Tovari;

/// <summary>Visual settings of one effect of a skill or of a headquarters' ability.</summary>
[WireType]
public class SkillEffectCondition : SkillEffectConditionInterface
{
    public const int SKILL_EFFECT_PRIORITY_DEFAULT = 10;
    public const string NORMAL_CUTIN = "skill_cutin_normal";
    public const string PASSIVE_CUTIN = "skill_cutin_passive";

    public Dictionary<SkillEffectType, string> EffectIds = [];

    /// <summary>Maximum number of copies of an effect on one element at a time.</summary>
    public Dictionary<SkillEffectType, int> MaxCounts = [];

    /// <summary>An effect hides effects of the same type with a lower priority on the same element.</summary>
    public Dictionary<SkillEffectType, int> Priorities = [];

    public Dictionary<SkillEffectType, bool> EnableRotates = [];

    /// <summary>Whether an effect has a separate version for each strength.</summary>
    public Dictionary<SkillEffectType, bool>? Variables;

    public string DurationStateName = "";

    /// <summary>Maximum skill power beyond the cost for each strength, in gauges. The last strength has no maximum.</summary>
    public List<int>? EffectIdStep;

    public string ScreenShakeEffectName = "";

    /// <summary>Strength of the last use, as an index into <see cref="EffectIdStep"/>; -1 for skills without strengths.</summary>
    [JsonIgnore]
    public int EffectNum = -1;

    string SkillEffectConditionInterface.DurationStateName => DurationStateName;

    /// <summary>Returns whether the id is that of a cut-in instead of an effect on the field.</summary>
    public static bool IsSpecialEffectId(string id) => id is NORMAL_CUTIN or PASSIVE_CUTIN;

    public static bool IsNormalEffectId(string id) => id.Length > 0 && !IsSpecialEffectId(id);

    public string GetEffectId(SkillEffectType type)
    {
        var id = EffectIds.GetValueOrDefault(type, "");
        return id.Length > 0 && IsVariableEffect(type) ? $"{id}_{EffectNum}" : id;
    }

    public bool IsVariableEffect(SkillEffectType type) => Variables != null && Variables.GetValueOrDefault(type);

    public bool IsNormalEffect(SkillEffectType type) => IsNormalEffectId(GetEffectId(type));

    public bool IsSpecialEffect(SkillEffectType type) => IsSpecialEffectId(GetEffectId(type));

    public bool HasEffect(SkillEffectType type) => GetEffectId(type).Length > 0;

    public bool HasDurationState() => DurationStateName.Length > 0;

    public int MaxCount(SkillEffectType type) => MaxCounts.GetValueOrDefault(type, int.MaxValue);

    public bool IsEnableRotateEffect(SkillEffectType type) => EnableRotates.GetValueOrDefault(type);

    public int GetPriority(SkillEffectType type) => Priorities.GetValueOrDefault(type, SKILL_EFFECT_PRIORITY_DEFAULT);

    /// <param name="diff">Skill power beyond the cost, in gauges; below 0 for skills that don't use it.</param>
    public void SetEffectNumber(int diff)
    {
        EffectNum = -1;
        if (diff < 0 || EffectIdStep == null)
            return;
        var step = EffectIdStep.FindIndex(limit => limit >= diff);
        EffectNum = step < 0 ? EffectIdStep.Count - 1 : step;
    }
}

/// <summary>Visual settings of an effect, for views.</summary>
public interface SkillEffectConditionInterface
{
    /// <summary>The animation flag that is set on the element while the effect is displayed; empty for none.</summary>
    string DurationStateName { get; }

    bool IsNormalEffect(SkillEffectType type);

    bool IsSpecialEffect(SkillEffectType type);

    bool HasEffect(SkillEffectType type);

    bool HasDurationState();

    string GetEffectId(SkillEffectType type);

    /// <summary>Returns the maximum number of copies of the effect on one element at a time; 0 means no limit.</summary>
    int MaxCount(SkillEffectType type);

    bool IsEnableRotateEffect(SkillEffectType type);

    /// <summary>Returns the priority. An effect hides effects of the same type with a lower priority on the same element.</summary>
    int GetPriority(SkillEffectType type);
}

/// <summary>When an effect of a skill is displayed.</summary>
public enum SkillEffectType : byte
{
    None,
    /// <summary>Once, when the skill reaches an element.</summary>
    Append,
    /// <summary>While the skill affects the element.</summary>
    Duration,
    /// <summary>Instead of the element's projectiles.</summary>
    Shell,
    /// <summary>When an attack that the skill influences hits the element.</summary>
    AttackHit,
    /// <summary>When the skill protects the element from damage.</summary>
    Reaction,
    /// <summary>When the element uses its ability.</summary>
    Ability,
}

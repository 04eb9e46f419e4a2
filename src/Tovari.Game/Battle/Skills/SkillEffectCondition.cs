namespace Tovari;

/// <summary>How one effect of a skill looks.</summary>
[WireType]
public partial class SkillEffectCondition
{
    public Dictionary<SkillEffectType, string> EffectIds = [];

    /// <summary>Most copies of the effect on one element at a time.</summary>
    public Dictionary<SkillEffectType, int> MaxCounts = [];

    /// <summary>The highest of several effects on one element is shown.</summary>
    public Dictionary<SkillEffectType, int> Priorities = [];

    public Dictionary<SkillEffectType, bool> EnableRotates = [];

    /// <summary>Effects that come in several strengths.</summary>
    public Dictionary<SkillEffectType, bool>? Variables;

    public string DurationStateName = "";

    /// <summary>The excess of skill power from which each next strength is shown.</summary>
    public List<int>? EffectIdStep;

    public string ScreenShakeEffectName = "";
}

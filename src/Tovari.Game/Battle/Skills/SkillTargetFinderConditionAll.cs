namespace Tovari;

[WireType]
public partial class SkillTargetFinderConditionAll : SkillTargetFinderCondition;

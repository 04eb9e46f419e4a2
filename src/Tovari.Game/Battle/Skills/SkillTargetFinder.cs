namespace Tovari;

/// <summary>Narrows what a skill or a headquarters ability covers to what it may affect. Without a condition that is nothing.</summary>
[WireType]
public partial class SkillTargetFinder(SkillTargetFinderCondition? condition)
{
    public SkillTargetFinderCondition? Condition = condition;
}

namespace Tovari;

public partial interface SkillTargetFinderCondition;

/*
 * Carries the one card branch to which a SkillTargetFinder is narrowed.
 */
namespace Tovari;

[WireType]
public partial class SkillTargetFinderConditionBranch(CardBranch branch) : SkillTargetFinderCondition
{
    public CardBranch Branch = branch;
}

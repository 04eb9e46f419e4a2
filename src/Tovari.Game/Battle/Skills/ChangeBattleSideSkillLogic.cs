namespace Tovari;

/// <summary>Turns enemy units to the attacker's side for a while.</summary>
public class ChangeBattleSideSkillLogic : SkillLogic
{
    /// <summary>The branches that such a skill converts; null for all. False when a name is unknown or there is none.</summary>
    public static bool CreateTargetBranchesArrayFrom(SkillType type, out CardBranch[]? branches) => throw new NotImplementedException();
}

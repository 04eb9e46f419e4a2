namespace Tovari;

/// <summary>A general whose ability calls a skill. Every unit is his.</summary>
public class SkillLogicOwnerGeneral(int level) : ISkillLogicOwner
{
    public long Id => -1;

    public int Level => level;

    public bool IsTargetOwn(Unit t) => true;
}

/// <summary>The general calls the player's reinforcements.</summary>
public class SkillLogicOwnerGeneralForReinforce(Player player, SkillType skillType, int level) : SkillLogicOwnerGeneral(level)
{
    public Player Player => player;

    public SkillType SkillType => skillType;
}

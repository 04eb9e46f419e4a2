namespace Tovari;

/// <summary>The card or general that uses a skill.</summary>
public interface ISkillLogicOwner
{
    long Id { get; }

    /// <summary>The level that determines the skill's parameters.</summary>
    int Level { get; }

    bool IsTargetOwn(Unit t);
}

/// <summary>A general who uses a skill. All units of the attacker count as his own.</summary>
public class SkillLogicOwnerGeneral(int level) : ISkillLogicOwner
{
    public long Id => -1;

    public int Level { get; } = level;

    public bool IsTargetOwn(Unit t) => true;
}

/// <summary>A general who calls reinforcements, with the data of these units.</summary>
public class SkillLogicOwnerGeneralForReinforce(Player player, SkillType skillType, int level) : SkillLogicOwnerGeneral(level)
{
    /// <summary>Strength of the units, in percent.</summary>
    public int ParameterPercentage { get; } = int.Parse(skillType.Effects[0]);

    /// <summary>Speed at which the units march in, in 1/256 cell per frame.</summary>
    public int AssaultVelocity { get; } = int.Parse(skillType.Effects[3]);

    /// <summary>The cards whose units are called, and the number of units of each.</summary>
    public List<Pair<Card, int>> SummonContents { get; } =
        player.TutorialData.IsNotOver ? player.GetTutorialReinforcementContents() : player.GetAvailableReinforcementContents();
}

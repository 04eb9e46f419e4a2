namespace Tovari;

/// <summary>In whose name a skill runs: a card's, or a general's.</summary>
public interface ISkillLogicOwner
{
    long Id { get; }

    /// <summary>The level at which the skill's values are taken.</summary>
    int Level { get; }

    bool IsTargetOwn(Unit t);
}

/// <summary>A general's skill reaches every unit of the attacker.</summary>
public class SkillLogicOwnerGeneral(int level) : ISkillLogicOwner
{
    public long Id => -1;

    public int Level { get; } = level;

    public bool IsTargetOwn(Unit t) => true;
}

/// <summary>A general who calls reinforcements: who comes, and how.</summary>
public class SkillLogicOwnerGeneralForReinforce(Player player, SkillType skillType, int level) : SkillLogicOwnerGeneral(level)
{
    /// <summary>The strength of the units.</summary>
    public int ParameterPercentage { get; } = int.Parse(skillType.Effects[0]);

    /// <summary>Raw cells a frame.</summary>
    public int AssaultVelocity { get; } = int.Parse(skillType.Effects[3]);

    public List<Pair<Card, int>> SummonContents { get; } =
        player.TutorialData.IsNotOver ? player.GetTutorialReinforcementContents() : player.GetAvailableReinforcementContents();
}

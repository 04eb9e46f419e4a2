namespace Tovari;

/// <summary>In whose name a skill runs: a card's, or a general's.</summary>
public interface ISkillLogicOwner
{
    long Id { get; }

    /// <summary>The level at which the skill's values are taken.</summary>
    int Level { get; }

    bool IsTargetOwn(Unit t);
}

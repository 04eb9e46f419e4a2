namespace Tovari;

/// <summary>The state of a battle, a replay or a visit to another player's base.</summary>
public sealed class BattleContext
{
    /// <inheritdoc cref="GameLogicComponent.BattleMode"/>
    public BattleMode? Mode { get; set; }

    /// <inheritdoc cref="GameLogicComponent.TargetUser"/>
    public int TargetUser { get; set; }

    /// <inheritdoc cref="GameLogicComponent.TargetPlayer"/>
    public Player? TargetPlayer { get; set; }

    public int RngSeed { get; set; }

    /// <inheritdoc cref="GameLogicComponent.BattleStartTime"/>
    public DateTime StartTime { get; set; }

    /// <inheritdoc cref="GameLogicComponent.BattleSearchedTime"/>
    public DateTime SearchedTime { get; set; }

    /// <summary>Whether the game rules use <see cref="StartTime"/> as the current time.</summary>
    public bool NeedFixedTime { get; set; }

    /// <summary>Marks a test battle: leaving it before the assault returns to the town. Not set at present.</summary>
    public bool IsTest { get; set; }

    /// <inheritdoc cref="GameLogicComponent.BattleMedalRewards"/>
    public BattleMedalRewardSet[][]? MedalRewards { get; set; }

    /// <inheritdoc cref="GameLogicComponent.LeagueAllocatedResources"/>
    public Dictionary<ResourceType, int>? LeagueAllocatedResources { get; set; }

    /// <inheritdoc cref="GameLogicComponent.TournamentEnemy"/>
    public TournamentRoundUser? TournamentEnemy { get; set; }
}

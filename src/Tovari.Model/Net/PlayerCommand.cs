namespace Tovari;

/// <summary>
/// A change to a player's record. The client executes it immediately on its copy of the record, and a connected server repeats it later. To have the
/// same result on both, it must depend only on the record, its own fields and the command time.
/// </summary>
public interface PlayerCommand
{
    /// <summary>Whether the player's record needs to be saved after <see cref="Execute"/>. Not used at present.</summary>
    bool IsModifiedPlayer { get; }

    /// <summary>In UTC. Set before the command runs.</summary>
    DateTime CommandTime { get; set; }

    void Execute(Player player);
}

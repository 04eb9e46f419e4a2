namespace Tovari;

/// <summary>
/// A change to a player's record. The client runs it immediately on its own copy, and the server runs it again on another. To have the same
/// result, it must depend only on the record, its own fields and the command time.
/// </summary>
public interface PlayerCommand
{
    /// <summary>Whether the record must be saved afterwards.</summary>
    bool IsModifiedPlayer { get; }

    /// <summary>In UTC. Set before the command runs.</summary>
    DateTime CommandTime { get; set; }

    void Execute(Player player);
}

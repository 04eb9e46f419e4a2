namespace Tovari;

/// <summary>
/// A change of a player's record. The client runs it at once on its own copy, and the server again on its one, so it must
/// take everything from the record, from its own fields and from the command time.
/// </summary>
public interface PlayerCommand
{
    /// <summary>The record must be stored.</summary>
    bool IsModifiedPlayer { get; }

    /// <summary>Universal time; set before the command runs.</summary>
    DateTime CommandTime { get; set; }

    void Execute(Player player);
}

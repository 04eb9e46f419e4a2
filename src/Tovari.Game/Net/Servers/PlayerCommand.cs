namespace Tovari;

/// <summary>
/// A change of the player's record. The client carries it out at once, and the server does the same with its own copy: it
/// must depend on nothing but the record and the command time.
/// </summary>
public interface PlayerCommand
{
    /// <summary>The time under which the command runs, on both sides.</summary>
    DateTime CommandTime { get; set; }

    bool IsModifiedPlayer { get; }

    /// <summary>Throws when the command can't be carried out, before it changes anything.</summary>
    void Execute(Player player);
}

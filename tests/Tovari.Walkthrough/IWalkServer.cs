namespace Tovari.Walkthrough;

/// <summary>The server of a walk, as the steps of one player need it.</summary>
internal interface IWalkServer
{
    /// <summary>What it couldn't answer.</summary>
    Exception? TakeError();

    /// <summary>Gives the server's record of the player what the game's has got.</summary>
    void Give(Gift gift);

    bool IsCut { get; }

    /// <summary>Whether its time and its end concern other players, too.</summary>
    bool IsShared { get; }

    /// <summary>Whether no frame has to give it time.</summary>
    bool AnswersAtOnce => false;

    void Cut(TimeSpan span);

    /// <summary>Wakes the player's machine. No line outlives a long sleep.</summary>
    void Wake(TimeSpan slept, Action wake);

    /// <summary>Opens it again with what it saved.</summary>
    /// <param name="isKilled">Else it may end what goes on.</param>
    void Restart(bool isKilled);

    /// <summary>To be called for each game before its first frame.</summary>
    void Join();

    void PassFrame();

    /// <summary>What the server knows otherwise of the player than his game; null when both agree.</summary>
    string? FindDifference();
}

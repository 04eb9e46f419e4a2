namespace Tovari.Walkthrough;

/// <summary>The server of a walk (a file of steps that play the game), as one player's game uses it.</summary>
internal interface IWalkServer
{
    /// <summary>Returns an error of the server for which the current step must fail; null for none.</summary>
    Exception? TakeError();

    /// <summary>Adds the gift to the server's record of the player, after the game has added it to its own.</summary>
    void AddGift(Gift gift);

    bool IsDisconnected { get; }

    /// <summary>Whether the games of several players use the server at the same time, so that a restart would affect them all.</summary>
    bool IsShared { get; }

    /// <summary>Whether the answers arrive before the next frame, so that the game needn't wait for them in real time.</summary>
    bool AnswersBeforeNextFrame => false;

    void Disconnect(TimeSpan duration);

    /// <summary>Simulates that the player's machine wakes up. The connection ends if the sleep was too long.</summary>
    void WakeClient(TimeSpan sleepDuration, Action wake);

    /// <summary>Restarts the server with its saved data.</summary>
    /// <param name="isKilled">Whether the server ends without saving first.</param>
    void Restart(bool isKilled);

    /// <summary>Prepares the current game for connections to this server. To be called before the game connects.</summary>
    void SetServerConnector();

    /// <summary>Called before each frame of the game.</summary>
    void RunFrame();

    /// <summary>Returns why the player's records on the server and in the game aren't equal; null if they are.</summary>
    string? FindRecordDifference();
}

namespace Tovari.Walkthrough;

/// <summary>The server of a walk (a file of steps that play the game), as one player's game uses it.</summary>
internal interface IWalkServer
{
    /// <summary>Removes and returns the server's oldest error; null if there is none to report.</summary>
    Exception? TakeError();

    /// <summary>Adds the gift to the server's record of the player, after the game has added it to its own.</summary>
    void AddGift(Gift gift);

    bool IsDisconnected { get; }

    /// <summary>Whether several games of the walk use the server, so that a restart would affect them all.</summary>
    bool IsShared { get; }

    /// <summary>Whether the answers arrive before the next frame, so that the game needn't wait for them in real time.</summary>
    bool AnswersBeforeNextFrame => false;

    void Disconnect(TimeSpan duration);

    /// <summary>Simulates that the player's machine wakes up. The connection ends if the sleep was too long.</summary>
    void WakeClient(TimeSpan sleepDuration, Action wake);

    /// <summary>Restarts the server with its saved data.</summary>
    /// <param name="isKilled">Whether the server ends without saving first.</param>
    void Restart(bool isKilled);

    /// <summary>Makes a new game use this server. To be called before the game's first frame.</summary>
    void SetServerConnector();

    void RunFrame();

    /// <summary>Returns why the player's records on the server and in the game aren't equal; null if they are.</summary>
    string? FindRecordDifference();
}

namespace Tovari.Walkthrough;

/// <summary>One step of a walk, parsed from a line.</summary>
/// <param name="PlayerNumber">The number of the player whose game runs the step.</param>
internal sealed record Step(int Line, string Text, int PlayerNumber, Action<WalkGame> Run)
{
    public const string Restart = "restart";
    public const string Newcomer = "newcomer";
    public const string Server = "server";
    public const string ServerRestart = "reboot";
    public const string BadConnection = "line";
    public const string Roam = "roam";
    public const string Player = "player";
    public const string Memory = "memory";
    public const int MaxPlayers = 4;

    public bool IsRestart => Text == Restart;

    public bool IsServerRestart => new StepWords(Text).TrySkip(ServerRestart);

    public bool IsRoam => new StepWords(Text).TrySkip(Roam);

    public bool IsServer => new StepWords(Text).TrySkip(Server);

    public bool IsBadConnection => new StepWords(Text).TrySkip(BadConnection);

    public bool IsMemory => new StepWords(Text).TrySkip(Memory);

    /// <summary>Whether the step runs in the games of all players, because it changes the time or cuts the connections to the server.</summary>
    public bool AffectsAllPlayers => new StepWords(Text) is var words && (words.TrySkip("later") || words.TrySkip("cut"));
}

namespace Tovari.Walkthrough;

/// <summary>One step of a walk, parsed from a line.</summary>
/// <param name="By">The number of the player whose game runs the step.</param>
internal sealed record Step(int Line, string Text, int By, Action<WalkGame> Do)
{
    public const string Restart = "restart";
    public const string Newcomer = "newcomer";
    public const string Server = "server";
    public const string ServerRestart = "reboot";
    public const string BadLine = "line";
    public const string Roam = "roam";
    public const string Player = "player";
    public const string Memory = "memory";
    public const int MostPlayers = 4;

    public bool IsRestart => Text == Restart;

    public bool IsServerRestart => new StepWords(Text).Skip(ServerRestart);

    public bool IsRoam => new StepWords(Text).Skip(Roam);

    public bool IsServer => new StepWords(Text).Skip(Server);

    public bool IsBadLine => new StepWords(Text).Skip(BadLine);

    public bool IsMemory => new StepWords(Text).Skip(Memory);

    /// <summary>Whether the step runs in the games of all players, because it changes the time or cuts the connections to the server.</summary>
    public bool ConcernsAll => new StepWords(Text) is var words && (words.Skip("later") || words.Skip("cut"));
}

namespace Tovari.Walkthrough;

/// <summary>One step of a walk, parsed from a line.</summary>
/// <param name="PlayerNumber">The number of the player to whom the step belongs.</param>
internal sealed record Step(int Line, string Text, int PlayerNumber, Action<WalkGame> Run)
{
    public const string RestartWord = "restart";
    public const string NewcomerWord = "newcomer";
    public const string ServerWord = "server";
    public const string ServerRestartWord = "reboot";
    public const string BadConnectionWord = "line";
    public const string RoamWord = "roam";
    public const string PlayerWord = "player";
    public const string MemoryWord = "memory";
    public const int MaxPlayers = 4;

    public bool IsRestart => Text == RestartWord;

    public bool IsServerRestart => new StepWords(Text).TrySkip(ServerRestartWord);

    public bool IsRoam => new StepWords(Text).TrySkip(RoamWord);

    public bool StartsServer => new StepWords(Text).TrySkip(ServerWord);

    public bool SimulatesBadConnection => new StepWords(Text).TrySkip(BadConnectionWord);

    public bool ChecksMemory => new StepWords(Text).TrySkip(MemoryWord);

    /// <summary>Whether the step runs in the games of all players, because it changes the time or cuts the connections to the server.</summary>
    public bool AffectsAllPlayers => new StepWords(Text) is var words && (words.TrySkip("later") || words.TrySkip("cut"));
}

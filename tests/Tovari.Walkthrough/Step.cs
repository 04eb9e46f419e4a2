namespace Tovari.Walkthrough;

/// <summary>One line of a walk, ready to be done.</summary>
internal sealed record Step(int Line, string Text, Action<Stage> Do)
{
    public const string Restart = "restart";
    public const string Newcomer = "newcomer";
    public const string Server = "server";

    public bool IsRestart => Text == Restart;

    public bool IsServer => new StepWords(Text).Skip(Server);
}

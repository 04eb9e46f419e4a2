namespace Tovari.Walkthrough;

/// <summary>One word of the step language.</summary>
/// <param name="Usage">As the help shows it; the first word names the kind.</param>
/// <param name="Read">Takes the words after the first and gives what is to be done.</param>
internal sealed record StepKind(string Usage, string Meaning, Func<StepWords, Action<WalkGame>> Read)
{
    public string Name => Usage.Split(' ')[0];
}

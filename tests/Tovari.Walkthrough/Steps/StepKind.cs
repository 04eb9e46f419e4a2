namespace Tovari.Walkthrough;

/// <summary>One kind of step, such as "tap".</summary>
/// <param name="Usage">The syntax for the help. Its first word is the name of the kind.</param>
/// <param name="Parse">Parses the words after the name and returns the action of the step.</param>
internal sealed record StepKind(string Usage, string Description, Func<StepWords, Action<WalkGame>> Parse)
{
    public string Name => Usage.Split(' ')[0];
}

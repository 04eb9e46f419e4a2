using System.Text.RegularExpressions;

namespace Tovari.Walkthrough;

/// <summary>Why a step can't be read or done; the walk adds which one.</summary>
internal sealed partial class StepException(string message) : Exception(message)
{
    /// <summary>All that a random player did before; null where a walk says itself what is done, or wouldn't notice the fault.</summary>
    public IReadOnlyList<string>? Way { get; init; }

    /// <summary>The same for the same fault, with whatever numbers.</summary>
    public string Fault => Numbers().Replace(Message.Split('\n')[0], "");

    [GeneratedRegex(@"\d+")]
    private static partial Regex Numbers();
}

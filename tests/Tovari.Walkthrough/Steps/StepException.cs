using System.Text.RegularExpressions;

namespace Tovari.Walkthrough;

/// <summary>Thrown if a step can't be parsed or fails. The message contains the reason, and the walk adds the line.</summary>
internal sealed partial class StepException(string message) : Exception(message)
{
    /// <summary>
    /// All steps of a random player until the fault. Null in other walks, and for faults that only the random player detects, because a walk with
    /// the same steps wouldn't fail.
    /// </summary>
    public IReadOnlyList<string>? StepsToFault { get; init; }

    /// <summary>The first line of the message without its numbers, to recognize the same fault in another run.</summary>
    public string FaultDescription => NumberPattern().Replace(Message.Split('\n')[0], "");

    [GeneratedRegex(@"\d+")]
    private static partial Regex NumberPattern();
}

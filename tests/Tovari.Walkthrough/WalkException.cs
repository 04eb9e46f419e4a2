namespace Tovari.Walkthrough;

/// <summary>Thrown if a walk can't be parsed or fails. If that is due to a step, the message names its file and line.</summary>
public sealed class WalkException(string message, Exception? cause = null) : Exception(message, cause);

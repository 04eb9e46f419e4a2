namespace Tovari.Walkthrough;

/// <summary>The end of a walk that failed: file, line, step and reason.</summary>
public sealed class WalkException(string message, Exception? cause = null) : Exception(message, cause);

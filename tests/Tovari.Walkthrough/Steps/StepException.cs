namespace Tovari.Walkthrough;

/// <summary>Why a step can't be read or done; the walk adds which one.</summary>
internal sealed class StepException(string message) : Exception(message);

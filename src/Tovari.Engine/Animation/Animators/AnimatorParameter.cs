namespace Tovari.Engine;

/// <summary>
/// A value that transitions test. All types are stored as numbers, because callers also set triggers as bools and bools as triggers. A trigger is
/// reset to 0 by the transition that uses it.
/// </summary>
internal sealed record AnimatorParameter(string Name, bool IsTrigger, double Start);

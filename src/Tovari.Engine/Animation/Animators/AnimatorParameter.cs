namespace Tovari.Engine;

/// <summary>
/// A value that transitions ask for. All kinds are kept as numbers, because callers set triggers as truth values and the
/// reverse; a trigger falls back to 0 when a transition has used it.
/// </summary>
internal sealed record AnimatorParameter(string Name, bool IsTrigger, double Start);

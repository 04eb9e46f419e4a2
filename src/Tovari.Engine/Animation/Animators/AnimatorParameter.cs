namespace Tovari.Engine;

/// <summary>
/// A value that transitions test. All types are stored as numbers, so that each setter of <see cref="Animator"/> works for all of them. A trigger is
/// reset to 0 by the transition that uses it.
/// </summary>
internal sealed record AnimatorParameter(string Name, bool IsTrigger, double InitialValue);

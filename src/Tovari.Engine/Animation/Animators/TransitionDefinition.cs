namespace Tovari.Engine;

/// <summary>A transition to a state or out of the machine.</summary>
/// <param name="To">Null to exit the machine.</param>
/// <param name="MinNormalizedTime">Earliest normalized time of the transition: 1 after the clip has played once. Null for any time.</param>
internal sealed record TransitionDefinition(StateDefinition? To, List<AnimatorCondition> Conditions, float? MinNormalizedTime, bool UsesTrigger)
{
    public bool IsPossible(double[] parameterValues, double normalizedTime)
    {
        // Tolerance for rounding errors: a frame that ends exactly with the clip is late enough.
        if (MinNormalizedTime is { } least && normalizedTime < least - 1e-6)
            return false;
        foreach (var condition in Conditions)
        {
            if (!condition.IsMet(parameterValues))
                return false;
        }
        return true;
    }
}

namespace Tovari.Engine;

/// <summary>A way out of a state.</summary>
/// <param name="To">Null leaves the machine.</param>
/// <param name="After">How many times the clip must have played, if that matters.</param>
internal sealed record PlannedTransition(PlannedState? To, List<AnimatorCondition> Conditions, float? After, bool UsesTrigger)
{
    public bool IsOpen(double[] parameters, double normalizedTime)
    {
        // A frame that ends exactly with the clip must count, whatever rounding says.
        if (After is { } least && normalizedTime < least - 1e-6)
            return false;
        foreach (var condition in Conditions)
        {
            if (!condition.Holds(parameters))
                return false;
        }
        return true;
    }
}

/*
 * Compares the current value of one parameter with a fixed number, for the transitions that
 * AnimatorBinder reads.
 */
namespace Tovari.Engine;

/// <param name="Parameter">Index in <see cref="AnimatorDefinition.Parameters"/>.</param>
internal readonly record struct AnimatorCondition(int Parameter, AnimatorCondition.Comparison Kind, double Value, bool IsNegated)
{
    public enum Comparison
    {
        Equal,
        Above,
        Below,
        AtLeast,
        AtMost,
    }

    public bool IsMet(double[] parameterValues)
    {
        var currentValue = parameterValues[Parameter];
        var holds = Kind switch
        {
            Comparison.Above => currentValue > Value,
            Comparison.Below => currentValue < Value,
            Comparison.AtLeast => currentValue >= Value,
            Comparison.AtMost => currentValue <= Value,
            _ => currentValue == Value,
        };
        // Differing from IsNegated reverses the result only when it is set. Above 2, negated, at
        // 1.5: false differs from true, so it is met.
        return holds != IsNegated;
    }
}

namespace Tovari.Engine;

/// <param name="Parameter">Index of the parameter in the plan.</param>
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

    public bool IsMet(double[] parameters)
    {
        var value = parameters[Parameter];
        var holds = Kind switch
        {
            Comparison.Above => value > Value,
            Comparison.Below => value < Value,
            Comparison.AtLeast => value >= Value,
            Comparison.AtMost => value <= Value,
            _ => value == Value,
        };
        return holds != IsNegated;
    }
}

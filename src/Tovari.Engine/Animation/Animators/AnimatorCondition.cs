namespace Tovari.Engine;

/// <param name="Parameter">Index of the parameter in the plan.</param>
internal readonly record struct AnimatorCondition(int Parameter, AnimatorCondition.Test Kind, double Value, bool IsNegated)
{
    public enum Test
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
            Test.Above => value > Value,
            Test.Below => value < Value,
            Test.AtLeast => value >= Value,
            Test.AtMost => value <= Value,
            _ => value == Value,
        };
        return holds != IsNegated;
    }
}

namespace Tovari.Engine;

/// <summary>Compares a parameter, given by its index in the plan, with a number.</summary>
internal readonly record struct AnimatorCondition(int Parameter, AnimatorCondition.Test Kind, double Value, bool Negated)
{
    public enum Test
    {
        Equal,
        Above,
        Below,
        AtLeast,
        AtMost,
    }

    public bool Holds(double[] parameters)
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
        return holds != Negated;
    }
}

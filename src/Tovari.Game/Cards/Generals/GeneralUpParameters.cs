/*
 * A bonus that Calculate adds to a source value and that never falls below zero, since the
 * constructor and Add clamp it.
 */
namespace Tovari;

/// <summary>Adds an amount.</summary>
public class GeneralUpParameters : GeneralPassiveParamaters
{
    public GeneralUpParameters(int value, CardBranch branch, AbilityEnemyCategory enemyCategory, GeneralAbilityLogicType logicType)
        : base(branch, enemyCategory, logicType) => Value = Math.Max(0, value);

    /// <summary>
    /// With 10 held and 15 coming in, overwrite keeps the larger, 15; otherwise they add up to 25.
    /// </summary>
    public override void Add(GeneralPassiveParamaters paramaters, bool overwrite) =>
        Value = Math.Max(0, overwrite ? Math.Max(Value, paramaters.Value) : Value + paramaters.Value);

    public override int Calculate(int source) => source + Value;
}

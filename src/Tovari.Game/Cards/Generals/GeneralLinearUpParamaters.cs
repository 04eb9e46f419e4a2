/*
 * Shifts a value by a fixed amount, whatever the value's size.
 */
namespace Tovari;

/// <summary>Adds an amount, which may begin below 0.</summary>
public class GeneralLinearUpParamaters : GeneralPassiveParamaters
{
    public GeneralLinearUpParamaters(int value, CardBranch branch, AbilityEnemyCategory enemyCategory, GeneralAbilityLogicType logicType)
        : base(branch, enemyCategory, logicType) => Value = value;

    /// <summary>
    /// Overwriting never leaves less than 0, but a sum may: -10 and -5 give 0 or -15.
    /// </summary>
    public override void Add(GeneralPassiveParamaters paramaters, bool overwrite) =>
        Value = overwrite ? Math.Max(0, Math.Max(Value, paramaters.Value)) : Value + paramaters.Value;

    public override int Calculate(int source) => source + Value;
}

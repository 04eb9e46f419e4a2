/*
 * Takes a percentage off a value, capped at 100 so that a positive cost can't turn negative.
 */
namespace Tovari;

/// <summary>Lowers by a percentage.</summary>
public class GeneralRatioDownParamaters : GeneralPassiveParamaters
{
    public GeneralRatioDownParamaters(int value, CardBranch branch, AbilityEnemyCategory enemyCategory, GeneralAbilityLogicType logicType)
        : base(branch, enemyCategory, logicType) => Value = Math.Min(100, value);

    public override void Add(GeneralPassiveParamaters paramaters, bool overwrite) =>
        Value = Math.Min(100, overwrite ? Math.Max(Value, paramaters.Value) : Value + paramaters.Value);

    /// <summary>
    /// Multiplies before it divides and drops the fraction: 15 percent off 99 gives 84.
    /// </summary>
    public override int Calculate(int source) => (100 - Value) * source / 100;
}

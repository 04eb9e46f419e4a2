/*
 * A running total for one evolution material: the id stays fixed while Add changes Value in place.
 */
namespace Tovari;

/// <summary>An amount of one evolution material.</summary>
public class RewardEvolutionMaterialData(int typeId, int value)
{
    public int TypeId { get; } = typeId;

    public int Value { get; private set; } = value;

    public void Add(int amount) => Value += amount;

    public override string ToString() => $"< 報酬素材(ID:{TypeId}) x{Value} >";
}

namespace Tovari;

/// <summary>Marks everything that the UI can show as a reward or in an inventory: cards, items, resources, stamps and statues.</summary>
public interface ICardBoxElement;

/// <summary>A statue in a list of rewards. The player receives it in his storage and places it from there.</summary>
public record StatueElement(DecorationType Type) : ICardBoxElement;

/// <summary>A reward that a battle can yield.</summary>
public interface IBattleRewardElement : ICardBoxElement
{
    string DisplayName { get; }

    string TexturePath { get; }

    int Number { get; }

    /// <summary>Gives the player as much as he has room for. Returns false if that isn't everything.</summary>
    bool TryAddToPlayer(Player player, ResourceChangeReason reason, string comm = "");
}

/// <summary>An amount of one evolution material.</summary>
public class RewardEvolutionMaterialData(int typeId, int value)
{
    public int TypeId { get; } = typeId;

    public int Value { get; private set; } = value;

    public void Add(int amount) => Value += amount;

    public override string ToString() => $"< 報酬素材(ID:{TypeId}) x{Value} >";
}

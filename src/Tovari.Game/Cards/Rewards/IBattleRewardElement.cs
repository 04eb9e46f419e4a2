namespace Tovari;

/// <summary>Something that a battle can pay.</summary>
public interface IBattleRewardElement
{
    string DisplayName { get; }

    string TexturePath { get; }

    int Number { get; }

    /// <summary>False when the player has no room for it.</summary>
    bool TryAddToPlayer(Player player, ResourceChangeReason reason, string comm);
}

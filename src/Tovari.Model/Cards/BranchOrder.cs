namespace Tovari;

/// <summary>The order in which cards are sorted by branch.</summary>
public static class BranchOrder
{
    private static readonly CardBranch[] branches =
    [
        CardBranch.Soldier, CardBranch.Archer, CardBranch.Bandit, CardBranch.HeavySoldier, CardBranch.Cavalry, CardBranch.Ram, CardBranch.Medic,
        CardBranch.ArcheryCavalry, CardBranch.WarElephant, CardBranch.Catapult, CardBranch.Berserker, CardBranch.HeavyCavalry, CardBranch.Mage,
        CardBranch.None,
    ];

    private static readonly CardInfluence[] influences = [CardInfluence.Vessa, CardInfluence.Meridorn, CardInfluence.Calvane, CardInfluence.Quorr];

    /// <summary>Compares cards by the order in which reinforcements enter the battle.</summary>
    public static int SortForSummonUnitsSkill(Card a, Card b) => GetSummonOrder(a).CompareTo(GetSummonOrder(b));

    public static int GetSortIndex(CardBranch branch) => GetIndex(branches, branch);

    private static (int Branch, int Influence, int Rarity) GetSummonOrder(Card card) =>
        (GetSortIndex(card.Type.Branch), GetIndex(influences, card.Type.Influence), (int)card.Type.Rarity);

    /// <summary>Returns the highest number for a value that isn't in the list, so that it is sorted last.</summary>
    private static int GetIndex<T>(T[] order, T value) => Array.IndexOf(order, value) is >= 0 and var index ? index : int.MaxValue;
}

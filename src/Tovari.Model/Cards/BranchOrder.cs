namespace Tovari;

/// <summary>The order of the branches, wherever cards stand in a row.</summary>
public static class BranchOrder
{
    private static readonly CardBranch[] branches =
    [
        CardBranch.Soldier, CardBranch.Archer, CardBranch.Bandit, CardBranch.HeavySoldier, CardBranch.Cavalry, CardBranch.Ram, CardBranch.Medic,
        CardBranch.ArcheryCavalry, CardBranch.WarElephant, CardBranch.Catapult, CardBranch.Berserker, CardBranch.HeavyCavalry, CardBranch.Mage,
        CardBranch.None,
    ];

    private static readonly CardInfluence[] influences = [CardInfluence.Vessa, CardInfluence.Meridorn, CardInfluence.Calvane, CardInfluence.Quorr];

    /// <summary>The order in which reinforcements march in.</summary>
    public static int SortForSummonUnitsSkill(Card a, Card b) => GetSummonOrder(a).CompareTo(GetSummonOrder(b));

    public static int GetPlace(CardBranch branch) => IndexOf(branches, branch);

    private static (int Branch, int Influence, int Rarity) GetSummonOrder(Card card) =>
        (GetPlace(card.Type.Branch), IndexOf(influences, card.Type.Influence), (int)card.Type.Rarity);

    /// <summary>What isn't in the order comes last.</summary>
    private static int IndexOf<T>(T[] order, T value) => Array.IndexOf(order, value) is >= 0 and var index ? index : int.MaxValue;
}

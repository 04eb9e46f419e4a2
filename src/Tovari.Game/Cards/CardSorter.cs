/*
 * Ranks cards by their place in fixed tables, first by branch, then by influence, and last by the
 * number of their rarity.
 */
namespace Tovari;

/// <summary>The orders in which cards are listed.</summary>
public partial class CardSorter
{
    /// <summary>
    /// The position is the rank, so moving an entry changes the marching order.
    /// </summary>
    private static readonly CardBranch[] branches =
    [
        CardBranch.Soldier, CardBranch.Archer, CardBranch.Bandit, CardBranch.HeavySoldier, CardBranch.Cavalry, CardBranch.Ram, CardBranch.Medic,
        CardBranch.ArcheryCavalry, CardBranch.WarElephant, CardBranch.Catapult, CardBranch.Berserker, CardBranch.HeavyCavalry, CardBranch.Mage,
        CardBranch.None,
    ];

    private static readonly CardInfluence[] influences = [CardInfluence.Vessa, CardInfluence.Meridorn, CardInfluence.Calvane, CardInfluence.Quorr];

    /// <summary>The order in which reinforcements march in.</summary>
    public static int SortForSummonUnitsSkill(Card a, Card b) => GetSummonOrder(a).CompareTo(GetSummonOrder(b));

    /// <summary>
    /// Tuples compare item by item: a Soldier of Quorr (0, 3) precedes an Archer of Vessa (1, 0),
    /// whatever their rarities.
    /// </summary>
    private static (int Branch, int Influence, int Rarity) GetSummonOrder(Card card) =>
        (IndexOf(branches, card.Type.Branch), IndexOf(influences, card.Type.Influence), (int)card.Type.Rarity);

    /// <summary>What isn't in the order comes last.</summary>
    private static int IndexOf<T>(T[] order, T value) => Array.IndexOf(order, value) is >= 0 and var index ? index : int.MaxValue;
}

using static Tovari.CardBoxSubview;

namespace Tovari;

/// <summary>Compares cards for sorting. Cards with higher values, such as level or cost, come first.</summary>
public class CardSorter(Player owner, bool enableGeneral, Team? team, IBarrack? barrack)
{
    private const int HealerSortValue = 100;
    private const int FighterSortValue = 200;

    private readonly SortManager<Card> defaultSortManager = new();

    /// <summary>The player whose generals raise the cards' values; null for values without these bonuses.</summary>
    public Player? NullablePlayer { get; } = enableGeneral ? owner : null;

    public Player PlayerInstance { get; } = owner;

    public Team? Team { get; } = team;

    /// <summary>Free space in the reinforcement castle to which the selected card will be sent.</summary>
    public int RemainingSpace { get; set; }

    /// <summary>Adds a comparison to the default order.</summary>
    public void AddSortFunc(SortType sortType, SortOrderType sortOrderType) => defaultSortManager.Add(GetSortFunc(sortType), sortOrderType);

    /// <summary>
    /// Returns the comparison for a sort order. Except in the default order, equal cards are sorted by level, then the newest first.
    /// </summary>
    public Comparison<Card> GetCardSortFunc(SortType sortType)
    {
        var compare = GetSortFunc(sortType);
        return sortType == SortType.Default ? compare : (a, b) => compare(a, b) is not 0 and var order ? order
            : SortByLevel(a, b) is not 0 and var byLevel ? byLevel
            : SortById(a, b);
    }

    public Comparison<Card> GetSortFunc(SortType sortType) => sortType switch
    {
        SortType.Default => SortByDafault,
        SortType.UnitCount => SortByUnitCount,
        SortType.Strength => SortByStrength,
        SortType.Element => SortByElement,
        SortType.Rarity => SortByRarity,
        SortType.Hp => SortByHp,
        SortType.Role => SortByRole,
        SortType.Mana => SortByMana,
        SortType.Id => SortById,
        SortType.Evolution => SortByEvolution,
        SortType.Name => SortByName,
        SortType.CardId => SortByCardTypeId,
        SortType.CanJoinTeam => SortByCanJoinTeam,
        SortType.CanJoinBarrack => SortByCanJoinBarrack,
        SortType.CanReinforce => SortByCanReinforce,
        SortType.CanCombine => SortByCanCombine,
        SortType.CanEvolution => SortByCanEvolution,
        SortType.OpenSideStory => SortByTier,
        SortType.CanSpare => SortByCanSpare,
        _ => SortByLevel,
    };

    public int SortByDafault(Card a, Card b) => defaultSortManager.HasSortData ? defaultSortManager.SortByCombinedFuncs(a, b) : SortByLevel(a, b);

    public int SortByLevel(Card a, Card b) => b.Level.CompareTo(a.Level);

    public int SortByMana(Card a, Card b) => b.Size(NullablePlayer, Team).CompareTo(a.Size(NullablePlayer, Team));

    public int SortByHp(Card a, Card b) => b.Hp(NullablePlayer, Team).CompareTo(a.Hp(NullablePlayer, Team));

    public int SortByRarity(Card a, Card b) => b.Type.Rarity.CompareTo(a.Type.Rarity);

    /// <summary>Sorts healers separately, because healing can't be compared with damage.</summary>
    public int SortByRole(Card a, Card b) => GetCardAbilityDescriptionId(b).CompareTo(GetCardAbilityDescriptionId(a)) is not 0 and var order
        ? order
        : b.AbilityValue(NullablePlayer, Team).CompareTo(a.AbilityValue(NullablePlayer, Team));

    public int SortByElement(Card a, Card b) => BranchOrder.GetSortIndex(a.Type.Branch).CompareTo(BranchOrder.GetSortIndex(b.Type.Branch));

    public int SortById(Card a, Card b) => b.Id.CompareTo(a.Id);

    public int SortByCardTypeId(Card a, Card b) => b.Type.Id.CompareTo(a.Type.Id);

    public int SortByName(Card a, Card b) => string.CompareOrdinal(a.Type.NameShort, b.Type.NameShort);

    public int SortByEvolution(Card a, Card b) => b.Type.EvolutionLevel().CompareTo(a.Type.EvolutionLevel());

    public int SortByUnitCount(Card a, Card b) => b.Type.UnitTotalCount.CompareTo(a.Type.UnitTotalCount);

    public int SortByStrength(Card a, Card b) => b.Strength.CompareTo(a.Strength);

    public int SortByCanJoinTeam(Card a, Card b) => CanJoinTeam(b).CompareTo(CanJoinTeam(a));

    public int SortByCanJoinBarrack(Card a, Card b)
        => barrack == null ? SortByMana(a, b) : barrack.CanChangeCard(b).CompareTo(barrack.CanChangeCard(a));

    public int SortByCanReinforce(Card a, Card b) => b.CalcReinforcementCost(RemainingSpace).CompareTo(a.CalcReinforcementCost(RemainingSpace));

    public int SortByCanCombine(Card a, Card b) => a.IsMaxLevel.CompareTo(b.IsMaxLevel);

    public int SortByCanEvolution(Card a, Card b) => b.CanSelectEvolution(PlayerInstance).CompareTo(a.CanSelectEvolution(PlayerInstance));

    /// <summary>Puts a card last if it is the player's only card of its hero and the hero has a side story.</summary>
    public int SortByCanSpare(Card a, Card b) => IsLastCardOfHero(a).CompareTo(IsLastCardOfHero(b));

    public int SortByTier(Card a, Card b) => b.Type.Tier.CompareTo(a.Type.Tier) is not 0 and var order ? order : SortByCardTypeId(a, b);

    /// <summary>Returns a number that separates healers from the other cards. Cards with the higher number come first.</summary>
    private static int GetCardAbilityDescriptionId(Card card) => card.Type.Branch == CardBranch.Medic ? HealerSortValue : FighterSortValue;

    private bool IsLastCardOfHero(Card card) => ConsumptionCardComfirmUIAction.IsLastCardOfHero(PlayerInstance, card, [card]);

    private bool CanJoinTeam(Card card)
        => Team != null
            && PlayerInstance.GetMaxMana() - Team.TotalCost(PlayerInstance) >= card.Size(NullablePlayer, Team)
            && !Team.ContainsFirstCardTypeId(card.Type.FirstCardTypeId());
}

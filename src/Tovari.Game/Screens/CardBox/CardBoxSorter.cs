using static Tovari.CardBoxSubview;

namespace Tovari;

/// <summary>Sorts the cards in the card box, and returns the texts with the values by which they are sorted.</summary>
public class CardBoxSorter(Player player, bool enableGeneral, Team? team, IBarrack? barrack)
{
    public CardSorter Sorter { get; } = new(player, enableGeneral, team, barrack);

    /// <summary>Whether <see cref="SortByManaLabel"/> returns the cost of a single unit instead of the whole card.</summary>
    public bool IsUnitMana { get; set; }

    public int RemainingSpace
    {
        get => Sorter.RemainingSpace;
        set => Sorter.RemainingSpace = value;
    }

    private static string Mana => UIStrings.Get("MANA");

    public virtual void Sort(List<Card> cards, SortType sortType, SortOrderType orderType)
    {
        var compare = Sorter.GetCardSortFunc(sortType);
        cards.Sort((a, b) => compare(GetCardWithValues(a), GetCardWithValues(b)), orderType);
    }

    public string SortByUnitCountLabel(Card card) => GetCardWithValues(card).Type.UnitTotalCount + "体";

    public string SortByStrengthLabel(Card card) => UIUtils.ToAmount(GetCardWithValues(card).Strength);

    /// <summary>Returns a placeholder, which <see cref="SquareCardComponent"/> replaces by the rarity.</summary>
    public string SortByRarityLabel(Card card) => "*";

    public string SortByLevelLabel(Card card) => "レベル" + GetCardWithValues(card).Level;

    public string SortByHpLabel(Card card) => UIUtils.ToAmount(GetCardWithValues(card).Hp(Sorter.NullablePlayer, Sorter.Team));

    public string SortByRoleLabel(Card card) => UIUtils.ToAmount(GetCardWithValues(card).AbilityValue(Sorter.NullablePlayer, Sorter.Team));

    public string SortByManaLabel(Card card)
    {
        card = GetCardWithValues(card);
        var size = card.Size(Sorter.NullablePlayer, Sorter.Team);
        return Mana + (IsUnitMana ? MathF.Round((float)size / card.Type.UnitTotalCount) : size);
    }

    public string SortByNameLabel(Card card) => card.Type.NameShort ?? "";

    /// <summary>Returns the cost of the units that fit into the remaining space, or of one unit if none fits.</summary>
    public string GetReinforcementCostLabel(Card card)
    {
        var unitCost = card.Type.GetUnitCost();
        return Mana + (RemainingSpace < unitCost ? unitCost : card.CalcReinforcementCost(RemainingSpace));
    }

    /// <summary>Returns the card whose values represent a listed card. Overridden for lists that don't contain the player's own cards.</summary>
    protected virtual Card GetCardWithValues(Card card) => card;
}

public static class CardSortExtension
{
    /// <summary>Sorts with a comparison for the descending order, or with its reverse for the ascending order.</summary>
    public static void Sort<T>(this List<T> list, Comparison<T> comparison, SortOrderType order)
    {
        if (order == SortOrderType.Descending)
            list.Sort(comparison);
        else if (order == SortOrderType.Ascending)
            list.Sort((a, b) => comparison(b, a));
    }
}

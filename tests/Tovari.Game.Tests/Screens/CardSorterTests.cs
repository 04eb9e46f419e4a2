/*
 * Checks the order in which a card box shows its cards, and the labels that go with each order.
 * The constructor refills the static card master and then builds four cards from it, so the types
 * must be added before a card is created. Each test sorts this list in place and compares the
 * joined card ids with an expected string. Because the master is shared, the class belongs to a
 * collection, whose tests don't run in parallel.
 */
using static Tovari.CardBoxSubview;

namespace Tovari;

[Collection("Masters")]
public class CardSorterTests
{
    private readonly List<Card> cards;
    private readonly CardBoxSorter sorter = new(new Player(), enableGeneral: false, null, null);

    public CardSorterTests()
    {
        Master<CardType>.ForceClearAll();
        Add(101, "い", CardBranch.Soldier, CardRarity.C, mana: 60, units: 6, ability: 10);
        Add(102, "う", CardBranch.Archer, CardRarity.R, mana: 50, units: 5, ability: 20);
        Add(201, "あ", CardBranch.Medic, CardRarity.UC, mana: 90, units: 3, ability: 500);
        // Cards 1 and 4 share type and level, so only their ids can decide between them.
        cards = [Create(1, 101, 3), Create(2, 102, 5), Create(3, 201, 1), Create(4, 101, 3)];
    }

    /// <summary>
    /// The order is the descending one. For the unit count, cards 4 and 1 have 6 units, card 2 has
    /// 5 and card 3 has 3; the newer card 4 precedes card 1, which gives 4123.
    /// </summary>
    [Theory]
    [InlineData(SortType.UnitCount, "4123")]
    [InlineData(SortType.Element, "4123")]
    [InlineData(SortType.Rarity, "2341")]
    [InlineData(SortType.Level, "2413")]
    [InlineData(SortType.Cost, "2413")]
    [InlineData(SortType.Role, "2413")]
    [InlineData(SortType.Mana, "3412")]
    [InlineData(SortType.Id, "4321")]
    [InlineData(SortType.Evolution, "2413")]
    [InlineData(SortType.Name, "3412")]
    [InlineData(SortType.CardId, "3241")]
    [InlineData(SortType.CanJoinBarrack, "3412")]
    public void Equal_cards_are_sorted_by_level_and_then_newest_first(SortType type, string order)
    {
        sorter.Sort(cards, type, SortOrderType.Descending);
        Assert.Equal(order, Ids);
        sorter.Sort(cards, type, SortOrderType.Ascending);
        // Ascending order is the exact reverse, ties included: here card 1 comes before card 4.
        Assert.Equal(string.Concat(order.Reverse()), Ids);
    }

    [Fact]
    public void Default_order_sorts_each_key_in_its_own_direction()
    {
        sorter.Sorter.AddSortFunc(SortType.Rarity, SortOrderType.Ascending);
        sorter.Sorter.AddSortFunc(SortType.Id, SortOrderType.Descending);
        // The direction passed here doesn't override those of the keys: rarity still ascends (C,
        // UC, R), and the id descends within C, hence 4, 1, 3, 2.
        sorter.Sort(cards, SortType.Default, SortOrderType.Descending);
        Assert.Equal("4132", Ids);
    }

    [Fact]
    public void Reinforcements_are_sorted_by_branch_nation_and_ascending_rarity()
    {
        Add(301, "え", CardBranch.Archer, CardRarity.UC, mana: 50, units: 5, ability: 20);
        Add(401, "お", CardBranch.Archer, CardRarity.SR, mana: 50, units: 5, ability: 20, CardInfluence.Vessa);
        cards.AddRange([Create(5, 301, 1), Create(6, 401, 1)]);
        // Leaves one card of type 101. No two cards then agree in branch, nation and rarity, so
        // the unstable List.Sort can't affect the result.
        cards.RemoveAt(0);
        cards.Sort(BranchOrder.SortForSummonUnitsSkill);
        // Card 6 precedes card 5 in spite of its higher rarity, because nation counts before
        // rarity.
        Assert.Equal("46523", Ids);
    }

    [Theory]
    [InlineData(SortType.Default, "レベル5")]
    [InlineData(SortType.Level, "レベル5")]
    [InlineData(SortType.UnitCount, "6体 レベル3")]
    // Without a sort type, the cards keep their order.
    [InlineData(SortType.None, "レベル3")]
    // There is no label for the cost, so the name stays the first label.
    [InlineData(SortType.Cost, "う レベル5")]
    public void Card_labels_begin_with_the_value_of_the_sort_order(SortType type, string texts)
    {
        List<Func<Card, string>> shown = [sorter.SortByNameLabel];
        // Sorts the cards and also changes the list of shown labels, which starts with the name
        // only.
        ReorderInternal(cards, sorter, [sorter.SortByLevelLabel], shown, type);
        Assert.Equal(texts, string.Join(' ', shown.Select(text => text(cards[0]))));
    }

    private string Ids => string.Concat(cards.Select(static card => card.Id));

    private static Card Create(long id, int typeId, int level) => Card.CreateByLevel(1, id, Master<CardType>.Get(typeId), level, 0);

    private static void Add(int id, string name, CardBranch branch, CardRarity rarity, int mana, int units, int ability,
        CardInfluence influence = CardInfluence.Calvane)
        => Master<CardType>.Add(id, SampleTable.Create(builder => CardType.CreateCardType(
            builder, id: id, nameShort: builder.CreateString(name), branch: branch, influence: influence, rarity: rarity, initialMana: mana,
            unitTotalCount: units, initialAbility: ability, maxAbility: ability, maxLv: 10, expCoefficient: 2560)));
}

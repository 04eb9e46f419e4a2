/*
 * Checks the growth of a card: level and hit points from experience, evolution, limit breaks,
 * unlocked abilities and the experience gained by combining cards. The constructor empties the
 * static masters before each test and loads two card types with successive ids, where the second
 * is the evolution of the first. Tests build cards from these types or from special ones, and add
 * the ability masters they need. Abilities refer to a card by its symbol, which is 1 for the
 * loaded types.
 */
using Google.FlatBuffers;
using Velmora;

namespace Tovari;

[Collection("Masters")]
public class CardTests
{
    private const int FIRST_STAGE_CARD_ID = 101;

    public CardTests()
    {
        Master<CardType>.ForceClearAll();
        Master<CardAbilityParamaterType>.ForceClearAll();
        for (var id = FIRST_STAGE_CARD_ID; id < FIRST_STAGE_CARD_ID + 2; id++)
            Master<CardType>.Add(id, CreateType(id, 2560));
    }

    /// <summary>
    /// With a coefficient of 2560, level 2 begins at exactly 10 experience. Any excess stops at
    /// level 30, the base maximum of 10 plus the extended levels.
    /// </summary>
    [Theory]
    [InlineData(2560, 0, 1)]
    [InlineData(2560, 9, 1)]
    [InlineData(2560, 10, 2)]
    [InlineData(2560, 2849, 9)]
    [InlineData(2560, 9999999, 30)]
    // Even if the first levels cost no experience, a new card begins at level 1.
    [InlineData(8, 0, 1)]
    public void Card_level_follows_from_its_experience(int coefficient, int exp, int level)
    {
        var card = new Card(1, CreateType(301, coefficient), 0, 9, null, 1);
        card.AddExp(exp, ResourceChangeReason.UNKNOWN);
        Assert.Equal(level, card.Level);
    }

    /// <summary>
    /// A straight line from 100 to 1000 would give 500 at level 5, but the curve is already at 648.
    /// Beyond level 10, each level adds 20, so level 11 has 1020 and level 30 has 1400.
    /// </summary>
    [Theory]
    [InlineData(1, 100)]
    [InlineData(5, 648)]
    [InlineData(10, 1000)]
    [InlineData(11, 1020)]
    [InlineData(30, 1400)]
    public void Hit_points_rise_fast_at_first_and_evenly_beyond_the_base_levels(int level, int hp) =>
        Assert.Equal(hp, Card.CreateByLevel(1, 1, Master<CardType>.Get(FIRST_STAGE_CARD_ID), level, 4).Hp(null, null));

    [Fact]
    public void Evolution_keeps_the_experience_beyond_the_base_levels()
    {
        var card = Card.CreateByLevel(1, 1, Master<CardType>.Get(FIRST_STAGE_CARD_ID), 10, 1);
        card.AddExp(37, ResourceChangeReason.UNKNOWN);
        // The simulation has to come first, because Evolve changes the card itself.
        var simulated = card.SimulateEvolution();
        card.Evolve();
        // The experience that led to level 10 is used up and only the 37 beyond it remain. The
        // evolution also counts as a limit break.
        Assert.Equal((FIRST_STAGE_CARD_ID + 1, 37, 1), (card.Type.Id, card.Exp, card.LimitBreakCount));
        Assert.Equal((37, 1), (simulated.Exp, simulated.LimitBreakCount));
        Assert.True(card.IsFinalEvolution);
    }

    [Fact]
    public void Some_cards_need_a_limit_break_before_they_can_evolve()
    {
        var type = SampleTable.Create(static builder => CardType.CreateCardType(builder, id: FIRST_STAGE_CARD_ID, maxLv: 10, evolutionNeedLimitBreakingCount: 1, evolutionQuestId: -1));
        var card = new Card(1, type, 0, 0, null, 1);
        var owner = new Player { Field = new Field() };
        Assert.Equal(CanEvolveType.LimitBreakingCountNotCompleted, card.CheckSelectEvolution(owner));
        card.ExecuteLimitBreak();
        // The missing limit break is reported before the low level. Once it is done, the card
        // needs level 15, the maxLv of 10 plus 5 for the limit break.
        Assert.Equal((CanEvolveType.LevelTooLow, 15), (card.CheckSelectEvolution(owner), card.NeedLevelForEvolution));
    }

    [Fact]
    public void Unlocked_abilities_add_up_and_affect_only_their_card()
    {
        for (var id = 1; id < 4; id++)
        {
            Master<CardAbilityParamaterType>.Add(id, new CardAbilityParamaterType
            {
                Id = id, SheetNum = id, CardSymbolId = 1, LogicType = CardAbilityLogicType.UnitHpUp, Value = 5 * id,
            });
        }
        // Both cards are built from this one list, so unlocking an ability for one of them must
        // not show up in the other.
        List<int> unlocked = [1, 2];
        var card = new Card(1, Master<CardType>.Get(FIRST_STAGE_CARD_ID), 0, 0, unlocked, 1);
        var sibling = new Card(1, Master<CardType>.Get(FIRST_STAGE_CARD_ID), 0, 0, unlocked, 2);

        // The bonuses of 5 and 10 percent add up to 115. With two sheets complete, the third is
        // the current one.
        Assert.Equal((115, 3), (card.Hp(null, null), card.CardAbility.CurrentSheet));
        // Sheets open in order: a card that has only the first ability can't unlock one on sheet
        // 3.
        Assert.Equal(CardAbilityUnlockStatus.DontOpened, new Card(1, card.Type, 0, 0, [1], 3).CardAbility.TryAndUnlockCardAbility(new Player(), 3));
        Assert.Equal(CardAbilityUnlockStatus.OK, card.CardAbility.TryAndUnlockCardAbility(new Player(), 3));
        Assert.Equal((130, 115), (card.Hp(null, null), sibling.Hp(null, null)));

        var copy = new Card();
        copy.Deserialize(Table.GetRootAsCardType<CardData>(new ByteBuffer(card.SerializeRoot().AsSpan().ToArray())));
        // The 130 hit points show that the unlocked abilities survive serialization and take
        // effect in the copy.
        Assert.Equal((card.ToString(), 130), (copy.ToString(), copy.Hp(null, null)));
    }

    [Fact]
    public void Unlocked_abilities_can_raise_the_skill_level_of_a_card()
    {
        Master<CardAbilityParamaterType>.Add(1, new CardAbilityParamaterType { Id = 1, SheetNum = 1, CardSymbolId = 1, LogicType = CardAbilityLogicType.UnitSkillLevelUp, Value = 3 });
        // The skill level is 1 without the ability and 1 + 3 = 4 with it.
        Assert.Equal([1, 4], new List<int>[] { [], [1] }.Select(static unlocked => new Card(1, Master<CardType>.Get(FIRST_STAGE_CARD_ID), 0, 0, unlocked, 1).GetSkillLevel()));
    }

    [Fact]
    public void Unlocking_an_ability_repeatedly_is_paid_only_once()
    {
        const int Book = 7;
        Master<CardAbilityMaterialType>.ForceClearAll();
        Master<CardAbilityMaterialType>.Add(Book, SampleTable.Create(static builder => CardAbilityMaterialType.CreateCardAbilityMaterialType(builder, id: Book)));
        Master<CardAbilityParamaterType>.Add(1, new CardAbilityParamaterType { Id = 1, SheetNum = 1, CardSymbolId = 1, UnlockMaterials = new() { [Book] = 2 } });
        var player = new Player();
        var card = new Card(0, Master<CardType>.Get(FIRST_STAGE_CARD_ID), 0, 0, null, 5);
        player.Cards.Add(card);
        var command = new UnlockCardAbilityCommand { BaseCardId = 5, CardAbilityParamaterTypeId = 1 };

        player.ItemBox.AddItem(ItemBox.CategoryType.CardAbilityMaterial, Book, 1, ResourceChangeReason.UNKNOWN);
        // One book is less than the price of 2, so the command changes nothing and the book is
        // kept.
        command.Execute(player);
        Assert.False(card.CardAbility.IsUnlockedCardAbility(1));

        player.ItemBox.AddItem(ItemBox.CategoryType.CardAbilityMaterial, Book, 3, ResourceChangeReason.UNKNOWN);
        command.Execute(player);
        command.Execute(player);
        Assert.Equal([1], card.CardAbility.UnlockedCardAbilityIdList);
        // The player had 1 + 3 = 4 books and paid 2. A second payment would leave none.
        Assert.Equal(2, player.ItemBox.GetItemCount(ItemBox.CategoryType.CardAbilityMaterial, Book));
    }

    [Fact]
    public void A_card_without_abilities_is_on_its_first_sheet() =>
        Assert.Equal(1, new CardAbility(Master<CardType>.Get(FIRST_STAGE_CARD_ID), null).CurrentSheet);

    /// <summary>
    /// The base of 100 is multiplied by 10 for the same symbol, 3 for the same name or 2 for the
    /// same branch. Only the best match counts: the second case shares name and branch, but gets
    /// 300 and not 600.
    /// </summary>
    [Theory]
    [InlineData("1", "Alma", CardBranch.Archer, 1000)]
    [InlineData("2", "Alma", CardBranch.Archer, 300)]
    [InlineData("2", "Berta", CardBranch.Archer, 200)]
    [InlineData("2", "Berta", CardBranch.Soldier, 100)]
    public void Combining_similar_cards_gives_more_experience(string symbol, string name, CardBranch branch, int exp)
    {
        Assert.Equal(exp, Create(symbol, name, branch).GetCombinationExp(Create("1", "Alma", CardBranch.Archer)));

        static Card Create(string symbol, string name, CardBranch branch) => new(1, SampleTable.Create(builder => CardType.CreateCardType(
            builder, id: 401, symbol: builder.CreateString(symbol), nameShort: builder.CreateString(name), branch: branch, combineMaterialExp: 100)), 0, 0, null, 1);
    }

    /// <summary>
    /// Strings and vectors are created as arguments, thus before the table is begun, as FlatBuffers
    /// doesn't allow nesting them. The four extended values are the hit points at levels 15, 20, 25
    /// and 30.
    /// </summary>
    private static CardType CreateType(int id, int expCoefficient) => SampleTable.Create(builder => CardType.CreateCardType(
        builder, id: id, symbol: builder.CreateString("1"), maxLv: 10, initialHp: 100, maxHp: 1000, expCoefficient: expCoefficient,
        extendedMaxHpArray: CardType.CreateExtendedMaxHpArrayVector(builder, [1100, 1200, 1300, 1400])));
}

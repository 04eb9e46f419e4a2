/*
 * Runs card, item and gift actions of a sample player and compares his cards, resources and quest
 * counters with the expected values. Each test starts with a new SampleHome whose player gets 14
 * cards of the initial type, a material card at the end, and 1000 milk. Commands go through
 * home.Execute, while other tests call the player, gift or sorting methods directly. Small helpers
 * turn cards into commands by their ids, and AssertRefused compares the serialized player before
 * and after commands that must fail.
 */
using Velmora;

namespace Tovari;

/// <summary>Tests a player's cards, items and gifts, with the game's own master data.</summary>
[Collection("Shared state")]
public sealed class CardUseTests : IDisposable
{
    private const int MaterialCardId = 6000101;

    private readonly SampleHome home = new();

    public CardUseTests()
    {
        // The order matters: tests reach the leader at index 0 and the material card at the last
        // index.
        Owner.InitializeCards(Owner.Id, [.. Enumerable.Repeat(Player.INITIAL_CARD_ID, 14), MaterialCardId]);
        // The first number is the capacity and the second the amount.
        Owner.Resources.Milk.Initialize(5000, 1000);
    }

    private Player Owner => home.Player;

    /// <summary>The first card leads the team.</summary>
    private Card Leader => Owner.Cards[0];

    public void Dispose() => home.Dispose();

    [Theory]
    [InlineData(2, 1)]
    [InlineData(10, 5)]
    public void Combining_gives_the_predicted_experience_and_level_for_the_predicted_cost(int highest, int materials)
    {
        // One point below the given level, so that even a little experience brings a level up.
        Leader.SetExpForce(Leader.GetNeedExpByLevel(highest) - 1);
        // The slice is a new list, so the materials can still be checked after the command has
        // removed them from the player. With 5 materials it holds the material card and the four
        // initial cards before it.
        var (level, cards) = (Leader.Level, Owner.Cards[^materials..]);
        var forecast = new CombineForecast(Leader, cards);
        // Experience beyond the card's current highest level is cut off, so the card can get less
        // than the forecast's sum.
        var exp = Math.Min(Leader.Exp + forecast.Exp, Leader.GetNeedExpByLevel(Leader.CurrentMaxLevel));

        home.Execute(Combine(Leader, [.. cards]));

        Assert.Equal((exp, forecast.Level, 1000 - forecast.MilkCost), (Leader.Exp, Leader.Level, Owner.Resources.Milk.Amount));
        Assert.Equal((15 - materials, false), (Owner.Cards.Count, Owner.Cards.Intersect(cards).Any()));
        // One combination counts once, however many materials it uses.
        Assert.Equal(1, GetQuestConditionCount(QuestConditionType.CombineCount, []));
        // The quest counter of a level increases once, when the card rises above that level.
        for (var questLevel = level - 1; questLevel <= forecast.Level; questLevel++)
            Assert.Equal(questLevel >= level && questLevel < forecast.Level ? 1 : 0, GetQuestConditionCount(QuestConditionType.CardLevel, [questLevel]));
    }

    [Fact]
    public void Limit_break_consumes_cards_of_the_same_type_and_keeps_the_experience()
    {
        Leader.SetExpForce(Leader.GetNeedExpByLevel(10));
        // Two cards are used up for a single limit break: the count rises to 1, and 15 - 2 = 13
        // cards remain.
        home.Execute(BreakLimit(Leader, Owner.Cards[5], Owner.Cards[6]));
        Assert.Equal((10, 15, 1, 13), (Leader.Level, Leader.CurrentMaxLevel, Leader.LimitBreakCount, Owner.Cards.Count));
    }

    /// <summary>
    /// Without a server, a won card can't arrive by mail later, and its stage doesn't give it again. So even a full box accepts it.
    /// </summary>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 1)]
    public void Full_box_refuses_won_cards_only_if_they_arrive_by_mail_later(bool hasMail, int addedCards)
    {
        // InitializeCards adds to the 15 cards that are already there, so this fills the box
        // exactly.
        Owner.InitializeCards(Owner.Id, [.. Enumerable.Repeat(MaterialCardId, Owner.MaxCardCount - Owner.Cards.Count)]);
        var won = new Card(Owner.Id, Leader.Type, 0, 0, null, 0);
        // With mail, the rewards are refused and the box stays at its maximum. Without mail, the
        // won card goes in and the box holds one card more than its maximum.
        Assert.Equal(!hasMail, new BattleResult().TrySetRewards(Owner, [new(won, false)], ResourceChangeReason.UNKNOWN, hasMail));
        Assert.Equal((Owner.MaxCardCount + addedCards, !hasMail), (Owner.Cards.Count, Owner.Cards.Contains(won)));
    }

    [Fact]
    public void Cards_with_duplicate_ids_get_unique_ids()
    {
        var (young, older, other) = (Owner.Cards[1], Owner.Cards[2], Owner.Cards[3]);
        older.SetExpForce(10);
        older.ForceSetId(young.Id);
        Owner.SetNotNew(other);
        var last = Owner.Cards[^1].Id;
        var kept = young.Id;
        Owner.GuaranteeCardIdsUnique();
        // The card that comes first in the list keeps the shared id, even though the other one has
        // experience. The other gets the id after that of the last card.
        Assert.Equal((kept, last + 1), (young.Id, older.Id));
        Assert.Equal(Owner.Cards.Count, Owner.CardIds.Distinct().Count());
    }

    [Fact]
    public void Resetting_cards_keeps_locked_ones_and_adds_an_initial_card()
    {
        Owner.Cards[3].ChangeLock();
        var kept = Owner.Cards[3];
        while (Owner.CanAddCard(1))
            Owner.AddCard(new Card(Owner.Id, Leader.Type, 0, 0, null, 0), ResourceChangeReason.UNKNOWN);
        Owner.ResetCards();
        // The locked card stays in front, and the new initial card follows it as the only member
        // of the selected team.
        Assert.Equal([kept, Assert.Single(Owner.SelectedTeam.CardList)], Owner.Cards);
        Assert.Equal((Player.INITIAL_CARD_ID, 0), (Owner.Cards[1].Type.Id, Owner.Cards[1].Exp));
    }

    [Fact]
    public void No_card_can_evolve_while_the_laboratory_is_busy()
    {
        Owner.Resources.Milk.Initialize(100000, 100000);
        // This is twice the need of one evolution, so both cards prepared below can evolve, and a
        // lack of material can't be the reason for the 0 at the end.
        foreach (var (material, count) in Leader.GetEvolutionMaterialTypes())
            Owner.ItemBox.AddItem(ItemBox.CategoryType.EvolutionMaterial, material.Id, 2 * count, ResourceChangeReason.UNKNOWN);
        foreach (var card in Owner.Cards[..2])
            card.SetExpForce(card.GetNeedExpByLevel(card.NeedLevelForEvolution));
        Assert.Equal(2, Owner.GetEvolvableCardCount());
        home.Execute(new BeginEvolutionCommand { Building = EvolutionLaboratory.FindIdle(Owner.Field)!, BaseCardId = Leader.Id });
        Assert.Equal(0, Owner.GetEvolvableCardCount());
    }

    [Fact]
    public void Sold_card_no_longer_counts_as_new()
    {
        Owner.AddCard(new Card(Owner.Id, Leader.Type, 0, 0, null, 0), ResourceChangeReason.UNKNOWN);
        // The cards from the constructor don't count as new, so only the added one does.
        Assert.Equal(1, Owner.GetNewCardCount());
        home.Execute(Sell([Owner.Cards[^1]]));
        Assert.Equal(0, Owner.GetNewCardCount());
    }

    [Fact]
    public void Copy_of_a_partly_received_gift_contains_the_remaining_amount()
    {
        // There is room for only 15 of the 20 milk, so 5 stay in the gift.
        Owner.Resources.Milk.Initialize(1015, 1000);
        var gift = ItemSet.CreateByNotGemsResource(ResourceType.Milk, 20);
        gift.AddCard(MaterialCardId, 0, 0, null, 1);
        Assert.True(gift.IsFull());
        gift.Give(Owner, ResourceChangeReason.UNKNOWN);
        Assert.Equal((false, false), (gift.IsFull(), gift.IsEmpty()));
        // The card was received completely and is missing from the copy. The copy takes the 5 milk
        // that are left as its initial amount, not the 20 of the gift.
        var left = Assert.Single(gift.Clone(true).Contents);
        Assert.Equal((5, 5, ResourceType.Milk), (left.Amount.CurrentAmount, left.Amount.InitializeAmount, ((ItemSet.ResourceData)left.Data).Type));
    }

    [Fact]
    public void Changes_to_the_replay_copy_of_a_player_do_not_affect_him()
    {
        var copy = Owner.CloneForReplay();
        copy.Cards[0].SetExpForce(500);
        copy.Resources.Milk.SetAmount(0);
        Assert.Equal((0, 1000), (Leader.Exp, Owner.Resources.Milk.Amount));
        // The copied team must refer to the copied cards. If it held the player's own cards, a
        // replay could change them through the team.
        Assert.Same(copy.Cards[0], copy.SelectedTeam.CardList[0]);
    }

    [Fact]
    public void A_full_box_takes_no_more_cards()
    {
        while (Owner.CanAddCard(1))
            Assert.True(TryAddCard());
        Assert.False(TryAddCard());
        Assert.Equal(Owner.MaxCardCount, Owner.Cards.Count);

        bool TryAddCard() => new Card(Owner.Id, Leader.Type, 0, 0, null, 0).TryAddToPlayer(Owner, ResourceChangeReason.UNKNOWN);
    }

    [Fact]
    public void Reward_of_two_cards_is_refused_when_only_one_fits()
    {
        // The loop ends when exactly one place is free.
        while (Owner.CanAddCard(2))
            Owner.AddCard(new Card(Owner.Id, Leader.Type, 0, 0, null, 0), ResourceChangeReason.UNKNOWN);
        var gift = ItemSet.CreateByCardType(Player.INITIAL_CARD_ID, 0, 0, 1);
        gift.AddCard(MaterialCardId, 0, 0, null, 1);
        // With isGiveAll, a gift that doesn't fit as a whole gives nothing, not even the one card
        // for which there is room.
        Assert.Empty(gift.Give(Owner, isGiveAll: true, ResourceChangeReason.UNKNOWN).Contents);

        var tutorial = new TutorialData(TutorialStep.END, false);
        Assert.Throws<VokCommonException>(() => tutorial.GiveReward(Owner));
        // The refused reward isn't marked as received, and none of its cards was added.
        Assert.Equal((false, Owner.MaxCardCount - 1), (tutorial.HasGotRewords, Owner.Cards.Count));
    }

    [Fact]
    public void Team_is_filled_with_only_one_card_of_each_evolution_line()
    {
        Owner.ClearAndFillSelectedTeam();
        // The 14 initial cards belong to one line, so only the first of them enters the team. The
        // material card is of another line.
        Assert.Equal([Leader, Owner.Cards[^1]], Owner.SelectedTeam.CardList);
    }

    [Fact]
    public void Boost_ticket_is_consumed_and_starts_its_boost()
    {
        foreach (var ticket in Master<BoostBattleTicketType>.GetList())
        {
            // The clock must be set before the ticket is used, because the end of the boost is
            // counted from this time.
            home.Clock.UtcNow = DateTime.FromBinary(ticket.ReleaseDate);
            Owner.ItemBox.AddItem(ItemBox.CategoryType.BoostBattleTicket, ticket.Id, 1, ResourceChangeReason.UNKNOWN);
            home.Execute(new UseItemCommand(ItemBox.CategoryType.BoostBattleTicket, ticket.Id));
            Assert.Equal(0, Owner.ItemBox.GetItemCount(ItemBox.CategoryType.BoostBattleTicket, ticket.Id));
            Assert.Equal(home.Clock.UtcNow + new BoostBattleTicket(ticket.Id, 1).BoostTime,
                ticket.BoostType == BoostBattleType.Exp ? Owner.BoostBattleExpEndTime : Owner.BoostBattleEvolutionMaterialEndTime);
        }
    }

    [Fact]
    public void Price_of_the_last_partial_box_expansion_is_rounded_up()
    {
        Owner.ResetMaxCardConstant(50, 53, 5, 61);
        // The limit is 50 and may grow to 53, so only 3 places of the usual 5 can be bought. 61 *
        // 3 / 5 = 36.6 becomes 37.
        Assert.Equal((3, 37), (Owner.GetCurrentExpendMaxCardCountValue(), Owner.GetCurrentExpendMaxCardCountCost()));
    }

    [Fact]
    public void Tickets_are_sold_from_their_release_date_on()
    {
        // With the earliest of the tickets that have a price, no other one is on sale a second
        // before its release, so IsCanBuyAny must be false then.
        var ticket = Master<BoostBattleTicketType>.GetList().Where(static type => type.Price > 0).MinBy(static type => type.ReleaseDate)!;
        // The gems are enough for exactly one ticket. The refused purchase must not take them, or
        // the second one would fail.
        Owner.Resources.Gems!.SetAmount(ticket.Price);
        home.Clock.UtcNow = DateTime.FromBinary(ticket.ReleaseDate).AddSeconds(-1);
        Assert.Throws<VokCommonException>(BuyTicket);
        Assert.False(BoostBattleTicket.IsCanBuyAny());
        home.Clock.UtcNow += TimeSpan.FromSeconds(1);
        Assert.True(BoostBattleTicket.IsCanBuyAny());
        BuyTicket();
        Assert.Equal((0, 1), (Owner.Resources.Gems.Amount, Owner.ItemBox.GetItemCount(ItemBox.CategoryType.BoostBattleTicket, ticket.Id)));

        void BuyTicket() => home.Execute(new BuyItemCommand(ItemBox.CategoryType.BoostBattleTicket, ticket.Id));
    }

    [Fact]
    public void Merging_gifts_adds_up_equal_contents()
    {
        var both = Gold(50);
        both.AddCard(Player.INITIAL_CARD_ID, 0, 0, null, 1);
        var gifts = new List<ItemSet> { Gold(100), both, Gold(7) };
        // There is one set for each kind of content: 100 + 50 + 7 = 157 gold, and the single card.
        Assert.Equal([[157], [1]], ItemSet.MergeList(gifts).Select(static set => set.Contents.Select(static content => content.Amount.CurrentAmount)));
        // Merging leaves the given gifts as they are, so the sum isn't collected in the first one.
        Assert.Equal(100, gifts[0].Contents[0].Amount.CurrentAmount);

        static ItemSet Gold(int amount) => ItemSet.CreateByNotGemsResource(ResourceType.Gold, amount);
    }

    [Fact]
    public void Milk_that_exceeds_the_storage_is_lost_when_cards_are_sold()
    {
        Owner.Resources.Milk.Initialize(1015, 1000);
        home.Execute(Sell(Owner.Cards[1..11]));
        // The storage has room for 15 milk. The ten cards are gone even though the rest of their
        // price is lost.
        Assert.Equal((5, 1015), (Owner.Cards.Count, Owner.Resources.Milk.Amount));
    }

    [Fact]
    public void Refused_card_commands_change_nothing()
    {
        var (free, locked, supplies) = (Owner.Cards[1], Owner.Cards[2], Owner.Cards[^1]);
        locked.ChangeLock();
        var strong = Owner.Cards[3];
        // Uses up the card's limit breaks, so that a further one must be refused.
        for (var i = 0; i < Card.MAX_COUNT_OF_LIMIT_BREAK; i++)
            strong.ExecuteLimitBreak();
        // The cases are a card used twice or on itself, the team's leader or a locked card as
        // material, six materials, eleven sold cards, unknown ids, no material at all, a material
        // of another type, and a card with no limit break left.
        PlayerCommand[] commands =
        [
            Combine(Leader, free, free),
            Combine(free, free),
            Combine(free, Leader),
            Combine(Leader, free, locked),
            Combine(Leader, [.. Owner.Cards[4..10]]),
            new CardCombineCommand { BaseCardId = Leader.Id, TargetCardIds = [free.Id, 12345] },
            new CardCombineCommand { BaseCardId = -1, TargetCardIds = [free.Id] },
            BreakLimit(Leader),
            BreakLimit(free, free),
            BreakLimit(Leader, free, free),
            BreakLimit(Leader, free, supplies),
            BreakLimit(Leader, free, locked),
            BreakLimit(strong, free),
            BreakLimit(free, Leader),
            Sell([free, free]),
            Sell([free, locked]),
            Sell([free, Leader]),
            Sell(Owner.Cards[3..14]),
            new SellCardsCommand([free.Id, 12345]),
        ];
        AssertRefused(commands);

        // With only 5 milk, the cost is what stops this otherwise valid combination.
        Owner.Resources.Milk.SetAmount(5);
        AssertRefused([Combine(Leader, free)]);

        // The same command can't buy room for cards twice. An item isn't sold if the player has no room for it.
        var (room, ticket) = (new ExpendMaxCardCountCommand(Owner.MaxCardCount), Master<BoostBattleTicketType>.GetList().First(static type => type.Price > 0));
        // The first expansion has to succeed, so the player needs gems.
        Owner.Resources.Gems!.SetAmount(1000);
        // The command holds the card limit for which it was made. After this run the limit is
        // higher, so the same command no longer fits.
        home.Execute(room);
        // The count is at the highest value of an int, so it can't take one more ticket.
        Owner.ItemBox.AddItem(ItemBox.CategoryType.BoostBattleTicket, ticket.Id, int.MaxValue, ResourceChangeReason.UNKNOWN);
        AssertRefused([room, new BuyItemCommand(ItemBox.CategoryType.BoostBattleTicket, ticket.Id)]);
        // With empty teams and the lock removed below, nothing protects the three remaining cards
        // except that they are all the player has.
        Owner.Teams.ForEach(static team => team.CardList.Clear());
        Owner.Cards.RemoveRange(3, Owner.Cards.Count - 3);
        locked.ChangeLock();
        // The player can't sell all his cards.
        AssertRefused([Sell(Owner.Cards)]);
    }

    [Fact]
    public void Consumption_warnings_list_each_reason_only_once()
    {
        var plain = new Card(1, Master<CardType>.Get(MaterialCardId), 0, 0, null, 1);
        var limitBroken = new Card(1, plain.Type, 0, 1, null, 2);
        var evolved = new Card(1, Master<CardType>.Get(Player.INITIAL_CARD_ID + 1), 10, 0, null, 3);
        var withAbility = new Card(1, plain.Type, 0, 0, [Master<CardAbilityParamaterType>.GetList()[0].Id], 4);
        Assert.Empty(ConsumptionCardComfirmUIAction.GetConfirmationReasons([plain]));
        Assert.Equal("Learned", string.Join(' ', ConsumptionCardComfirmUIAction.GetConfirmationReasons([plain, withAbility])));
        // Two cards occur twice, yet each reason is named once. The evolved card alone brings
        // three of them: its rarity, its evolution and its 10 experience points.
        Assert.Equal("LimitBreaked RarityIsOverN Evolved Combined", string.Join(' ', ConsumptionCardComfirmUIAction.GetConfirmationReasons([limitBroken, plain, evolved, limitBroken, evolved])));
    }

    [Fact]
    public void Last_card_of_a_hero_needs_confirmation_and_is_sorted_last()
    {
        const int Hero = 4002101;
        Card[] heroes = [new(1, Master<CardType>.Get(Hero), 0, 0, null, 501), new(1, Master<CardType>.Get(Hero), 0, 0, null, 502)];
        var spare = new Card(1, Master<CardType>.Get(MaterialCardId), 0, 0, null, 503);
        Owner.Cards.AddRange([heroes[0], spare]);
        // The sorter is made before the second hero card is added, and its later comparison must
        // still take that card into account.
        var sorter = new CardSorter(Owner, enableGeneral: false, team: null, barrack: null);
        Assert.Equal((true, false), (IsLast(heroes[0]), IsLast(spare)));
        // A negative result puts the spare card before the hero's last card.
        Assert.Equal(-1, sorter.SortByCanSpare(spare, heroes[0]));

        Owner.Cards.Add(heroes[1]);
        Assert.False(IsLast(heroes[0]));
        Assert.Equal(0, sorter.SortByCanSpare(spare, heroes[0]));
        // If both cards of the hero are used up together, none remains.
        Assert.True(IsLast(heroes));

        // Checks the first given card, as if all the given cards were used up together.
        bool IsLast(params Card[] removedCards) => ConsumptionCardComfirmUIAction.IsLastCardOfHero(Owner, removedCards[0], [.. removedCards]);
    }

    private static CardCombineCommand Combine(Card card, params Card[] materials)
        => new() { BaseCardId = card.Id, TargetCardIds = Array.ConvertAll(materials, static material => material.Id) };

    private static CardLimitBreakCommand BreakLimit(Card card, params Card[] materials)
        => new() { BaseCardId = card.Id, MaterialIds = [.. materials.Select(static material => material.Id)] };

    private static SellCardsCommand Sell(List<Card> cards) => new(cards.ConvertAll(static card => card.Id));

    private int GetQuestConditionCount(QuestConditionType type, int[] parameters)
        => Owner.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(type, parameters));

    /// <summary>Asserts that each command fails and leaves the player unchanged.</summary>
    private void AssertRefused(PlayerCommand[] commands)
    {
        // Taken once before all commands. As each command must leave this state unchanged, the
        // next one starts from the same player.
        var playerData = SerializeUtils.GetByteArray(Owner);
        Assert.All(commands, command =>
        {
            Assert.ThrowsAny<Exception>(() => home.Execute(command));
            Assert.Equal(playerData, SerializeUtils.GetByteArray(Owner));
        });
    }
}

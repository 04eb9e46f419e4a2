/*
 * Checks that posts, messages, gifts, news and notifications survive being serialized and read
 * again, and tests the small rules these records carry, such as who sees them or who has won.
 * Objects pass through SerializeUtils, which writes a length followed by either JSON or a
 * FlatBuffers record. Some tests build these bytes by hand to fix the format itself, not just the
 * round trip. The class belongs to the "Masters" collection because one test replaces the shared
 * card and ability tables, which other tests of that collection use too.
 */
using System.Text;
using Google.FlatBuffers;
using Velmora;

namespace Tovari;

[Collection("Masters")]
public class SocialRecordTests
{
    /// <summary>
    /// The type and amount are set from a derived class, so that a test can create a resource with
    /// one expression.
    /// </summary>
    private sealed class Resource : BaseResource
    {
        public Resource(ResourceType type, int amount) => (Type, Amount) = (type, amount);
    }

    /// <summary>
    /// The posts are written and read through their base type, so the concrete class has to come
    /// from the data. TargetUserId -1 means that a post is for all, and a reinforcement request
    /// with 4 of 4 places taken is full and no longer visible.
    /// </summary>
    [Fact]
    public void Posts_keep_their_type_when_serialized()
    {
        var leader = SampleCardType.Create(4000601);
        var replay = new ShareReplayTweetMessage(7, "秀", leader) { Kind = BattleKind.LEAGUE, ReplayId = 5, TargetUserId = -1, TimeLineOwnerIds = [7, 8] };
        TweetMessage[] posts = [replay, new ReinfTweetMessage(7, "秀", leader, 1) { MaxCost = 4, CurrentCost = 4 }, new(7, "秀", leader)];

        var copies = SerializeUtils.DeserializeFromBytes<List<TweetMessage>>(SerializeUtils.SerializeToBytes(posts))!;

        var copy = Assert.IsType<ShareReplayTweetMessage>(copies[0]);
        Assert.Equal((BattleKind.LEAGUE, 5L, "秀", 4000601, true), (copy.Kind, copy.ReplayId, copy.Name, copy.LeaderCardTypeId, copy.IsTargetAll()));
        Assert.Equal([7, 8], copy.TimeLineOwnerIds!);
        Assert.True(((ReinfTweetMessage)copies[1]).IsMax);
        Assert.Equal([true, false, true], copies.Select(p => p.IsVisible));
    }

    /// <summary>
    /// A gift for ANY platform is shown on a device with a specific one, but a gift for IOS is
    /// hidden on ANDROID.
    /// </summary>
    [Theory]
    [InlineData(ResourcePlatformType.IOS, ResourcePlatformType.ANDROID, false)]
    [InlineData(ResourcePlatformType.IOS, ResourcePlatformType.IOS, true)]
    [InlineData(ResourcePlatformType.ANY, ResourcePlatformType.ANDROID, true)]
    public void Gifts_for_another_platform_are_hidden(ResourcePlatformType gift, ResourcePlatformType device, bool isVisible)
    {
        DirectMessage sent = new SupportMessage(1, 2, "運営", null, "t", "s", "m", ItemSet.CreateByPurchaseGems(gift, 100, 120, 100));

        // The cast only succeeds if the message is restored as SupportMessage, although it is
        // written and read as DirectMessage.
        var message = (SupportMessage)SerializeUtils.GetObject<DirectMessage>(SerializeUtils.GetByteArray(sent))!;

        Assert.Equal(isVisible, message.IsVisible(device));
        Assert.True(message.HasItemSet());
        Assert.Equal(("m", -1), (message.Message, message.LeaderTypeId));
    }

    [Fact]
    public void Gifts_of_every_kind_can_be_serialized()
    {
        var gift = ItemSet.CreateByFreeGems(5);
        gift.Contents.Add(new(new ItemSet.CardData(4000601, 900, 1, [12]), new(1)));
        gift.Contents.Add(new(new ItemSet.ItemData(ItemBox.CategoryType.EventItem, 8), new(3)));
        gift.Contents.Add(new(new ItemSet.StorableData((int)DecorationType.StatueTomrel), new(1)));
        gift.Contents.Add(new(new ItemSet.StampData([5, 6]), new(1)));

        var sent = SerializeUtils.GetByteArray(gift);
        var copy = SerializeUtils.GetObject<ItemSet>(sent)!;

        Assert.Equal(gift.Contents.Select(c => c.Data.GetType()), copy.Contents.Select(c => c.Data.GetType()));
        // Serializing the copy again and comparing the bytes covers the values of all contents
        // without listing them.
        Assert.Equal(sent, SerializeUtils.GetByteArray(copy));
    }

    [Fact]
    public void Item_stacks_of_every_kind_share_the_same_record_layout()
    {
        // The order matters: the position of a stack plus 1 must be its kind in the record, from 1
        // for EvolutionMaterial to 9 for CardAbilityMaterial.
        Item[] stacks =
        [
            new EvolutionMaterial(7, 5), new LimitBreakingMaterial(7, 5), new ConstructionTimeTicket(7, 5), new BoostBattleTicket(7, 5),
            new ActivateStoryMaterial(7, 5), new ResourceRecoveryItem(7, 5), new EventItem(7, 5), new StrategyPlanningItem(7, 5),
            new CardAbilityMaterial(7, 5),
        ];
        foreach (var (category, stack) in stacks.Index())
        {
            // SerializeRoot can return a part of a larger buffer. The copy starts at index 0,
            // where GetInt(0) expects the offset of the root table.
            var record = new ByteBuffer(stack.SerializeRoot().AsSpan().ToArray());
            var root = new Google.FlatBuffers.Table(record.GetInt(0), record);
            // In a FlatBuffers table, __offset(4) finds the first field and __offset(6) the
            // second. The root holds the kind and then a reference to the stack, and the stack
            // holds the number 5 and then the type id 7, the reverse of the constructor's order.
            var kind = record.Get(root.bb_pos + root.__offset(4));
            var table = new Google.FlatBuffers.Table(root.__indirect(root.bb_pos + root.__offset(6)), record);
            Assert.Equal((category + 1, 5, 7),
                (kind, record.GetInt(table.bb_pos + table.__offset(4)), record.GetInt(table.bb_pos + table.__offset(6))));

            var copy = Item.CreateFromData(ItemData.GetRootAsItemData(record));
            Assert.Equal((stack.GetType(), 7, 5), (copy.GetType(), copy.TypeId, copy.Number));
        }
    }

    [Fact]
    public void A_message_with_an_empty_gift_stays_visible()
    {
        var message = new SupportMessage(1, 2, "運営", null, "t", "s", "m", ItemSet.CreateByFreeGems(0));
        Assert.False(message.HasItemSet());
        Assert.True(message.IsVisible(ResourcePlatformType.IOS));
    }

    /// <summary>
    /// The reward is created for IOS in each case. Its platform and cost reach the gift only for
    /// gems with a price: free gems and gold are given with ANY and 0.
    /// </summary>
    [Theory]
    [InlineData(ResourceType.Gems, 0, 0, ResourcePlatformType.ANY, 0)]
    [InlineData(ResourceType.Gems, 120, 100, ResourcePlatformType.IOS, 120)]
    [InlineData(ResourceType.Gold, 120, 100, ResourcePlatformType.ANY, 0)]
    public void Only_gems_with_a_price_are_given_as_purchased_gems(
        ResourceType type, int baseCost, int baseAmount, ResourcePlatformType platform, int givenCost)
    {
        var reward = new NewsResourceReward(new Resource(type, 500), ResourcePlatformType.IOS, baseCost, baseAmount);

        var content = Assert.Single(reward.CreateItemSet().Resources);

        var data = (ItemSet.ResourceData)content.Data;
        Assert.Equal((type, platform, givenCost, 500), (data.Type, data.PlatformType, data.BaseCost, content.Amount.CurrentAmount));
        Assert.Equal(NewsRewardType.Resource, new RewardNews(NewsType.User, 1, reward).NewsRewardType);
        // Without a reward, the news still reports the type Resource.
        Assert.Equal(NewsRewardType.Resource, new RewardNews(NewsType.User, 1, null).NewsRewardType);
        Assert.Throws<InvalidCastException>(() => new NewsCardReward(null).CardId);
    }

    [Fact]
    public void News_rewards_are_serialized_with_all_card_and_resource_data()
    {
        // The card refers to card type 4000601 and to the abilities 11 and 12, so these masters
        // are filled before the card is read.
        Master<CardType>.ForceClearAll();
        Master<CardType>.Add(4000601, SampleCardType.Create(4000601));
        Master<CardAbilityParamaterType>.ForceClearAll();
        foreach (var id in (int[])[11, 12])
            Master<CardAbilityParamaterType>.Add(id, new CardAbilityParamaterType { Id = id });
        var builder = new FlatBufferBuilder(32);
        // The abilities are listed as 12, 11, so the byte comparison below would notice a changed
        // order. It would also notice if 1L << 40, which needs more than 32 bits, were cut to an
        // int.
        var ability = CardAbilityData.CreateCardAbilityData(builder, CardAbilityData.CreateUnlockedIdListVector(builder, [12, 11]));
        CardData.FinishCardDataBuffer(builder, CardData.CreateCardData(builder, 7, 1L << 40, 900, 4000601, 2, true, ability));
        var record = builder.SizedByteArray();
        // The length stands in front of the record as a single byte, which only works for short
        // records like this one.
        var card = (Card)SerializeUtils.GetObjectInternal([(byte)record.Length, .. record])!;
        Assert.Equal(record, card.SerializeRoot().AsSpan());

        var cardReward = SerializeAndDeserialize(new NewsCardReward(card));
        var resourceReward = SerializeAndDeserialize(new NewsResourceReward(new Resource(ResourceType.Milk, 500), ResourcePlatformType.ANY, 0, 0));

        Assert.Equal((7, "4000601"), (cardReward.CardId, cardReward.TypeIdString));
        Assert.Equal(900, ((ItemSet.CardData)cardReward.CreateItemSet().Contents.Single().Data).Exp);
        Assert.Equal((500, "Milk"), (resourceReward.Count, resourceReward.TypeIdString));
    }

    /// <summary>
    /// A player who registered at the very moment the news was created still sees it, and one tick
    /// later it is hidden. The flag lifts this limit.
    /// </summary>
    [Fact]
    public void News_are_hidden_from_players_who_registered_later()
    {
        var news = new News(NewsType.Official, 1) { CreatedDate = new DateTime(2020, 1, 1) };
        Assert.True(news.IsEnable(news.CreatedDate));
        Assert.False(news.IsEnable(news.CreatedDate.AddTicks(1)));
        news.IsEnablePreviousUserRegistered = true;
        Assert.True(news.IsEnable(news.CreatedDate.AddYears(1)));
    }

    /// <summary>
    /// In a league battle IsWin is ignored. The attack is won with 2 stars but not with 0, and the
    /// defence is lost only in the case with 3 stars, so with 2 stars both sides win. Other battles
    /// use IsWin for both sides.
    /// </summary>
    [Theory]
    [InlineData(BattleKind.LEAGUE, 3, false, true, false)]
    [InlineData(BattleKind.LEAGUE, 0, true, false, true)]
    [InlineData(BattleKind.LEAGUE, 2, false, true, true)]
    [InlineData(BattleKind.NORMAL, 0, true, true, true)]
    public void League_battles_are_won_by_stars(BattleKind kind, int stars, bool isWin, bool attack, bool defence)
    {
        var summary = new BattleHistorySummary { Kind = kind, Stars = stars, IsWin = isWin };
        Assert.Equal((attack, defence), (summary.IsWinIn(BattleHistoryType.ATTACK), summary.IsWinIn(BattleHistoryType.DEFENCE)));
    }

    [Fact]
    public void Stamp_history_lists_the_last_used_stamp_first()
    {
        var stamps = new StampDatabase();
        // Select runs lazily, so the stamps are used while Assert.Equal compares, and History must
        // be read afterwards. Using stamp 1 again moves it to the front instead of adding it
        // twice, and the refused 99 is not recorded.
        Assert.Equal([true, true, true, false], new[] { 1, 2, 1, 99 }.Select(stamps.TryUse));
        Assert.Equal([1, 2], stamps.History);
    }

    [Fact]
    public void Objects_with_a_FlatBuffers_record_use_it_alone_and_inside_JSON()
    {
        var friend = new FriendInfo { UserId = 5, Name = "秀", AcceptDate = new DateTime(2020, 1, 2, 3, 4, 5, DateTimeKind.Utc) };

        var alone = SerializeUtils.GetByteArray(friend);
        var inside = SerializeUtils.GetByteArray(new AddFriendNotify { FriendInfo = friend });

        // Index 0 is the length and 1 to 4 the offset of the root table, so the identifier starts
        // at 5.
        Assert.Equal("FINF", Encoding.ASCII.GetString(alone, 5, 4));
        Assert.Contains("\"<FriendInfo\":{\"x\":\"", Encoding.UTF8.GetString(inside));
        foreach (var copy in new[] { SerializeUtils.GetObject<FriendInfo>(alone)!, SerializeUtils.GetObject<AddFriendNotify>(inside)!.FriendInfo! })
            Assert.Equal((5, "秀", friend.AcceptDate), (copy.UserId, copy.Name, copy.AcceptDate));
    }

    [Fact]
    public void Notifications_keep_the_date_set_by_the_server()
    {
        var json = """{"$type":"UpdateFriendReinUnitCountNotify, Appcore","<UserId":5,"notifyDate":"2020-01-02T03:04:05Z"}"""u8;

        var notice = (UpdateFriendReinUnitCountNotify)SerializeUtils.GetObjectInternal([(byte)json.Length, .. json])!;

        // Comparing DateTime values ignores their kind, so this checks the time but not whether it
        // is marked as UTC.
        Assert.Equal((5, new DateTime(2020, 1, 2, 3, 4, 5)), (notice.UserId, notice.NotifyDate));
        // A notification created here is written without a notifyDate. The range [1..] skips the
        // length byte.
        Assert.Equal("""{"$type":"UpdateQuestConditionNotify, Appcore","<Type":"CreatedFriendCount"}""",
            Encoding.UTF8.GetString(SerializeUtils.GetByteArray(new UpdateQuestConditionNotify(QuestConditionType.CreatedFriendCount))[1..]));
    }

    /// <summary>
    /// With -1, a duration that was not sent can be told apart from one of 0.
    /// </summary>
    [Fact]
    public void A_missing_battle_duration_is_read_as_minus_one()
    {
        var json = """{"$type":"BattleHistorySummary, Appcore","<Stars":2}"""u8;

        var summary = (BattleHistorySummary)SerializeUtils.GetObjectInternal([(byte)json.Length, .. json])!;

        Assert.Equal((2, -1), (summary.Stars, summary.BattleTime));
    }

    /// <summary>
    /// Sends the reward inside a RewardNews, whose property has the base type NewsReward, so the
    /// concrete class has to be restored from the data.
    /// </summary>
    private static NewsReward SerializeAndDeserialize(NewsReward reward) =>
        SerializeUtils.GetObject<RewardNews>(SerializeUtils.GetByteArray(new RewardNews(NewsType.User, 1, reward)))!.NewsReward!;
}

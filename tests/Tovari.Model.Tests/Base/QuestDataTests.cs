/*
 * Builds small quest tables in memory and checks how QuestData counts progress, opens follow-up
 * quests, refreshes daily ones and pays rewards. The AddQuest overloads all end in the longest
 * one, which writes a QuestMaster entry and one QuestConditionMaster entry per condition. Quests
 * start at the current time of the test clock, so a test first adds quests, then moves the clock.
 * The Master tables are static, which is why they are cleared before and after each test.
 */
using Google.FlatBuffers;
using Velmora;

namespace Tovari;

/// <summary>Tests the progress and the rewards of a player's quests.</summary>
[Collection("Shared state")]
public sealed class QuestDataTests : IDisposable
{
    private const int EVENT_ITEM_ID = 61;

    /// <summary>
    /// Time only passes when a test changes UtcNow, so the ends of periods can be reached exactly.
    /// </summary>
    private readonly TestClock clock = new(new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc));
    private readonly Player player = new() { Id = 1, Field = new Field(), Resources = new UserResources(1) };

    public QuestDataTests() => ClearMasters();

    public void Dispose()
    {
        ClearMasters();
        clock.Dispose();
    }

    [Fact]
    public void Local_counts_of_a_quest_carry_over_to_its_successor()
    {
        // The win condition is local and needs 2, while the one for tweets isn't local.
        AddQuest(1, [], (QuestConditionType.WinBattle, true, 2), (QuestConditionType.Tweet, false, 0));
        AddQuest(2, [1], (QuestConditionType.WinBattle, true, 9), (QuestConditionType.Tweet, true, 9), (QuestConditionType.CombineCount, true, 9));
        var quests = player.QuestData;
        // One more win than the quest needs. The surplus must not be lost.
        quests.UpdateWithCount(QuestConditionType.WinBattle, 3, []);
        quests.Update(QuestConditionType.Tweet, []);
        quests.Update(QuestConditionType.CombineCount, []);
        // The successor doesn't exist for the player until the reward of quest 1 is claimed, even
        // though its conditions are met.
        Assert.Null(quests.GetQuest(2));
        quests.GetQuest(1)!.ClaimReward(player);
        quests.Update(QuestConditionType.WinBattle, []);
        // Wins: 3 counted in quest 1 plus 1 after the claim give 4. Tweets stay at 0 because that
        // condition wasn't local in quest 1, and combinations because quest 1 had no such
        // condition to carry over.
        Assert.Equal([4, 0, 0], quests.GetQuest(2)!.Conditions.Select(condition => condition.GetCount(quests)));
    }

    /// <summary>When a limited quest ends, its unclaimed reward no longer counts. The rewards of daily and permanent quests still do.</summary>
    [Theory]
    [InlineData(0, 1, 0)]
    [InlineData(1, 0, 1)]
    [InlineData(0, 0, 1)]
    public void Only_quests_with_an_end_lose_their_unclaimed_rewards(int cycleDays, int days, int remaining)
    {
        AddQuest(1, [], cycleDays, days, (QuestConditionType.WinBattle, true, 1));
        player.QuestData.Update(QuestConditionType.WinBattle, []);
        Assert.Equal(1, player.QuestData.TotalRewardCount);
        // Exactly the duration of the first case, whose quest has then ended, so its reward is
        // gone. The daily quest and the one without an end keep theirs.
        clock.UtcNow += TimeSpan.FromDays(1);
        Assert.Equal(remaining, player.QuestData.TotalRewardCount);
    }

    [Fact]
    public void Random_quest_rewards_differ_by_day_and_quest_but_match_the_server()
    {
        // Quests without conditions can be claimed at once, so no progress is needed here.
        AddQuest(1, [], 1, 0);
        AddQuest(9, [], 1, 0);
        // A second instance with quests of its own. Both sides must draw the same amounts without
        // exchanging them.
        var server = new QuestData();
        var drawn = new List<int>();
        for (var day = 0; day < 3; day++)
        {
            foreach (var id in (int[])[1, 9])
            {
                drawn.Add(ClaimRewardAndGetAmount(player.QuestData, id));
                Assert.Equal(drawn[^1], ClaimRewardAndGetAmount(server, id));
            }
            // Slightly more than one day, so each step lands inside the next period: 1.1, 2.2 and
            // 3.3 days after the start are periods 1, 2 and 3.
            clock.UtcNow += TimeSpan.FromDays(1.1);
            player.QuestData.RefreshQuests(false);
            server.RefreshQuests(false);
        }
        // Three days with two quests give six amounts, drawn from a range up to a million so that
        // equal ones are unlikely.
        Assert.Distinct(drawn);

        int ClaimRewardAndGetAmount(QuestData quests, int id) => quests.GetQuest(id)!.ClaimReward(player).Resources.Single().Amount.InitializeAmount;
    }

    [Theory]
    [InlineData(0, 150)]
    [InlineData(1, 200)]
    public void Daily_quest_reward_grows_with_the_castle_level(int castleLevel, int gold)
    {
        // The castle placed below needs the building tables.
        SampleBuildings.Load();
        AddQuest(1, [], 1, 0, RewardDefinitionUnion.DailyQuestRewardDefinitionData,
            static builder => DailyQuestRewardDefinitionData.CreateDailyQuestRewardDefinitionData(builder, ResourceType.Gold, 1).Value);
        var quest = player.QuestData.GetQuest(1)!;
        // The castle is placed after the quest was fetched, so the reward has to use the level at
        // the time of the claim.
        player.Field.CreateMapElement(player.Field.Map.GetPosFromXY(40, 40), MapType.Castle, 0, castleLevel);
        Assert.Equal(gold, quest.ClaimReward(player).Resources.Single().Amount.CurrentAmount);
    }

    [Fact]
    public void A_completed_day_is_counted_once_when_all_daily_quests_are_done()
    {
        AddQuest(1, [], 1, 0, (QuestConditionType.WinBattle, true, 1));
        // Requires quest 3, which isn't a daily quest, so one of the two daily quests is still
        // closed at first.
        AddQuest(2, [3], 1, 0, (QuestConditionType.Tweet, true, 1));
        AddQuest(3, [], (QuestConditionType.CombineCount, true, 1));
        var quests = player.QuestData;
        quests.Update(QuestConditionType.WinBattle, []);
        // Quest 2, the other daily one, only opens when the reward of quest 3 is claimed.
        quests.Update(QuestConditionType.CombineCount, []);
        // Every daily quest that is open so far is done, but the day doesn't count while quest 2
        // is outstanding.
        Assert.Equal(0, CountCompletedDays());
        quests.GetQuest(3)!.ClaimReward(player);
        // One tweet completes quest 2 and with it the day. The other two must not count the day
        // again.
        for (var i = 0; i < 3; i++)
            quests.Update(QuestConditionType.Tweet, []);
        Assert.Equal(1, CountCompletedDays());

        int CountCompletedDays() => quests.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.DailyQuestCompletedDay));
    }

    [Fact]
    public void A_new_day_resets_daily_quests_except_those_with_an_unclaimed_reward()
    {
        AddQuest(1, [], 1, 0, (QuestConditionType.WinBattle, true, 1));
        // Needs 2 tweets but gets only 1, so it is unfinished when the day changes.
        AddQuest(2, [], 1, 0, (QuestConditionType.Tweet, true, 2));
        var quests = player.QuestData;
        quests.Update(QuestConditionType.WinBattle, []);
        quests.Update(QuestConditionType.Tweet, []);
        clock.UtcNow += TimeSpan.FromDays(1.1);
        quests.ForceFullRefresh();
        // The finished quest 1 still offers its reward, while the partial progress of quest 2 has
        // gone from 1 back to 0.
        Assert.Equal((1, 0), (quests.TotalRewardCount, quests.GetQuest(2)!.Conditions[0].GetCount(quests)));
        // Quest 1 is still yesterday's. Once its reward is claimed, a refresh replaces it with today's.
        quests.GetQuest(1)!.ClaimReward(player);
        quests.RefreshQuests(false);
        Assert.Equal((false, 0), (quests.GetQuest(1)!.GotReward, quests.GetQuest(1)!.Conditions[0].GetCount(quests)));
    }

    [Fact]
    public void Claimed_quest_stays_claimed_if_it_was_extended_while_the_player_was_away()
    {
        // Claimed within its original duration of 2 days.
        AddQuest(1, [], 0, 2, (QuestConditionType.WinBattle, true, 1));
        player.QuestData.Update(QuestConditionType.WinBattle, []);
        player.QuestData.GetQuest(1)!.ClaimReward(player);
        ClearMasters();
        // Added before the clock moves, since the start is taken from the current time. The quest
        // thus keeps its start and only its duration grows.
        AddQuest(1, [], 0, 9, (QuestConditionType.WinBattle, true, 1));
        // After the old end at 2 days, but before the new one at 9.
        clock.UtcNow += TimeSpan.FromDays(3);
        // Rebuilds the data from the stored quests, as after a restart. The claimed state must
        // come from them, not from a fresh quest.
        Assert.True(new QuestData(player.QuestData.Quests.ToDictionary(static quest => quest.Id), []).GetQuest(1)!.GotReward);
    }

    [Fact]
    public void The_most_urgent_open_quest_is_recommended()
    {
        // The priorities are the negative ids: -1, -2 and -3. The lowest value is the most urgent,
        // so quest 3 would win if it weren't complete, and quest 2 is next.
        AddQuest(1, [], (QuestConditionType.WinBattle, true, 1));
        AddQuest(2, [], (QuestConditionType.Tweet, true, 1));
        AddQuest(3, [], (QuestConditionType.CombineCount, true, 1));
        player.QuestData.Update(QuestConditionType.CombineCount, []);
        Assert.Equal(2, player.QuestData.GetRecommendedQuest(player)!.Id);
    }

    [Fact]
    public void Only_event_items_that_fit_in_the_item_box_count_for_quests()
    {
        Master<EventItemType>.Add(EVENT_ITEM_ID, SampleTable.Create(static builder => EventItemType.CreateEventItemType(builder, EVENT_ITEM_ID)));
        // Leaves room for 7 more items. Items put directly into the box aren't counted for quests.
        player.ItemBox.AddItem(ItemBox.CategoryType.EventItem, EVENT_ITEM_ID, int.MaxValue - 7, ResourceChangeReason.UNKNOWN);
        Assert.True(new EventItem(EVENT_ITEM_ID, 5).TryAddToPlayer(player, ResourceChangeReason.UNKNOWN));
        Assert.False(new EventItem(EVENT_ITEM_ID, 5).TryAddToPlayer(player, ResourceChangeReason.UNKNOWN));
        // The first 5 items fit. Of the second 5 only 2 do, so that call returns false, but those
        // 2 still count: 5 + 2 = 7.
        Assert.Equal(7, player.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.GotEventItemCount, EVENT_ITEM_ID)));
    }

    /// <summary>
    /// Shortcut for a permanent quest that is neither repeated nor ends.
    /// </summary>
    private static void AddQuest(int id, int[] requirements, params (QuestConditionType Type, bool IsLocal, int Count)[] conditions) =>
        AddQuest(id, requirements, 0, 0, conditions);

    /// <param name="cycleDays">0 for a quest that isn't repeated.</param>
    /// <param name="durationDays">0 for a quest without an end.</param>
    private static void AddQuest(int id, int[] requirements, int cycleDays, int durationDays, params (QuestConditionType Type, bool IsLocal, int Count)[] conditions) =>
        AddQuest(id, requirements, cycleDays, durationDays, RewardDefinitionUnion.ResourceRewardDefinitionData,
            // A random amount of gold. The range is large, so that the rewards in the tests differ.
            static builder => ResourceRewardDefinitionData.CreateResourceRewardDefinitionData(builder, ResourceType.Gold, 1, 1_000_000).Value, conditions);

    /// <summary>
    /// Adds the quest and its conditions to the tables. The reward type must match the table that
    /// writeReward creates, because the reader chooses by it. writeReward returns the offset of
    /// that table in the builder.
    /// </summary>
    private static void AddQuest(int id, int[] requirements, int cycleDays, int durationDays, RewardDefinitionUnion rewardType, Func<FlatBufferBuilder, int> writeReward,
        params (QuestConditionType Type, bool IsLocal, int Count)[] conditions)
    {
        // Condition ids are 10 * id + i, so quest 2 has 20, 21 and 22. More than ten conditions
        // would run into the ids of the next quest. FlatBuffers can't nest tables, so the vectors
        // and the reward are written as arguments, before the quest itself begins.
        Master<QuestMaster>.Add(id, SampleTable.Create(builder => QuestMaster.CreateQuestMaster(
            builder, id: id, conditionIds: QuestMaster.CreateConditionIdsVector(builder, [.. conditions.Select((_, i) => 10 * id + i)]),
            requirements: QuestMaster.CreateRequirementsVector(builder, requirements),
            rewardType: rewardType, reward: writeReward(builder),
            priority: -id, startDate: TimeService.UtcNow.ToBinary(), duration: TimeSpan.FromDays(durationDays).Ticks, cycleDurationTicks: TimeSpan.FromDays(cycleDays).Ticks)));
        foreach (var (i, (type, isLocal, count)) in conditions.Index())
        {
            // The id is unique per quest and position, but conditionId follows from the type
            // alone, so the same type in two quests shares it.
            Master<QuestConditionMaster>.Add(10 * id + i, SampleTable.Create(builder => QuestConditionMaster.CreateQuestConditionMaster(
                builder, id: 10 * id + i, conditionId: (int)type, conditionType: type, completeCount: count, local: isLocal)));
        }
    }

    private static void ClearMasters()
    {
        Master<QuestMaster>.ForceClearAll();
        Master<QuestConditionMaster>.ForceClearAll();
        Master<EventItemType>.ForceClearAll();
    }
}

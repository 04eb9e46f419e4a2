/*
 * Tests the quest list from opening and scrolling to claiming rewards, with the server's answers
 * supplied by the tests. A typical test completes the obstacle quest, opens the list, clicks the
 * claim button of a row and then answers the ClaimQuestRewardCommand with Respond or
 * RespondWithError. Quests, Gems and List read the current player and view at each access, so they
 * show the state after every step. Progress made before Open is there when the rows are built;
 * changes to an open list need a Step to show up.
 */
using Velmora;

namespace Tovari;

[Collection("Shared state")]
public sealed class QuestScreenTests : OnlineTest
{
    private const int FIRST_QUEST_ID = 101;
    /// <summary>
    /// The tests complete this quest by reporting three removed obstacles.
    /// </summary>
    private const int OBSTACLE_QUEST_ID = 102;
    private const int LAST_QUEST_ID = 109;

    private static QuestData Quests => Player.Instance!.QuestData;

    private static int Gems => Player.Instance!.Resources!.GetResourceAmountByType(ResourceType.Gems);

    /// <summary>
    /// Single throws unless exactly one quest list is open, so a test must close the list before it
    /// opens another.
    /// </summary>
    private static QuestListSubview List => GUIView.CreatedViews.OfType<QuestListView>().Single().QuestListSubview!;

    [Fact]
    public void Quest_list_opens_at_the_requested_quest()
    {
        var quests = (Dictionary<int, Quest>)Quests.QuestDictionary;
        // Adds the missing ones of the nine quests from 101 to 109, so that the list is too long
        // for the screen. TryAdd keeps quests that the player already has.
        for (var id = FIRST_QUEST_ID; id <= LAST_QUEST_ID; id++)
            quests.TryAdd(id, new Quest(id));
        Quests.ForceFullRefresh();
        Open(LAST_QUEST_ID);
        // Index 8 is quest 109, the ninth row. Seeing it while the first row is out of view proves
        // that the list has scrolled.
        Assert.Equal([false, true], new[] { 0, 8 }.Select(index => List.ViewCamera!.Shows(List.ObjectList[index])));
    }

    [Fact]
    public void Quest_list_opens_in_the_category_of_the_requested_quest()
    {
        // Asks for the daily category but for a normal quest: the quest's own category wins.
        new QuestListUIAction(QuestListSubview.QuestCategory.DAILY, FIRST_QUEST_ID).Perform();
        Assert.Equal(QuestListSubview.QuestCategory.NORMAL, List.Category);
    }

    [Fact]
    public void Only_new_quests_have_a_ribbon()
    {
        // The completed quest becomes the first of the list.
        Quests.UpdateWithCount(QuestConditionType.RemoveObstacle, 3, []);
        // Only this quest loses its mark, so the first row has no ribbon while the second,
        // untouched one still has it.
        Quests.GetQuest(OBSTACLE_QUEST_ID)!.IsNew = false;
        Open(-1);
        var ribbons = List.ObjectList.Select(static row => row.FindInChildren("NewBadge") != null).ToArray();
        Assert.Equal([false, true], ribbons[..2]);
    }

    /// <param name="isDayDone">The server's response: whether this claim has completed the last of the daily and weekly quests.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Quest_reward_is_given_only_after_the_server_confirms_it(bool isDayDone)
    {
        Quests.UpdateWithCount(QuestConditionType.RemoveObstacle, 3, []);
        Open(-1);
        var gems = Gems;
        var button = List.ObjectList[0].FindInChildren("ReceiveButton")!.GetComponent<VKUIButtonComponent>()!;

        button.Click();
        // After an error, neither the quest nor the gems may change, and the same button must
        // still work for a second attempt.
        RespondWithError<ClaimQuestRewardCommand>();
        Assert.Equal((false, gems), (Quests.GetQuest(OBSTACLE_QUEST_ID)!.GotReward, Gems));
        button.Click();
        Respond<ClaimQuestRewardCommand>(isDayDone);
        Assert.Equal((true, gems + 10), (Quests.GetQuest(OBSTACLE_QUEST_ID)!.GotReward, Gems));
        // The count of finished days follows the server's answer, not a calculation of the client.
        Assert.Equal(isDayDone ? 1 : 0, Quests.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.DailyQuestCompletedDay)));
        // The comment serves to recognise the row: after the list is opened again, no label may
        // show this text.
        var comment = Quests.GetQuest(OBSTACLE_QUEST_ID)!.Conditions[0].Comment;
        GUIView.CloseByType<QuestListView>(true);
        Open(-1);
        Assert.DoesNotContain(List.ObjectList, row => row.GetComponentsInChildren<Label>().Exists(label => label.Text == comment));
    }

    /// <summary>If the sound were played twice at the same time, it would be louder than for other rewards.</summary>
    [Fact]
    public void Reward_sound_is_played_only_once()
    {
        // Without a loaded SoundManager, the claim would leave no sound to count.
        SoundManager.Create();
        SoundManager.Load();
        Quests.UpdateWithCount(QuestConditionType.RemoveObstacle, 3, []);
        Open(-1);
        List.ObjectList[0].FindInChildren("ReceiveButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        Respond<ClaimQuestRewardCommand>(false);
        // Describes the prize sound in two lines of CSV, so that the limiter can be asked about it
        // directly. The claim has used one of its two places: the first attempt gets the other and
        // the second is refused. Had the claim played it twice, both would be refused.
        var prize = new SEInfo(new CSVReader("", "SE,AudioSource\nprize,SYSTEM_SE", false).Lines[0], "SE", "Sounds/SE/", false);
        var clip = SoundManager.GetAudioClip(prize.Name, false);
        // This sound may play at most twice at the same time, so only one more is accepted.
        Assert.Equal([true, false], Enumerable.Range(0, 2).Select(_ => SoundManager.SkipManager.TryAdd(prize, clip)));
    }

    [Fact]
    public void Quest_completed_while_the_list_is_open_can_be_claimed()
    {
        Open(-1);
        Quests.UpdateWithCount(QuestConditionType.RemoveObstacle, 3, []);
        Step(0.1f);
        // Rows without a claim button yield null, which OfType drops; Single then demands exactly
        // one claimable row.
        List.ObjectList.Select(static row => row.FindInChildren("ReceiveButton")).OfType<SceneObject>().Single().GetComponent<VKUIButtonComponent>()!.Click();
        Respond<ClaimQuestRewardCommand>(false);
        Assert.True(Quests.GetQuest(OBSTACLE_QUEST_ID)!.GotReward);
    }

    [Fact]
    public void Claiming_a_reward_adds_the_next_quests_to_the_list()
    {
        // Reports a castle of level 1, which completes a quest that has successors.
        Quests.Update(QuestConditionType.MapTypeLevel, QuestConditionUtils.GetMapTypeLevel(MapType.Castle, 1));
        Open(-1);
        List.ObjectList[0].FindInChildren("ReceiveButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        Respond<ClaimQuestRewardCommand>(false);
        // Counted after the server's answer but before the reward window closes, because the new
        // quests join the list only after that.
        var count = List.ObjectList.Count;
        Click<RewardUIView>("OkButton");
        // Watches half a second frame by frame, since a list that goes blank only briefly would be
        // missed by one check at the end.
        for (var frame = 0; frame < 30; frame++)
        {
            Step(1 / 60f);
            Assert.True(List.IsCameraActive && List.ObjectList.Count > 0, $"The quest list is empty in frame {frame}.");
        }
        Assert.True(List.ObjectList.Count > count);
    }

    [Fact]
    public void Open_list_shows_new_daily_quests_when_the_day_changes()
    {
        using var clock = new TestClock(DateTime.UtcNow);
        var daily = Quests.Quests.Where(static quest => quest.IsDailyQuest).ToList();
        // With all daily rewards taken, the category is empty, so rows that appear later must come
        // from the new day.
        daily.ForEach(static quest => quest.Overwrite(isGotReward: true));
        new QuestListUIAction(QuestListSubview.QuestCategory.DAILY, -1).Perform();
        Step(1);
        Assert.Empty(List.ObjectList);
        clock.UtcNow += TimeSpan.FromDays(7);
        Step(2);
        Assert.Equal(daily.Count, List.ObjectList.Count);
        // Without any daily quests, the comparison above would hold trivially with zero on both
        // sides.
        Assert.NotEmpty(daily);
    }

    [Fact]
    public void Quest_reward_can_be_claimed_when_the_storage_is_full()
    {
        // The obstacle quest pays in gems, so its reward has no room at all here.
        Player.Instance!.Resources.Gems!.SetAmount(Player.Instance.Resources.Gems.MaxAmount);
        Quests.UpdateWithCount(QuestConditionType.RemoveObstacle, 3, []);
        Open(-1);
        List.ObjectList[0].FindInChildren("ReceiveButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        Respond<ClaimQuestRewardCommand>(false);
        Assert.True(Quests.GetQuest(OBSTACLE_QUEST_ID)!.GotReward);
    }

    [Fact]
    public void Limited_quest_disappears_from_the_list_when_its_period_ends()
    {
        using var clock = new TestClock(DateTime.UtcNow);
        // The start date and duration put the quest into the limited category; it runs for one day
        // from the clock's present time.
        RefreshWithQuest(SampleTable.Create(builder => QuestMaster.CreateQuestMaster(
            builder, id: OBSTACLE_QUEST_ID, conditionIds: QuestMaster.CreateConditionIdsVector(builder, [OBSTACLE_QUEST_ID]), rewardType: RewardDefinitionUnion.ResourceRewardDefinitionData,
            reward: ResourceRewardDefinitionData.CreateResourceRewardDefinitionData(builder, ResourceType.Gold, 1, 1).Value,
            startDate: clock.UtcNow.ToBinary(), duration: TimeSpan.FromDays(1).Ticks)));
        var quest = Quests.GetQuest(OBSTACLE_QUEST_ID)!;
        Assert.Equal((QuestListSubview.QuestCategory.LIMITED, true), (QuestListSubview.GetCategory(quest), QuestListSubview.IsVisibleQuest(quest)));
        // The end is exclusive: exactly one day after its start, the quest is already gone.
        clock.UtcNow += TimeSpan.FromDays(1);
        Assert.False(QuestListSubview.IsVisibleQuest(quest));
    }

    [Fact]
    public void Quest_reward_can_be_a_stamp()
    {
        const int Stamp = 5;
        RefreshWithQuest(SampleTable.Create(static builder => QuestMaster.CreateQuestMaster(
            builder, id: OBSTACLE_QUEST_ID, conditionIds: QuestMaster.CreateConditionIdsVector(builder, [OBSTACLE_QUEST_ID]),
            rewardType: RewardDefinitionUnion.ItemRewardDefinitionData,
            reward: ItemRewardDefinitionData.CreateItemRewardDefinitionData(builder, (int)ItemBox.CategoryType.Stamp, Stamp, 1).Value)));
        // The progress has to come after the refresh, so that it counts for the replaced quest.
        Quests.UpdateWithCount(QuestConditionType.RemoveObstacle, 3, []);
        Assert.False(Player.Instance!.StampDatabase.IsAvailable(Stamp));

        Open(-1);
        List.ObjectList[0].FindInChildren("ReceiveButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        Respond<ClaimQuestRewardCommand>(true);

        Assert.True(Player.Instance.StampDatabase.IsAvailable(Stamp));
    }

    /// <summary>
    /// Refreshes the player's quests with <paramref name="quest"/> instead of the game's obstacle quest. Then restores the obstacle quest in the
    /// master data, because other tests use it.
    /// </summary>
    private void RefreshWithQuest(QuestMaster quest)
    {
        // The order matters: the quests take over the master data during ForceFullRefresh, so the
        // original row can return right afterwards while the player keeps the replacement.
        var original = Master<QuestMaster>.Get(OBSTACLE_QUEST_ID);
        Master<QuestMaster>.Dictionary[OBSTACLE_QUEST_ID] = quest;
        Quests.ForceFullRefresh();
        Master<QuestMaster>.Dictionary[OBSTACLE_QUEST_ID] = original;
    }

    /// <param name="questId">The quest to which the list scrolls; −1 for none.</param>
    private void Open(int questId)
    {
        new QuestListUIAction(QuestListSubview.QuestCategory.NORMAL, questId).Perform();
        Step(1);
    }
}

/*
 * Tests which stages and chapters are open, and which rewards a won battle pays. The constructor
 * fills the shared chapter master and builds the story data from it; Dispose clears both again,
 * because other tests use the same static state. The clock decides whether the second chapter is
 * released. Win plays the part of a finished battle and returns only what it newly earned.
 */
using Google.FlatBuffers;

namespace Tovari;

/// <summary>Tests the progress in the story, with two chapters of two stages each. The second chapter opens at <see cref="release"/>.</summary>
[Collection("Shared state")]
public sealed class StageResultTests : IDisposable
{
    /// <summary>
    /// CreateChapter numbers stages as chapter ID * 100 + position, so chapter 81 has stages 8101
    /// and 8102, and chapter 82 has 8201 and 8202.
    /// </summary>
    private const int FIRST_STAGE_ID = 8101;
    private const int SECOND_CHAPTER_STAGE_ID = 8201;

    private static readonly DateTime release = new(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    private readonly TestClock clock = new(release.AddDays(-1));
    private readonly Player player = new() { Id = 1, Field = new Field(), Resources = new UserResources(1) };

    /// <summary>
    /// xUnit creates a new instance for each test case, so changes to the chapters in one case
    /// don't reach the next.
    /// </summary>
    public StageResultTests()
    {
        Master<CampaignChapter>.ForceClearAll();
        Master<CampaignChapter>.Add(81, CreateChapter(81, DateTime.MinValue));
        Master<CampaignChapter>.Add(82, CreateChapter(82, release));
        SinglePlayerData.Instance.CreateStoryData();
    }

    public void Dispose()
    {
        Master<CampaignChapter>.ForceClearAll();
        // Rebuilt after the master is cleared, so that the chapters of these tests don't stay in
        // the story data.
        SinglePlayerData.Instance.CreateStoryData();
        clock.Dispose();
    }

    /// <summary>
    /// One minute before the release, stage 8102 has no successor (-1) and one chapter is shown. At
    /// the exact release time, 8201 follows and both are shown.
    /// </summary>
    [Theory]
    [InlineData(-1, FIRST_STAGE_ID + 1, -1, 1)]
    [InlineData(0, FIRST_STAGE_ID + 1, SECOND_CHAPTER_STAGE_ID, 2)]
    public void A_chapter_is_available_only_from_its_release_date(int minutes, int stageAfterFirst, int stageAfterSecond, int shownChapterCount)
    {
        clock.UtcNow = release.AddMinutes(minutes);
        Assert.Equal([stageAfterFirst, stageAfterSecond], new[] { FIRST_STAGE_ID, FIRST_STAGE_ID + 1 }.Select(SinglePlayerData.Instance.GetNextStageId));
        // Looking backwards gives the same stage in both cases, whatever the date.
        Assert.Equal(FIRST_STAGE_ID + 1, SinglePlayerData.Instance.GetPrevStageId(SECOND_CHAPTER_STAGE_ID));
        // With both stages of the first chapter won, only the date can still hide the second
        // chapter.
        foreach (var stage in (int[])[FIRST_STAGE_ID, FIRST_STAGE_ID + 1])
            player.StageResults.Overwrite(stage, new(1, null));
        Assert.Equal(shownChapterCount, player.StageResults.GetShowAreaList(SinglePlayerData.Instance, true).Count);
    }

    [Fact]
    public void A_stage_can_require_a_building_before_it_unlocks()
    {
        var area = SinglePlayerData.Instance.Areas[0];
        player.StageResults.Overwrite(FIRST_STAGE_ID, new(1, null));
        Assert.Equal(2, player.StageResults.GetUnlockedStageListForSingleStage(player, area).Count);
        // The player's field is new and has no cannon, so the second stage locks again, but it is
        // still shown.
        Master<CampaignChapter>.Get(81).Campaigns[1].ReleaseCondition = new(VKBuildingType.Cannon, 1, 1);
        Assert.Equal((1, 2), (player.StageResults.GetUnlockedStageListForSingleStage(player, area).Count, player.StageResults.GetShowStageListForSingleStage(area).Count));
    }

    /// <summary>Each star is rewarded once, and a battle pays the rewards of all its new stars.</summary>
    [Fact]
    public void One_battle_can_earn_several_medals()
    {
        // The clear time limits are 10 and 5 seconds. 900 frames miss both, 500 meet only the
        // first and 250 meet the second as well. Time rewards have 0 stars.
        Assert.Equal([(1, 1, false)], Win(1, 900));
        Assert.Equal([(2, 2, false), (3, 3, false), (0, 50, true)], Win(3, 500));
        Assert.Empty(Win(3, 500));
        Assert.Equal([(0, 70, true)], Win(3, 250));

        var area = QuestConditionMaster.CalculateConditionId(QuestConditionType.ClearSingleArea, 81);
        Assert.Equal(0, player.QuestData.GetGlobalCount(area));
        // Stores the result without settling a battle. The quest counts the chapter after the next
        // settled battle, although that battle is in a stage won before.
        player.StageResults.Overwrite(FIRST_STAGE_ID + 1, new(1, null));
        Win(1, 900);
        Assert.Equal(1, player.QuestData.GetGlobalCount(area));
    }

    /// <summary>
    /// The chapter lasts 60 minutes. The release minute belongs to it, the closing minute doesn't.
    /// </summary>
    [Theory]
    [InlineData(-1, false)]
    [InlineData(0, true)]
    [InlineData(59, true)]
    [InlineData(60, false)]
    public void A_limited_chapter_is_open_between_its_release_and_close_dates(int minutes, bool isOpen) =>
        Assert.Equal(isOpen, new LimitedStoryChapter { ReleaseDate = release, CloseDate = release.AddHours(1) }.IsOpen(release.AddMinutes(minutes)));

    /// <summary>Wins the first stage and returns the new rewards that the player earns.</summary>
    private (int Stars, int Gems, bool IsClearTimeReward)[] Win(int stars, int frames)
    {
        // Must be read before UpdateResult stores the new result, so that ClaimNewRewards can tell
        // old rewards from new ones.
        var receivedRewards = StageSettlement.GetReceivedRewards(player, FIRST_STAGE_ID);
        player.StageResults.UpdateResult(FIRST_STAGE_ID, new(stars, frames), TimeService.UtcNow);
        // The number of stars must be from 1 to 3, because stars - 1 of the two buildings are
        // destroyed: none for 1 star, both for 3.
        var builder = new FlatBufferBuilder(32);
        // The castle gives one star, and so does each of the two buildings.
        BattleResultContents.FinishBattleResultContentsBuffer(
            builder, BattleResultContents.CreateBattleResultContents(builder, buildingNum: 2, destroyedNum: stars - 1, destroyedCastle: true));
        var result = (BattleResult)FlatBuffersIndex.Instantiate(builder.DataBuffer, null)!;
        return [.. StageSettlement.ClaimNewRewards(player, FIRST_STAGE_ID, result, receivedRewards).Select(static set => (set.Stars, ((RewardResource)set.Reward).Number, set.IsClearTimeReward))];
    }

    /// <summary>
    /// Each reward has a different number of gems, so the amount alone shows which one was paid.
    /// </summary>
    private static CampaignChapter CreateChapter(int id, DateTime release) => new()
    {
        Id = id,
        ReleaseDateTime = release,
        Campaigns = [.. Enumerable.Range(1, 2).Select(number => new Campaign
        {
            Id = id * 100 + number, ChapterId = id, StoryNumber = number,
            MedalRewards = [CreateGems(1), CreateGems(2), CreateGems(3)],
            ClearTimeRewards = [new() { BorderTimeSeconds = 10, Reward = CreateGems(50) }, new() { BorderTimeSeconds = 5, Reward = CreateGems(70) }],
        })],
    };

    private static StoryMedalReward CreateGems(int amount) => new() { RewardType = MedalRewardType.Gem, Value = amount };
}

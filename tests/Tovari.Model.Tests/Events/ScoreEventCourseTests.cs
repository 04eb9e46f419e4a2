/*
 * Follows a player through score event courses: starting one, fighting its three stages in order,
 * collecting points and prizes, paying and refilling challenges, and saving the state. The
 * constructor builds one chapter with three stages for each rank, registers it with a card and two
 * recovery items in static master tables, and then creates the story catalogue from it. Most tests
 * drive the record directly through Fight, whereas the save tests use the record kept by the
 * player, because that is what gets saved. The clock and the tables are shared, so the class runs
 * in the same collection as others that use them.
 */
using Velmora;

namespace Tovari;

[Collection("Shared state")]
public sealed class ScoreEventCourseTests : IDisposable
{
    private const int EVENT_ID = 71;
    private const int FIRST_STAGE_ID = 7100;
    private const int CARD_ID = 7100101;
    private const int RECOVERY_ITEM_ID = 71;

    private readonly TestClock clock = new(new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc));
    private readonly Player player = new() { Id = 1, Field = new Field(), Resources = new UserResources(1), Teams = { new Team { MaxCards = 2 } } };
    /// <summary>
    /// This record isn't taken from the player, so Reload doesn't carry it over. Tests of the save
    /// must use player.GetScoreEvent.
    /// </summary>
    private readonly ScoreEventPlayer record = new(1, EVENT_ID);
    private readonly ScoreEventStoryChapter chapter = new()
    {
        Id = EVENT_ID,
        ReleaseDate = new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc),
        EndDate = new DateTime(2030, 1, 2, 0, 0, 0, DateTimeKind.Utc),
        CloseDate = new DateTime(2030, 1, 3, 0, 0, 0, DateTimeKind.Utc),
    };

    public ScoreEventCourseTests()
    {
        // Ranks are numbered from 1 and have three consecutive ids each: the second stage of rank
        // B (2) is 7100 + 3 × 1 + 1 = 7104.
        foreach (var rank in Enum.GetValues<ScoreEventCourseRank>())
        {
            chapter.Stories = [.. chapter.Stories, [.. Enumerable.Range(0, 3).Select(i => new ScoreEventStory
            {
                Id = FIRST_STAGE_ID + 3 * ((int)rank - 1) + i,
                CourseRank = rank,
                StoryNumber = i + 1,
            })]];
            // A total score of 300 gives 1000 points for the course, in addition to the 10 points
            // for each stage with a score of 100.
            chapter.GradeSetting.AddCourseInfo(rank, ScoreEventGrade.SS, 300, 1000);
            for (var stage = 1; stage <= 3; stage++)
                chapter.GradeSetting.AddStageInfo(rank, stage, ScoreEventGrade.SS, 100, 10);
        }
        // The first prize is reached after one good stage, the second exactly at the end of a
        // perfect course (3 × 10 + 1000), and the third not at all.
        chapter.PointPrizes.Add(10, [ItemSet.CreateByFreeGems(1)]);
        chapter.PointPrizes.Add(1030, [ItemSet.CreateByFreeGems(5)]);
        chapter.PointPrizes.Add(5000, [ItemSet.CreateByFreeGems(9)]);
        Master<ScoreEventStoryChapter>.ForceClearAll();
        Master<ScoreEventStoryChapter>.Add(EVENT_ID, chapter);
        // Dispose leaves the card table alone, so the card may already exist from an earlier test.
        if (!Master<CardType>.Exists(CARD_ID))
            Master<CardType>.Add(CARD_ID, SampleCardType.Create(CARD_ID));
        Master<ResourceRecoveryItemType>.ForceClearAll();
        AddRecoveryItemType(RECOVERY_ITEM_ID, 2, EVENT_ID);
        // This item is tied to another event and must be refused by this one.
        AddRecoveryItemType(RECOVERY_ITEM_ID + 1, 1, EVENT_ID + 1);
        // The catalogue is built from the master tables, so this has to come after the chapter is
        // added.
        ScoreEventStoryData.Instance.CreateStoryData();
    }

    public void Dispose()
    {
        Master<ScoreEventStoryChapter>.ForceClearAll();
        Master<ResourceRecoveryItemType>.ForceClearAll();
        clock.Dispose();
    }

    [Fact]
    public void Three_battles_complete_a_course_and_earn_each_prize_once()
    {
        record.StartCourse(ScoreEventCourseRank.C, 5);
        Fight(0, 100);
        Assert.Equal(10, record.TotalEventPoint);
        Fight(1, 100);
        Fight(2, 100);

        Assert.Null(record.CurrentCourseResult);
        // The best result counts the 1000 points of the course without those of its stages. The
        // three battles together cost one challenge, paid at the start.
        Assert.Equal((1030, 1000, 2), (record.TotalEventPoint, record.HighEventPoint, record.ChallengeResource.Amount));
        Assert.Equal([10L, 1030L], [record.NeedPopupPrizes.Dequeue().Key, record.NeedPopupPrizes.Dequeue().Key]);
        Assert.Equal((1000, 0L), (record.NeedPopupCourseResult.Peek().t1.EventPoint, record.NeedPopupCourseResult.Peek().t2));
        // The next prize must lie above the given total: a prize at exactly that total is skipped.
        Assert.Equal(5000, record.GetNextTotalScoreReward(1030)!.Value.t1);
        Assert.Null(record.GetNextTotalScoreReward(5000));

        // The gems are read after the battles, so the check covers just what the two following
        // calls add together.
        var gems = player.Resources.Gems!.Amount;
        record.GivePrizes(player, 10);
        record.GivePrizes(player, 10);
        Assert.Equal(gems + 10, player.Resources.Gems.Amount);
    }

    [Fact]
    public void A_worse_run_does_not_lower_the_best_result()
    {
        // These three runs use up the whole stock of challenges, as the clock stands still. A
        // fourth one would need a refill or more time.
        foreach (var (rank, score) in new[] { (ScoreEventCourseRank.C, 100), (ScoreEventCourseRank.C, 0), (ScoreEventCourseRank.B, 0) })
        {
            record.StartCourse(rank, 5);
            for (var stage = 0; stage < 3; stage++)
                Fight(3 * ((int)rank - 1) + stage, score);
        }
        Assert.Equal((1000, 1000), (record.HighEventPoint, record.CourseResults[ScoreEventCourseRank.C].EventPoint));
    }

    [Fact]
    public void The_last_stage_of_a_course_has_no_next_stage()
    {
        // The third stage gives -1 although the next id exists, because that stage belongs to
        // another course.
        Assert.Equal(
            [FIRST_STAGE_ID + 1, FIRST_STAGE_ID + 2, -1, FIRST_STAGE_ID + 4],
            Enumerable.Range(FIRST_STAGE_ID, 4).Select(ScoreEventStoryData.Instance.GetNextStageId));
        Assert.Equal($"Masters/ScoreEventPlayer/{EVENT_ID}/s{FIRST_STAGE_ID + 4}.bytes", AllStoryData.StageIdToFilename(FIRST_STAGE_ID + 4));
    }

    [Fact]
    public void Only_the_next_stage_counts_and_only_during_the_event()
    {
        Assert.Throws<InvalidOperationException>(() => Fight(0, 100));
        record.StartCourse(ScoreEventCourseRank.B, 5);
        Assert.Throws<InvalidOperationException>(() => record.StartCourse(ScoreEventCourseRank.B, 5));
        Assert.Throws<InvalidOperationException>(record.ContinueCourse);
        // This is the second stage of the course, but the first hasn't been fought.
        Assert.Throws<ArgumentException>(() => Fight(4, 100));
        // The refused calls must not cost a challenge: just the one successful start has been
        // paid.
        Assert.Equal(2, record.ChallengeResource.Amount);

        // The end date itself is already outside the event. A battle then gives null instead of an
        // exception, and the run stays as it was.
        clock.UtcNow = chapter.EndDate;
        Assert.Null(Fight(3, 100));
        Assert.Equal((0L, 0), (record.TotalEventPoint, record.CurrentCourseResult!.StageResults.Count));
    }

    [Fact]
    public void Retiring_from_a_course_keeps_the_points_earned_so_far()
    {
        record.StartCourse(ScoreEventCourseRank.A, 5);
        Fight(6, 100);
        record.RetireCourse();

        // The points of the finished stage remain, but an unfinished course sets no best result.
        Assert.Equal((10L, 0L), (record.TotalEventPoint, record.HighEventPoint));
        Assert.Single(record.CourseResults);
        Assert.Throws<InvalidOperationException>(record.RetireCourse);
    }

    [Fact]
    public void An_unfinished_run_is_restored_from_the_save()
    {
        var saved = player.GetScoreEvent(EVENT_ID);
        // The largest int as the seed shows that it is saved without loss.
        saved.StartCourse(ScoreEventCourseRank.C, int.MaxValue);
        saved.ProcessBattleResult(player, FIRST_STAGE_ID, CreateResult(70));

        var run = Reload().GetScoreEvent(EVENT_ID);
        Assert.Equal(Make.SerializeToString(saved), Make.SerializeToString(run));
        // A score of 70 is below the grade's limit of 100, yet the run moves on to the second
        // stage.
        Assert.Equal((FIRST_STAGE_ID + 1, 2), (run.GetCurrentStory()!.Id, run.ChallengeResource.Amount));
        Assert.Equal(int.MaxValue, run.CurrentCourseResult!.GetRngSeedForStage(1));
    }

    [Fact]
    public void Prizes_and_results_not_yet_shown_are_restored_from_the_save()
    {
        var saved = player.GetScoreEvent(EVENT_ID);
        saved.StartCourse(ScoreEventCourseRank.C, 5);
        for (var stage = 0; stage < 3; stage++)
            saved.ProcessBattleResult(player, FIRST_STAGE_ID + stage, CreateResult(100));
        // This prize counts as shown once it is dequeued, so it must be missing after loading
        // while the other one remains.
        Assert.Equal(10, saved.NeedPopupPrizes.Dequeue().Key);

        var loaded = Reload().GetScoreEvent(EVENT_ID);
        Assert.Equal(1030, Assert.Single(loaded.NeedPopupPrizes).Key);
        var restored = Assert.Single(loaded.NeedPopupCourseResult);
        Assert.Equal((1000, 0L), (restored.t1.EventPoint, restored.t2));
    }

    [Fact]
    public void A_challenge_spent_from_a_full_stock_takes_the_full_recovery_time()
    {
        // Waiting with a full stock must not count. The time runs from the first payment: seven
        // hours later nothing has been regained, and one challenge returns after eight hours and a
        // second.
        clock.UtcNow = clock.UtcNow.AddHours(7);
        record.PayPlayCost();
        clock.UtcNow = clock.UtcNow.AddHours(7);
        record.PayPlayCost();
        Assert.Equal(1, record.ChallengeResource.Amount);
        clock.UtcNow = clock.UtcNow.AddHours(1).AddSeconds(1);
        Assert.Equal(2, record.ChallengeResource.Amount);
    }

    [Fact]
    public void The_preview_of_the_play_cost_matches_the_actual_payment()
    {
        for (var remainingTries = ScoreEventPlayer.RESOURCE_MAX; remainingTries > 0; remainingTries--)
        {
            // The last payment comes four hours after the first, too early for a challenge to
            // recover and disturb the count.
            clock.UtcNow = clock.UtcNow.AddHours(2);
            // The preview must leave the record unchanged, or the payment that follows would take
            // a second challenge.
            var preview = record.GetResourceAfterPayment();
            record.PayPlayCost();
            Assert.Equal((remainingTries - 1, preview.GetRemainingTime()), (preview.Amount, record.ChallengeResource.GetRemainingTime()));
        }
    }

    [Fact]
    public void Challenge_refills_cost_an_item_or_gems_and_never_exceed_the_maximum()
    {
        player.ItemBox.AddItem(ItemBox.CategoryType.ResourceRecoveryItem, RECOVERY_ITEM_ID, 2, ResourceChangeReason.UNKNOWN);
        player.ItemBox.AddItem(ItemBox.CategoryType.ResourceRecoveryItem, RECOVERY_ITEM_ID + 1, 1, ResourceChangeReason.UNKNOWN);
        // 19 gems pay for one refill at 10 gems but not for two.
        player.Resources.Gems!.SetAmount(19);
        record.PayPlayCost();
        // The stock is 2 of 3, and the item restores 2. It is refused rather than partly wasted,
        // and works after the next payment, when 1 + 2 = 3.
        Assert.False(record.TryRecoveryChallengeResource(player, RECOVERY_ITEM_ID));
        // This item belongs to another event.
        Assert.False(record.TryRecoveryChallengeResource(player, RECOVERY_ITEM_ID + 1));
        record.PayPlayCost();
        Assert.True(record.TryRecoveryChallengeResource(player, RECOVERY_ITEM_ID));
        Assert.Equal((3, 1), (record.ChallengeResource.Amount, player.ItemBox.GetItemCount(ItemBox.CategoryType.ResourceRecoveryItem, RECOVERY_ITEM_ID)));

        record.ChallengeResource.Clear();
        Assert.Throws<InvalidOperationException>(record.PayPlayCost);
        Assert.True(record.TryRecoveryChallengeResource(player));
        // The stock is full again, and the remaining 9 gems wouldn't be enough either.
        Assert.False(record.TryRecoveryChallengeResource(player));
        Assert.Equal((3, 9), (record.ChallengeResource.Amount, player.Resources.Gems.Amount));
    }

    /// <summary>
    /// Minute 1440 is the end date and 2880 the close date. The results are being aggregated at the
    /// end but no longer ten minutes later, and a closed event doesn't count as released any more.
    /// </summary>
    [Theory]
    [InlineData(-1, false, false, false, false, false)]
    [InlineData(0, true, true, false, false, false)]
    [InlineData(1440, true, false, true, true, false)]
    [InlineData(1450, true, false, true, false, false)]
    [InlineData(2880, false, false, true, false, true)]
    public void Event_periods_begin_exactly_at_their_dates(int minute, bool isReleased, bool isPlayable, bool isEnd, bool isAggregating, bool isClosed)
    {
        clock.UtcNow = chapter.ReleaseDate.AddMinutes(minute);
        Assert.Equal(
            (isReleased, isPlayable, isEnd, isAggregating, isClosed),
            (chapter.IsReleased(), chapter.IsPlayable(), chapter.IsEnd(), chapter.IsAggregating(), chapter.IsClosed()));
    }

    [Fact]
    public void An_event_season_without_an_end_can_be_serialized()
    {
        var seasons = new EventSeasonList { new() { Term = new(chapter.ReleaseDate, null) } };

        var season = Assert.Single(SerializeUtils.GetObject<EventSeasonList>(SerializeUtils.GetByteArray(seasons))!);
        Assert.Equal(chapter.ReleaseDate, season.StartDate);
        // The missing end survives loading. Reading EndDate then throws, so code that handles
        // seasons must allow for an open term.
        Assert.Throws<InvalidOperationException>(() => season.EndDate);
    }

    /// <summary>
    /// The event id goes into intParam1, which ties the item to a single event.
    /// </summary>
    private static void AddRecoveryItemType(int id, int value, int eventId)
        => Master<ResourceRecoveryItemType>.Add(id, SampleTable.Create(builder => ResourceRecoveryItemType.CreateResourceRecoveryItemType(
            builder, id: id, resourceType: ResourceType.ScoreEventResource, value: value, intParam1: eventId)));

    /// <summary>Saves the player's <see cref="LocalPlayerData"/>, which includes his score events, and loads it into a new player.</summary>
    private Player Reload()
    {
        // The new player is set up like the first one, since the save restores just the local
        // data. The master tables stay loaded in between.
        var loaded = new Player { Id = 1, Field = new Field(), Resources = new UserResources(1), Teams = { new Team { MaxCards = 2 } } };
        SerializeUtils.GetObject<LocalPlayerData>(SerializeUtils.GetByteArray(new LocalPlayerData(player)))!.CopyTo(loaded);
        return loaded;
    }

    /// <summary>
    /// The three arrays belong together by index, one entry for each card, so the score of the only
    /// card is the whole team's.
    /// </summary>
    private static BattleResult CreateResult(long score) => new() { TeamCardTypeIds = [CARD_ID], TeamCardLimitBreakCounts = [0], TeamScores = [score] };

    /// <summary>
    /// The index runs through the courses: 0 to 2 are rank C, 3 to 5 rank B and 6 to 8 rank A.
    /// </summary>
    private ScoreEventStageResult? Fight(int stageIndex, long score) => record.ProcessBattleResult(player, FIRST_STAGE_ID + stageIndex, CreateResult(score));
}

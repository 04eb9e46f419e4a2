/*
 * Checks when the ranking, prize, tournament and league singletons answer from what they hold and
 * when they go back to the server. The test plays the server: a request leaves through a
 * singleton, Respond or RespondWithError delivers the answer, and a callback records what arrived.
 * A callback that runs without such a call was served from held data, so the recorded lists show
 * both the values and where they came from. Expiry is tested by moving the server time or a cached
 * timestamp instead of waiting. The singletons are shared, and xUnit doesn't run tests of one
 * collection in parallel.
 */
namespace Tovari;

/// <summary>Tests rankings and their prizes, how both are cached, and the player's state in tournaments and leagues.</summary>
[Collection("Shared state")]
public sealed class RankingCacheTests : OnlineTest
{
    private const int EventId = 3001;

    /// <summary>
    /// Holds the ranks in the order in which the callbacks received them; a failed request adds −1.
    /// xUnit creates a new instance for each test, so the list starts empty.
    /// </summary>
    private readonly List<int> receivedRanks = [];

    public RankingCacheTests()
    {
        RegisterService(new ScoreEventServiceExecutor());
        RegisterService(new CampaignServiceExecutor());
    }

    [Fact]
    public void Ranking_button_is_disabled_while_the_final_ranking_is_calculated()
    {
        // Takes the chapter that closes last and starts one minute before its end, when the button
        // must still work.
        var chapter = Master<ScoreEventStoryChapter>.GetList().MaxBy(static chapter => chapter.CloseDate)!;
        session.CurrentServerTime = chapter.EndDate.AddMinutes(-1);
        new ScoreEventMainUIAction(chapter.Id, isAfterBattle: false).Perform();
        Respond<ScoreEventGetPlayerCommand>(new ScoreEventPlayer(Player.Instance!.Id, chapter.Id));
        var ranking = GUIViewNGUI.GetFirstView<ScoreEventMainUIView>()!.RootObject!.FindInChildren("RankingButton")!.GetComponent<VKUIButtonComponent>()!;
        Assert.True(ranking.IsEnabled);
        session.CurrentServerTime = chapter.EndDate;
        // The view is already open with the button enabled, so it needs a step to notice the new
        // time.
        Step(0.5f);
        Assert.False(ranking.IsEnabled);
        session.CurrentServerTime += ScoreEventStoryChapter.AGGREGATE_TIME_SPAN;
        Step(0.5f);
        Assert.True(ranking.IsEnabled);
    }

    [Fact]
    public void Ranking_is_cached_until_it_expires_but_failures_are_not_cached()
    {
        RequestRank();
        Respond<ScoreEventGetRankingDataCommand>(CreateRanking(7));
        // No answer is delivered for this request, so the second 7 must come from the cache.
        RequestRank();
        Assert.Equal([7, 7], receivedRanks);

        // Moving the cached entry's own timestamp back by the whole expiry time makes it stale at
        // once, without touching the clock.
        ScoreEventRankingCache.Instance.GetData(EventId, ScoreEventRankingType.TotalScore, ScoreEventRankingFocusType.All, forceUseCache: true, known =>
            known!.CachedDateTime -= RankingCache<int, ScoreEventRankingData>.CACHE_EXPIRE_TIME);
        RequestRank();
        RespondWithError<ScoreEventGetRankingDataCommand>();
        // The failure was reported as −1. If it had been cached, this request would yield −1 again
        // instead of waiting for the answer with rank 3.
        RequestRank();
        Respond<ScoreEventGetRankingDataCommand>(CreateRanking(3));
        Assert.Equal([7, 7, -1, 3], receivedRanks);
    }

    [Fact]
    public void Clear_time_cache_holds_two_rankings_and_drops_the_oldest()
    {
        // Each rank is stage plus version, which makes the answers recognisable: 101, 106 and 102.
        // Stage 101 appears with two versions, so the version must be part of the cache's key.
        foreach (var (stage, version) in ((int, int)[])[(101, 0), (101, 5), (102, 0)])
        {
            StageClearTimeRankingCache.Instance.GetMyRank(stage, version, receivedRanks.Add);
            Respond<GetStageClearTimeRankingDataCommand>(new StageClearTimeRankingData(stage, null, new() { Rank = stage + version }, -1));
        }
        StageClearTimeRankingCache.Instance.GetMyRank(101, 5, receivedRanks.Add);
        StageClearTimeRankingCache.Instance.GetMyRank(102, 0, receivedRanks.Add);
        Assert.Equal([101, 106, 102, 106, 102], receivedRanks);
        // The third ranking has pushed out (101, 0). This request therefore needs the server, and
        // as no answer is delivered, the count stays at 5.
        StageClearTimeRankingCache.Instance.GetMyRank(101, 0, receivedRanks.Add);
        Assert.Equal(5, receivedRanks.Count);
    }

    [Fact]
    public void Stages_with_prizes_are_requested_again_after_their_periods_end()
    {
        var found = new List<int>();
        RequestStages();
        Respond<GetStageIdListHasClearTimeRankingPrizeCommand>(CreatePeriods(101, TimeSpan.FromDays(-1)));
        // The period ended a day ago, yet an immediate repeat is still served from the cache. Only
        // after the two-hour jump is the list requested again.
        RequestStages();
        session.CurrentServerTime += TimeSpan.FromHours(2);
        RequestStages();
        Respond<GetStageIdListHasClearTimeRankingPrizeCommand>(CreatePeriods(102, TimeSpan.FromDays(7)));
        // Stage 102 has a period that ends in seven days, so the same jump leaves this list valid,
        // and 102 is recorded again without a new answer.
        session.CurrentServerTime += TimeSpan.FromHours(2);
        RequestStages();
        Assert.Equal([101, 101, 102, 102], found);

        void RequestStages() => StageClearTimeRankingPrizeCache.Instance.GetStageList(stages => found.AddRange(stages.Keys));

        static List<StageClearTimeRankingPrizeHeaderData> CreatePeriods(int stage, TimeSpan left)
            => [new() { StageId = stage, SnapshotTimestamp = TimeService.GetCurrentServerTime() + left }];
    }

    [Fact]
    public void Clear_time_prizes_are_hidden_until_their_period_begins()
    {
        var now = TimeService.GetCurrentServerTime();
        var found = new List<int?>();
        // The list must be loaded first, because the GetStageData calls below get no answers of
        // their own.
        StageClearTimeRankingPrizeCache.Instance.GetStageList(static _ => { });
        Respond<GetStageIdListHasClearTimeRankingPrizeCommand>(new List<StageClearTimeRankingPrizeHeaderData>
        {
            new() { StageId = 101, DisplayStartTimestamp = now, SnapshotTimestamp = now.AddDays(7) },
            new() { StageId = 102, DisplayStartTimestamp = now.AddDays(1), SnapshotTimestamp = now.AddDays(7) },
        });
        foreach (var stage in (int[])[101, 102, 103])
            StageClearTimeRankingPrizeCache.Instance.GetStageData(stage, prize => found.Add(prize?.StageId));
        // Stage 102 is listed but begins tomorrow, and 103 isn't listed at all; both give null.
        Assert.Equal([101, null, null], found);
    }

    [Fact]
    public void Tournament_wins_count_once_and_tournaments_require_a_castle_level()
    {
        var (player, summary, callbackCalls) = (Player.Instance!, new TournamentSummaryData { PendingWinCount = 3 }, 0);
        // Processes the same summary twice; a count of 6 would mean that its pending wins were
        // added again.
        for (var i = 0; i < 2; i++)
            TournamentDataGetter.Instance.ProcessPendingWins(summary);
        Assert.Equal(3, player.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.WinTournamentBattle)));

        // The callback is held back while the castle's level is too low. Once the castle has level
        // 9, the overload without a summary runs it at once, with no answer from the server.
        TournamentSummaryDataCache.Instance.UpdateToExecute(summary, _ => callbackCalls++);
        Assert.Equal(0, callbackCalls);
        player.Field.OverwriteMapElement(player.Field.Castle!, 9, player.Field.Castle!.MapPosition, BuildingState.Normal, TimeService.UtcNow);
        TournamentSummaryDataCache.Instance.UpdateToExecute(_ => callbackCalls++);
        Assert.Equal(1, callbackCalls);
    }

    [Fact]
    public void League_introduction_state_is_stored_per_account()
    {
        LeagueFirstViewManager.Instance.Data.IsFirstView = false;
        LeagueFirstViewManager.Instance.Save();
        var previousPlayer = Player.Instance!;
        // Another id is enough to get a fresh state. Switching back must show the saved false
        // again, so the second account must not replace the first one's state.
        Player.Instance = new Player { Id = previousPlayer.Id + 1 };
        Assert.True(LeagueFirstViewManager.Instance.Data.IsFirstView);
        Player.Instance = previousPlayer;
        Assert.False(LeagueFirstViewManager.Instance.Data.IsFirstView);
    }

    private static ScoreEventRankingData CreateRanking(int rank) => new(EventId, null, new() { Rank = rank }, -1, null);

    private void RequestRank() => ScoreEventRankingCache.Instance.GetMyRank(EventId, ScoreEventRankingType.TotalScore, ScoreEventRankingFocusType.All, receivedRanks.Add);
}

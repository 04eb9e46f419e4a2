/*
 * Checks how long two ranking caches keep an answer and when they need the server again. Ask or
 * GetMyRank makes a request, Answer or Fail plays the server's part, and the callbacks append
 * their ranks to one shared list. Where neither follows a request, a new entry in the list can
 * only come from the cache.
 */
namespace Tovari;

/// <summary>What the game keeps of rankings, and when it asks again.</summary>
[Collection("Clock")]
public sealed class RankingTests : OnlineStage
{
    private const int EventId = 3001;

    private readonly List<int> ranks = [];

    public RankingTests()
    {
        Introduce(new ScoreEventServiceExecutor());
        Introduce(new CampaignServiceExecutor());
    }

    [Fact]
    public void A_ranking_is_good_for_a_minute_and_a_refused_one_for_nothing()
    {
        Ask();
        Answer<ScoreEventGetRankingDataCommand>(CreateRanking(7));
        Ask();
        Assert.Equal([7, 7], ranks);

        // Ages the cached entry by the whole expiry time, so the next Ask must go to the server.
        ScoreEventRankingCache.Instance.GetData(EventId, ScoreEventRankingType.TotalScore, ScoreEventRankingFocusType.All, forceUseCache: true, known =>
            known!.CachedDateTime -= RankingCache<int, ScoreEventRankingData>.CACHE_EXPIRE_TIME);
        Ask();
        Fail<ScoreEventGetRankingDataCommand>();
        // The refusal gave −1 but left nothing behind, so this Ask sends a new request.
        Ask();
        Answer<ScoreEventGetRankingDataCommand>(CreateRanking(3));
        Assert.Equal([7, 7, -1, 3], ranks);
    }

    [Fact]
    public void Two_stages_are_kept_and_a_third_one_drops_the_oldest()
    {
        foreach (var (stage, version) in ((int, int)[])[(101, 0), (101, 5), (102, 0)])
        {
            StageClearTimeRankingCache.Instance.GetMyRank(stage, version, ranks.Add);
            Answer<GetStageClearTimeRankingDataCommand>(new StageClearTimeRankingData(stage, null, new() { Rank = stage + version }, -1));
        }
        StageClearTimeRankingCache.Instance.GetMyRank(101, 5, ranks.Add);
        StageClearTimeRankingCache.Instance.GetMyRank(102, 0, ranks.Add);
        Assert.Equal([101, 106, 102, 106, 102], ranks);
        // The pair (101, 0) was stored first and is gone, so its callback gets nothing and the
        // count stays at 5.
        StageClearTimeRankingCache.Instance.GetMyRank(101, 0, ranks.Add);
        Assert.Equal(5, ranks.Count);
    }

    private static ScoreEventRankingData CreateRanking(int rank) => new(EventId, null, new() { Rank = rank }, -1, null);

    private void Ask() => ScoreEventRankingCache.Instance.GetMyRank(EventId, ScoreEventRankingType.TotalScore, ScoreEventRankingFocusType.All, ranks.Add);
}

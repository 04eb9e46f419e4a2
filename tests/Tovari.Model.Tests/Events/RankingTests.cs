/*
 * Checks how a score event ranking splits its rows into pages of twenty, finds the player's own
 * row, and behaves when it has no rows.
 */
namespace Tovari;

public class RankingTests
{
    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(20, 19, 0, 1)]
    [InlineData(41, 20, 1, 3)]
    [InlineData(41, -1, -1, 3)]
    public void Rankings_are_shown_in_pages_of_twenty(int count, int own, int ownPage, int pages)
    {
        // Row i has rank i + 1. If own is no valid index, as with -1 or an empty list, the
        // separate row of rank 900 must be returned instead. Own index 20 is the 21st row and thus
        // on page 1, and 41 rows need three pages.
        var rows = Enumerable.Range(1, count).Select(r => new ScoreEventRankingUserData { Rank = r }).ToArray();
        var separateRow = new ScoreEventRankingUserData { Rank = 900 };
        var ranking = new ScoreEventRankingData(7, rows, separateRow, own, null);

        Assert.Equal((ownPage, pages), (ranking.MyPageIndex, ranking.GetPageCount()));
        Assert.Equal(own >= 0 && own < count ? own + 1 : 900, ranking.Myself!.Rank);
        Assert.Equal(count, ranking.Border?.Rank ?? 0);
    }

    [Fact]
    public void An_empty_ranking_has_no_pages()
    {
        var ranking = new ScoreEventRankingData(7);

        Assert.Equal((-1, 0), (ranking.MyPageIndex, ranking.GetPageCount()));
        Assert.Null(ranking.Myself);
        Assert.Null(ranking.Border);
        // Missing rows must stay null after loading and not become an empty array.
        Assert.Null(SerializeUtils.GetObject<ScoreEventRankingData>(SerializeUtils.GetByteArray(ranking))!.Rankers);
    }
}

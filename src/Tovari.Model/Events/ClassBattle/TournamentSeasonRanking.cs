namespace Tovari;

[WireType]
public class TournamentSeasonRankingUser
{
    public TournamentSeasonRankingUser()
    {
    }

    public TournamentSeasonRankingUser(int rank, int leaderCardTypeId, string userName, int rate)
        => (Rank, LeaderCardTypeId, UserName, Rate) = (rank, leaderCardTypeId, userName, rate);

    public int Rank { get; set; }

    public int LeaderCardTypeId { get; set; }

    public string? UserName { get; set; }

    public int Rate { get; set; }
}

/// <summary>What is known of a season's ranking before any page of it.</summary>
[WireType]
public class TournamentSeasonRankingHeader
{
    public TournamentSeasonRankingHeader()
    {
    }

    /// <summary>A season that doesn't exist.</summary>
    /// <param name="isInvalid">Always true.</param>
    public TournamentSeasonRankingHeader(bool isInvalid) : this(DateTime.MinValue, DateTime.MinValue, false, false)
        => IsInvalid = isInvalid ? true : throw new ArgumentException("Unexpected argment !! isInvalid=" + isInvalid);

    /// <summary>One whose places aren't counted yet.</summary>
    public TournamentSeasonRankingHeader(DateTime startDate, DateTime endDate, bool hasPrev, bool hasNext)
        => (StartDate, EndDate, HasPrev, HasNext, InAggregating, MyRowIndex) = (startDate, endDate, hasPrev, hasNext, true, -1);

    public TournamentSeasonRankingHeader(DateTime startDate, DateTime endDate, TournamentSeasonRankingUser? border, TournamentSeasonRankingUser? myself,
        int myPageIndex, int myRowIndex, bool hasPrev, bool hasNext)
    {
        (StartDate, EndDate, Border, Myself) = (startDate, endDate, border, myself);
        (MyPageIndex, MyRowIndex, HasPrev, HasNext) = (myPageIndex, myRowIndex, hasPrev, hasNext);
    }

    public bool IsInvalid { get; set; }

    public DateTime StartDate { get; set; }

    public DateTime EndDate { get; set; }

    /// <summary>Somebody to compare with, for those whose own page can't be shown.</summary>
    public TournamentSeasonRankingUser? Border { get; set; }

    public TournamentSeasonRankingUser? Myself { get; set; }

    public bool InAggregating { get; set; }

    public int MyPageIndex { get; set; }

    /// <summary>−1 for none.</summary>
    public int MyRowIndex { get; set; }

    /// <summary>There is an earlier season.</summary>
    public bool HasPrev { get; set; }

    public bool HasNext { get; set; }
}

[WireType]
public class TournamentSeasonRankingPage
{
    public const int COUNT_PER_PAGE = 20;

    public TournamentSeasonRankingPage()
    {
    }

    public TournamentSeasonRankingPage(List<TournamentSeasonRankingUser> ranking, bool hasPrev, bool hasNext)
        => (Ranking, HasPrev, HasNext) = ([.. ranking], hasPrev, hasNext);

    public TournamentSeasonRankingUser[]? Ranking { get; set; }

    public bool HasPrev { get; set; }

    public bool HasNext { get; set; }
}

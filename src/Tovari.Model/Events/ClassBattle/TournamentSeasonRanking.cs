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

/// <summary>General data about a season's ranking, without its pages.</summary>
[WireType]
public class TournamentSeasonRankingHeader
{
    public TournamentSeasonRankingHeader()
    {
    }

    /// <summary>Creates an invalid header, which belongs to no season.</summary>
    /// <param name="isInvalid">Must be true.</param>
    public TournamentSeasonRankingHeader(bool isInvalid) : this(DateTime.MinValue, DateTime.MinValue, false, false)
        => IsInvalid = isInvalid ? true : throw new ArgumentException("Unexpected argment !! isInvalid=" + isInvalid);

    /// <summary>Creates the header for a season whose ranking is still being calculated.</summary>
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

    /// <summary>
    /// Another user to show above the player. If set, the button that jumps to the player shows only these two instead of a page of the ranking.
    /// </summary>
    public TournamentSeasonRankingUser? Border { get; set; }

    public TournamentSeasonRankingUser? Myself { get; set; }

    public bool InAggregating { get; set; }

    public int MyPageIndex { get; set; }

    /// <summary>Index of the player's row on page <see cref="MyPageIndex"/>; −1 for none.</summary>
    public int MyRowIndex { get; set; }

    /// <summary>Whether there is an earlier season.</summary>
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

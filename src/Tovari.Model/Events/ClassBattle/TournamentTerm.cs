namespace Tovari;

/// <summary>One of the player's tournaments, with the rounds that he has reached.</summary>
[WireType]
public class TournamentTerm
{
    public TournamentTermUser TermUser { get; set; } = new();

    public ItemSet? PrizeItemSet { get; set; }

    public List<TournamentRound> Rounds { get; set; } = [];
}

[WireType]
public class TournamentRound
{
    public int Round { get; set; }

    public TournamentRoundUser MyRoundUser { get; set; } = new();

    /// <summary>Null if there was no opponent.</summary>
    public TournamentRoundUser? EnemyRoundUser { get; set; }

    public DateTime StartDate { get; set; }

    public DateTime EndDate { get; set; }

    /// <summary>Whether the round has been decided.</summary>
    public bool IsFinished { get; set; }

    /// <summary>Whether the round's time is over, even if the server hasn't decided the round yet.</summary>
    public bool IsEnd => EndDate <= TimeService.UtcNow;

    /// <summary>Whether the player has neither an opponent nor a win in this round. The result window then shows that the season has ended.</summary>
    public bool IsForceFinished => EnemyRoundUser == null && !MyRoundUser.IsWin;
}

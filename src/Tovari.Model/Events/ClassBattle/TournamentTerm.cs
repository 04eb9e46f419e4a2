namespace Tovari;

/// <summary>One tournament of the player, with all that he has fought in it.</summary>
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

    /// <summary>Null when nobody was left to fight.</summary>
    public TournamentRoundUser? EnemyRoundUser { get; set; }

    public DateTime StartDate { get; set; }

    public DateTime EndDate { get; set; }

    /// <summary>It is decided.</summary>
    public bool IsFinished { get; set; }

    public bool IsEnd => EndDate <= TimeService.UtcNow;

    /// <summary>It ended without a battle, and not in the player's favour.</summary>
    public bool IsForceFinished => EnemyRoundUser == null && !MyRoundUser.IsWin;
}

namespace Tovari;

/// <summary>How a player fared in one tournament.</summary>
[WireType]
public class TournamentTermUser
{
    public DateTime StartDate { get; set; }

    public DateTime EndDate { get; set; }

    public long TermUserId { get; set; }

    /// <summary>The one that the player has reached: 1 is the first round, 3 the final.</summary>
    public int Round { get; set; }

    public int WinCount { get; set; }

    /// <summary>How many rounds there are.</summary>
    public int TotalRount { get; set; }

    public int StartTournamentRate { get; set; }

    public int EndTournamentRate { get; set; }

    /// <summary>For the player, whoever goes on.</summary>
    public bool IsFinished { get; set; }

    public bool IsReceivedPrize { get; set; }

    public bool HasPrize { get; set; }

    public TournamentClass TournamentClass { get; set; }

    public bool IsFinalRound => Round == TotalRount;
}

namespace Tovari;

/// <summary>A player's progress or result in one tournament.</summary>
[WireType]
public class TournamentTermUser
{
    public DateTime StartDate { get; set; }

    public DateTime EndDate { get; set; }

    /// <summary>Id of the player's participation in the tournament, not of a user.</summary>
    public long TermUserId { get; set; }

    /// <summary>The round that the player has reached, from 1. The final has the number <see cref="TotalRount"/>.</summary>
    public int Round { get; set; }

    public int WinCount { get; set; }

    /// <summary>Number of rounds in the tournament.</summary>
    public int TotalRount { get; set; }

    public int StartTournamentRate { get; set; }

    public int EndTournamentRate { get; set; }

    /// <summary>Whether the tournament is over for this player, even if others continue.</summary>
    public bool IsFinished { get; set; }

    public bool IsReceivedPrize { get; set; }

    public bool HasPrize { get; set; }

    public TournamentClass TournamentClass { get; set; }

    public bool IsFinalRound => Round == TotalRount;
}

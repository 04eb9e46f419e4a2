namespace Tovari;

/// <summary>How the player stands in the tournament of these days.</summary>
[WireType]
public class TournamentSummaryData
{
    public bool CanAttack { get; set; }

    /// <summary>Takes part in the next term.</summary>
    public bool IsEntry { get; set; }

    /// <summary>Wants to be told in town.</summary>
    public bool IsNotifyTown { get; set; }

    /// <summary>−1 while none runs for the player.</summary>
    public long TermUserId { get; set; } = -1;

    public int FinishedRoundCount { get; set; }

    /// <summary>The result that the player hasn't seen yet.</summary>
    public TournamentResultPopupData? ResultPopupData { get; set; }

    public TournamentSeasonResultPopupData? SeasonResultPopupData { get; set; }

    /// <summary>Wins that don't count for quests yet.</summary>
    public int PendingWinCount { get; set; }

    public bool HasRound => TermUserId != -1;

    public bool HasResultPopup => ResultPopupData != null;
}

[WireType]
public class TournamentResultPopupData
{
    public long TermUserId { get; set; }

    /// <summary>The one that shows first.</summary>
    public int Round { get; set; }

    public TournamentClass ChangeFromClass { get; set; }
}

[WireType]
public class TournamentSeasonResultPopupData
{
    public int LastRate { get; set; }

    public int Rank { get; set; }

    public int BestRate { get; set; }

    public int NextRate { get; set; }

    public TournamentClass BestClass { get; set; }

    public TournamentClass NextClass { get; set; }

    public DateTime StartDate { get; set; }

    public DateTime EndDate { get; set; }
}

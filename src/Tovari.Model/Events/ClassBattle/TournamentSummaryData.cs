namespace Tovari;

/// <summary>The player's state in the tournaments.</summary>
[WireType]
public class TournamentSummaryData
{
    public bool CanAttack { get; set; }

    /// <summary>Whether the player takes part in the next tournament.</summary>
    public bool IsEntry { get; set; }

    /// <summary>Whether the player wants to see news of the tournament on the home screen.</summary>
    public bool IsNotifyTown { get; set; }

    /// <summary>Id of the player's running tournament; −1 for none.</summary>
    public long TermUserId { get; set; } = -1;

    public int FinishedRoundCount { get; set; }

    /// <summary>The result that the player hasn't seen yet.</summary>
    public TournamentResultPopupData? ResultPopupData { get; set; }

    public TournamentSeasonResultPopupData? SeasonResultPopupData { get; set; }

    /// <summary>Wins that haven't been counted for quests yet.</summary>
    public int PendingWinCount { get; set; }

    public bool HasRound => TermUserId != -1;

    public bool HasResultPopup => ResultPopupData != null;
}

[WireType]
public class TournamentResultPopupData
{
    public long TermUserId { get; set; }

    /// <summary>The round that the popup shows first.</summary>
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

namespace Tovari;

/// <summary>The player's state in the tournaments.</summary>
[WireType]
public class TournamentSummaryData
{
    public bool CanAttack { get; set; }

    /// <summary>Whether the player is registered for the next tournament.</summary>
    public bool IsEntry { get; set; }

    /// <summary>Whether the player wants to see news of the tournament on the home screen.</summary>
    public bool IsNotifyTown { get; set; }

    /// <summary>Id of the player's participation in the current tournament; −1 if he isn't competing.</summary>
    public long TermUserId { get; set; } = -1;

    public int FinishedRoundCount { get; set; }

    /// <summary>Result of a tournament that the player hasn't seen yet; null for none.</summary>
    public TournamentResultPopupData? ResultPopupData { get; set; }

    public TournamentSeasonResultPopupData? SeasonResultPopupData { get; set; }

    /// <summary>Number of wins that the client must still count for quests.</summary>
    public int PendingWinCount { get; set; }

    /// <summary>Whether the player is still competing in a tournament.</summary>
    public bool HasRound => TermUserId != -1;

    public bool HasResultPopup => ResultPopupData != null;
}

[WireType]
public class TournamentResultPopupData
{
    public long TermUserId { get; set; }

    /// <summary>The round that the popup shows first.</summary>
    public int Round { get; set; }

    /// <summary>The player's class before this result.</summary>
    public TournamentClass ChangeFromClass { get; set; }
}

[WireType]
public class TournamentSeasonResultPopupData
{
    /// <summary>Rating at the end of the season.</summary>
    public int LastRate { get; set; }

    public int Rank { get; set; }

    public int BestRate { get; set; }

    /// <summary>Rating with which the player starts the next season.</summary>
    public int NextRate { get; set; }

    public TournamentClass BestClass { get; set; }

    public TournamentClass NextClass { get; set; }

    public DateTime StartDate { get; set; }

    public DateTime EndDate { get; set; }
}

namespace Tovari;

/// <summary>How the player stands in the league of this season.</summary>
public class TournamentSummaryData
{
    public bool IsEntry { get; set; }

    public bool HasRound { get; set; }

    public bool CanAttack { get; set; }

    public bool HasResultPopup { get; set; }
}

/// <summary>Asks the server for the league's summary once and keeps it. Without the network there is none.</summary>
public class TournamentSummaryDataCache
{
    public static TournamentSummaryDataCache Instance { get; } = new();

    /// <summary>Whether the player has seen the last result.</summary>
    public bool IsOpenedResultPop { get; set; } = true;

    public void ClearData() => IsOpenedResultPop = true;

    public void UpdateToExecute(Action<TournamentSummaryData> callback)
    {
        if (GameLogicComponent.Instance?.UseNetwork() == true)
            throw new NotImplementedException();
    }
}

using Tovari.Engine;

namespace Tovari;

/// <summary>Asks the server for the league's summary once and keeps it. Without the network there is none.</summary>
public class TournamentSummaryDataCache
{
    public static TournamentSummaryDataCache Instance => World.Current.State<TournamentSummaryDataCache>();

    /// <summary>Whether the player has seen the last result.</summary>
    public bool IsOpenedResultPop { get; set; } = true;

    public void ClearData() => IsOpenedResultPop = true;

    public void UpdateToExecute(Action<TournamentSummaryData> callback)
    {
        if (GameLogicComponent.Instance?.UseNetwork() == true)
            throw new NotImplementedException();
    }
}

using Tovari.Engine;

namespace Tovari;

/// <summary>Asks the server for the tournament's summary once and keeps it. Without the network there is none.</summary>
public class TournamentSummaryDataCache
{
    private TournamentSummaryData? data;

    public static TournamentSummaryDataCache Instance => World.Current.State<TournamentSummaryDataCache>();

    /// <summary>Whether the player has seen the last result.</summary>
    public bool IsOpenedResultPop { get; set; } = true;

    public void ClearData() => (data, IsOpenedResultPop) = (null, true);

    /// <param name="callback">Isn't called before the player's castle lets him take part.</param>
    public void UpdateToExecute(Action<TournamentSummaryData> callback)
    {
        if (data != null)
        {
            Deliver(callback);
            return;
        }
        TournamentDataGetter.Instance.GetSummaryData(summary =>
        {
            IsOpenedResultPop = !summary.HasResultPopup;
            UpdateToExecute(summary, callback);
        });
    }

    /// <summary>Takes over what another answer has brought.</summary>
    /// <inheritdoc cref="UpdateToExecute(Action{TournamentSummaryData})"/>
    public void UpdateToExecute(TournamentSummaryData newData, Action<TournamentSummaryData> callback)
    {
        data = newData;
        Deliver(callback);
    }

    /// <summary>The same for the screen that shows the player his result.</summary>
    public void UpdateToExecuteByOpenResultPopup(Action<TournamentSummaryData> callback)
    {
        IsOpenedResultPop |= data != null;
        UpdateToExecute(callback);
    }

    private void Deliver(Action<TournamentSummaryData> callback)
    {
        if (Player.Instance?.Field.GetAnyMapElement<Castle>() is { IsReleasedLeague: true })
            callback(data!);
    }
}

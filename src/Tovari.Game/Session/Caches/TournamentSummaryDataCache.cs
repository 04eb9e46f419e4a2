using Tovari.Engine;

namespace Tovari;

/// <summary>Requests the tournament's summary from the server once and caches it. Without a server there is none.</summary>
public class TournamentSummaryDataCache
{
    private TournamentSummaryData? data;

    public static TournamentSummaryDataCache Instance => World.Current.State<TournamentSummaryDataCache>();

    /// <summary>Whether the player has seen the last result.</summary>
    public bool IsOpenedResultPop { get; set; } = true;

    public void ClearData() => (data, IsOpenedResultPop) = (null, true);

    /// <param name="callback">Not called while the player's castle is too low for tournaments.</param>
    public void UpdateToExecute(Action<TournamentSummaryData> callback)
    {
        if (data != null)
        {
            InvokeIfReleased(callback);
            return;
        }
        TournamentDataGetter.Instance.GetSummaryData(summary =>
        {
            IsOpenedResultPop = !summary.HasResultPopup;
            UpdateToExecute(summary, callback);
        });
    }

    /// <summary>Stores a summary that was part of another answer.</summary>
    /// <inheritdoc cref="UpdateToExecute(Action{TournamentSummaryData})"/>
    public void UpdateToExecute(TournamentSummaryData newData, Action<TournamentSummaryData> callback)
    {
        data = newData;
        InvokeIfReleased(callback);
    }

    /// <summary>Passes the summary to the callback and marks a cached result as seen. Called by the screen that shows the result.</summary>
    public void UpdateToExecuteByOpenResultPopup(Action<TournamentSummaryData> callback)
    {
        IsOpenedResultPop |= data != null;
        UpdateToExecute(callback);
    }

    private void InvokeIfReleased(Action<TournamentSummaryData> callback)
    {
        if (Player.Instance?.Field.GetAnyMapElement<Castle>() is { IsReleasedLeague: true })
            callback(data!);
    }
}

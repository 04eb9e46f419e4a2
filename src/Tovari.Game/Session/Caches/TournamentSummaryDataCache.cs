using Tovari.Engine;

namespace Tovari;

/// <summary>Caches the summary of the player's tournament. Without a server there is none.</summary>
public class TournamentSummaryDataCache
{
    private TournamentSummaryData? data;

    public static TournamentSummaryDataCache Instance => World.Current.State<TournamentSummaryDataCache>();

    /// <summary>False if this cache has loaded a summary with a new result that the player hasn't seen yet.</summary>
    public bool IsOpenedResultPop { get; set; } = true;

    public void ClearData() => (data, IsOpenedResultPop) = (null, true);

    /// <summary>Passes the summary to the callback. If none is cached, requests it first.</summary>
    /// <param name="callback">Not called after an error, or while the player's castle level is too low for tournaments.</param>
    public void UpdateToExecute(Action<TournamentSummaryData> callback)
    {
        if (data != null)
        {
            InvokeIfTournamentsUnlocked(callback);
            return;
        }
        TournamentDataGetter.Instance.GetSummaryData(summary =>
        {
            IsOpenedResultPop = !summary.HasResultPopup;
            UpdateToExecute(summary, callback);
        });
    }

    /// <summary>Stores a summary that the caller has already received from the server.</summary>
    /// <inheritdoc cref="UpdateToExecute(Action{TournamentSummaryData})"/>
    public void UpdateToExecute(TournamentSummaryData newData, Action<TournamentSummaryData> callback)
    {
        data = newData;
        InvokeIfTournamentsUnlocked(callback);
    }

    /// <summary>
    /// Like <see cref="UpdateToExecute(Action{TournamentSummaryData})"/>, but first marks the result in the cached summary as seen. Called when the
    /// result is shown.
    /// </summary>
    public void UpdateToExecuteByOpenResultPopup(Action<TournamentSummaryData> callback)
    {
        IsOpenedResultPop |= data != null;
        UpdateToExecute(callback);
    }

    private void InvokeIfTournamentsUnlocked(Action<TournamentSummaryData> callback)
    {
        // The same castle level unlocks leagues and tournaments.
        if (Player.Instance?.Field.GetAnyMapElement<Castle>() is { IsReleasedLeague: true })
            callback(data!);
    }
}

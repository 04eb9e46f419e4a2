using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Queries the server about tournaments. Some answers contain new wins, which are counted for quests. Wins received before the player's record is
/// loaded are counted with a later answer.
/// </summary>
public class TournamentDataGetter
{
    private int pendingWinCount;

    public static TournamentDataGetter Instance => World.Current.State<TournamentDataGetter>();

    /// <summary>Doesn't block the player's input while it waits for the answer. The other requests do.</summary>
    public void GetSummaryData(Action<TournamentSummaryData> callback)
    {
        var session = GameLogicComponent.Instance!;
        session.WhenAnsweredWithoutBlocking(session.ExecuteTournamentService(new GetSummaryTournamentDataCommand()), summary =>
        {
            ProcessPendingWins(summary);
            callback(summary);
        });
    }

    public void GetCurrentData(Action<TournamentCurrentData> callback) => Query(new GetCurrentTournamentDataCommand(), data =>
    {
        ProcessPendingWins(data.SummaryData);
        callback(data);
        AttributionUtils.TrackTournamentScore(data.TournamentUser.TournamentRate);
    });

    public void GetTournamentHistories(Action<List<TournamentTermUser>> callback) => Query(new GetTournamentHistoriesCommand(), callback);

    public void GetHistoryTerm(long termUserId, Action<TournamentTerm> callback) => Query(new GetTournamentTermCommand(termUserId), callback);

    public void ClearPendingWinCount() => pendingWinCount = 0;

    public void ProcessPendingWins(TournamentSummaryData summaryData)
    {
        pendingWinCount += summaryData.PendingWinCount;
        summaryData.PendingWinCount = 0;
        if (pendingWinCount <= 0 || Player.Instance?.QuestData is not { } quests)
            return;
        quests.UpdateWithCount(QuestConditionType.WinTournamentBattle, pendingWinCount, []);
        pendingWinCount = 0;
    }

    private static void Query<T>(ServiceFunctionCommand<T, TournamentService> command, Action<T> callback)
    {
        var session = GameLogicComponent.Instance!;
        session.WhenAnswered(session.ExecuteTournamentService(command), callback);
    }
}

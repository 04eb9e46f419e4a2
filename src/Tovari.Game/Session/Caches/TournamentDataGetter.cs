using Tovari.Engine;

namespace Tovari;

/// <summary>Fetches what the server knows of tournaments. Wins that it reports count for quests as soon as there is a player.</summary>
public class TournamentDataGetter
{
    private int pendingWinCount;

    public static TournamentDataGetter Instance => World.Current.State<TournamentDataGetter>();

    /// <summary>The player doesn't wait for it.</summary>
    public void GetSummaryData(Action<TournamentSummaryData> callback)
    {
        var session = GameLogicComponent.Instance!;
        session.OnAnswered(session.ExecuteTournamentService(new GetSummaryTournamentDataCommand()), summary =>
        {
            ProcessPendingWins(summary);
            callback(summary);
        });
    }

    /// <summary>The player waits for it, as for the next two.</summary>
    public void GetCurrentData(Action<TournamentCurrentData> callback) => Ask(new GetCurrentTournamentDataCommand(), data =>
    {
        ProcessPendingWins(data.SummaryData);
        callback(data);
        AttributionUtils.TrackTournamentScore(data.TournamentUser.TournamentRate);
    });

    public void GetTournamentHistories(Action<List<TournamentTermUser>> callback) => Ask(new GetTournamentHistoriesCommand(), callback);

    public void GetHistoryTerm(long termUserId, Action<TournamentTerm> callback) => Ask(new GetTournamentTermCommand(termUserId), callback);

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

    private static void Ask<T>(ServiceFunctionCommand<T, TournamentService> command, Action<T> callback)
    {
        var session = GameLogicComponent.Instance!;
        session.WhenAnswered(session.ExecuteTournamentService(command), callback);
    }
}

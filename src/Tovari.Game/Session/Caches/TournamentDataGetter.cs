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

    public void ProcessPendingWins(TournamentSummaryData summaryData)
    {
        pendingWinCount += summaryData.PendingWinCount;
        summaryData.PendingWinCount = 0;
        if (pendingWinCount <= 0 || Player.Instance?.QuestData is not { } quests)
            return;
        quests.UpdateWithCount(QuestConditionType.WinTournamentBattle, pendingWinCount, []);
        pendingWinCount = 0;
    }
}

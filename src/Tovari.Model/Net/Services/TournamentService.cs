namespace Tovari;

public interface TournamentService : Service
{
    TournamentSummaryData GetSummaryData();
}

/*
 * Tournament calls that clients make after the login, through a TournamentServiceExecutor. Methods
 * without a return value, such as Entry, can report a failure only by an exception, which the
 * client finds in the future's Exception.
 */
namespace Tovari;

public interface TournamentService : Service
{
    TournamentSummaryData GetSummaryData();

    TournamentCurrentData GetCurrentData();

    List<TournamentTermUser> GetHistories();

    TournamentTerm GetTerm(long termUserId);

    void Entry(bool isEntry);

    BattleTargetDetails RequestBattleStart();

    void CancelAutoEntry();

    void SetNotifyTown(bool isNotifyTown);

    void ReceivePrize(long termUserId);

    TournamentScoutResults Scout();

    void ReadFirstSenario();

    void SawResultPopup();

    void SawSeasonResultPopup();

    TournamentSeasonRankingPage GetTournamentSeasonRankingPage(int seasonIndex, int pageIndex);

    TournamentSeasonRankingHeader GetTournamentSeasonRankingHeader(int seasonIndex);
}

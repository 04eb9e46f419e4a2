/*
 * Declares the calls for a player's league: current state, matchings, battle start, prizes and
 * past results.
 */
namespace Tovari;

public interface LeagueService : Service
{
    LeagueUser GetLeagueUser();

    LeagueCurrentData GetCurrentData();

    LeagueCountData GetCurrentCount();

    LeagueMatching GetMatching(long matchingUserId);

    void ReceivePrize(long matchingUserId);

    BattleTargetDetails RequestBattleStart();

    LeagueHistorySummary[] GetLeagueHistorySummaries();
}

/*
 * Wraps the league operations as commands that each make one call to LeagueService. Two of them
 * name a league group by its id; the others have no arguments, so the service works out the player
 * and the current league itself. The service's return value is passed on as the result, except for
 * the prize, where the command supplies its own.
 */
namespace Tovari;

[WireType]
public class GetLeagueUserCommand : ServiceFunctionCommand<LeagueUser, LeagueService>
{
    public override LeagueUser Execute(LeagueService service) => service.GetLeagueUser();
}

[WireType]
public class GetCurrentLeagueDataCommand : ServiceFunctionCommand<LeagueCurrentData, LeagueService>
{
    public override LeagueCurrentData Execute(LeagueService service) => service.GetCurrentData();
}

[WireType]
public class GetCurrentLeagueCountCommand : ServiceFunctionCommand<LeagueCountData, LeagueService>
{
    public override LeagueCountData Execute(LeagueService service) => service.GetCurrentCount();
}

/// <summary>Gets one of the player's league groups, current or past.</summary>
/// <param name="matchingUserId">Id of a league group, not of a user.</param>
[WireType]
public class GetLeagueMatchingCommand(long matchingUserId) : ServiceFunctionCommand<LeagueMatching, LeagueService>
{
    private readonly long matchingUserId = matchingUserId;

    public override LeagueMatching Execute(LeagueService service) => service.GetMatching(matchingUserId);
}

/// <param name="matchingUserId">Id of a league group, not of a user.</param>
[WireType]
public class ReceiveLeaguePrizeCommand(long matchingUserId) : ServiceFunctionCommand<bool, LeagueService>
{
    private readonly long matchingUserId = matchingUserId;

    public override bool Execute(LeagueService service)
    {
        service.ReceivePrize(matchingUserId);
        // Reached only if ReceivePrize hasn't thrown, so true means that the call completed. It
        // also differs from false, the default value that a failed request has as its result.
        return true;
    }
}

/// <summary>
/// Takes no opponent as an argument: the service picks the target and returns its details.
/// </summary>
[WireType]
public class RequestLeagueBattleStartCommand : ServiceFunctionCommand<BattleTargetDetails, LeagueService>
{
    public override BattleTargetDetails Execute(LeagueService service) => service.RequestBattleStart();
}

[WireType]
public class GetLeagueHistorySummaryCommand : ServiceFunctionCommand<LeagueHistorySummary[], LeagueService>
{
    public override LeagueHistorySummary[] Execute(LeagueService service) => service.GetLeagueHistorySummaries();
}

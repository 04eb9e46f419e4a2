/*
 * Carries a player's tournament calls to TournamentService: reading the state, history and season
 * rankings, entering or withdrawing, scouting and fighting the opponent, and receiving prizes.
 * Queries return the service's data unchanged. Commands whose service method returns nothing give
 * 0 instead, because the base class demands a result type. Few commands take arguments; for the
 * others, the service has to work out the term, round or opponent from its own state.
 */
namespace Tovari;

[WireType]
public class GetSummaryTournamentDataCommand : ServiceFunctionCommand<TournamentSummaryData, TournamentService>
{
    public override TournamentSummaryData Execute(TournamentService service) => service.GetSummaryData();
}

[WireType]
public class GetCurrentTournamentDataCommand : ServiceFunctionCommand<TournamentCurrentData, TournamentService>
{
    public override TournamentCurrentData Execute(TournamentService service) => service.GetCurrentData();
}

[WireType]
public class GetTournamentHistoriesCommand : ServiceFunctionCommand<List<TournamentTermUser>, TournamentService>
{
    public override List<TournamentTermUser> Execute(TournamentService service) => service.GetHistories();
}

[WireType]
public class GetTournamentTermCommand(long termUserId) : ServiceFunctionCommand<TournamentTerm, TournamentService>
{
    /// <summary>
    /// Names one term of the history; unlike GetCurrentTournamentDataCommand, this command can't do
    /// without an id.
    /// </summary>
    private readonly long termUserId = termUserId;

    public override TournamentTerm Execute(TournamentService service) => service.GetTerm(termUserId);
}

/// <summary>Enters the player for the tournament from the next term on, or withdraws the entry.</summary>
[WireType]
public class EntryTournamentCommand(bool isEntry) : ServiceFunctionCommand<int, TournamentService>
{
    private readonly bool isEntry = isEntry;

    public override int Execute(TournamentService service)
    {
        service.Entry(isEntry);
        // Entry returns nothing, so 0 says nothing about success; a failure can show only as an
        // exception. The same holds for the other commands here that return 0.
        return 0;
    }
}

/// <summary>Begins the battle of the current round.</summary>
[WireType]
public class RequestTournamentBattleStartCommand : ServiceFunctionCommand<BattleTargetDetails, TournamentService>
{
    public override BattleTargetDetails Execute(TournamentService service) => service.RequestBattleStart();
}

/// <summary>
/// Uses a service call of its own, CancelAutoEntry, and so isn't interchangeable with
/// EntryTournamentCommand(false), which calls Entry.
/// </summary>
[WireType]
public class CancelAutoEntryTournamentCommand : ServiceFunctionCommand<int, TournamentService>
{
    public override int Execute(TournamentService service)
    {
        service.CancelAutoEntry();
        return 0;
    }
}

/// <summary>Sets whether the home screen shows news of the tournament.</summary>
[WireType]
public class SetTournamentNotifyTownCommand(bool isNotifyTown) : ServiceFunctionCommand<int, TournamentService>
{
    private readonly bool isNotifyTown = isNotifyTown;

    public override int Execute(TournamentService service)
    {
        service.SetNotifyTown(isNotifyTown);
        return 0;
    }
}

[WireType]
public class ReceiveTournamentPrizeCommand(long termUserId) : ServiceFunctionCommand<int, TournamentService>
{
    private readonly long termUserId = termUserId;

    public override int Execute(TournamentService service)
    {
        // The result holds no prize, so a caller that wants to show the prize has to get its
        // contents in another way.
        service.ReceivePrize(termUserId);
        return 0;
    }
}

/// <summary>Gets the town of the current opponent.</summary>
[WireType]
public class TournamentScoutCommand : ServiceFunctionCommand<TournamentScoutResults, TournamentService>
{
    public override TournamentScoutResults Execute(TournamentService service) => service.Scout();
}

[WireType]
public class ReadFirstTournamentSenarioCommand : ServiceFunctionCommand<int, TournamentService>
{
    public override int Execute(TournamentService service)
    {
        service.ReadFirstSenario();
        return 0;
    }
}

/// <summary>
/// Tells the service that the result popup was seen. It doesn't say which result, so the service
/// has to know that itself.
/// </summary>
[WireType]
public class SawTournamentResultPopupCommand : ServiceFunctionCommand<int, TournamentService>
{
    public override int Execute(TournamentService service)
    {
        service.SawResultPopup();
        return 0;
    }
}

/// <summary>
/// Kept apart from SawTournamentResultPopupCommand, because the service records the season's popup
/// with a separate call.
/// </summary>
[WireType]
public class SawTournamentSeasonResultPopupCommand : ServiceFunctionCommand<int, TournamentService>
{
    public override int Execute(TournamentService service)
    {
        service.SawSeasonResultPopup();
        return 0;
    }
}

/// <summary>
/// Gets one page of a season's ranking. Without arguments it asks for page 0 of the current season;
/// (-1, 2) asks for the page with index 2 of the previous season.
/// </summary>
[WireType]
public class GetTournamentSeasonRankingPageCommand(int seasonIndex = 0, int pageIndex = 0) : ServiceFunctionCommand<TournamentSeasonRankingPage, TournamentService>
{
    /// <summary>0 for the current season, −1 for the previous one.</summary>
    public int SeasonIndex { get; set; } = seasonIndex;

    public int PageIndex { get; set; } = pageIndex;

    public override TournamentSeasonRankingPage Execute(TournamentService service) => service.GetTournamentSeasonRankingPage(SeasonIndex, PageIndex);
}

[WireType]
public class GetTournamentSeasonRankingHeaderCommand(int seasonIndex = 0) : ServiceFunctionCommand<TournamentSeasonRankingHeader, TournamentService>
{
    /// <inheritdoc cref="GetTournamentSeasonRankingPageCommand.SeasonIndex"/>
    public int SeasonIndex { get; set; } = seasonIndex;

    /// <summary>
    /// Takes no page index, so the header belongs to the season as a whole and not to a single
    /// page.
    /// </summary>
    public override TournamentSeasonRankingHeader Execute(TournamentService service) => service.GetTournamentSeasonRankingHeader(SeasonIndex);
}

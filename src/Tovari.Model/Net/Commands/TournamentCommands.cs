namespace Tovari;

[WireType]
public class GetSummaryTournamentDataCommand : ServiceFunctionCommand<TournamentSummaryData, TournamentService>
{
    public override TournamentSummaryData Execute(TournamentService service) => service.GetSummaryData();
}

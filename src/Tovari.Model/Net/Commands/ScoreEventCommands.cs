namespace Tovari;

[WireType]
public class ScoreEventGetPlayerCommand(int eventId) : ServiceFunctionCommand<ScoreEventPlayer, ScoreEventService>
{
    private readonly int eventId = eventId;

    public override ScoreEventPlayer Execute(ScoreEventService service) => service.GetPlayer(eventId);
}

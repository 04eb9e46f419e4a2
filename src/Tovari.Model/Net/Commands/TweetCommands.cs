namespace Tovari;

[WireType]
public class GetTimeLineCommand(long userId) : ServiceFunctionCommand<List<TweetMessage>, TweetService>
{
    private readonly long userId = userId;

    public override List<TweetMessage> Execute(TweetService service) => service.GetTimeLine(userId);
}

namespace Tovari;

[WireType]
public class GetDirectMessagesCommand : ServiceFunctionCommand<DirectMessage[], DirectMessageService>
{
    public override DirectMessage[] Execute(DirectMessageService service) => service.GetDirectMessages();
}

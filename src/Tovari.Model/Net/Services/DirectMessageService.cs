namespace Tovari;

public interface DirectMessageService : Service
{
    DirectMessage[] GetDirectMessages();
}

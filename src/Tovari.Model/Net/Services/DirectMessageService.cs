/*
 * Declares the calls for reading direct messages, sending and cancelling friend requests, and
 * receiving support items.
 */
namespace Tovari;

public interface DirectMessageService : Service
{
    DirectMessage[] GetDirectMessages();

    SendFriendRequestResult SendFriendRequestMessage(long targetPlayerId);

    CancelFriendRequestResult CancelFriendRequest(long ownerUserId);

    AutoFriendRequestResult AutoFriendRequest();

    void ReceiveSupportItem(long messageId);
}

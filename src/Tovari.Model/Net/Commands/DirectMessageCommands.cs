namespace Tovari;

[WireType]
public class GetDirectMessagesCommand : ServiceFunctionCommand<DirectMessage[], DirectMessageService>
{
    // Only SHOW_LIMIT is used: the game warns the player that messages may be deleted if there are more.
    public const int SHOW_LIMIT = 100;
    public const int MIN_ERASABLE_LIMIT = 10;

    public override DirectMessage[] Execute(DirectMessageService service) => service.GetDirectMessages();
}

[WireType]
public abstract class AbstractSendDirectMessageCommand<T>(long targetPlayerId) : ServiceFunctionCommand<T, DirectMessageService>
{
    protected readonly long targetPlayerId = targetPlayerId;
}

public class SendFriendRequestCommand(long targetPlayerId) : AbstractSendDirectMessageCommand<SendFriendRequestResult>(targetPlayerId)
{
    public override SendFriendRequestResult Execute(DirectMessageService service) => service.SendFriendRequestMessage(targetPlayerId);
}

public enum SendFriendRequestResult : byte
{
    Success,
    AlreadyExistFriends,
    AlreadySendedFriendRequest,
    AlreadyReceivedFriendRequest,
}

/// <summary>Refuses a friend request.</summary>
/// <param name="ownerUserId">The player who has sent the request.</param>
[WireType]
public class CancelFriendRequestCommand(long ownerUserId) : ServiceFunctionCommand<CancelFriendRequestResult, DirectMessageService>
{
    private readonly long ownerUserId = ownerUserId;

    public override CancelFriendRequestResult Execute(DirectMessageService service) => service.CancelFriendRequest(ownerUserId);
}

public enum CancelFriendRequestResult : byte
{
    Success,
    UnknownRequest,
}

/// <summary>Makes the server select players and send them friend requests.</summary>
[WireType]
public class AutoFriendRequestCommand : ServiceFunctionCommand<AutoFriendRequestResult, DirectMessageService>
{
    public override AutoFriendRequestResult Execute(DirectMessageService service) => service.AutoFriendRequest();
}

[WireType]
public class AutoFriendRequestResult
{
    public int SendCount { get; set; }
}

/// <summary>Takes the items that are attached to a message. The client adds the same items to its own record.</summary>
[WireType]
public class ReceiveSupportItemCommand(long messageId) : ServiceFunctionCommand<bool, DirectMessageService>
{
    private readonly long messageId = messageId;

    public override bool Execute(DirectMessageService service)
    {
        service.ReceiveSupportItem(messageId);
        return true;
    }
}

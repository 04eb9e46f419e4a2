namespace Tovari;

[WireType]
public class GetDirectMessagesCommand : ServiceFunctionCommand<DirectMessage[], DirectMessageService>
{
    /// <summary>The server may delete the oldest letters beyond so many.</summary>
    public const int SHOW_LIMIT = 100;

    /// <summary>So many are never deleted.</summary>
    public const int MIN_ERASABLE_LIMIT = 10;

    public override DirectMessage[] Execute(DirectMessageService service) => service.GetDirectMessages();
}

/// <summary>A letter to one player.</summary>
[WireType]
public abstract class AbstractSendDirectMessageCommand<T>(long targetPlayerId) : ServiceFunctionCommand<T, DirectMessageService>
{
    protected readonly long targetPlayerId = targetPlayerId;
}

/// <summary>Asks somebody to become a friend.</summary>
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
/// <param name="ownerUserId">Who has asked.</param>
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

/// <summary>Lets the server ask whom it finds fit.</summary>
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

/// <summary>Takes what lies in a letter. The client gives the same to its own record.</summary>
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

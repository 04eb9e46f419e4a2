/*
 * Shows a user's friend requests and letters as one list of messages, and sends or removes friend
 * requests. Friendships handles the requests and Letters the rest, including the items that a
 * letter brings.
 */
namespace Tovari.Server;

public class DirectMessageHandler : ServiceHandler, DirectMessageService
{
    private const int MaxAutoFriendRequests = 3;

    private Friendships Friendships => new(Server);

    /// <summary>
    /// Sorted by date after joining, so requests and letters mix, oldest first.
    /// </summary>
    public DirectMessage[] GetDirectMessages()
        => [.. Friendships.GetRequestsTo(Account.Id).Select(request => Letters.CreateMessage(request, Server.Accounts.Find(request.From)!))
            .Concat(new Letters(Server).GetLetters(Account.Id)).OrderBy(static message => message.CreateDate)];

    public SendFriendRequestResult SendFriendRequestMessage(long targetPlayerId)
        => Friendships.SendRequest(Account, Server.Accounts.Find(targetPlayerId) ?? throw new VokCommonException("対象ユーザーが見つかりませんでした。"));

    /// <summary>
    /// Removes a request that the given user sent to this one, not the reverse.
    /// </summary>
    public CancelFriendRequestResult CancelFriendRequest(long ownerUserId)
        => Server.Accounts.Find(ownerUserId) is { } sender && Friendships.RemoveRequest(sender, Account) ? CancelFriendRequestResult.Success : CancelFriendRequestResult.UnknownRequest;

    public AutoFriendRequestResult AutoFriendRequest()
    {
        // The list fixes the choice before any request is sent. SendCount is its length, whatever
        // SendRequest returns.
        var asked = FriendHandler.GetStrangers(Server, Account).Take(MaxAutoFriendRequests).ToList();
        asked.ForEach(other => Friendships.SendRequest(Account, other));
        return new AutoFriendRequestResult { SendCount = asked.Count };
    }

    public void ReceiveSupportItem(long messageId) => new Letters(Server).ClaimItems(Account, messageId);
}

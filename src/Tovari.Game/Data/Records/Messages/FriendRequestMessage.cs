/*
 * A friend request, whose text is looked up among the UI strings whenever Message is read.
 */
namespace Tovari;

public class FriendRequestMessage(long id, long ownerId, string? ownerName, CardType? leaderCardType)
    : DirectMessage(id, ownerId, ownerName, leaderCardType)
{
    public override DirectMessageType Type => DirectMessageType.FriendRequest;

    public override string? Message => UIUtils.GetUIString("FRIEND_REQUEST_RECEIVED");
}

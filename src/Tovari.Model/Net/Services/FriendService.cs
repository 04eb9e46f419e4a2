/*
 * Declares the calls for listing, counting, accepting and removing friends, and for finding users
 * of the same castle level.
 */
namespace Tovari;

public interface FriendService : Service
{
    List<FriendInfo> GetFriends();

    Dictionary<long, DateTime> GetFriendsAccessDate();

    int GetFriendCount();

    int GetSentFriendRequestsCount();

    AcceptFriendRequestResult AcceptFriendRequest(long ownerUserId);

    RemoveFriendResult RemoveFriend(long targetUserId);

    List<FriendInfo> SearchSameCastleLevelUsers();
}

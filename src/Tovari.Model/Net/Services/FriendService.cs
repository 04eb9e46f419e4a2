namespace Tovari;

public interface FriendService : Service
{
    List<FriendInfo> GetFriends();

    int GetSentFriendRequestsCount();
}

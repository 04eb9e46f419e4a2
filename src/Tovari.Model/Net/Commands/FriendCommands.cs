namespace Tovari;

[WireType]
public class GetFriendsCommand : ServiceFunctionCommand<List<FriendInfo>, FriendService>
{
    public override List<FriendInfo> Execute(FriendService service) => service.GetFriends();
}

[WireType]
public class GetSentFriendRequestsCountCommand : ServiceFunctionCommand<int, FriendService>
{
    public override int Execute(FriendService service) => service.GetSentFriendRequestsCount();
}

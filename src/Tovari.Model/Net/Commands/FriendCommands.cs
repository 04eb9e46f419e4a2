namespace Tovari;

[WireType]
public class GetFriendsCommand : ServiceFunctionCommand<List<FriendInfo>, FriendService>
{
    public override List<FriendInfo> Execute(FriendService service) => service.GetFriends();
}

/// <summary>When each friend was last there, by his id.</summary>
[WireType]
public class GetFriendsAccessDateCommand : ServiceFunctionCommand<Dictionary<long, DateTime>, FriendService>
{
    public override Dictionary<long, DateTime> Execute(FriendService service) => service.GetFriendsAccessDate();
}

[WireType]
public class GetSentFriendRequestsCountCommand : ServiceFunctionCommand<int, FriendService>
{
    public override int Execute(FriendService service) => service.GetSentFriendRequestsCount();
}

/// <param name="ownerUserId">Who has asked.</param>
[WireType]
public class AcceptFriendRequestCommand(long ownerUserId) : ServiceFunctionCommand<AcceptFriendRequestResult, FriendService>
{
    private readonly long ownerUserId = ownerUserId;

    public override AcceptFriendRequestResult Execute(FriendService service) => service.AcceptFriendRequest(ownerUserId);
}

public enum AcceptFriendRequestResult : byte
{
    Success,
    AlreadyExistFriends,
    MyFriendIsMax,
    TargetFriendIsMax,
    UnknownFriendRequest,
}

[WireType]
public class RemoveFriendCommand(long targetUserId) : ServiceFunctionCommand<RemoveFriendResult, FriendService>
{
    private readonly long targetUserId = targetUserId;

    public override RemoveFriendResult Execute(FriendService service) => service.RemoveFriend(targetUserId);
}

public enum RemoveFriendResult : byte
{
    Success,
    IsNotExistFriends,
}

/// <summary>Others to befriend, as far on as the player.</summary>
[WireType]
public class SearchSameCastleLevelUsersCommand : ServiceFunctionCommand<List<FriendInfo>, FriendService>
{
    public override List<FriendInfo> Execute(FriendService service) => service.SearchSameCastleLevelUsers();
}

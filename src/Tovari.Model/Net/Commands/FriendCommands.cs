/*
 * Wraps the friend operations as commands, each of which keeps its arguments in fields and makes
 * one call to FriendService in Execute. What the service returns becomes the command's result
 * unchanged. No command carries the id of the player who sends it, so the service must already be
 * bound to that player.
 */
namespace Tovari;

[WireType]
public class GetFriendsCommand : ServiceFunctionCommand<List<FriendInfo>, FriendService>
{
    public override List<FriendInfo> Execute(FriendService service) => service.GetFriends();
}

/// <summary>Gets the time at which each friend was last online, by user id.</summary>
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

/// <param name="ownerUserId">The player who has sent the request.</param>
[WireType]
public class AcceptFriendRequestCommand(long ownerUserId) : ServiceFunctionCommand<AcceptFriendRequestResult, FriendService>
{
    /// <summary>
    /// On the right the name means the constructor parameter, but in Execute it means this field,
    /// because members hide primary constructor parameters there.
    /// </summary>
    private readonly long ownerUserId = ownerUserId;

    public override AcceptFriendRequestResult Execute(FriendService service) => service.AcceptFriendRequest(ownerUserId);
}

/// <summary>
/// The order sets the numbers, from Success = 0 to UnknownFriendRequest = 4, so inserting a member
/// changes the meaning of stored or sent values. Success is also the default value, which a failed
/// request has as its result, so check the future's Exception first.
/// </summary>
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

/// <summary>
/// As with AcceptFriendRequestResult, Success is 0 and therefore also the result of a failed
/// request.
/// </summary>
public enum RemoveFriendResult : byte
{
    Success,
    IsNotExistFriends,
}

/// <summary>Finds players with a similar castle level, as suggestions for new friends.</summary>
[WireType]
public class SearchSameCastleLevelUsersCommand : ServiceFunctionCommand<List<FriendInfo>, FriendService>
{
    public override List<FriendInfo> Execute(FriendService service) => service.SearchSameCastleLevelUsers();
}

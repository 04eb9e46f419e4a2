/*
 * Answers friend requests of the logged-in account, mostly through a Friendships object that is
 * built anew for each use. User ids from the client are first looked up among the accounts, so an
 * unknown id leads to a result value instead of an exception. The user search bypasses Friendships
 * for its filter: GetStrangers reads the FriendBook state directly, and only the chosen accounts
 * are turned into FriendInfo.
 */
namespace Tovari.Server;

public class FriendHandler : ServiceHandler, FriendService
{
    private const int MaxResults = 20;

    private Friendships Friendships => new(Server);

    public List<FriendInfo> GetFriends() => [.. Friendships.GetFriendIds(Account.Id).Select(id => Friendships.CreateFriendInfo(Server.Accounts.Find(id)!, Account.Id))];

    /// <summary>
    /// Each friend id must belong to an existing account, because LastAccess is read without a null
    /// check.
    /// </summary>
    public Dictionary<long, DateTime> GetFriendsAccessDate()
        => Friendships.GetFriendIds(Account.Id).ToDictionary(static id => id, id => Server.Accounts.Find(id)!.LastAccess);

    public int GetFriendCount() => Friendships.GetFriendIds(Account.Id).Count();

    public int GetSentFriendRequestsCount() => Friendships.CountRequestsFrom(Account.Id);

    public AcceptFriendRequestResult AcceptFriendRequest(long ownerUserId)
        => Server.Accounts.Find(ownerUserId) is { } sender ? Friendships.Accept(sender, Account) : AcceptFriendRequestResult.UnknownFriendRequest;

    /// <summary>
    /// An unknown id and a false result from Unfriend give the same answer.
    /// </summary>
    public RemoveFriendResult RemoveFriend(long targetUserId)
        => Server.Accounts.Find(targetUserId) is { } friend && Friendships.Unfriend(Account, friend) ? RemoveFriendResult.Success : RemoveFriendResult.IsNotExistFriends;

    /// <summary>Returns the strangers with the nearest castle levels, because a test server has too few users with the same level.</summary>
    public List<FriendInfo> SearchSameCastleLevelUsers()
    {
        var level = Player.Field.GetCastleLevel();
        // At level 10, users of levels 9 and 11 are equally near, so the lower id comes first.
        // This keeps the cut at MaxResults repeatable.
        return [.. GetStrangers(Server, Account).OrderBy(other => Math.Abs(other.Player.Field.GetCastleLevel() - level)).ThenBy(static other => other.Id)
            .Take(MaxResults).Select(other => Friendships.CreateFriendInfo(other, Account.Id))];
    }

    /// <summary>Returns the other users who are neither friends of the account nor have a friend request from or to it.</summary>
    internal static IEnumerable<Account> GetStrangers(GameServer server, Account account)
    {
        var book = server.GetState<FriendBook>();
        // Requests have a direction, so both are tested. For a friendship, Contains makes the
        // order of the two ids irrelevant.
        return server.Accounts.All.Where(other => other != account
            && !book.Friendships.Exists(pair => pair.Contains(account.Id) && pair.Contains(other.Id))
            && !book.Requests.Exists(request => (request.From == account.Id && request.To == other.Id) || (request.To == account.Id && request.From == other.Id)));
    }
}

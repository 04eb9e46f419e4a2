namespace Tovari.Server;

public class FriendDesk : Desk, FriendService
{
    private const int MaxFound = 20;

    private Friendships Friendships => new(Server);

    public List<FriendInfo> GetFriends() => [.. Friendships.Of(Account.Id).Select(id => Friendships.Describe(Server.Accounts.Find(id)!, Account.Id))];

    public Dictionary<long, DateTime> GetFriendsAccessDate()
        => Friendships.Of(Account.Id).ToDictionary(static id => id, id => Server.Accounts.Find(id)!.LastAccess);

    public int GetFriendCount() => Friendships.Of(Account.Id).Count();

    public int GetSentFriendRequestsCount() => Friendships.CountRequestsFrom(Account.Id);

    public AcceptFriendRequestResult AcceptFriendRequest(long ownerUserId)
        => Server.Accounts.Find(ownerUserId) is { } asking ? Friendships.Accept(asking, Account) : AcceptFriendRequestResult.UnknownFriendRequest;

    public RemoveFriendResult RemoveFriend(long targetUserId)
        => Server.Accounts.Find(targetUserId) is { } friend && Friendships.Part(Account, friend) ? RemoveFriendResult.Success : RemoveFriendResult.IsNotExistFriends;

    /// <summary>Few play here: those with the nearest level come first.</summary>
    public List<FriendInfo> SearchSameCastleLevelUsers()
    {
        var level = Player.Field.GetCastleLevel();
        return [.. Strangers(Server, Account).OrderBy(other => Math.Abs(other.Player.Field.GetCastleLevel() - level)).ThenBy(static other => other.Id)
            .Take(MaxFound).Select(other => Friendships.Describe(other, Account.Id))];
    }

    /// <summary>Whom the user doesn't know, hasn't asked and wasn't asked by.</summary>
    internal static IEnumerable<Account> Strangers(GameServer server, Account account)
    {
        var book = server.State<FriendBook>();
        return server.Accounts.All.Where(other => other != account
            && !book.Friendships.Exists(pair => pair.Has(account.Id) && pair.Has(other.Id))
            && !book.Requests.Exists(request => (request.From == account.Id && request.To == other.Id) || (request.To == account.Id && request.From == other.Id)));
    }
}

/*
 * Keeps friendships and open friend requests in one FriendBook, which belongs to the server's
 * saved state. A request made by SendRequest stays open until Accept turns it into a friendship or
 * RemoveRequest drops it. A friendship is a single record for both users, found from either side,
 * that still remembers who asked first. Methods that change the book save it and notify whichever
 * of the two users has a session. Accept and Unfriend also let Boards adjust which public posts
 * the two see of each other.
 */
namespace Tovari.Server;

/// <summary>All friendships and open friend requests.</summary>
public sealed class FriendBook
{
    public List<Friendship> Friendships { get; set; } = [];

    public List<FriendRequest> Requests { get; set; } = [];
}

public sealed class Friendship
{
    /// <summary>Id of the user who sent the friend request.</summary>
    public long First { get; set; }

    /// <summary>Id of the user who accepted the friend request.</summary>
    public long Second { get; set; }

    public DateTime Since { get; set; }

    /// <summary>Number of units that the first user has sent to the second.</summary>
    public int GivenByFirst { get; set; }

    public int GivenBySecond { get; set; }

    public bool Contains(long userId) => First == userId || Second == userId;

    /// <summary>
    /// Pass the id of one of the two users. Any id other than First yields First, even a
    /// stranger's, which is why Find checks Contains beforehand.
    /// </summary>
    public long GetOtherUserId(long userId) => First == userId ? Second : First;

    /// <summary>
    /// An id that belongs to neither user isn't detected here; it is treated as the second one.
    /// </summary>
    public int GetUnitsSentBy(long userId) => First == userId ? GivenByFirst : GivenBySecond;
}

public sealed record FriendRequest(long Id, long From, long To, DateTime Date);

/// <summary>Manages friendships and friend requests of real and simulated users, and notifies their clients.</summary>
internal sealed class Friendships(GameServer server)
{
    private FriendBook Book => server.GetState<FriendBook>();

    /// <summary>
    /// Evaluated while it is enumerated, so finish the enumeration before adding or removing
    /// friendships.
    /// </summary>
    public IEnumerable<long> GetFriendIds(long userId) => Book.Friendships.Where(pair => pair.Contains(userId)).Select(pair => pair.GetOtherUserId(userId));

    public IEnumerable<FriendRequest> GetRequestsTo(long userId) => Book.Requests.Where(request => request.To == userId);

    public int CountRequestsFrom(long userId) => Book.Requests.Count(request => request.From == userId);

    /// <summary>
    /// The order of the ids doesn't matter. Returns null if the two aren't friends.
    /// </summary>
    public Friendship? Find(long a, long b) => Book.Friendships.Find(pair => pair.Contains(a) && pair.GetOtherUserId(a) == b);

    /// <summary>
    /// Opens a request unless the two are already linked in some way. A request to oneself is
    /// answered as if the friendship existed.
    /// </summary>
    public SendFriendRequestResult SendRequest(Account from, Account to)
    {
        if (from == to || Find(from.Id, to.Id) != null)
            return SendFriendRequestResult.AlreadyExistFriends;
        if (Book.Requests.Exists(request => (request.From, request.To) == (from.Id, to.Id)))
            return SendFriendRequestResult.AlreadySendedFriendRequest;
        // A request in the opposite direction blocks a new one, so two users have at most one open
        // request between them. The receiver has to accept that one instead.
        if (Book.Requests.Exists(request => (request.From, request.To) == (to.Id, from.Id)))
            return SendFriendRequestResult.AlreadyReceivedFriendRequest;
        // Clients receive the request as a direct message beside the letters, so its id is drawn
        // from the same counter and can't collide with a letter's.
        var request = new FriendRequest(new Letters(server).CreateId(), from.Id, to.Id, TimeService.UtcNow);
        Book.Requests.Add(request);
        server.Save<FriendBook>();
        to.Session?.Notify(new AddDirectMessageNotify { DirectMessage = Letters.CreateMessage(request, from) });
        from.Session?.Notify(new RefreshSentFriendRequestsNotify());
        return SendFriendRequestResult.Success;
    }

    /// <summary>
    /// Here "from" is the user who sent the request and "to" the one who accepts it. "My" in the
    /// results therefore means "to", and "Target" means "from".
    /// </summary>
    public AcceptFriendRequestResult Accept(Account from, Account to)
    {
        if (Find(from.Id, to.Id) != null)
            return AcceptFriendRequestResult.AlreadyExistFriends;
        if (!Book.Requests.Exists(request => (request.From, request.To) == (from.Id, to.Id)))
            return AcceptFriendRequestResult.UnknownFriendRequest;
        // Both limits are checked before anything changes, so a refused request stays open and can
        // be accepted later. With a limit of 50, a user with 49 friends still gets one more, and a
        // user with 50 doesn't.
        if (GetFriendIds(to.Id).Count() >= to.Player.MaxFriend)
            return AcceptFriendRequestResult.MyFriendIsMax;
        if (GetFriendIds(from.Id).Count() >= from.Player.MaxFriend)
            return AcceptFriendRequestResult.TargetFriendIsMax;
        RemoveRequest(from, to);
        Book.Friendships.Add(new Friendship { First = from.Id, Second = to.Id, Since = TimeService.UtcNow });
        server.Save<FriendBook>();
        // Must happen before OnFriendAdded, which makes the clients reload their message boards.
        new Boards(server).ShowPostsToBoth(from.Id, to.Id);
        // Runs once per side, because each user gets his own quest progress and the other's data.
        // The pair must already be in the book, or CreateFriendInfo would describe a stranger.
        OnFriendAdded(from, to);
        OnFriendAdded(to, from);
        return AcceptFriendRequestResult.Success;
    }

    /// <summary>Removes a friend request. Returns false if there is none.</summary>
    public bool RemoveRequest(Account from, Account to)
    {
        if (Book.Requests.Find(request => (request.From, request.To) == (from.Id, to.Id)) is not { } request)
            return false;
        Book.Requests.Remove(request);
        server.Save<FriendBook>();
        from.Session?.Notify(new RefreshSentFriendRequestsNotify());
        return true;
    }

    /// <summary>
    /// Ends the friendship for both sides, whichever of them asks. The unit counts vanish with the
    /// record, so a later friendship starts at 0 again.
    /// </summary>
    public bool Unfriend(Account a, Account b)
    {
        if (Find(a.Id, b.Id) is not { } pair)
            return false;
        Book.Friendships.Remove(pair);
        server.Save<FriendBook>();
        new Boards(server).HidePostsFromEachOther(a.Id, b.Id);
        a.Session?.Notify(new RemoveFriendNotify { Id = b.Id });
        b.Session?.Notify(new RemoveFriendNotify { Id = a.Id });
        return true;
    }

    /// <summary>Counts units that one friend has sent to another. Does nothing for users who aren't friends.</summary>
    public void AddSentUnits(Account from, Account to, int units)
    {
        if (Find(from.Id, to.Id) is not { } pair)
            return;
        // The counter depends on who once sent the friend request, not on the order of the
        // arguments. If First is 7 and Second is 9, 3 units from 9 to 7 raise GivenBySecond by 3.
        if (pair.First == from.Id)
            pair.GivenByFirst += units;
        else
            pair.GivenBySecond += units;
        server.Save<FriendBook>();
        // Each client gets the friend's id, then the units its own user has sent, then those the
        // friend has sent. Hence the mirrored arguments in the two calls.
        from.Session?.Notify(new UpdateFriendReinUnitCountNotify(to.Id, pair.GetUnitsSentBy(from.Id), pair.GetUnitsSentBy(to.Id)));
        to.Session?.Notify(new UpdateFriendReinUnitCountNotify(from.Id, pair.GetUnitsSentBy(to.Id), pair.GetUnitsSentBy(from.Id)));
    }

    /// <summary>Returns the other user's data for the user's lists of friends and strangers.</summary>
    public FriendInfo CreateFriendInfo(Account other, long userId)
    {
        // Null for a stranger, who then gets counts of 0 and the default date.
        var pair = Find(userId, other.Id);
        return new FriendInfo(
            other.Id, other.Player.Name, other.Player.Trophy, other.Player.LeaderCard?.Type, pair?.GetUnitsSentBy(userId) ?? 0, pair?.GetUnitsSentBy(other.Id) ?? 0,
            other.LastAccess, pair?.Since ?? default);
    }

    private void OnFriendAdded(Account account, Account friend)
    {
        server.ChangePlayer(account, static player => player.QuestData.Update(QuestConditionType.CreatedFriendCount, []));
        account.Session?.Notify(new AddFriendNotify { FriendInfo = CreateFriendInfo(friend, account.Id) });
    }
}

using Tovari.Engine;

namespace Tovari;

/// <summary>The player's friends, as last reported by the server.</summary>
public class FriendCache : GameCache<FriendInfo>
{
    /// <summary>Raised when the list was loaded, and when a friend was added or removed.</summary>
    public event Action ChangedObservers = static () => { };

    public static FriendCache Instance => World.Current.State<FriendCache>();

    /// <summary>Number of friend requests by the player that are still unanswered.</summary>
    public int SentFriendRequestsCount { get; private set; }

    protected override ReadDateType ReadDateType => ReadDateType.Friend;

    /// <summary>Compares by trophies, highest first.</summary>
    public static int SortByTrophy(FriendInfo a, FriendInfo b) => b.Trophy.CompareTo(a.Trophy);

    public bool FriendIsEmpty() => Elements.Count == 0;

    public bool HasSpace(Player player) => Elements.Count < player.MaxFriend;

    /// <summary>Returns whether the player has friend requests to answer.</summary>
    public bool HasFriendRequests() => DirectMessageCache.Instance.Elements.Exists(static message => message.Type == DirectMessageType.FriendRequest);

    public long[] GetSortedIds() => [.. Elements.Select(static friend => friend.UserId).Order()];

    /// <summary>Updates the time at which each friend was last online.</summary>
    public void RefreshAccessDate(Action callback)
    {
        if (!Session.UseNetwork())
        {
            callback();
            return;
        }
        Session.WhenAnswered(Session.ExecuteFriendService(new GetFriendsAccessDateCommand()), dates =>
        {
            foreach (var friend in Elements)
                friend.LastAccessDate = dates.GetValueOrDefault(friend.UserId, friend.LastAccessDate);
            callback();
        });
    }

    protected override void Load() => Load(Session.ExecuteFriendService(new GetFriendsCommand()), static friends => friends);

    protected override void OnLoaded()
    {
        ChangedObservers();
        AttributionUtils.TrackAcceptFriend();
        RefreshSentFriendRequestsCount();
    }

    protected override void Subscribe()
    {
        Subscribe<AddFriendNotify>(notice =>
        {
            if (!TryAdd(notice.FriendInfo!, friend => friend.UserId == notice.FriendInfo!.UserId))
                return;
            ChangedObservers();
            Player.Instance!.QuestData.Update(QuestConditionType.CreatedFriendCount, []);
            TimeLineCache.GetOwn().Refresh();
            AttributionUtils.TrackAcceptFriend();
        });
        Subscribe<RemoveFriendNotify>(notice =>
        {
            if (!TryRemove(GetBy(notice.Id)))
                return;
            ChangedObservers();
            TimeLineCache.GetOwn().Refresh();
        });
        Subscribe<UpdateFriendReinUnitCountNotify>(notice =>
        {
            if (GetBy(notice.UserId) is { } friend && friend.UpdateInfoDate < notice.NotifyDate)
                (friend.GiveDonation, friend.ReceivedDonation, friend.UpdateInfoDate) = (notice.GiveDonation, notice.ReceivedDonation, notice.NotifyDate);
        });
        Subscribe<RefreshSentFriendRequestsNotify>(_ => RefreshSentFriendRequestsCount());
    }

    private FriendInfo? GetBy(long id) => Elements.Find(friend => friend.UserId == id);

    /// <summary>Doesn't block the player's input, because other players can cause this request at any time.</summary>
    private void RefreshSentFriendRequestsCount()
        => Session.WhenAnsweredWithoutBlocking(Session.ExecuteFriendService(new GetSentFriendRequestsCountCommand()), count => SentFriendRequestsCount = count);
}

using Tovari.Engine;

namespace Tovari;

/// <summary>The player's friends, as the server last told them.</summary>
public class FriendCache : GameCache<FriendInfo>
{
    public static FriendCache Instance => World.Current.State<FriendCache>();

    /// <summary>How many requests of the player nobody has answered yet.</summary>
    public int SentFriendRequestsCount { get; private set; }

    protected override ReadDateType ReadDateType => ReadDateType.Friend;

    public bool FriendIsEmpty() => Elements.Count == 0;

    protected override void Load() => Load(Session.ExecuteFriendService(new GetFriendsCommand()), static friends => friends);

    protected override void OnLoaded()
    {
        AttributionUtils.TrackAcceptFriend();
        RefreshSentFriendRequestsCount();
    }

    protected override void Follow()
    {
        Follow<AddFriendNotify>(notice =>
        {
            if (!TryAdd(notice.FriendInfo!, friend => friend.UserId == notice.FriendInfo!.UserId))
                return;
            Player.Instance!.QuestData.Update(QuestConditionType.CreatedFriendCount, []);
            TimeLineCache.GetOwn().Refresh();
            AttributionUtils.TrackAcceptFriend();
        });
        Follow<RemoveFriendNotify>(notice =>
        {
            if (TryRemove(GetBy(notice.Id)))
                TimeLineCache.GetOwn().Refresh();
        });
        Follow<UpdateFriendReinUnitCountNotify>(notice =>
        {
            if (GetBy(notice.UserId) is { } friend && friend.UpdateInfoDate < notice.NotifyDate)
                (friend.GiveDonation, friend.ReceivedDonation, friend.UpdateInfoDate) = (notice.GiveDonation, notice.ReceivedDonation, notice.NotifyDate);
        });
        Follow<RefreshSentFriendRequestsNotify>(_ => RefreshSentFriendRequestsCount());
    }

    private FriendInfo? GetBy(long id) => Elements.Find(friend => friend.UserId == id);

    private void RefreshSentFriendRequestsCount()
        => Session.WhenAnswered(Session.ExecuteFriendService(new GetSentFriendRequestsCountCommand()), count => SentFriendRequestsCount = count);
}

namespace Tovari;

/// <summary>Lists of the server, as the client keeps them.</summary>
[Collection("Clock")]
public sealed class GameCacheTests : OnlineStage
{
    private static readonly DateTime time = new(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    public GameCacheTests() => new ServerNotices(session).ListenToConnection();

    [Fact]
    public void A_new_post_pushes_the_oldest_one_off_a_full_board()
    {
        var board = TimeLineCache.GetOwn();
        session.ProcessNotificationOnce(new NeedRefleshTimeLineNotify());
        Answer<GetTimeLineCommand>(Enumerable.Range(1, 100).Reverse().Select(Post).ToList());
        session.ProcessNotificationOnce(new AddTweetNotify { TweetMessage = Post(101) });
        session.ProcessNotificationOnce(new AddTweetNotify { TweetMessage = Post(101) });
        var foreign = Post(102);
        foreign.TimeLineOwnerIds = [board.UserId + 1];
        session.ProcessNotificationOnce(new AddTweetNotify { TweetMessage = foreign });
        Assert.Equal(Enumerable.Range(2, 100), board.Elements.Select(static post => (int)post.Id));
    }

    [Fact]
    public void Only_the_latest_request_fills_a_list()
    {
        session.ProcessNotificationOnce(new NeedRefleshTimeLineNotify());
        session.ProcessNotificationOnce(new NeedRefleshTimeLineNotify());
        Answer<GetTimeLineCommand>(new List<TweetMessage> { Post(1) });
        Assert.Equal((false, 0), (TimeLineCache.GetOwn().IsLoaded, TimeLineCache.GetOwn().Elements.Count));
        Answer<GetTimeLineCommand>(new List<TweetMessage> { Post(2) });
        Assert.Equal(2, Assert.Single(TimeLineCache.GetOwn().Elements).Id);
    }

    [Fact]
    public void What_the_server_has_said_meanwhile_outlives_a_late_answer()
    {
        session.ProcessNotificationOnce(new NeedRefleshTimeLineNotify());
        session.ProcessNotificationOnce(new AddTweetNotify { TweetMessage = Post(2) });
        Answer<GetTimeLineCommand>(new List<TweetMessage> { Post(1) });
        Assert.Equal([1, 2], TimeLineCache.GetOwn().Elements.Select(static post => (int)post.Id));
    }

    [Fact]
    public void Friends_come_go_and_give_by_notices_in_whatever_order_those_arrive()
    {
        session.ProcessNotificationOnce(new NeedRefleshFriendListNotify());
        Answer<GetFriendsCommand>(new List<FriendInfo> { new() { UserId = 8 } });
        var (older, newer) = (new UpdateFriendReinUnitCountNotify(8, 1, 1), default(UpdateFriendReinUnitCountNotify));
        using (new TestClock(DateTime.UtcNow.AddHours(1)))
            newer = new UpdateFriendReinUnitCountNotify(8, 2, 3);
        session.ProcessNotificationOnce(newer);
        session.ProcessNotificationOnce(older);
        var friend = Assert.Single(FriendCache.Instance.Elements);
        Assert.Equal((2, 3), (friend.GiveDonation, friend.ReceivedDonation));

        var quest = QuestConditionMaster.CalculateConditionId(QuestConditionType.CreatedFriendCount);
        var made = Player.Instance!.QuestData.GetGlobalCount(quest);
        for (var i = 0; i < 2; i++)
            session.ProcessNotificationOnce(new AddFriendNotify { FriendInfo = new FriendInfo { UserId = 9 } });
        Assert.Equal((2, made + 1), (FriendCache.Instance.Elements.Count, Player.Instance.QuestData.GetGlobalCount(quest)));
        session.ProcessNotificationOnce(new RemoveFriendNotify { Id = 8 });
        Assert.Equal(9, Assert.Single(FriendCache.Instance.Elements).UserId);
    }

    private static TweetMessage Post(int id) => new() { Id = id, CreatedDate = time.AddMinutes(id) };
}

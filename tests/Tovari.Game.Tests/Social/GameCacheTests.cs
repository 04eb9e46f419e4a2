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

    [Fact]
    public void What_comes_while_another_window_lies_over_a_list_shows_when_that_closes()
    {
        Introduce(new NewsServiceExecutor());
        NewsCache.Instance.Refresh();
        Answer<GetNewsListCommand>(new List<NewsSummary> { new() { NewsId = 1, CreatedDate = time } });
        new NewsUIAction().Perform();
        Step(0.5f);
        var list = (NewsSubview)GUIViewNGUI.GetFirstView<NewsUIView>()!.CameraScrollSubview!;
        new FriendsListUIAction().Perform();
        Step(0.5f);
        session.ProcessNotificationOnce(new AddNewsNotify { NewsSummary = new() { NewsId = 2, CreatedDate = time.AddDays(1) } });
        Assert.Single(list.ObjectList);
        GUIStackableView.BackWindow();
        Step(1);
        Assert.Equal(2, list.GetRows<NewsScrollItemComponent>().Count());
    }

    [Fact]
    public void An_open_board_says_that_it_is_empty_only_while_it_is()
    {
        session.ProcessNotificationOnce(new NeedRefleshTimeLineNotify());
        Answer<GetTimeLineCommand>(new List<TweetMessage>());
        new TimeLineUIAction(TweetMessage.TARGET_ALL, "").Perform();
        Step(0.5f);
        Assert.True(IsCalledEmpty());
        // A new friend brings his posts.
        session.ProcessNotificationOnce(new NeedRefleshTimeLineNotify());
        Answer<GetTimeLineCommand>(new List<TweetMessage> { Post(1) });
        Assert.False(IsCalledEmpty());
        session.ProcessNotificationOnce(new RemoveTweetNotify { TweetMessageId = 1 });
        Assert.True(IsCalledEmpty());

        static bool IsCalledEmpty() => GUIViewNGUI.GetFirstView<TimeLineUIView>()!.RootObject!.FindInChildren("EmptyLabel", includeInactive: true)!.ActiveSelf;
    }

    private static TweetMessage Post(int id) => new() { Id = id, CreatedDate = time.AddMinutes(id) };
}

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
        var friends = FriendCache.Instance.Elements;
        friends.AddRange(Enumerable.Repeat(friend, Player.Instance.MaxFriend - 3));
        Assert.True(FriendCache.Instance.HasSpace(Player.Instance));
        friends.Add(friend);
        Assert.False(FriendCache.Instance.HasSpace(Player.Instance));
        friends.RemoveRange(2, friends.Count - 2);
        session.ProcessNotificationOnce(new RemoveFriendNotify { Id = 8 });
        Assert.Equal(9, Assert.Single(FriendCache.Instance.Elements).UserId);
    }

    [Fact]
    public void Each_history_keeps_its_latest_ten_battles()
    {
        Introduce(new BattleServiceExecutor());
        AttackHistoryCache.Instance.Refresh();
        Answer<GetBattleHistoryCommand>(new BattleHistories([.. Enumerable.Range(1, 10).Reverse().Select(Fight)]));
        session.ProcessNotificationOnce(new AddBattleHistoryNotify { Type = BattleHistoryType.DEFENCE, Summary = Fight(11) });
        session.ProcessNotificationOnce(new AddBattleHistoryNotify { Type = BattleHistoryType.ATTACK, Summary = Fight(12) });
        Assert.Equal([12, .. Enumerable.Range(2, 9).Reverse()], AttackHistoryCache.Instance.Elements.Select(static battle => (int)battle.BattleHistoryId));

        static BattleHistorySummary Fight(int id) => new() { BattleHistoryId = id, CreateDate = time.AddMinutes(id) };
    }

    [Fact]
    public void Gifts_for_other_machines_stay_out_of_the_letters()
    {
        Introduce(new DirectMessageServiceExecutor());
        DirectMessageCache.Instance.Refresh();
        Answer<GetDirectMessagesCommand>(new List<DirectMessage>());
        var here = ApplicationUtils.GetPlatformType().ToResourcePlatformType();
        var there = here == ResourcePlatformType.IOS ? ResourcePlatformType.ANDROID : ResourcePlatformType.IOS;
        foreach (var (id, platform) in new[] { (1, here), (2, there) })
            session.ProcessNotificationOnce(new AddDirectMessageNotify { DirectMessage = new SupportMessage(id, 2, "", null, "", "", "", ItemSet.CreateByPurchaseGems(platform, 9, 120, 100)) });
        Assert.Equal(1, Assert.Single(DirectMessageCache.Instance.Elements).Id);
    }

    [Fact]
    public void Wins_of_a_tournament_count_once_whoever_tells_of_them()
    {
        var summary = new TournamentSummaryData { PendingWinCount = 2 };
        for (var i = 0; i < 2; i++)
            TournamentDataGetter.Instance.ProcessPendingWins(summary);
        TournamentDataGetter.Instance.ProcessPendingWins(new() { PendingWinCount = 1 });
        Assert.Equal(3, Player.Instance!.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.WinTournamentBattle)));
    }

    [Fact]
    public void A_refused_lineup_is_asked_for_again()
    {
        Introduce(new GachaServiceExecutor());
        var lineups = new List<GachaLineup>();
        GachaCache.Instance.GetLineup(lineups.Add);
        GachaCache.Instance.GetLineup(lineups.Add);
        Fail<GetGachaLineupCommand>();
        GachaCache.Instance.GetLineup(lineups.Add);
        Answer<GetGachaLineupCommand>(new GachaLineup { NextUpateTime = DateTime.UtcNow.AddHours(1) });
        GachaCache.Instance.GetLineup(lineups.Add);
        Assert.Equal((2, 2), (lineups.Count, Server.Heard.OfType<GetGachaLineupCommand>().Count()));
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

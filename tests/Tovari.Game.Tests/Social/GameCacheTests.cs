/*
 * Feeds server notifications and answers to the client's caches and checks their contents, the
 * windows that list them and the badges that count them. Data takes two paths: a cache sends a
 * command that the test answers with Respond or a prepared entry in Server.Responses, or
 * ProcessNotificationOnce delivers a change that the server pushes. Several tests send duplicates,
 * late answers or outdated updates, since a cache must end in the same state regardless of them.
 * The caches are static instances, so the tests share a collection and don't run in parallel with
 * each other.
 */
namespace Tovari;

/// <summary>Tests the client's copies of the server's lists.</summary>
[Collection("Shared state")]
public sealed class GameCacheTests : OnlineTest
{
    /// <summary>
    /// Base for the dates of posts, news and battles. The tests depend on the distances from it,
    /// such as a last read date that lies between two battles.
    /// </summary>
    private static readonly DateTime time = new(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// xUnit creates a new instance for each test, so the handlers are connected to the session
    /// before any notification is processed.
    /// </summary>
    public GameCacheTests() => new ServerNotificationHandler(session).RegisterConnectionHandlers();

    [Fact]
    public void New_post_removes_the_oldest_one_from_a_full_timeline()
    {
        var timeline = TimeLineCache.GetOwn();
        session.ProcessNotificationOnce(new NeedRefleshTimeLineNotify());
        // The server's answer runs from the newest post to the oldest, while the cache is expected
        // to hold the oldest first. The 100 posts fill the timeline.
        Respond<GetTimeLineCommand>(Enumerable.Range(1, 100).Reverse().Select(CreatePost).ToList());
        session.ProcessNotificationOnce(new AddTweetNotify { TweetMessage = CreatePost(101) });
        // The same post again must change nothing. If it were added twice, post 2 would be pushed
        // out as well.
        session.ProcessNotificationOnce(new AddTweetNotify { TweetMessage = CreatePost(101) });
        var otherTimelinePost = CreatePost(102);
        // The post belongs to the timeline of another user ID, so the player's own timeline must
        // ignore it.
        otherTimelinePost.TimeLineOwnerIds = [timeline.UserId + 1];
        session.ProcessNotificationOnce(new AddTweetNotify { TweetMessage = otherTimelinePost });
        // Post 101 has pushed out post 1, so the IDs 2 to 101 remain, again 100 posts.
        Assert.Equal(Enumerable.Range(2, 100), timeline.Elements.Select(static post => (int)post.Id));
    }

    [Fact]
    public void Only_the_latest_request_fills_a_list()
    {
        session.ProcessNotificationOnce(new NeedRefleshTimeLineNotify());
        // The second request makes the first one outdated while both still wait for an answer.
        session.ProcessNotificationOnce(new NeedRefleshTimeLineNotify());
        Respond<GetTimeLineCommand>(new List<TweetMessage> { CreatePost(1) });
        // The first answer is dropped: the timeline is neither filled nor marked as loaded until
        // the answer to the latest request arrives.
        Assert.Equal((false, 0), (TimeLineCache.GetOwn().IsLoaded, TimeLineCache.GetOwn().Elements.Count));
        Respond<GetTimeLineCommand>(new List<TweetMessage> { CreatePost(2) });
        Assert.Equal(2, Assert.Single(TimeLineCache.GetOwn().Elements).Id);
    }

    [Fact]
    public void Post_received_during_a_request_is_kept_when_the_answer_arrives()
    {
        session.ProcessNotificationOnce(new NeedRefleshTimeLineNotify());
        // Post 2 isn't part of the answer below, so replacing the list with that answer would lose
        // it. The two are merged, with the older post 1 first.
        session.ProcessNotificationOnce(new AddTweetNotify { TweetMessage = CreatePost(2) });
        Respond<GetTimeLineCommand>(new List<TweetMessage> { CreatePost(1) });
        Assert.Equal([1, 2], TimeLineCache.GetOwn().Elements.Select(static post => (int)post.Id));
    }

    [Fact]
    public void Friend_list_follows_notifications_regardless_of_their_order()
    {
        session.ProcessNotificationOnce(new NeedRefleshFriendListNotify());
        Respond<GetFriendsCommand>(new List<FriendInfo> { new() { UserId = 8 } });
        var (older, newer) = (new UpdateFriendReinUnitCountNotify(8, 1, 1), default(UpdateFriendReinUnitCountNotify));
        // The notification takes its time from the clock when it is created, so this one is an
        // hour newer than the other. It is processed first, and the older one with (1, 1) must not
        // overwrite its values (2, 3).
        using (new TestClock(DateTime.UtcNow.AddHours(1)))
            newer = new UpdateFriendReinUnitCountNotify(8, 2, 3);
        session.ProcessNotificationOnce(newer);
        session.ProcessNotificationOnce(older);
        var friend = Assert.Single(FriendCache.Instance.Elements);
        Assert.Equal((2, 3), (friend.GiveDonation, friend.ReceivedDonation));

        var quest = QuestConditionMaster.CalculateConditionId(QuestConditionType.CreatedFriendCount);
        var createdFriendCount = Player.Instance!.QuestData.GetGlobalCount(quest);
        // The second notification repeats friend 9, so the list grows from one friend to two, and
        // the quest count rises by one and not by two.
        for (var i = 0; i < 2; i++)
            session.ProcessNotificationOnce(new AddFriendNotify { FriendInfo = new FriendInfo { UserId = 9 } });
        Assert.Equal((2, createdFriendCount + 1), (FriendCache.Instance.Elements.Count, Player.Instance.QuestData.GetGlobalCount(quest)));
        RegisterService(new TweetServiceExecutor());
        // A timeline request is already waiting before the removal. It is answered here so that
        // the last Respond of this test belongs to the request that follows from the removal.
        Respond<GetTimeLineCommand>(new List<TweetMessage>());
        session.ProcessNotificationOnce(new RemoveFriendNotify { Id = 8 });
        Assert.Equal(9, Assert.Single(FriendCache.Instance.Elements).UserId);
        // The timeline is requested again, because the posts of the removed friend must disappear.
        Respond<GetTimeLineCommand>(new List<TweetMessage>());
    }

    [Fact]
    public void Gifts_for_other_platforms_are_not_listed_among_the_letters()
    {
        RegisterService(new DirectMessageServiceExecutor());
        DirectMessageCache.Instance.Refresh();
        Respond<GetDirectMessagesCommand>(new List<DirectMessage>());
        var ownPlatform = ApplicationUtils.GetPlatformType().ToResourcePlatformType();
        // Picks a platform that surely differs from the one on which the test runs, so the result
        // doesn't depend on the machine.
        var otherPlatform = ownPlatform == ResourcePlatformType.IOS ? ResourcePlatformType.ANDROID : ResourcePlatformType.IOS;
        foreach (var (id, platform) in new[] { (1, ownPlatform), (2, otherPlatform) })
            session.ProcessNotificationOnce(new AddDirectMessageNotify { DirectMessage = new SupportMessage(id, 2, "", null, "", "", "", ItemSet.CreateByPurchaseGems(platform, 9, 120, 100)) });
        // Both letters hold purchased gems and differ in ID and platform. Letter 2 is left out
        // because its gems belong to the other platform.
        Assert.Equal(1, Assert.Single(DirectMessageCache.Instance.Elements).Id);
    }

    [Fact]
    public void Gacha_lineup_is_sent_once_for_all_callers_and_requested_again_after_a_failure()
    {
        RegisterService(new GachaServiceExecutor());
        var lineups = new List<GachaLineup>();
        GachaCache.Instance.GetLineup(lineups.Add);
        // The failed request must not block later ones: the next GetLineup has to send a new
        // command.
        RespondWithError<GetGachaLineupCommand>();
        GachaCache.Instance.GetLineup(lineups.Add, isBlocking: false);
        // Joins the request that is already waiting, though the two calls differ in isBlocking.
        // One answer serves both callers.
        GachaCache.Instance.GetLineup(lineups.Add);
        Respond<GetGachaLineupCommand>(new GachaLineup { NextUpateTime = DateTime.UtcNow.AddHours(1) });
        GachaCache.Instance.GetLineup(lineups.Add);
        // The failed call gets no lineup, the two waiting calls share one answer and the last call
        // is served from the cache. That makes three lineups from two commands, the failed one
        // included.
        Assert.Equal((3, 2), (lineups.Count, Server.ReceivedCommands.OfType<GetGachaLineupCommand>().Count()));
    }

    [Fact]
    public void Friend_list_has_a_size_limit_and_updates_last_access_dates()
    {
        var (player, friends) = (Player.Instance!, FriendCache.Instance);
        RegisterService(new FriendServiceExecutor());
        // One friend below the limit, so that HasSpace is tested on both sides of it: true with
        // MaxFriend - 1 friends, false with MaxFriend.
        friends.Elements.AddRange(Enumerable.Range(1, player.MaxFriend - 1).Select(static id => new FriendInfo { UserId = id, LastAccessDate = time }));
        Assert.True(friends.HasSpace(player));
        friends.Elements.Add(new() { UserId = player.MaxFriend });
        Assert.False(friends.HasSpace(player));

        friends.RefreshAccessDate(static () => { });
        // The answer names friend 2 alone. Friend 1 is missing from it and keeps the old date
        // instead of losing it.
        Respond<GetFriendsAccessDateCommand>(new Dictionary<long, DateTime> { [2] = time.AddDays(1) });
        Assert.Equal([time, time.AddDays(1)], friends.Elements.Take(2).Select(static friend => friend.LastAccessDate));
    }

    [Fact]
    public void News_list_covered_by_another_window_is_updated_when_it_reappears()
    {
        RegisterService(new NewsServiceExecutor());
        // News 1 has exactly this date and therefore counts as read, while news 2, a day later,
        // doesn't.
        Server.Responses[typeof(GetLastReadDateCommand)] = time.Ticks;
        NewsCache.Instance.Refresh();
        Respond<GetNewsListCommand>(new List<NewsSummary> { new() { NewsId = 1, CreatedDate = time } });
        new NewsUIAction().Perform();
        Step(0.5f);
        var list = (NewsSubview)GUIViewNGUI.GetFirstView<NewsUIView>()!.CameraScrollSubview!;
        new FriendsListUIAction().Perform();
        Step(0.5f);
        session.ProcessNotificationOnce(new AddNewsNotify { NewsSummary = new() { NewsId = 2, CreatedDate = time.AddDays(1) } });
        // The cache already contains news 2, but the covered window still has its single row. The
        // new row is created after the window in front was closed.
        Assert.Single(list.ObjectList);
        Assert.Equal(2, Assert.Single(NewsCache.Instance.GetUnopenList()).NewsId);
        GUIStackableView.BackWindow();
        Step(1);
        Assert.Equal(2, list.GetCreatedRows<NewsScrollItemComponent>().Count());
        session.ProcessNotificationOnce(new RemoveNewsNotify { NewsId = 1 });
        Assert.Equal(2, Assert.Single(NewsCache.Instance.Elements).NewsId);
    }

    [Fact]
    public void Posts_and_news_are_marked_as_new_unless_the_player_sees_them_arrive()
    {
        RegisterService(new NewsServiceExecutor());
        // Both commands get the same date, so neither opening nor closing a window moves the last
        // read date past the news below.
        Server.Responses[typeof(GetLastReadDateCommand)] = Server.Responses[typeof(UpdateLastReadDateCommand)] = time.Ticks;
        session.ProcessNotificationOnce(new NeedRefleshTimeLineNotify());
        Respond<GetTimeLineCommand>(new List<TweetMessage> { CreatePost(1) });
        new TimeLineUIAction(TweetMessage.TARGET_ALL, "").Perform();
        Step(0.5f);
        session.ProcessNotificationOnce(new AddTweetNotify { TweetMessage = CreatePost(2) });
        // Post 2 is in the top row and arrived while the window was open, so it has no mark. Post
        // 1 was loaded before the window opened and is marked.
        Assert.Equal([false, true], GetNewMarks<TimeLineScrollItemComponent, TweetMessage>());
        GUIStackableView.BackWindow();
        Step(0.5f);

        NewsCache.Instance.Refresh();
        Respond<GetNewsListCommand>(new List<NewsSummary> { new() { NewsId = 1, CreatedDate = time.AddDays(1) } });
        new NewsUIAction().Perform();
        Step(0.5f);
        session.ProcessNotificationOnce(new AddNewsNotify { NewsSummary = new() { NewsId = 2, CreatedDate = time.AddDays(2) } });
        // Both news are later than the last read date. News 2 is unmarked nevertheless, because it
        // arrived in the open window.
        Assert.Equal([false, true], GetNewMarks<NewsScrollItemComponent, NewsSummary>());

        // Returns for each row, from the top, whether it is marked as new.
        static bool[] GetNewMarks<TRow, TRecord>() where TRow : Component where TRecord : class
        {
            var list = (GUIRecordListSubview<TRecord>)GUIViewNGUI.GetFrontView<GUIStackableView>()!.CameraScrollSubview!;
            // The sprite is inactive in rows without a mark, so a search without inactive objects
            // would return null there instead of false.
            return [.. list.GetCreatedRows<TRow>().Select(static row => row.SceneObject.FindInChildren("ReadSprite", includeInactive: true)!.ActiveSelf)];
        }
    }

    [Fact]
    public void Timeline_shows_its_empty_message_only_while_it_is_empty()
    {
        session.ProcessNotificationOnce(new NeedRefleshTimeLineNotify());
        Respond<GetTimeLineCommand>(new List<TweetMessage>());
        new TimeLineUIAction(TweetMessage.TARGET_ALL, "").Perform();
        Step(0.5f);
        Assert.True(IsEmptyMessageVisible());
        // The timeline is requested again, and now contains a post.
        session.ProcessNotificationOnce(new NeedRefleshTimeLineNotify());
        Respond<GetTimeLineCommand>(new List<TweetMessage> { CreatePost(1) });
        // There is no Step between the answer and this check, so the label has to change as soon
        // as the list does. The same holds after the removal.
        Assert.False(IsEmptyMessageVisible());
        session.ProcessNotificationOnce(new RemoveTweetNotify { TweetMessageId = 1 });
        Assert.True(IsEmptyMessageVisible());

        static bool IsEmptyMessageVisible() => GUIViewNGUI.GetFirstView<TimeLineUIView>()!.RootObject!.FindInChildren("EmptyLabel", includeInactive: true)!.ActiveSelf;
    }

    [Fact]
    public void Last_ten_battles_are_kept_and_unread_ones_are_counted()
    {
        RegisterService(new BattleServiceExecutor());
        Server.Responses[typeof(GetBattleHistoryCommand)] = new BattleHistories([]);
        // Lies exactly on the date of battle 5, so battles 6 and later are unread.
        Server.Responses[typeof(GetLastReadDateCommand)] = time.AddMinutes(5).Ticks;
        Server.Responses[typeof(UpdateLastReadDateCommand)] = time.AddDays(1).Ticks;
        var badge = new SceneObject("Badge").AddComponent<BatchCountComponent>();
        badge.BatchTypes = [NotifyCountType.DefenceHistory];
        var cache = DefenceHistoryCache.Instance;
        cache.Refresh();
        Step(0.5f);
        // The order is mixed and battle 8 comes twice, so the cache must sort the battles and skip
        // the duplicate before it cuts the list to ten.
        foreach (var id in (int[])[3, 1, 2, 12, 11, 10, 4, 5, 6, 7, 9, 8, 8])
            session.ProcessNotificationOnce(new AddBattleHistoryNotify { Type = BattleHistoryType.DEFENCE, Summary = new() { BattleHistoryId = id, CreateDate = time.AddMinutes(id) } });
        // An attack must not enter the list of defences, although it is the newest battle.
        session.ProcessNotificationOnce(new AddBattleHistoryNotify { Type = BattleHistoryType.ATTACK, Summary = new() { BattleHistoryId = 13, CreateDate = time.AddMinutes(13) } });
        // Of the twelve different battles 1 to 12, the oldest two are dropped. The list runs from
        // 12 down to 3, newest first, unlike the timeline.
        Assert.Equal(Enumerable.Range(3, 10).Reverse(), cache.Elements.Select(static battle => (int)battle.BattleHistoryId));
        // Battles 6 to 12 are later than the last read date, which makes seven.
        Assert.Equal("7", badge.SceneObject.GetComponentInChildren<Label>()!.Text);

        // The server's answer is a day after the base time and so later than the battles. No
        // unread one is left, and the badge is hidden.
        cache.UpdateLastReadTime(null);
        Step(0.1f);
        Assert.False(badge.SceneObject.ActiveSelf);
    }

    [Fact]
    public void Shop_lineups_are_requested_again_after_they_expire()
    {
        RegisterService(new GachaServiceExecutor());
        RegisterService(new PaymentServiceExecutor());
        using var clock = new TestClock(DateTime.UtcNow);
        var end = clock.UtcNow.AddHours(1);
        var receivedLineups = 0;
        RequestLineups();
        Respond<GetGachaLineupCommand>(new GachaLineup { NextUpateTime = end });
        Respond<GetPurchaseItemLineupCommand>(new PurchaseItemLineup { NextUpateTimeUtc = end });
        RequestLineups();
        // Two rounds with two lineups each make four callbacks, but the second round came from the
        // caches, so each command was sent once.
        Assert.Equal((4, 1, 1), (receivedLineups, Server.ReceivedCommands.OfType<GetGachaLineupCommand>().Count(), Server.ReceivedCommands.OfType<GetPurchaseItemLineupCommand>().Count()));
        // The clock stands exactly at the end, not behind it: a lineup is already expired at that
        // moment.
        clock.UtcNow = end;
        RequestLineups();
        // The new commands are not answered, so the number of callbacks stays at four. A fifth
        // would mean that an expired lineup was handed out.
        Assert.Equal((4, 2, 2), (receivedLineups, Server.ReceivedCommands.OfType<GetGachaLineupCommand>().Count(), Server.ReceivedCommands.OfType<GetPurchaseItemLineupCommand>().Count()));

        void RequestLineups()
        {
            GachaCache.Instance.GetLineup(_ => receivedLineups++);
            PurchaseItemCache.Instance.GetLineup(_ => receivedLineups++);
        }
    }

    [Fact]
    public void Clearing_the_caches_removes_all_data_of_the_player()
    {
        RegisterService(new GachaServiceExecutor());
        RegisterService(new PaymentServiceExecutor());
        RegisterService(new ScoreEventServiceExecutor());
        RegisterService(new DirectMessageServiceExecutor());
        var later = DateTime.UtcNow.AddDays(1);
        GachaCache.Instance.GetLineup(static _ => { });
        Respond<GetGachaLineupCommand>(new GachaLineup { NextUpateTime = later });
        PurchaseItemCache.Instance.GetLineup(static _ => { });
        Respond<GetPurchaseItemLineupCommand>(new PurchaseItemLineup { NextUpateTimeUtc = later });
        // The player's record in one event isn't used for another event.
        foreach (var eventId in (int[])[3001, 3002])
        {
            ScoreEventPlayerCache.Instance.GetData(eventId, static _ => { });
            Respond<ScoreEventGetPlayerCommand>(new ScoreEventPlayer(1, eventId));
            Assert.Equal(eventId, ScoreEventPlayerCache.Instance.Current!.EventId);
        }
        DirectMessageCache.Instance.Refresh();
        Respond<GetDirectMessagesCommand>(new DirectMessage[]
        {
            new FriendRequestMessage(1, 8, "友", null),
            new SupportMessage(2, -1, "", null, "", "", "", ItemSet.CreateByPurchaseGems(ResourcePlatformType.IOS, 10, 120, 10)),
        });
        session.ProcessNotificationOnce(new AddDirectMessageNotify { DirectMessage = new FriendRequestMessage(3, 9, "他", null) });
        session.ProcessNotificationOnce(new RemoveDirectMessageNotify { Id = 1 });
        // Letter 1 was removed by the notification, and the gift with purchased gems for IOS isn't
        // listed, so letter 3 remains. It is a friend request, which HasFriendRequests has to
        // report.
        Assert.Equal((3, true), (Assert.Single(DirectMessageCache.Instance.Elements).Id, FriendCache.Instance.HasFriendRequests()));
        var player = Player.Instance!;
        // Without a player, the three wins below can't be added to any quest data. The test needs
        // them to be still pending when the caches are cleaned.
        Player.Instance = null;
        TournamentDataGetter.Instance.ProcessPendingWins(new() { PendingWinCount = 3 });
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.LeagueAttackCount, 1);
        var badge = new SceneObject("Badge").AddComponent<BatchCountComponent>();
        badge.BatchTypes = [NotifyCountType.LeagueAttackCount];
        // The count was set before the badge existed, so Register has to show the stored count at
        // once.
        BatchCountManager.Instance.Register(badge);
        Assert.True(badge.SceneObject.ActiveSelf);

        session.CleanCaches();
        Assert.False(badge.SceneObject.ActiveSelf);
        Player.Instance = player;
        // This call brings no wins of its own. If the three earlier ones had survived the
        // cleaning, they would be credited to the player now and the count wouldn't be 0.
        TournamentDataGetter.Instance.ProcessPendingWins(new());
        Assert.Equal(0, player.QuestData.GetGlobalCount(QuestConditionMaster.CalculateConditionId(QuestConditionType.WinTournamentBattle)));
        Assert.Equal((false, null, 0),
            (GachaCache.Instance.CanUseLineupCache, ScoreEventPlayerCache.Instance.Current, DirectMessageCache.Instance.Elements.Count));
        // A lineup from the cache would be passed to the callback and fail the test. After the
        // cleaning, a request is sent instead, which stays unanswered.
        PurchaseItemCache.Instance.GetLineup(static _ => Assert.Fail("The lineup is still in the cache"));

        // An empty list rather than null, so that the check below can tell whether Cleanup has
        // reset the property.
        session.RemainingCampaignResources = [];
        session.Cleanup();
        Assert.Null(session.RemainingCampaignResources);
    }

    [Fact]
    public void Timeline_counts_unread_posts_of_others_and_ignores_outdated_castle_updates()
    {
        var (player, timeline) = (Player.Instance!, TimeLineCache.GetOwn());
        var type = player.Cards[0].Type;
        session.ProcessNotificationOnce(new NeedRefleshTimeLineNotify());
        Respond<GetTimeLineCommand>(new List<TweetMessage>
        {
            new ReinfTweetMessage(player.Id, player.Name, type, 0) { Id = 1, TweetType = TweetType.Reinforcement, UpdateCostsDate = time },
            new(8, "友", type) { Id = 2, IsRead = true },
            new(8, "友", type) { Id = 3 },
        });
        // The only reinforcement post is the player's own, so it is found or not depending on
        // withoutMyself.
        Assert.Equal((true, false), (timeline.HasReinforcementTweet(withoutMyself: false), timeline.HasReinforcementTweet(withoutMyself: true)));
        var badge = new SceneObject("Badge").AddComponent<BatchCountComponent>();
        badge.BatchTypes = [NotifyCountType.TimeLine];
        BatchCountManager.Instance.Register(badge);
        // Post 1 is the player's own and post 2 is already read, so post 3 alone is counted. Post
        // 1 isn't marked as read either, but own posts don't count.
        Assert.Equal("1", badge.SceneObject.GetComponentInChildren<Label>()!.Text);

        // The update of hour 2 is delivered before the one of hour 1. Both are newer than the
        // post's UpdateCostsDate, so the second one can be recognized as outdated only by
        // comparing it with the first.
        foreach (var (hours, cost) in new[] { (2, 20), (1, 10) })
        {
            using (new TestClock(time.AddHours(hours)))
                session.ProcessNotificationOnce(new UpdateReinfCastleCostsNotify { TweetMessageId = 1, TargetCost = cost, TargetMaxCost = 30 });
        }
        Assert.Equal(20, ((ReinfTweetMessage)timeline.Elements.Find(static post => post.Id == 1)!).CurrentCost);
    }

    /// <summary>
    /// The date grows with the ID, so posts with higher IDs are newer, and the tests can read the
    /// expected order from the IDs.
    /// </summary>
    private static TweetMessage CreatePost(int id) => new() { Id = id, CreatedDate = time.AddMinutes(id) };
}

/*
 * Runs the game's social windows, such as player search, friend list, timeline, stamps and
 * reinforcements, with the test itself playing the server. A typical test performs a UI action,
 * lets game time pass with Step, clicks buttons by name and answers the waiting command with
 * Respond or RespondWithError. It then examines the open view, its scroll list or a cache.
 * Player.Instance and the caches are static, so tests share them through the collection, whose
 * tests xUnit doesn't run in parallel. Steps between the calls matter, because windows open, fade
 * and create rows over time.
 */
namespace Tovari;

/// <summary>Tests social features, such as friend lists, posts and reinforcements.</summary>
[Collection("Shared state")]
public sealed class PlayerListTests : OnlineTest
{
    [Fact]
    public void Long_player_list_creates_rows_only_for_visible_players()
    {
        // The markup tag in the name serves the last assertion: a label that interpreted it would
        // not show it as text.
        var action = new SearchFriendResultUIAction([.. Enumerable.Range(1, 1000).Select(static id => new FriendInfo { UserId = id, Name = "[b]" + id })]);
        action.Perform();
        Step(0.2f);
        var list = (FriendListSelectorSubview)action.View.CameraScrollSubview!;
        // The lower limit proves that the window isn't empty, the upper one that the number of
        // rows doesn't grow with the 1000 players.
        Assert.InRange(list.GetCreatedRows<FriendListScrollItemComponent>().Count(), 4, 40);
        // Positions are shares of the scroll range: 0 is the start and 1 the end, so player 1000
        // must now get a row.
        list.ViewCamera!.Position = 1;
        // Gives the list time to create the rows at its new position. FindRow is only useful after
        // that.
        Step(0.1f);
        // Names of players are shown without interpreting markup.
        var last = list.FindRow<FriendListScrollItemComponent>(1000)!.nameLabel!;
        Assert.Equal(("[b]1000", false), (last.Text, last.Markup));
    }

    /// <summary>The client treats a response of null as an empty list.</summary>
    [Fact]
    public void Player_search_without_results_shows_a_message()
    {
        RegisterService(new FriendServiceExecutor());
        new SearchFriendsMenuUIAction().Perform();
        Click<SearchFriendsMenuUIView>("SearchSameCastleLevelButton");
        Respond<SearchSameCastleLevelUsersCommand>(null!);
        // ActiveInHierarchy also requires the parents of the message to be active, so a message
        // inside a hidden object would not pass.
        Assert.True(GUIViewNGUI.GetFirstView<SearchFriendResultUIView>()!.RootObject!.FindInChildren("EmptyContents")!.ActiveInHierarchy);
    }

    [Fact]
    public void Repeated_player_search_shows_the_start_of_the_new_list()
    {
        RegisterService(new FriendServiceExecutor());
        var players = Enumerable.Range(1, 20).Select(static id => new FriendInfo { UserId = id }).ToList();
        var action = new SearchFriendResultUIAction([.. players]);
        action.Perform();
        Step(0.2f);
        var list = action.View.CameraScrollSubview!;
        // Moves to the end first. Without this, the position would be 0 even if the update didn't
        // reset it.
        list.ViewCamera!.Position = 1;
        Click<SearchFriendResultUIView>("UpdateButton");
        // Answers with the same 20 players, so the new list is as long as the old one and the old
        // position would still be possible in it. Only a deliberate reset leads to 0.
        Respond<SearchSameCastleLevelUsersCommand>(players);
        Step(0.2f);
        Assert.Equal(0, list.ViewCamera.Position, 0.01f);
    }

    [Theory]
    [InlineData(GetOtherPlayerResult.TargetIdMyself, "自分は検索できません。")]
    [InlineData(GetOtherPlayerResult.NotFoundTargetUser, "対象ユーザーが見つかりませんでした。")]
    public void Own_or_unknown_player_id_shows_a_message_instead_of_a_menu(GetOtherPlayerResult result, string message)
    {
        // Only requests the data of player 7. Whether a menu opens is decided by the result in the
        // answer below.
        UserPopupMenuUIAction.Open(7, "", null, null);
        Respond<GetOtherPlayerCommand>(new OtherFriendInformation { GetOtherPlayerResult = result });
        Assert.Equal(message, Message);
        Assert.Null(GUIViewNGUI.GetFirstView<UserPopupMenuUIView>());
    }

    [Theory]
    [InlineData(SendFriendRequestResult.Success, "申請が完了しました。", true)]
    [InlineData(SendFriendRequestResult.AlreadySendedFriendRequest, "既に申請済みです。", false)]
    [InlineData(SendFriendRequestResult.AlreadyReceivedFriendRequest, "相手から申請が届いています。", false)]
    public void Only_a_successful_friend_request_updates_the_list(SendFriendRequestResult result, string message, bool isSent)
    {
        RegisterService(new DirectMessageServiceExecutor());
        // Counts the calls of the callback instead of setting a flag, so that a repeated update
        // after one request would fail too.
        var changes = 0;
        UserPopupMenuUIAction.Open(7, "", null, _ => changes++);
        // A copy of the own player serves as the data of player 7, which spares the test from
        // building a complete player.
        Respond<GetOtherPlayerCommand>(new OtherFriendInformation { Player = session.ClonePlayer(Player.Instance!) });
        Step(0.3f);
        // The menu sends a second command for the date of the last access, which is answered here
        // before the button is clicked.
        Respond<GetLastAccessDateCommand>(new AccessDate());
        Click<UserPopupMenuUIView>("FriendRequestButton");
        Respond<SendFriendRequestCommand>(result);
        Assert.Equal(message, Message);
        Step(0.3f);
        // The message box lies above the menu, so it is closed first, with time for closing before
        // the menu follows.
        Click<MessageBoxUIView>("OkButton");
        Step(0.3f);
        GUIViewNGUI.GetFirstView<UserPopupMenuUIView>()!.Close();
        Step(0.5f);
        // Checked only after both windows are closed, so that a callback that runs during closing
        // is counted as well.
        Assert.Equal(isSent ? 1 : 0, changes);
    }

    [Fact]
    public void Profile_lists_the_latest_quests_first()
    {
        var action = new UserProfileUIAction(new() { QuestData = Player.Instance!.QuestData });
        action.Perform();
        Step(0.5f);
        var quests = ((UserProfileSubview)action.View.CameraScrollSubview!).ObjectList.Select(static place => place.GetComponent<RecordPlaceholderComponent>()!.Id).ToList();
        // At least two quests are needed, since a shorter list would be in order by definition.
        Assert.InRange(quests.Count, 2, 50);
        // Takes a higher ID as a later quest, so IDs 3, 2, 1 would pass and 1, 2, 3 would not.
        Assert.Equal(quests.OrderDescending(), quests);
    }

    [Fact]
    public void Friend_list_still_follows_notifications_after_it_was_reloaded()
    {
        var friends = FriendCache.Instance;
        friends.Refresh();
        Respond<GetFriendsCommand>(new List<FriendInfo> { new() { UserId = 5 } });
        var action = new FriendsListUIAction();
        action.Perform();
        Step(0.5f);
        // Reloads the friends while the window is open. A window that kept listening only to the
        // previously loaded data would miss the notifications below.
        friends.Refresh();
        Respond<GetFriendsCommand>(new List<FriendInfo> { new() { UserId = 5 }, new() { UserId = 6 } });
        Assert.Equal("2/", GetCount());
        // The count goes from 2 to 3 with friend 7 and back to 2 when friend 5 is removed. Both
        // kinds of notification are tested after the reload.
        session.ProcessNotificationOnce(new AddFriendNotify { FriendInfo = new FriendInfo { UserId = 7 } });
        Assert.Equal("3/", GetCount());
        session.ProcessNotificationOnce(new RemoveFriendNotify { Id = 5 });
        Assert.Equal("2/", GetCount());

        // Compares only the first two characters, the count and the slash, so the limit after the
        // slash doesn't matter. This works for counts of one digit: 10 friends would give "10"
        // without the slash.
        string GetCount() => action.View.RootObject!.FindInChildren("FriendCountLabel")!.GetComponent<Label>()!.Text![..2];
    }

    /// <summary>Lists have no scroll bar. Only a row at the lower edge shows that more rows follow.</summary>
    [Fact]
    public void Long_lists_of_prizes_letters_and_players_show_a_part_of_their_fifth_row()
    {
        // Ten rows with the keys 100 to 1000. Their empty prize lists suffice, because only the
        // layout of the rows is tested.
        var prizes = Enumerable.Range(1, 10).ToDictionary(static i => i * 100L, static _ => new List<ItemSet>());
        var prizeView = new StageClearTimeRankingPrizeUIView();
        prizeView.Create();
        new PrizeSubview(prizeView, PrizeRow.CreatePointRows(prizes, 0), isForRanks: false, static _ => { }).Create();
        AssertFifthRowIsLast(prizeView);

        // Fills the cache before the window is created, so the letters are there without an answer
        // from the server.
        DirectMessageCache.Instance.Elements.AddRange(Enumerable.Range(1, 10).Select(static id => new SupportMessage(id, -1, "", null, "", "", "", null)));
        DirectMessageUIAction.CreateForNewestLetters().Perform();
        AssertFifthRowIsLast(GUIViewNGUI.GetFirstView<DirectMessageUIView>()!);

        new SearchFriendResultUIAction([.. Enumerable.Range(1, 10).Select(static id => new FriendInfo { UserId = id })]).Perform();
        AssertFifthRowIsLast(GUIViewNGUI.GetFirstView<SearchFriendResultUIView>()!);

        void AssertFifthRowIsLast(GUIWindowedView view)
        {
            Step(0.5f);
            var list = (GUICameraScrollListSubview)view.CameraScrollSubview!;
            // Index 4 is the fifth row and index 5 the sixth. The visible area must therefore end
            // after the fifth row begins and before the sixth does. A change to the height of rows
            // or windows can break this.
            Assert.Equal([true, false], new[] { 4, 5 }.Select(index => list.ViewCamera!.Shows(list.ObjectList[index])));
        }
    }

    [Fact]
    public void Background_of_a_list_fits_its_rows_without_cutting_any()
    {
        // With 1000 players the list can't fit, so this gives the largest height and the upper
        // edge for the comparisons below.
        var (fullHeight, top) = MeasureBackground(1000);
        var one = MeasureBackground(1);
        // The upper edge stays in place for one and two rows, so the background shrinks only from
        // below.
        Assert.Equal((top, top), (one.Top, MeasureBackground(2).Top));
        Assert.InRange(one.Height, 112, fullHeight / 2);
        // The second row must add 104 units, with a tolerance of 1 for rounding.
        Assert.Equal(104, MeasureBackground(2).Height - one.Height, 1f);
        // An empty list keeps the full height instead of shrinking to nothing.
        Assert.Equal(fullHeight, MeasureBackground(0).Height);

        (float Height, float Top) MeasureBackground(int players)
        {
            // Opens another window with each call and leaves the earlier ones open. The
            // measurements use action.View, so they belong to the new window.
            var action = new SearchFriendResultUIAction([.. Enumerable.Range(1, players).Select(static id => new FriendInfo { UserId = id, Name = "友" })]);
            action.Perform();
            Step(0.2f);
            var listArea = action.View.RootObject!.GetComponentInChildren<CameraScrollParentComponent>()!;
            var background = listArea.Transform.Parent!.SceneObject.GetComponent<Widget>()!;
            // Uses "as" because the result is needed only for one or two players. Other counts may
            // give null here without failing.
            var list = action.View.CameraScrollSubview as FriendListSelectorSubview;
            if (players is 1 or 2)
            {
                var (min, max) = list!.ViewCamera!.View;
                // Converts the rows to the camera's coordinates and requires 50 units between a
                // row's position and both edges of the view. With 104 units per row, this leaves
                // room for about half a row on each side.
                Assert.All(list.ObjectList, row => Assert.InRange(list.ViewCamera.Transform.WorldToLocalPoint(row.Transform.Position).Y, min.Y + 50, max.Y - 50));
            }
            // Adds half the height to the position to get the upper edge. For example, a position
            // of 10 and a height of 200 give 110. It is rounded because the edges are compared
            // exactly.
            return (background.Height, MathF.Round(background.Transform.LocalPosition.Y + background.Height / 2));
        }
    }

    [Fact]
    public void Picture_of_a_list_below_a_popup_adapts_to_fewer_rows()
    {
        var action = new SearchFriendResultUIAction([.. Enumerable.Range(1, 3).Select(static id => new FriendInfo { UserId = id, Name = "友" })]);
        action.Perform();
        Step(0.2f);
        // The popup covers the list, which is then shown as a picture, as the assertion on
        // ActiveSelf confirms.
        MessageBoxUIAction.CreatePopup("", "");
        Step(0.3f);
        var list = (FriendListSelectorSubview)action.View.CameraScrollSubview!;
        // Removes the row while the list is covered, so the picture taken for three rows no longer
        // fits and must be adapted.
        list.RemoveChild(0);
        Step(0.2f);
        var listArea = action.View.RootObject!.GetComponentInChildren<CameraScrollParentComponent>()!;
        Assert.True(listArea.Picture!.SceneObject.ActiveSelf);
        Assert.Equal(listArea.SceneObject.GetComponent<Widget>()!.Height, listArea.Picture.Height, 0.1f);
    }

    /// <summary>The contents of the list aren't children of its window, so the window's transparency must be copied to them.</summary>
    [Fact]
    public void A_list_is_not_drawn_before_its_window_fades_in()
    {
        var action = new SearchFriendResultUIAction([new FriendInfo { UserId = 1, Name = "友" }]);
        action.Perform();
        var contents = action.View.CameraScrollSubview!.ContentObject!.GetComponent<Panel>()!;
        // Checked without a Step after Perform: the transparency must be copied at once, or the
        // contents would be visible before the window is.
        Assert.Equal(0, contents.Alpha);
        Step(0.5f);
        Assert.Equal(1, contents.Alpha);
    }

    [Fact]
    public void Removed_row_leaves_no_gap()
    {
        var action = new SearchFriendResultUIAction([.. Enumerable.Range(1, 3).Select(static id => new FriendInfo { UserId = id, Name = "友" })]);
        action.Perform();
        Step(0.2f);
        var list = (FriendListSelectorSubview)action.View.CameraScrollSubview!;
        // Remembers the row and its place before the removal, because index 0 refers to the next
        // row afterwards.
        var (first, top) = (list.ObjectList[0], list.ObjectList[0].Transform.LocalPosition);
        list.RemoveChild(0);
        // No Step precedes these assertions, so the row must disappear and the next one move up
        // within the call itself.
        Assert.False(first.Exists());
        Assert.Equal(top, list.ObjectList[0].Transform.LocalPosition);
    }

    [Fact]
    public void New_post_does_not_move_the_posts_that_the_player_is_reading()
    {
        var timeline = TimeLineCache.GetOwn();
        for (var id = 1; id <= 50; id++)
            timeline.AddTweet(CreatePost(id));
        TimeLineUIAction.CreateForOwnTimeline().Perform();
        Step(0.2f);
        var list = GUIViewNGUI.GetFirstView<TimeLineUIView>()!.CameraScrollSubview as TimeLineSubview;
        // Leaves the start of the list, where a new post may appear without disturbing the player.
        // The long Step below lets the movement end before the position is measured.
        list!.ViewCamera!.ScrollByShare(-3);
        Step(2);
        var before = GetRowY(20);
        // Post 51 is the newest and is added at the start, which would push the other rows along
        // unless the list makes up for it.
        timeline.AddTweet(CreatePost(51));
        Step(0.2f);
        Assert.Equal(before, GetRowY(20), 0.1f);
        list.ResetPosition();
        Step(0.2f);
        // Proves that the new post was added to the list and not just held back to keep the rows
        // still.
        Assert.NotNull(list.FindRow<TimeLineScrollItemComponent>(51));

        // Measures relative to the camera, since rows and camera may both move as long as the
        // player sees no change.
        float GetRowY(long id) => list.ViewCamera!.Transform.WorldToLocalPoint(list.ObjectList[list.FindIndex(id)].Transform.Position).Y;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Timeline_that_loads_late_stays_behind_windows_opened_meanwhile(bool isFullWindow)
    {
        RegisterService(new TweetServiceExecutor());
        // Opens the timeline of another player, whose posts arrive only with the answer further
        // below.
        var timeline = new TimeLineUIAction(8, "友");
        timeline.Perform();
        Step(0.2f);
        if (isFullWindow)
            new SearchFriendResultUIAction([.. Enumerable.Range(1, 9).Select(static id => new FriendInfo { UserId = id, Name = "友" })]).Perform();
        else
            Click<TimeLineUIView>("StampButton");
        Step(0.5f);
        // Remembers what a touch in the middle of the screen hits while the new window is in
        // front.
        var opened = FindObjectInMiddle();
        Respond<GetTimeLineCommand>(Enumerable.Range(1, 20).Select(CreatePost).ToList());
        Step(0.5f);
        // If the late rows were placed in front, a touch would now hit one of them instead.
        Assert.Same(opened, FindObjectInMiddle());
        if (isFullWindow)
            GUIStackableView.BackWindow();
        else
            GUIView.CloseByType<GUIPopupView>(false);
        Step(1);
        // Once the other window is closed, the touch must reach the timeline's contents. This
        // shows that the posts did load, so the check above didn't pass just because the list was
        // empty.
        Assert.True(FindObjectInMiddle().Transform.IsSelfOrDescendantOf(timeline.View.CameraScrollSubview!.ContentObject!.Transform));

        SceneObject FindObjectInMiddle() => World.Module<InterfaceTouchDispatcher>().Find(new System.Numerics.Vector2(Screen.Width, Screen.Height) / 2)!;
    }

    [Fact]
    public void Post_text_stays_in_the_input_until_the_server_accepts_it()
    {
        RegisterService(new TweetServiceExecutor());
        TimeLineUIAction.CreateForOwnTimeline().Perform();
        Step(0.2f);
        var view = GUIViewNGUI.GetFirstView<TimeLineUIView>()!;
        view.Input.Text = "こんにちは";
        Send();
        // Covers two kinds of failure: the command itself fails here, and below it succeeds with a
        // result that rejects the text.
        RespondWithError<TweetCommand>();
        Send();
        Respond<TweetCommand>(new TweetResult { Detail = TweetResultDetail.TextLengthIsMax });
        // Neither failure may clear the input or add a post to the timeline.
        Assert.Equal(("こんにちは", 0), (view.Input.Text, TimeLineCache.GetOwn().Elements.Count));
        GUIView.CloseByType<MessageBoxUIView>(true);
        Send();
        // The disabled button shows that the post is being sent, and a second click doesn't send the post again.
        Assert.False(CanSend());
        Send();
        Respond<TweetCommand>(new TweetResult { Tweet = CreatePost(1) });
        Assert.True(CanSend());
        Assert.Equal(("", 1), (view.Input.Text, TimeLineCache.GetOwn().Elements.Count));
        // A post sent by the second click would still be waiting here, since only one command was
        // answered.
        Assert.DoesNotContain(Server.PendingRequests, static future => future.Command is TweetCommand);

        static void Send() => Click<TimeLineUIView>("TweetButton");

        bool CanSend() => view.RootObject!.FindInChildren("TweetButton")!.GetComponent<VKUIButtonComponent>()!.IsEnabled;
    }

    [Fact]
    public void Text_written_while_a_post_is_being_sent_stays_in_the_input()
    {
        RegisterService(new TweetServiceExecutor());
        TimeLineUIAction.CreateForOwnTimeline().Perform();
        Step(0.2f);
        var input = GUIViewNGUI.GetFirstView<TimeLineUIView>()!.Input;
        input.Text = "こんにちは";
        Click<TimeLineUIView>("TweetButton");
        // Changes the text between sending and the answer. Clearing the input without regard to
        // this would lose what the player wrote meanwhile.
        input.Text = "お元気ですか";
        Respond<TweetCommand>(new TweetResult { Tweet = CreatePost(1) });
        Assert.Equal("お元気ですか", input.Text);
    }

    [Fact]
    public void Stamp_counts_as_used_only_after_the_server_accepts_it()
    {
        RegisterService(new TweetServiceExecutor());
        TimeLineUIAction.CreateForOwnTimeline().Perform();
        SendStamp();
        RespondWithError<TweetCommand>();
        // The failed attempt must leave no trace in the history, although the stamp was already
        // clicked.
        Assert.Empty(Player.Instance!.StampDatabase.History);
        SendStamp();
        Respond<TweetCommand>(new TweetResult { Tweet = CreatePost(1) });
        Assert.Single(Player.Instance.StampDatabase.History);

        void SendStamp()
        {
            // Waits for the timeline, and on the second call also for the effects of the failed
            // attempt, before the stamp window is opened.
            Step(0.2f);
            Click<TimeLineUIView>("StampButton");
            Step(0.5f);
            var stamp = GUIViewNGUI.GetFirstView<SelectStampUIView>()!.RootObject!.GetComponentInChildren<VKUIDragPanelContentComponent>()!;
            // A second click doesn't send the stamp again.
            stamp.Click();
            stamp.Click();
            Step(0.1f);
            Assert.Single(Server.PendingRequests, static future => future.Command is TweetCommand);
        }
    }

    [Fact]
    public void Stamp_window_shows_the_same_tab_after_a_visit_to_the_shop()
    {
        // Uses the stamps beforehand so that the history has contents. The window then starts with
        // the tab History, which differs from the tab chosen below.
        foreach (var stamp in Player.Instance!.StampDatabase.SortedArray)
            Player.Instance.StampDatabase.TryUse(stamp.Id);
        TimeLineUIAction.CreateForOwnTimeline().Perform();
        Step(0.2f);
        Click<TimeLineUIView>("StampButton");
        Step(0.5f);
        Assert.Equal(SelectStampUIView.MenuContents.History, GetTab());
        // Selects the tab All before the next click leaves for the shop. A window that forgot its
        // tab would return to History, so the two can be told apart.
        Click<SelectStampUIView>("Group2Button");
        Click<SelectStampUIView>("Group3Button");
        Step(0.5f);
        // Null means that no stamp window is open, which proves that the shop has replaced it.
        Assert.Null(GetTab());
        GUIStackableView.BackWindow();
        Step(0.5f);
        Assert.Equal(SelectStampUIView.MenuContents.All, GetTab());

        static SelectStampUIView.MenuContents? GetTab() => GUIViewNGUI.GetFirstView<SelectStampUIView>()?.MenuType;
    }

    [Fact]
    public void Largest_possible_loot_fits_into_a_row_of_the_battle_history()
    {
        // Takes the limits of the last castle level, so the labels get the longest numbers that
        // loot can have.
        var maxLoot = CastleMaster.GetMastersByLevel(MapElementMasterType.Normal).Last()!.GetStealResourceLimits();
        var row = Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.BATTLE_HISTORY_SCROLL_ITEM, GameEnvironment.GetUITarget()!.Transform);
        var battle = new BattleHistorySummary
        {
            OwnerName = "友", BattleTime = 179, AttackPoint = 48,
            StealGold = maxLoot[ResourceType.Gold], StealWheat = maxLoot[ResourceType.Wheat], StealMilk = maxLoot[ResourceType.Milk],
        };
        row.GetComponent<BattleHistoryItemComponent>()!.Initialize(BattleHistoryType.ATTACK, battle, false, static () => { });
        // The names are in the order of the columns from left to right, because the next line
        // compares neighbours. A column added to the row must be inserted at its place.
        var columns = ((string[])["BattleTime", "StealGoldLabel", "StealWheatLabel", "StealMilkLabel", "StealTrophyLabel", "ReplayButton"])
            .Select(name => row.GetComponentInNamedChild<Widget>(name)!.WorldCorners.Select(static corner => corner.X)).ToList();
        // Six columns give five pairs. In each, the right edge of the first must lie left of the
        // left edge of the second, so even touching columns fail.
        Assert.All(columns.Zip(columns.Skip(1)), static pair => Assert.True(pair.First.Max() < pair.Second.Min()));
    }

    [Fact]
    public void Open_windows_cause_no_errors_when_the_session_ends()
    {
        // Starts recording before the windows open, so errors during opening count too.
        var errors = LoggedExceptions.Record();
        GUIController[] windows = [TimeLineUIAction.CreateForOwnTimeline(), new TimeLineUIAction(8, "友"), DirectMessageUIAction.CreateForNewestLetters(), new DefenceHistoryUIAction(), new NewsUIAction()];
        foreach (var window in windows)
        {
            window.Perform();
            Step(0.1f);
        }
        // Ends the session with all five windows still open and their requests unanswered. The
        // Step afterwards catches errors that arise only in the next update.
        session.Cleanup();
        Step(0.1f);
        ErrorList.AssertEmpty(errors);
    }

    [Fact]
    public void Advice_to_send_reinforcements_appears_when_a_friend_requests_them()
    {
        var player = Player.Instance!;
        player.Field.OverwriteMapElement(player.Field.Castle!, 1, player.Field.Castle!.MapPosition, BuildingState.Normal, TimeService.UtcNow);
        var isAdviceVisible = NaviSystem.Instance.CheckVisible(NaviSystem.ConditionType.SEND_REINFORCEMENT)!;
        FriendCache.Instance.Elements.Add(new FriendInfo { UserId = 5 });
        // An ordinary post by the same friend must not cause the advice, so the second post
        // differs in what matters: it is a request for reinforcements.
        TimeLineCache.GetOwn().AddTweet(CreatePost(1));
        Assert.False(isAdviceVisible(player));
        TimeLineCache.GetOwn().AddTweet(new ReinfTweetMessage(5, "友", player.Cards[0].Type, 0) { Id = 2, TweetType = TweetType.Reinforcement });
        Assert.True(isAdviceVisible(player));
    }

    [Theory]
    [InlineData(1000, 0, null)]
    [InlineData(0, 0, "小麦が足りません。")]
    [InlineData(1000, 1, "これ以上は送れません。")]
    public void Reinforcements_cost_wheat_and_can_be_sent_only_once(int wheat, int sentCount, string? errorMessage)
    {
        RegisterService(new ReinforcementServiceExecutor());
        var player = Player.Instance!;
        player.Resources.Wheat.SetAmount(wheat);
        // The request comes from player 5 and is addressed to all, so the own player may answer
        // it. The current date keeps it recent.
        TimeLineCache.GetOwn().AddTweet(new ReinfTweetMessage(5, "友", player.Cards[0].Type, 0)
        {
            Id = 1, TweetType = TweetType.Reinforcement, MaxCost = 20, TargetUserId = TweetMessage.TARGET_ALL, CreatedDate = DateTime.UtcNow,
        });
        TimeLineUIAction.CreateForOwnTimeline().Perform();
        Step(0.3f);
        // Searches below VIEW_ROOT because the contents of lists aren't children of their window,
        // where a click by view and name would look.
        GUICameraScrollSubview.VIEW_ROOT!.FindInChildren("GiveButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        // The server reports how many reinforcements were already sent. With 1, the limit applies
        // even though there is enough wheat.
        Respond<GetReinforcementCountCommand>(new GetReinforcementCountResult(sentCount, null, null, -1));
        Step(0.3f);
        var box = GUIView.CreatedViews.OfType<CardBoxUIView>().Single().InventoryState;
        // A reason of null means that the card can be chosen. Otherwise the text tells the player
        // why it can't.
        Assert.Equal(errorMessage, box.GetDisabledReason!(player.Cards[0]));
    }

    /// <param name="id">Below 100, so that the date of the post is in the past. Posts with higher IDs are newer.</param>
    private static TweetMessage CreatePost(int id) => new(5, "友", Master<CardType>.Get(Player.INITIAL_CARD_ID))
    {
        Id = id, Message = "便り" + id, CreatedDate = DateTime.UtcNow.AddMinutes(id - 100), TargetUserId = TweetMessage.TARGET_ALL,
    };
}

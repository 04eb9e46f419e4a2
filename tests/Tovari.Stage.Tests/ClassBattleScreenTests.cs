/*
 * Tests the tournament and league screens against a simulated server. Commands with an entry in
 * Server.Responses get that answer, while a test answers others itself with Respond or
 * RespondWithError and can so check the state before the answer. OpenTournament opens the main
 * screen with given summary data, which makes the result popups appear for the shared term. Tests
 * therefore change the term or the responses before they call it. League tests build their own
 * group, which contains the current player, and those that depend on time move a TestClock.
 */
using System.Numerics;

namespace Tovari;

/// <summary>Tests the screens of the tournament and the league.</summary>
[Collection("Shared state")]
public sealed class ClassBattleScreenTests : OnlineTest
{
    /// <summary>
    /// One finished round out of three, with a prize of 30. The term user's id is 7, the id which
    /// the result popups in the tests refer to.
    /// </summary>
    private readonly TournamentTerm term = new()
    {
        TermUser = new() { TermUserId = 7, Round = 1, TotalRount = 3, IsFinished = true },
        PrizeItemSet = ItemSet.CreateByTournamentPrizeResource(30),
        Rounds = [new() { Round = 1, IsFinished = true, EnemyRoundUser = new() { Name = "相手", IsWin = true } }],
    };

    /// <summary>
    /// The term is registered by reference, so a test can still change its fields afterwards and
    /// the game receives the changed values.
    /// </summary>
    public ClassBattleScreenTests()
    {
        RegisterService(new TournamentServiceExecutor());
        Server.Responses[typeof(GetTournamentTermCommand)] = term;
        Server.Responses[typeof(SawTournamentResultPopupCommand)] = 0;
        Server.Responses[typeof(SawTournamentSeasonResultPopupCommand)] = 0;
        var field = Player.Instance!.Field;
        field.OverwriteMapElement(field.Castle!, 3, field.Castle!.MapPosition, BuildingState.Normal, TimeService.UtcNow);
    }

    /// <summary>
    /// Bronze2 differs from the class the player has now and is announced as a change, while
    /// Bronze3 isn't. With a season result waiting, the change is left out even for Bronze2.
    /// </summary>
    [Theory]
    [InlineData(TournamentClass.Bronze2, false, true)]
    [InlineData(TournamentClass.Bronze3, false, false)]
    [InlineData(TournamentClass.Bronze2, true, false)]
    public void Tournament_result_opens_with_a_class_change_or_before_the_season_result(TournamentClass before, bool isSeasonOver, bool showsClassChange)
    {
        OpenTournament(new() { ResultPopupData = new() { TermUserId = 7, Round = 3, ChangeFromClass = before }, SeasonResultPopupData = isSeasonOver ? new() { Rank = 2 } : null });
        Assert.Equal((true, showsClassChange, false), (IsOpen<TournamentResultPopupView>(), IsOpen<TournamentClassChangePopupView>(), IsOpen<TournamentSeasonResultPopupView>()));
        // The result is reported as seen when it opens, not when it is closed, and only once.
        Assert.Single(Server.ReceivedCommands.OfType<SawTournamentResultPopupCommand>());

        // The season result waits until this popup is closed, so the two never cover each other.
        GUIViewNGUI.GetFirstView<TournamentResultPopupView>()!.Close();
        Step(1);
        Assert.Equal(isSeasonOver, IsOpen<TournamentSeasonResultPopupView>());
    }

    /// <summary>
    /// The first sprite belongs to the player and the second to the opponent, so a win for one side
    /// must show as a loss for the other.
    /// </summary>
    [Theory]
    [InlineData(false, "record_lose", "record_win")]
    [InlineData(true, "record_win", "record_lose")]
    public void Tournament_result_shows_who_has_won_a_round(bool isWin, string own, string enemy)
    {
        (term.Rounds[0].MyRoundUser.IsWin, term.Rounds[0].EnemyRoundUser!.IsWin) = (isWin, !isWin);
        OpenTournament(new() { ResultPopupData = new() { TermUserId = 7, Round = 1 } });
        var popup = GUIViewNGUI.GetFirstView<TournamentResultPopupView>()!.RootObject!;
        Assert.Equal([own, enemy], new[] { "MyJudgeSprite", "EnemyJudgeSprite" }.Select(name => popup.FindInChildren(name)!.GetComponent<SpriteWidget>()!.SpriteName));
    }

    /// <summary>The laurels of a finished tournament are square. While it is running, a wide ribbon takes their place.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Tournament_result_shows_its_emblem_undistorted(bool isFinished)
    {
        term.TermUser.IsFinished = isFinished;
        OpenTournament(new() { ResultPopupData = new() { TermUserId = 7, Round = 1 } });
        var emblem = GUIViewNGUI.GetFirstView<TournamentResultPopupView>()!.RootObject!.GetComponentInNamedChild<SpriteWidget>("TermEmblem")!;
        // Comparing the ratio of width to height works for both pictures, whatever size the popup
        // gives them. The tolerance absorbs rounding to whole units.
        Assert.Equal(emblem.NaturalSize.X / emblem.NaturalSize.Y, emblem.Size.X / emblem.Size.Y, 0.05);
    }

    [Fact]
    public void Tournament_result_is_not_marked_as_seen_if_loading_fails()
    {
        // Without the prepared answer the request stays open, so that the test can let it fail
        // below.
        Server.Responses.Remove(typeof(GetTournamentTermCommand));
        OpenTournament(new() { ResultPopupData = new() { TermUserId = 7, Round = 1 } });
        RespondWithError<GetTournamentTermCommand>();
        Assert.Empty(Server.ReceivedCommands.OfType<SawTournamentResultPopupCommand>());
    }

    /// <summary>
    /// A loaded replay leaves the screen, so the season result has to wait and must not be reported
    /// as seen. If loading fails, the player stays here and gets it after closing the popup.
    /// </summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void Season_result_is_postponed_by_a_replay_unless_loading_it_fails(bool isLoaded, bool isShown)
    {
        RegisterService(new BattleServiceExecutor());
        var (player, build) = (Player.Instance!, ApplicationUtils.GetBuildNumber());
        // The replay's version and build match the running game. The build is set for both
        // platforms, so the test doesn't depend on which of them is read.
        term.Rounds[0].MyRoundUser = new() { IsAttacked = true, ReplayId = 5, ReplayVersion = Masters.VERSION, BuildVersionAndroid = build, BuildVersionIOS = build };
        OpenTournament(new() { ResultPopupData = new() { TermUserId = 7, Round = 1 }, SeasonResultPopupData = new() { Rank = 2 } });
        Click<TournamentResultPopupView>("MyReplayButton");
        if (isLoaded)
        {
            var replay = new Replay(new EventRecorder(), 0, 5, TimeService.UtcNow);
            replay.SetPlayers(session.ClonePlayer(player), session.ClonePlayer(player));
            Respond<GetReplayCommand>(new ReplayData { Replay = replay });
            WaitUntil(() => session is { IsReplayMode: true, Field.BattlePlayer.BattleStatus.IsStartedBattle: true });
        }
        else
        {
            RespondWithError<GetReplayCommand>();
            Click<MessageBoxUIView>("OkButton");
            GUIViewNGUI.GetFirstView<TournamentResultPopupView>()!.Close();
            Step(1);
        }
        // The command is sent when the season result is shown, so its presence tells whether the
        // popup has appeared.
        Assert.Equal(isShown, Server.ReceivedCommands.OfType<SawTournamentSeasonResultPopupCommand>().Any());
    }

    [Fact]
    public void League_history_lists_the_newest_league_first()
    {
        RegisterService(new LeagueServiceExecutor());
        var startDate = new DateTime(2026, 4, 1, 0, 0, 0, DateTimeKind.Utc);
        // The weeks arrive unsorted as 2, 3, 1. With a rank of week + 3, the newest league has
        // rank 6, so the order 6, 5, 4 proves sorting by date.
        Server.Responses[typeof(GetLeagueHistorySummaryCommand)] = Array.ConvertAll([2, 3, 1], week => new LeagueHistorySummary
        {
            MatchingUserId = week, StartDate = startDate.AddDays(7 * week), EndDate = startDate.AddDays(7 * week + 6), LeagueClass = LeagueClass.Bronze1, RankingOrder = week + 3,
        });
        new LeagueHistoryUIAction().Perform();
        Step(1);
        var orders = GUIViewNGUI.GetFirstView<LeagueHistoryUIView>()!.Subview!.ObjectList.SelectMany(static row => row.GetComponentsInChildren<Label>());
        // The pattern accepts only texts of exactly two characters, one of the three ranks and the
        // suffix, which drops the other labels of each row.
        Assert.Equal(["6位", "5位", "4位"], orders.Select(static label => label.Text).Where(static text => text is ['4' or '5' or '6', '位']));
    }

    [Fact]
    public void Refused_tournament_prize_can_be_requested_again()
    {
        var jade = Player.Instance!.Resources.TournamentPrizeResource;
        OpenTournament(new() { ResultPopupData = new() { TermUserId = 7, Round = 1 } });
        Click<TournamentResultPopupView>("ReceiveButton");
        // The refusal must leave both the amount at zero and the button usable, since the same
        // button is clicked again after the message.
        RespondWithError<ReceiveTournamentPrizeCommand>();
        Click<MessageBoxUIView>("OkButton");
        Assert.Equal(0, jade.Amount);

        Click<TournamentResultPopupView>("ReceiveButton");
        Respond<ReceiveTournamentPrizeCommand>(0);
        // The server's answer carries no prize. The 30 come from the prize set of the term that
        // the game has already loaded.
        Assert.Equal(30, jade.Amount);
    }

    [Fact]
    public void Tournament_result_without_rounds_opens_and_a_received_prize_has_no_button()
    {
        (term.Rounds, term.TermUser.IsReceivedPrize) = ([], true);
        // With no rounds there is no user to take a name from, so the name label shows a fixed
        // text about the end of the season instead.
        OpenTournament(new() { ResultPopupData = new() { TermUserId = 7, Round = 1 } });
        var popup = GUIViewNGUI.GetFirstView<TournamentResultPopupView>()!.RootObject!;
        // Inactive objects are included in the search, because the button is expected to exist but
        // to be switched off.
        Assert.Equal((false, true), (popup.FindInChildren("ReceiveButton", includeInactive: true)!.ActiveSelf, popup.FindInChildren("ReceivedLabel", includeInactive: true)!.ActiveSelf));
        Assert.Equal("（シーズン終了）", popup.FindInChildren("MyNameLabel")!.GetComponent<Label>()!.Text);
    }

    [Fact]
    public void Tournament_and_league_screens_open_with_incomplete_server_data()
    {
        // Most fields are left at their defaults here and below, so the screens must cope with
        // missing users, terms and prizes. Only the next class is set, which the class pages have
        // to show.
        new TournamentClassUIAction(new() { TournamentUser = new() { NextTournamentClass = TournamentClass.Gold1 } }).Perform();
        new TournamentPrizeUIAction(new()).Perform();
        var group = new LeagueMatching { EndDate = TimeService.UtcNow.AddDays(1), Users = { [Player.Instance!.Id] = new() } };
        var league = new LeagueCurrentData { Matching = group, LeagueUser = new() { NextLeagueClass = LeagueClass.Gold1 } };
        new LeagueClassUIAction(league).Perform();
        new LeaguePrizeUIAction(league).Perform();
        new LeagueMainUIAction(league).Perform();
        Step(1);
        Assert.Equal((true, true, true), (IsOpen<TournamentClassUIView>(), IsOpen<LeagueClassUIView>(), IsOpen<LeagueMainUIView>()));
    }

    [Fact]
    public void Prize_list_shows_a_generic_name_for_an_unknown_card()
    {
        var unknown = ItemSet.CreateEmpty();
        // No card type has the id 987654, so its name can't be looked up and the row must fall
        // back to a general term. The second prize shows that known rewards still get their name
        // and amount.
        unknown.Contents.Add(new(new ItemSet.CardData(987654, 0, 0, null), new(1)));
        new TournamentPrizeUIAction(new() { TermPrizes = [new(new(TournamentClass.Bronze1, 2), unknown), new(new(TournamentClass.Bronze1, 1), term.PrizeItemSet!)] }).Perform();
        Step(1);
        Assert.Equal(["将兵", "翡翠×30"], GUICameraScrollSubview.VIEW_ROOT!.GetComponentsInChildren<TournamentPrizeItemChildComponent>().Select(static it => it.SceneObject.GetComponentInNamedChild<Label>("NameLabel")!.Text));
    }

    /// <summary>The rows of a prize list have a fixed height, and the window with the league's result has a button below the prize.</summary>
    [Fact]
    public void Prize_with_four_rewards_stays_inside_its_row_and_above_the_button()
    {
        var prize = ItemSet.CreateByTournamentPrizeResource(30);
        // Adding three more kinds to the 30 of the tournament resource gives the four rewards that
        // the checks below count.
        foreach (var other in (ItemSet[])[ItemSet.CreateByGeneralResource(20), ItemSet.CreateByFreeGems(3), ItemSet.CreateByCardType(Player.Instance!.LeaderCard!.Type.Id, 0, 0, 1)])
            prize.Add(other);
        var ownUser = new LeagueMatchingUser { PrizeItemSet = prize };
        // The same prize serves as the player's own and as the daily prize, so the prize list and
        // the result popup both have to lay out four rewards.
        var group = new LeagueMatching { EndDate = TimeService.UtcNow.AddDays(1), Users = { [Player.Instance.Id] = ownUser }, DailyPrizes = { new(new() { RankingOrderHigh = 9 }, prize) } };
        var league = new LeagueCurrentData { Matching = group, LeagueUser = new() };

        new TournamentPrizeUIAction(new() { TermPrizes = [new(new(TournamentClass.Bronze1, 2), prize)] }).Perform();
        CheckRow();
        new LeaguePrizeUIAction(league).Perform();
        CheckRow();

        var result = new LeagueResultPopupAction(league, 1, group, isCurrent: true, null);
        result.Perform();
        Step(1);
        var popup = result.View.RootObject!;
        var button = popup.GetComponentInNamedChild<Widget>("ReceivePrizeButton")!;
        var icons = popup.GetComponentInNamedChild<Grid>("PrizeGrid")!.GetChildren();
        Assert.Equal(4, icons.Count);
        // The icons are measured in the button's coordinates, where y grows upwards. The lower
        // edge of each icon must not be below the button's upper edge.
        Assert.All(icons, icon => Assert.True(GetArea(icon, button).Low.Y >= button.Max.Y));

        void CheckRow()
        {
            Step(1);
            var rewards = GUICameraScrollSubview.VIEW_ROOT!.GetComponentsInChildren<TournamentPrizeItemChildComponent>();
            Assert.Equal(4, rewards.Count);
            // Each list has been given a single prize, so the four rewards share one row and the
            // first of them is enough to find it.
            var row = rewards[0].SceneObject.GetComponentInParent<VKUIDragPanelContentComponent>()!.SceneObject.GetComponent<Widget>()!;
            Assert.All(rewards, reward =>
            {
                var (low, high) = GetArea(reward.Transform, row);
                Assert.True(low.X >= row.Min.X && low.Y >= row.Min.Y && high.X <= row.Max.X && high.Y <= row.Max.Y, $"{low} {high}");
            });
        }

        // Returns the lower left and the upper right corner of the element, in the container's coordinates.
        static (Vector3 Low, Vector3 High) GetArea(Transform element, Widget container)
        {
            var area = element.SceneObject.GetComponent<Widget>()!;
            return (Convert(area.Min), Convert(area.Max));

            // Goes through world coordinates, because element and container have different parents
            // and their corners are given in their own local spaces.
            Vector3 Convert(Vector2 point) => container.Transform.WorldToLocalPoint(element.LocalToWorldPoint(new(point, 0)));
        }
    }

    [Fact]
    public void League_prize_page_shows_the_ratings_of_the_player_and_his_group()
    {
        var group = new LeagueMatching { EndDate = TimeService.UtcNow.AddDays(1), AverageLeagueRate = 812.7m, Users = { [Player.Instance!.Id] = new() } };
        new LeaguePrizeUIAction(new() { Matching = group, LeagueUser = new() { LeagueRate = 790 } }).Perform();
        var page = GUIViewNGUI.GetFirstView<LeaguePrizeUIView>()!.RootObject!;
        // The average of 812.7 appears as 812: decimals are cut off, not rounded to 813.
        Assert.Equal(["790", "812"], new[] { "MyRateLabel", "AverageRateLabel" }.Select(name => page.GetComponentInNamedChild<Label>(name)!.Text));
    }

    [Fact]
    public void Tab_of_the_open_league_page_does_not_open_the_page_again()
    {
        var page = new LeaguePrizeUIAction(new());
        page.Perform();
        Step(0.5f);
        Click<LeaguePrizeUIView>("PrizeButton");
        Step(0.5f);
        // Checks two things at once: only one view of the page exists, and it is the one opened
        // first rather than a replacement.
        Assert.Same(page.View, Assert.Single(GUIView.CreatedViews.OfType<LeaguePrizeUIView>()));
    }

    /// <summary>
    /// With -1 the entry period began an hour ago and lasts two more hours, so entry is open. With
    /// 1 it begins in an hour. The other two buttons stay disabled in both cases, because there is
    /// no opponent.
    /// </summary>
    [Theory]
    [InlineData(-1, true)]
    [InlineData(1, false)]
    public void Tournament_entry_needs_an_open_entry_period_and_attacks_need_an_opponent(int hours, bool isOpen)
    {
        var now = TimeService.UtcNow;
        new TournamentMainUIAction(new() { EntryStartDate = now.AddHours(hours), EntryEndDate = now.AddHours(2) }).Perform();
        Assert.Equal([isOpen, false, false], Array.ConvertAll(["EntryButton", "ScoutButton", "BattleButton"], static name =>
            GUIViewNGUI.GetFirstView<TournamentMainUIView>()!.RootObject!.GetVKUIElementComponentInNamedChild<VKUIButtonComponent>(name, true)!.IsEnabled));
    }

    [Fact]
    public void Tournament_screen_shows_the_new_leader_after_a_team_change()
    {
        var player = Player.Instance!;
        var round = new TournamentRound { Round = 1, EndDate = TimeService.UtcNow.AddDays(1), MyRoundUser = new() { Name = player.Name } };
        var main = new TournamentMainUIAction(new() { SummaryData = new() { TermUserId = 7 }, Term = new() { Rounds = [round] } });
        main.Perform();
        Step(1);
        // The widget is kept across the team change. Only its texture is expected to be replaced
        // when the player returns to the screen.
        var (picture, before) = (main.View.RootObject!.GetComponentInNamedChild<TextureWidget>("MyLeaderTexture")!, player.LeaderCard!);
        var texture = picture.Texture;
        new EditTeamUIAction(false, 0).Perform();
        Step(1);
        player.Teams[0].CardList.Reverse();
        // Guards the test itself: if both ends of the team had the same card type, the picture
        // could stay the same and the last check would mean nothing.
        Assert.NotEqual(before.Type, player.LeaderCard!.Type);
        GUIStackableView.BackWindow();
        Step(1);
        Assert.NotSame(texture, picture.Texture);
    }

    [Fact]
    public void League_screen_is_updated_after_a_team_change()
    {
        RegisterService(new LeagueServiceExecutor());
        var player = Player.Instance!;
        var group = new LeagueMatching { EndDate = TimeService.UtcNow.AddDays(1), Users = { [player.Id] = new() } };
        var league = new LeagueMainUIAction(new() { Matching = group, LeagueUser = new() });
        league.Perform();
        Step(1);
        var general = league.View.RootObject!.GetComponentInNamedChild<TextureWidget>("GeneralTexture1")!;
        var texture = general.Texture;
        new EditTeamUIAction(false, -1).Perform();
        Step(1);
        // Removing a card changes the team and thereby the cost of a battle, which the label
        // checked below has to follow.
        player.SelectedTeam.CardList.RemoveAt(0);
        // Picks a general the player doesn't own yet, so that the new one surely differs from the
        // one shown before.
        var other = GeneralSubview.GetListedTypes().First(type => !player.IsUnlockedGeneral(type.Id)).Id;
        player.CreateGeneral(other, 1);
        player.SelectedTeam.SetGeneral(other, player);
        GUIStackableView.BackWindow();
        Step(1);
        // The expected cost is calculated after the change, so a label that still shows the old
        // team's cost fails.
        Assert.Equal(UIUtils.ToAmount(player.GetBattleCost()), league.View.RootObject!.GetComponentInNamedChild<Label>("UseResourceLabel")!.Text);
        Assert.NotSame(texture, general.Texture);
    }

    [Fact]
    public void League_result_opens_automatically_only_once()
    {
        RegisterService(new LeagueServiceExecutor());
        var castle = Player.Instance!.Field.Castle!;
        // Raises the castle to exactly the level at which the league opens, the lowest one that
        // must work.
        Player.Instance.Field.OverwriteMapElement(castle, Castle.GetReleaseLeagueLevel(castle.MapElementMasterType), castle.MapPosition, BuildingState.Normal, TimeService.UtcNow);
        (LeagueFirstViewManager.Instance.Data.IsFirstView, LeagueFirstViewManager.Instance.Data.LastPrizeMatchingId) = (false, -1);
        Server.Responses[typeof(GetCurrentLeagueDataCommand)] = new LeagueCurrentData
        {
            Matching = new LeagueMatching { EndDate = TimeService.UtcNow.AddDays(1), Users = { [Player.Instance.Id] = new() } },
            PrizeMatchingUserId = 9,
            LeagueUser = new(),
        };
        // The last seen prize group is -1 and the server reports 9, so the first visit requests
        // that group's result. The second visit finds 9 already remembered and must not request it
        // again.
        for (var visit = 0; visit < 2; visit++)
        {
            LeagueMainUIAction.CreateAndPerform();
            Step(1);
        }
        Assert.Single(Server.ReceivedCommands.OfType<GetLeagueMatchingCommand>());
    }

    /// <summary>The class of which the player was last informed is stored on the device, so a new device has no class to compare with.</summary>
    [Fact]
    public void League_class_change_is_not_announced_on_first_use_of_a_device()
    {
        RegisterService(new LeagueServiceExecutor());
        session.StoryDatabase = new StoryDatabase();
        session.StoryDatabase.Read(StoryCategory.LEAGUE, 0, isEpilogue: false);
        var group = new LeagueMatching { EndDate = TimeService.UtcNow.AddDays(1), Users = { [Player.Instance!.Id] = new() } };
        Server.Responses[typeof(GetLeagueMatchingCommand)] = group;
        (long PrizeGroupId, LeagueClass Class, bool IsAnnounced)[] visits = [(8, LeagueClass.Gold2, false), (8, LeagueClass.Gold2, false), (9, LeagueClass.Gold1, true)];
        // The first visit finds no stored class and only remembers Gold2. The second brings
        // nothing new. The third has a new prize group and Gold1 instead of Gold2, so only this
        // one announces a change.
        foreach (var (lastPrizeGroup, leagueClass, isAnnounced) in visits)
        {
            LeagueMainUIAction.CreateAndPerform();
            Respond<GetCurrentLeagueDataCommand>(new LeagueCurrentData { Matching = group, PrizeMatchingUserId = lastPrizeGroup, LeagueUser = new() { LeagueClass = leagueClass } });
            Step(1);
            Assert.Equal(isAnnounced, IsOpen<LeagueClassChangePopupView>());
            // IsOpen looks at all created views, so a popup left over from one visit would spoil
            // the check of the next.
            GUIView.CloseAll(destroyImmediate: true);
        }
    }

    /// <summary>The server calculates a group's result only after its last battle has ended.</summary>
    [Fact]
    public void League_group_is_requested_again_until_the_server_has_settled_it()
    {
        RegisterService(new LeagueServiceExecutor());
        using var clock = new TestClock(TimeService.UtcNow);
        // The group ends 10 seconds from now. Moving the clock by 20 seconds puts it 10 seconds
        // past the end, which makes the screen ask the server again.
        var ended = new LeagueCurrentData { Matching = CreateGroup(TimeSpan.FromSeconds(10)), LeagueUser = new() };
        new LeagueMainUIAction(ended).Perform();
        clock.UtcNow += TimeSpan.FromSeconds(20);
        // The server still returns the ended group, as if it hadn't calculated the result yet. The
        // screen must keep waiting and ask once more later.
        Respond<GetCurrentLeagueDataCommand>(ended);
        var screen = GUIViewNGUI.GetFirstView<LeagueMainUIView>()!.RootObject!;
        // The button would overlap the message that the result isn't ready yet.
        Assert.False(screen.FindInChildren("AttackButton", includeInactive: true)!.ActiveInHierarchy);
        clock.UtcNow += TimeSpan.FromSeconds(20);
        // This time the answer is a group that runs for another day, so the waiting message gives
        // way to the normal content.
        Respond<GetCurrentLeagueDataCommand>(new LeagueCurrentData { Matching = CreateGroup(TimeSpan.FromDays(1)), LeagueUser = new() });
        Assert.True(screen.FindInChildren("MainContant", includeInactive: true)!.ActiveSelf);

        // Reads the clock at the time of the call, so the remaining time counts from the moved
        // clock and not from the start of the test.
        LeagueMatching CreateGroup(TimeSpan remainingTime) => new() { EndDate = clock.UtcNow + remainingTime, Users = { [Player.Instance!.Id] = new() } };
    }

    /// <summary>Simulates a game whose clock is slightly behind the server's, so that the start of a new group is still in the future.</summary>
    [Fact]
    public void League_attack_becomes_available_when_the_group_begins()
    {
        RegisterService(new LeagueServiceExecutor());
        using var clock = new TestClock(TimeService.UtcNow);
        // The start lies 0.3 seconds ahead, so the step of 0.1 seconds below ends before it and
        // attacking must still be blocked.
        var start = clock.UtcNow.AddSeconds(0.3);
        var league = new LeagueCurrentData
        {
            Matching = new() { StartDate = start, EndDate = start.AddDays(1), Users = { [Player.Instance!.Id] = new() { AttackCount = 3 } } }, LeagueUser = new(),
        };
        new LeagueMainUIAction(league).Perform();
        Step(0.1f);
        Assert.False(CanAttack());
        clock.UtcNow = start.AddSeconds(0.1);
        // The same data is returned, so the button can only become enabled because the clock has
        // passed the start of the group.
        Respond<GetCurrentLeagueDataCommand>(league);
        Assert.True(CanAttack());
        Click<LeagueMainUIView>("RankingButton");
        // The ranking button must open exactly one popup after the refresh, so its handler must
        // not have been attached twice.
        Assert.Single(GUIView.CreatedViews.OfType<LeagueRankingPopupView>());

        static bool CanAttack()
            => GUIViewNGUI.GetFirstView<LeagueMainUIView>()!.RootObject!.GetVKUIElementComponentInNamedChild<VKUIButtonComponent>("AttackButton", true)!.IsEnabled;
    }

    [Fact]
    public void Tournament_notices_and_automatic_entry_can_be_switched_off()
    {
        var data = new TournamentCurrentData { IsNotifyTown = true, IsAutoEntry = true };
        var settings = new TournamentSettingUIAction(data);
        settings.Perform();
        Step(0.5f);
        settings.ToggleNotifyTown();
        // The setting stays as it was until the server has confirmed the change.
        Assert.True(data.IsNotifyTown);
        Respond<SetTournamentNotifyTownCommand>(0);
        Assert.Equal((false, true), (IsShown("NotifyOnButton"), IsShown("NotifyOffButton")));

        settings.ConfirmCancelAutoEntry();
        Step(0.5f);
        // Cancelling the automatic entry needs a confirmation, so nothing may be sent before the
        // player presses OK.
        Assert.Empty(Server.ReceivedCommands.OfType<CancelAutoEntryTournamentCommand>());
        Click<MessageBoxUIView>("OkButton");
        Respond<CancelAutoEntryTournamentCommand>(0);
        Assert.Equal((false, true), (data.IsAutoEntry, IsShown("CanceledAutoEntrySprite")));

        bool IsShown(string name) => settings.View.RootObject!.FindInChildren(name, includeInactive: true)!.ActiveSelf;
    }

    [Fact]
    public void Tournament_screen_is_refreshed_only_after_its_settings_are_closed()
    {
        // Entry starts in 30 seconds and the clock then jumps by a minute, so a refresh is due
        // while the settings are open. It has to wait, because the window still works with the
        // current data.
        using var clock = new TestClock(TimeService.UtcNow);
        var data = new TournamentCurrentData { IsNotifyTown = true, EntryStartDate = clock.UtcNow.AddSeconds(30) };
        new TournamentMainUIAction(data).Perform();
        Step(0.5f);
        Click<TournamentMainUIView>("SettingButton");
        clock.UtcNow += TimeSpan.FromMinutes(1);
        Step(0.5f);
        Assert.Empty(Server.ReceivedCommands.OfType<GetCurrentTournamentDataCommand>());
        Click<TournamentSettingUIView>("NotifyOnButton");
        Respond<SetTournamentNotifyTownCommand>(0);
        Click<TournamentSettingUIView>("OkButton");
        Step(1);
        // Exactly one request is expected: the postponed refresh must not be lost, and the changed
        // setting must not cause a second one.
        Assert.Single(Server.ReceivedCommands.OfType<GetCurrentTournamentDataCommand>());
    }

    /// <summary>
    /// Looks at the created views and not at their visibility, so a view that exists but is hidden
    /// counts as open.
    /// </summary>
    private static bool IsOpen<T>() => GUIView.CreatedViews.Any(static view => view is T);

    /// <summary>
    /// Opening the screen sends the request for the current data, which is answered here with the
    /// given summary. The second that follows lets the term load and the popups open, so callers
    /// can check them at once.
    /// </summary>
    private void OpenTournament(TournamentSummaryData summary)
    {
        TournamentMainUIAction.CreateAndPerform();
        Respond<GetCurrentTournamentDataCommand>(new TournamentCurrentData { IsReadFirstSenario = true, SummaryData = summary });
        Step(1);
    }
}

/*
 * Plays raids through their screens against a server whose answers the test supplies, then checks
 * the commands sent, the windows open and the maps cached. OpenRaid usually comes first: it fills
 * raidPlayer, stores answers in Server.Responses and waits for the main raid screen. After that a
 * test clicks buttons, calls Step so that time passes for the screens, and uses Respond to answer
 * a command that has no stored answer. CreateMap starts its maps at the current server time, so
 * moving session.CurrentServerTime afterwards makes them older. Raid caches and the view list are
 * static, and the shared collection keeps xUnit from running these tests in parallel with others
 * in it.
 */
using Velmora;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Tests raids: their screens and battles, and notifications about the actions of other players.</summary>
[Collection("Shared state")]
public sealed class RaidBossNewsTests : OnlineTest
{
    private const int OwnMapId = 5;
    private const int OtherMapId = 7;
    /// <summary>
    /// Is missing from the lobby that OpenRaid prepares, so a notification about it concerns a map
    /// that the client does not know yet.
    /// </summary>
    private const int NewMapId = 6;

    private readonly List<RaidBossEventMap> updatedMaps = [];
    /// <summary>
    /// Is null until OpenRaid assigns it. The server's stored answer holds this same object, so
    /// tests change it directly to set up levels and attempts.
    /// </summary>
    private RaidBossEventPlayer raidPlayer = null!;

    /// <summary>
    /// Looks the view up at each use, so it follows a lobby that was closed and opened again.
    /// Single throws unless exactly one lobby view exists.
    /// </summary>
    private static RaidBossEventLobbySubview LobbyList
        => (RaidBossEventLobbySubview)GUIView.CreatedViews.OfType<RaidBossEventLobbyUIView>().Single().CameraScrollSubview!;

    [Fact]
    public void Raid_notification_updates_its_own_map_but_not_the_attacked_one()
    {
        OpenRaid();
        RaidBossEventMap? attacked = null;
        RaidBossLobbyCache.GetDataBlocking(lobby => attacked = lobby!.GetById(OtherMapId));
        new RaidBossEventMapUIAction(raidPlayer, attacked!).Perform();
        Step(0.5f);

        // The player has map 7 open while the news is about map 5, which the main screen shows.
        // Only the main screen may go to 12 hit points; the open map has to keep its full MaxHp
        // and stay the current one.
        session.ProcessNotificationOnce(new RaidBossChangeNotify { MapId = OwnMapId, Hp = 12, MembersCount = 3 });
        Assert.Same(attacked, RaidBossEventMapCache.CurrentMap);
        Assert.Equal(12, GUIView.CreatedViews.OfType<RaidBossEventMainUIView>().Single().RaidBossEventMap!.Hp);
        Assert.Equal(attacked!.MaxHp, GUIView.CreatedViews.OfType<RaidBossEventMapUIView>().Single().RaidBossEventMap!.Hp);
    }

    [Fact]
    public void Raid_maps_are_requested_only_after_new_battles_or_for_new_maps()
    {
        OpenRaid();
        RaidBossLobbyCache.RegisterUpdateCallback(updatedMaps.Add);
        // Hit points and member count arrive inside this notification, so the cached map is
        // updated from it and no request is needed. This makes the first entry in updatedMaps.
        session.ProcessNotificationOnce(new RaidBossChangeNotify { MapId = OtherMapId, Hp = 12, MembersCount = 3 });
        Assert.Empty(Server.ReceivedCommands.OfType<GetRaidBossEventMapCommand>());

        var fought = CreateMap(OtherMapId, 2);
        // Leaves MaxHp - (MaxHp - 9) = 9 hit points, which differs from the 12 notified before.
        // Finding 9 in updatedMaps[0] later shows that the server's answer was written into the
        // cached map object, not put in its place.
        fought.SubtractHp(fought.MaxHp - 9);
        session.ProcessNotificationOnce(new RaidBossChangeNotify { MapId = OtherMapId, ChangedHistory = true });
        Respond<GetRaidBossEventMapCommand>(new GetRaidBossEventMapCommand.Result { EventMap = fought });
        session.ProcessNotificationOnce(new RaidBossChangeNotify { MapId = NewMapId });
        Respond<GetRaidBossEventMapCommand>(new GetRaidBossEventMapCommand.Result { EventMap = CreateMap(NewMapId, 2) });

        Assert.Equal([OtherMapId, OtherMapId, NewMapId], updatedMaps.Select(static map => (int)map.MapId));
        Assert.Same(updatedMaps[0], updatedMaps[1]);
        Assert.Equal(9, updatedMaps[0].Hp);
        RaidBossLobbyCache.Clear();
        session.ProcessNotificationOnce(new RaidBossChangeNotify { MapId = NewMapId });
        Assert.Equal(3, updatedMaps.Count);
    }

    [Fact]
    public void Raid_caches_are_cleared_for_the_next_player()
    {
        OpenRaid();
        RaidBossLobbyCache.GetDataBlocking(static _ => { });
        Assert.NotNull(RaidBossEventPlayerCache.Current);
        session.CleanCaches();
        Assert.Null(RaidBossEventPlayerCache.Current);
        // Has to replace the answer stored by OpenRaid, which lists map 5 and would be sent again
        // for the new request. With an empty lobby, map 5 could only come from the old cache.
        Server.Responses[typeof(GetRaidBossLobbyDataCommand)] = new RaidBossEventLobbyInfo([]);
        RaidBossEventLobbyInfo? lobby = null;
        RaidBossLobbyCache.GetDataBlocking(answer => lobby = answer);
        Step(0.1f);
        Assert.Null(lobby!.GetById(OwnMapId));
    }

    [Fact]
    public void Expired_raid_map_shows_a_message_instead_of_opening()
    {
        OpenRaid();
        // Four hours put the map past its end. There is no Step before the click, so the screen
        // has no time to react and the check made on the click itself is what counts.
        session.CurrentServerTime += TimeSpan.FromHours(4);
        GUIView.CreatedViews.OfType<RaidBossEventMainUIView>().Single().RootObject!.FindInChildren("PlayButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        Assert.Contains(GUIView.CreatedViews, static view => view is MessageBoxUIView);
        Assert.DoesNotContain(GUIView.CreatedViews, static view => view is RaidBossEventMapUIView);
    }

    /// <summary>
    /// The first case lets the map expire after four hours, the second leaves the time alone and
    /// starts the maintenance countdown. Both changes come after the stage was chosen, so the
    /// refusal must happen at the start button, before the start command is sent.
    /// </summary>
    [Theory]
    [InlineData(4, false)]
    [InlineData(0, true)]
    public void Raid_battle_cannot_start_after_its_map_expires_or_shortly_before_maintenance(int hours, bool isClosing)
    {
        OpenRaid();
        new RaidBossEventMapUIAction(raidPlayer, CreateMap(OwnMapId, Player.Instance!.Id)).Perform();
        Step(0.5f);
        var start = GUIView.CreatedViews.OfType<RaidBossEventMapUIView>().Single().RootObject!;
        start.FindInChildren("Stage1")!.GetComponentInChildren<VKUIButtonComponent>()!.Click();
        session.CurrentServerTime += TimeSpan.FromHours(hours);
        session.IsMaintenanceCountdown = isClosing;
        start.FindInChildren("StartButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        Assert.Contains(GUIView.CreatedViews, static view => view is MessageBoxUIView);
        Assert.Empty(Server.ReceivedCommands.OfType<StartRaidBossEventStageCommand>());
    }

    /// <summary>
    /// The request can be repeated 20 minutes after the last one: 5 minutes after it, 20 - 5 = 15
    /// are left, as the message says, and at exactly 20 it is allowed. An attack counts only if the
    /// map has members and the player is among them, so either zero members or hasJoined = false
    /// brings the same refusal.
    /// </summary>
    [Theory]
    [InlineData(false, 3, true, 30, false, "援軍申請できるのは作戦立案者のみです。")]
    [InlineData(true, 0, true, 30, false, "初回攻撃後に申請できるようになります。")]
    [InlineData(true, 3, false, 30, false, "初回攻撃後に申請できるようになります。")]
    [InlineData(true, 3, true, 5, false, "申請できるまであと15分です。")]
    [InlineData(true, 3, true, 30, true, "作戦が終了しています。")]
    [InlineData(true, 3, true, 20, false, null)]
    public void Only_the_planner_can_request_help_and_only_after_an_attack(
        bool isOwn, int members, bool hasJoined, int minutesSinceRequest, bool isBeaten, string? refusal)
    {
        OpenRaid();
        var map = CreateMap(OwnMapId, Player.Instance!.Id + (isOwn ? 0 : 1));
        map.SetMembersCount(members, hasJoined, gotReward: false);
        map.SetLastRequestDate(TimeService.GetCurrentServerTime().AddMinutes(-minutesSinceRequest));
        if (isBeaten)
            map.SubtractHp(map.MaxHp);
        new RaidBossEventMapUIAction(raidPlayer, map).Perform();
        Step(0.5f);
        var button = GUIViewNGUI.GetFirstView<RaidBossEventMapUIView>()!.RootObject!.FindInChildren("Request_Button")!.GetComponent<VKUIButtonComponent>()!;
        // A disabled button still handles the click here: it shows the reason in a notification
        // label, where an enabled one asks for confirmation in a message box.
        Assert.Equal(refusal == null, button.IsEnabled);
        button.Click();
        Step(0.5f);
        if (refusal != null)
        {
            Assert.Contains(GUIViewNGUI.GetFirstView<NotificationLabelUIView>()!.RootObject!.GetComponentsInChildren<Label>(), label => label.Text == refusal);
            Assert.Null(GUIViewNGUI.GetFirstView<MessageBoxUIView>());
            return;
        }
        Click<MessageBoxUIView>("OkButton");
        Respond<RaidBossRequestHelpCommand>(RaidBossRequestResult.SUCCESS);
        Assert.False(button.IsEnabled);
        // A successful request starts the wait again. 21 minutes exceed the 20 required, and the
        // Step gives the open screen time to enable its button by itself.
        session.CurrentServerTime += TimeSpan.FromMinutes(21);
        Step(1.5f);
        Assert.True(button.IsEnabled);
    }

    [Fact]
    public void Planner_counts_as_a_member_of_his_new_raid_map_before_his_first_attack()
    {
        OpenRaid();
        // SetMembersCount is not called on this map, so the 1 on both screens is the planner
        // himself and not a number from the server.
        new RaidBossEventMapUIAction(raidPlayer, CreateMap(OwnMapId, Player.Instance!.Id)).Perform();
        Step(0.5f);
        Assert.Equal("1", GetText<RaidBossEventMapUIView>("MembersCountLabel"));
        Click<RaidBossEventMapUIView>("HistoryButton");
        Step(0.5f);
        Assert.EndsWith("参加人数: 1人", GetText<RaidBossEventBattleHistoryUIView>("HeaderLabel"));

        static string? GetText<VIEW>(string name) where VIEW : GUIViewNGUI
            => GUIViewNGUI.GetFirstView<VIEW>()!.RootObject!.FindInChildren(name)!.GetComponent<Label>()!.Text;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Raid_level_is_lowered_only_if_the_server_allows_it(bool isAllowed)
    {
        OpenRaid(hasOwnMap: false);
        // The won map goes through ChangeLevel before the level is read, so the final comparison
        // shows only the effect of the server's answer. RefreshView is called because the player
        // object was changed while the main screen was already open.
        var won = CreateMap(OwnMapId, raidPlayer.UserId);
        won.SubtractHp(won.MaxHp);
        raidPlayer.ChangeLevel(won, success: true);
        GUIView.CreatedViews.OfType<RaidBossEventMainUIView>().Single().RefreshView();
        var level = raidPlayer.Level;
        Click<RaidBossEventMainUIView>("DownLevelButton");
        Step(0.5f);
        Click<MessageBoxUIView>("OkButton");
        Respond<DownRaidBossEventLevelCommand>(isAllowed);
        Assert.Equal(isAllowed, raidPlayer.Level < level);
    }

    /// <summary>
    /// The event passes two limits. At EndDate the button goes off and the notice appears; after
    /// AGGREGATE_TIME_SPAN the notice goes too and the button stays off. With isAsleep no Step runs
    /// in between, so the screen has to jump straight from the running event to the last state.
    /// </summary>
    [Theory]
    [InlineData(false, "CreateButton", false)]
    [InlineData(true, "PlayButton", false)]
    [InlineData(true, "PlayButton", true)]
    public void Raid_buttons_are_disabled_when_the_event_ends_on_an_open_screen(bool hasOwnMap, string buttonName, bool isAsleep)
    {
        OpenRaid(hasOwnMap);
        var main = GUIView.CreatedViews.OfType<RaidBossEventMainUIView>().Single().RootObject!;
        var (button, notice) = (main.FindInChildren(buttonName, includeInactive: true)!.GetComponent<VKUIButtonComponent>()!, main.FindInChildren("AggregatingDisplay", includeInactive: true)!);
        Assert.Equal((true, false), (button.IsEnabled, notice.ActiveSelf));
        session.CurrentServerTime = raidPlayer.Event!.EndDate;
        if (!isAsleep)
        {
            Step(0.5f);
            Assert.Equal((false, true), (button.IsEnabled, notice.ActiveSelf));
        }
        session.CurrentServerTime += RaidBossEventMaster.AGGREGATE_TIME_SPAN;
        Step(0.5f);
        Assert.Equal((false, false), (button.IsEnabled, notice.ActiveSelf));
    }

    /// <summary>
    /// With exactly the price in gems, the attempts rise from 0 to MaxAmount and 0 gems remain. One
    /// gem less opens the window for missing gems, leaves price - 1 gems and 0 attempts, and does
    /// not call the continuation.
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(-1, false)]
    public void Raid_attempts_are_refilled_only_if_the_player_has_enough_gems(int extraGems, bool isRefilled)
    {
        OpenRaid();
        var (gems, price, challengeResource, continuations) = (Player.Instance!.Resources.Gems!, raidPlayer.ChallengeResourceInfo.RecoveryGemCost, raidPlayer.ChallengeResource, 0);
        challengeResource.SetAmount(0);
        gems.SetAmount(price + extraGems);
        ScoreEventRecoverCostPopupAction.CreateAndPerform(raidPlayer, null, () => continuations++);
        Step(0.5f);
        Click<UseResourceRecoveryPopupUIView>("OkButton");
        if (isRefilled)
            Respond<RaidBossEventRecoveryChallengeResourceCommand>(true);
        Step(0.5f);
        Assert.Equal((isRefilled ? challengeResource.MaxAmount : 0, isRefilled ? 0 : price + extraGems), (challengeResource.Amount, gems.Amount));
        Assert.Equal(!isRefilled, GUIViewNGUI.GetFirstView<NotEnoughGemsUIView>() != null);
        if (isRefilled)
            Click<MessageBoxUIView>("OkButton");
        Step(0.5f);
        Assert.Equal(isRefilled ? 1 : 0, continuations);
    }

    [Fact]
    public void Raid_lobby_shows_the_maps_of_a_selected_tab_immediately()
    {
        OpenRaid();
        var lobby = new RaidBossEventLobbyInfo([CreateMap(100, 2)]);
        var view = new RaidBossEventLobbyUIAction(raidPlayer, RaidBossLobbyFocusType.Ended, lobby).View;
        view.Create();
        Step(0.5f);
        // No Step follows, so the rows of the new tab must exist as soon as Focus returns.
        view.Focus(RaidBossLobbyFocusType.Active);
        Assert.Single(((RaidBossEventLobbySubview)view.CameraScrollSubview!).ObjectList);
    }

    [Fact]
    public void Raid_lobby_highlights_the_maps_that_await_the_final_attack()
    {
        OpenRaid();
        RaidBossEventMap[] maps = [CreateMap(100, 2), CreateMap(101, 2)];
        maps[1].SubtractHp(maps[1].MaxHp);
        new RaidBossEventLobbyUIAction(raidPlayer, RaidBossLobbyFocusType.Active, new(maps)).Perform();
        Step(0.5f);
        // Expected values are taken in the order of LobbyList.Maps, not of the local array, so the
        // check does not depend on how the list orders its maps, only on row i showing map i.
        Assert.Equal(LobbyList.Maps.Select(map => map == maps[1]), LobbyList.ObjectList.Select(static row => row.FindInChildren("Highlight") != null));
    }

    [Fact]
    public void Result_of_a_listed_raid_map_does_not_cover_a_long_name()
    {
        OpenRaid();
        var map = RaidBossEventMap.CreatePlannedMap(100, Master<RaidBossEventMapType>.GetList()[0], 99, raidPlayer.UserId, new string('あ', 10), session.CurrentServerTime);
        map.SetMembersCount(15, joined: true, gotReward: true);
        map.SubtractHp(map.MaxHp);
        new RaidBossEventLobbyUIAction(raidPlayer, RaidBossLobbyFocusType.Ended, new([map])).Perform();
        Step(0.5f);
        var row = LobbyList.ObjectList.Single();
        // All three areas are measured relative to the row and must follow each other from left to
        // right: each ends at or before the X where the next begins, so touching edges are
        // allowed.
        var areas = new[] { "OwnerLabel", "Result", "Mine" }.Select(name => Contents.Measure(row.FindInChildren(name)!, row.Transform)!.Value).ToArray();
        Assert.True(areas[0].Max.X <= areas[1].Min.X && areas[1].Max.X <= areas[2].Min.X, string.Join(", ", areas));
    }

    [Fact]
    public void Returning_from_a_raid_map_restores_the_scroll_position_of_the_list()
    {
        OpenRaid();
        var lobby = new RaidBossEventLobbyInfo([.. Enumerable.Range(100, 30).Select(static id => CreateMap(id, 2))]);
        new RaidBossEventLobbyUIAction(raidPlayer, RaidBossLobbyFocusType.Active, lobby).Perform();
        Step(0.5f);
        LobbyList.ViewCamera!.Position = 0.5f;
        new RaidBossEventMapUIAction(raidPlayer, lobby.GetById(100)!).Perform();
        Step(0.5f);
        GUIStackableView.BackWindow();
        Step(0.5f);
        Assert.Equal(0.5f, LobbyList.ViewCamera!.Position, 0.01f);
    }

    /// <summary>
    /// Each map is in at most one of three lists: the maps on which the player fights, those that he can join, and those that are over for him.
    /// </summary>
    [Theory]
    [InlineData(true, 1, false, false, RaidBossLobbyFocusType.Active)]
    [InlineData(true, 1, true, false, RaidBossLobbyFocusType.Ended)]
    [InlineData(true, 1, false, true, RaidBossLobbyFocusType.Ended)]
    [InlineData(false, 1, false, false, RaidBossLobbyFocusType.Available)]
    [InlineData(false, 0, false, false, null)]
    [InlineData(false, 1, true, false, null)]
    public void Raid_map_is_listed_according_to_its_state(bool hasJoined, int freePlaces, bool isLate, bool gotReward, RaidBossLobbyFocusType? list)
    {
        var map = CreateMap(OtherMapId, 2);
        // Zero free places give exactly MaxMembers members. A player outside such a full map
        // cannot join it, so no tab lists it.
        map.SetMembersCount(map.MapType!.MaxMembers - freePlaces, hasJoined, gotReward);
        if (isLate)
            session.CurrentServerTime += TimeSpan.FromDays(30);
        Assert.Equal(list == null ? [] : [list.Value], Enum.GetValues<RaidBossLobbyFocusType>().Where(tab => RaidBossEventLobbySubview.IsInList(map, tab)));
    }

    [Fact]
    public void Raid_battle_report_names_the_stage_map_and_difficulty()
    {
        const int FORT = 100102;
        OpenRaid();
        RegisterService(new CampaignServiceExecutor());
        Server.Responses[typeof(GetCampaignResourcesAndReinforceUnitsCommand)] = new CampaignResourcesAndReinfoerceUnits([], null, DateTime.UtcNow);
        session.RemainingCampaignResources = [];
        session.SingleStageInfo = new(AllStoryData.GetStageById(FORT), [], null, default);
        // The first map and its difficulty are there to be replaced. Choosing another map resets
        // the difficulty to null, so SetDifficulty has to come after SetCurrentMap, and the report
        // must contain Normal and owner 42, with nothing left of Easy or map 5.
        RaidBossEventMapCache.SetCurrentMap(CreateMap(OwnMapId, Player.Instance!.Id));
        RaidBossEventMapCache.SetDifficulty(Difficulty.Easy);
        RaidBossEventMapCache.SetCurrentMap(CreateMap(OtherMapId, 42));
        Assert.Null(RaidBossEventMapCache.CurrentDifficulty);
        RaidBossEventMapCache.SetDifficulty(Difficulty.Normal);
        PrepareStage(FORT);
        DestroyAllBuildings(DeployAllCards());
        var result = new RaidBossBattleResult();
        Respond<ReportCampaignResultCommand>(new ReportCampaignResult(Player.Instance.Resources.Clone(), []) { RaidBossBattleResult = result });
        // The battle has changed the map's hit points, so the cached map is discarded.
        Assert.Equal((result, null), (session.LatestRaidBossResults, RaidBossEventMapCache.CurrentMap));
        var report = (ReportCampaignResultCommand.IArguments)GetFirstArgumentOfEachCall<ReportCampaignResultCommand, CampaignService>().Single()!;
        Assert.Equal((FORT, OtherMapId, 42, Difficulty.Normal), (report.StageNum, report.EventMapId, report.EventMapOwnerUserId, report.StageDifficulty));
    }

    /// <summary>
    /// The map starts with its full hit points; tests then shape it with SubtractHp and
    /// SetMembersCount.
    /// </summary>
    private static RaidBossEventMap CreateMap(long id, long owner) =>
        RaidBossEventMap.CreatePlannedMap(id, Master<RaidBossEventMapType>.GetList()[0], 1, owner, "ハナ", TimeService.GetCurrentServerTime());

    /// <summary>
    /// The countdown starts at a different moment in each case: before the Create button is
    /// clicked, while the list of plans is open, or, for a player without wheat, while the window
    /// for missing resources is open. Each time the attempt must end in a message box without a
    /// CreateRaidBossEventMapCommand.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void Raid_map_cannot_be_created_shortly_before_maintenance(bool isAnnounced, bool isPoor)
    {
        OpenRaid(hasOwnMap: false);
        if (isPoor)
            Player.Instance!.Resources.Wheat.UpdateAmount(0, ResourceChangeReason.UNKNOWN);
        session.IsMaintenanceCountdown = isAnnounced;
        Click<RaidBossEventMainUIView>("CreateButton");
        Step(0.5f);
        if (!isAnnounced)
        {
            session.IsMaintenanceCountdown = !isPoor;
            var plans = GUIViewNGUI.GetFirstView<RaidBossEventStrategyPlanningItemsPopupUIView>()!.RootObject!;
            plans.GetComponentsInChildren<RaidBossEventStrategyPlanningItemInfoComponent>()
                .SelectMany(static plan => plan.SceneObject.GetComponentsInChildren<VKUIButtonComponent>()).First(static button => button.IsEnabled).Click();
            Step(0.5f);
            Click<MessageBoxUIView>("OkButton");
            Step(0.5f);
            if (isPoor)
            {
                session.IsMaintenanceCountdown = true;
                Click<NeedMoreResourceUIView>("OkButton");
                Step(0.5f);
            }
        }
        Assert.Empty(Server.ReceivedCommands.OfType<CreateRaidBossEventMapCommand>());
        Assert.Single(GUIView.CreatedViews.OfType<GUIPopupView>(), static view => view is MessageBoxUIView);
        Assert.DoesNotContain(GUIView.CreatedViews, static view => view is RaidBossEventStrategyPlanningItemsPopupUIView);
    }

    [Fact]
    public void Losing_the_connection_during_the_flag_animation_opens_no_raid_map()
    {
        OpenRaid();
        var map = CreateMap(OwnMapId, Player.Instance!.Id);
        new RaidBossEventPlanFlagUIAction(map.MapType!, () => new RaidBossEventMapUIAction(raidPlayer, map).Perform()).Perform();
        Step(0.1f);
        var (log, previousOutput) = (new StringWriter(), DebugLog.Output);
        DebugLog.Output = log;
        Server.Close();
        Step(0.1f);
        // DebugLog.Output is static. Putting it back before the assertions means that a failed one
        // cannot leave later tests writing to this log.
        DebugLog.Output = previousOutput;
        Assert.True(session.IsVisibledRestartDialog);
        Assert.DoesNotContain(GUIView.CreatedViews, static view => view is RaidBossEventMapUIView);
        Assert.DoesNotContain("[Exception]", log.ToString());
    }

    [Fact]
    public void Second_tap_during_the_final_attack_does_not_close_the_raid_result()
    {
        OpenRaid();
        var isNextScreenOpen = false;
        new RaidBossEventEffectUIAction(new RaidBossMapResult(), [], () => isNextScreenOpen = true).Perform();
        // Both taps come within about 0.4 seconds. The second must not close the result; only the
        // tap made after 1.5 seconds more may open the next screen.
        for (var i = 0; i < 2; i++)
        {
            Step(0.2f);
            Click<RaidBossEventEffectUIView>("Touch");
        }
        Step(1.5f);
        Assert.False(isNextScreenOpen);
        Click<RaidBossEventEffectUIView>("Touch");
        Step(0.5f);
        // The result still covers the old map, until the loading screen covers both.
        Assert.Equal((true, true), (isNextScreenOpen, GUIStackableView.LastViewStack() is RaidBossEventEffectUIView));
    }

    [Fact]
    public void Army_is_visible_in_every_frame_of_the_final_attack()
    {
        OpenRaid();
        new RaidBossEventEffectUIAction(new RaidBossMapResult(), [], static () => { }).Perform();
        Step(0.1f);
        var soldier = Scene.Find("Army")!.GetComponentInChildren<UnitSpriteThumbnailComponent>()!.SceneObject.GetComponentInChildren<SpriteRenderer>()!;
        // 200 steps of 0.05 seconds cover ten seconds of animation. Checking after each one
        // catches a short gap in which the soldier would have no sprite.
        for (var frame = 0; frame < 200; frame++)
        {
            Step(0.05f);
            Assert.NotNull(soldier.Sprite);
        }
    }

    [Fact]
    public void Tabs_of_prizes_and_rankings_stay_visible_when_another_one_opens()
    {
        OpenRaid();
        RaidBossEventPrizeUIAction.CreateAndPerform(raidPlayer, RaidBossEventPrizeUIAction.Tab.TotalRanking);
        Step(0.5f);
        Click<RaidBossEventPrizeUIView>("Button2");
        var window = GUIViewNGUI.GetFirstView<RaidBossEventPrizeUIView>()!.RootObject!;
        // Button3 belongs to a tab that was not clicked; an alpha of 1 means that it has not been
        // faded out.
        Assert.Equal(1, window.FindInChildren("Button3")!.GetComponent<Widget>()!.FinalAlpha);
        // A newly opened tab has to start at its first page.
        Assert.Matches("^1/", window.FindInChildren("PagesLabel")!.GetComponent<Label>()!.Text);

        RaidBossEventRankingUIAction.CreateAndPerform(raidPlayer, RaidBossEventRankingType.TotalScore, RaidBossEventRankingFocusType.All);
        Step(0.5f);
        Click<RaidBossEventRankingUIView>("Group2Button");
        Assert.Equal(1, GUIViewNGUI.GetFirstView<RaidBossEventRankingUIView>()!.RootObject!.FindInChildren("Group1Button")!.GetComponent<Widget>()!.FinalAlpha);
    }

    [Fact]
    public void Raid_result_has_room_for_all_bonuses_special_cards_and_rewards()
    {
        OpenRaid();
        var reward = Master<RaidBossEventMapType>.GetList()[0].DropItems[0].RandomItemSet[0];
        new RaidBossEventEffectUIAction(new RaidBossMapResult
        {
            CreateBonus = 120,
            FriendBonus = 110,
            DropItems = [.. Enumerable.Repeat(reward, 8)],
            SpecialCardInfo = [.. Master<CardType>.GetList().Take(8).Select(static type => new Pair<int, Pair<int, int>>(type.Id, new(1, 10)))],
        }, [], static () => { }).Perform();
        Step(0.2f);
        Click<RaidBossEventEffectUIView>("Touch");
        Step(1.5f);
        var page = GUIViewNGUI.GetFirstView<RaidBossEventEffectUIView>()!.RootObject!.FindInChildren("Page")!;
        // Is switched on by hand so that it is measured with the rest and has to fit below the
        // prizes.
        page.FindInChildren("Constant", includeInactive: true)!.SetActive(true);
        string[] fromTopToBottom = ["CreateBonus", "FriendBonus", "SpecialCardGrid", "TotalScore", "PrizeHeading", "PrizeGrid", "Constant"];
        var areas = fromTopToBottom.Select(name => Contents.Measure(page.FindInChildren(name)!, page.Transform)!.Value).ToArray();
        // Y grows upwards, so each part must have its top at or below the bottom of the one
        // before: if that one spans 40 to 60, the next may reach up to 40.
        for (var i = 1; i < areas.Length; i++)
            Assert.True(areas[i].Max.Y <= areas[i - 1].Min.Y, $"{fromTopToBottom[i]} begins at {areas[i].Max.Y}, but {fromTopToBottom[i - 1]} ends at {areas[i - 1].Min.Y}");
    }

    [Fact]
    public void Loading_screen_after_a_battle_stays_until_the_server_has_answered_the_request_for_the_raid()
    {
        SoundManager.Create();
        SoundManager.SceneManagerComp.ChangeScene(SoundScene.BATTLE_RESULT, false, false);
        Step(5);
        SoundManager.SceneManagerComp.ChangeScene(SoundScene.FIELD, false, false);
        // OpenRaid is not used, because its stored answers would complete the request. Without
        // them ValidateCurrentEventMapCommand stays unanswered, the loader must still cover the
        // screen after 5 seconds, and even an error as the answer must remove it.
        RegisterService(new ServiceExecutor<IRaidBossEventService>());
        RaidBossEventMainUIAction.Create(null);
        Step(5);
        Assert.True(Loader.IsFullScreen);
        RespondWithError<ValidateCurrentEventMapCommand>();
        Assert.False(Loader.IsFullScreen);
    }

    /// <param name="hasOwnMap">Whether the player himself planned the map <see cref="OwnMapId"/>. If not, another player did.</param>
    private void OpenRaid(bool hasOwnMap = true)
    {
        // The answers must be stored before Create, since opening the main screen sends requests
        // that need them. Map 7 always belongs to the player with the next id, and map 5 to that
        // same player if hasOwnMap is false. WaitUntil holds the test back until the main view
        // exists, because the tests look it up and click in it right after this method.
        var player = Player.Instance!;
        raidPlayer = new(player.Id, RaidBossEventMaster.GetCurrent()!.Id);
        RegisterService(new ServiceExecutor<IRaidBossEventService>());
        Server.Responses[typeof(ValidateCurrentEventMapCommand)] = false;
        Server.Responses[typeof(GetRaidBossEventPlayerCommand)] = raidPlayer;
        Server.Responses[typeof(GetRaidBossLobbyDataCommand)] = new RaidBossEventLobbyInfo([CreateMap(OtherMapId, player.Id + 1), CreateMap(OwnMapId, player.Id + (hasOwnMap ? 0 : 1))]);
        Server.Responses[typeof(GetRaidBossEventRankingCommand)] = new RaidBossEventRankingData(raidPlayer.EventId);
        Server.Responses[typeof(GetRaidBossEventBattleRankingCommand)] = new RaidBossEventBattleRanking([]);
        RaidBossEventMainUIAction.Create(null);
        WaitUntil(static () => GUIView.CreatedViews.Any(static view => view is RaidBossEventMainUIView));
    }
}

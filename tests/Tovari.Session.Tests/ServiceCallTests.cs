/*
 * Runs an online session against a fake server and checks what the game does with answers,
 * refusals, missing answers and notifications. A request either waits in `Server.PendingRequests`
 * until a test completes its future, or is answered from `Server.Responses`, which is keyed by the
 * command's type. Observers and windows react while the game runs, so tests call `Step` or
 * `WaitUntil` between an answer and the assertions. Notifications take another path: a handler
 * object is registered first, then `ProcessNotificationOnce` delivers the message to it. The tests
 * share global state such as `Player.Instance`, `GUIView.CreatedViews` and the login bonus cache,
 * and belong to one xUnit collection, so they don't run in parallel with each other.
 */
using System.Numerics;

namespace Tovari;

/// <summary>Tests requests to the server, and how the game handles its responses and notifications.</summary>
[Collection("Shared state")]
public sealed class ServiceCallTests : OnlineTest
{
    [Fact]
    public void Service_is_requested_once_and_then_receives_all_pending_commands()
    {
        // Neither command can leave yet, because the game first has to ask the server for the
        // quest service. Both wait for that one request.
        session.ExecuteQuestService(new ClaimQuestRewardCommand(1));
        session.ExecuteQuestService(new ClaimQuestRewardCommand(2));
        Step(0.1f);
        // `Assert.Single` does two jobs: it proves that the second command didn't ask for the
        // service again, and it returns the request to answer. The executor gets the fake server
        // as its transport, so the waiting commands end up in the same list of pending requests.
        Server.Respond(Assert.Single(Server.PendingRequests), new QuestServiceExecutor { TransportCommandExecutor = Server });
        Step(0.1f);
        Assert.Equal(2, Server.PendingRequests.Count(static future => future.Command is ClaimQuestRewardCommand));
    }

    [Fact]
    public void Command_fails_if_its_service_is_refused_and_can_be_repeated()
    {
        // The returned future is kept because the refusal of the service has to arrive in the
        // future of the command that was waiting for it.
        var refused = session.ExecuteQuestService(new ClaimQuestRewardCommand(1));
        session.AddFutureBlockingObservers(refused, static () => { });
        // This refuses the request for the service, not the quest command, which hasn't been sent
        // at this point.
        RespondWithError<GetServiceExecutorCommand<ServiceExecutor<QuestService>>>();
        Step(0.1f);
        Assert.IsType<VokCommonException>(refused!.Exception);
        Assert.False(GameLogicComponent.IsWaitingFuture);

        // A refusal must not be remembered as the final state of the service. This call has to
        // request the service again, and after the answer a single quest command is pending, so
        // the failed first command isn't sent belatedly.
        session.ExecuteQuestService(new ClaimQuestRewardCommand(2));
        Server.Respond(Assert.Single(Server.PendingRequests), new QuestServiceExecutor { TransportCommandExecutor = Server });
        Step(0.1f);
        Assert.IsType<ClaimQuestRewardCommand>(Assert.Single(Server.PendingRequests).Command);
    }

    [Fact]
    public void Long_client_log_is_sent_in_several_parts()
    {
        session.IsFinishedLogin = true;
        Server.Responses[typeof(SendClientLogCommand)] = 1;
        const int max = SendClientLogCommand.MAX_LOG;
        // The messages are the numbers from 0 to `max`, which is one entry more than fits into a
        // part. The first part is therefore full and the second holds just the last entry, whose
        // message "1000" equals `max`.
        new ClientLogSender(ClientLogManager.GetSenderComponent()).Send([.. Enumerable.Range(0, max + 1).Select(static i => new ClientLog { Message = i.ToString() })]);
        Step(0.5f);
        var parts = GetFirstArgumentOfEachCall<SendClientLogCommand, ServerService>().Cast<ClientLog[]>().ToArray();
        Assert.Equal((max, "1000"), (parts[0].Length, Assert.Single(parts[1]).Message));
    }

    [Theory]
    [InlineData(BattleHintEndState.Skipped, true)]
    [InlineData(BattleHintEndState.Read, false)]
    public void Server_is_informed_whether_battle_hints_were_skipped(BattleHintEndState state, bool isSkip)
    {
        session.TargetUser = 104;
        session.SendCampaignHintReadCommand(state);
        Respond<CampaignHintReadCommand>(true);
        var command = Server.ReceivedCommands.OfType<CampaignHintReadCommand>().Single();
        // The service id and the command time are filled in while the game sends the command, so
        // they are copied from the received one. Any difference in the serialized bytes then comes
        // from the user id 104 or the skip flag.
        var expected = new CampaignHintReadCommand(104, isSkip) { ServiceId = command.ServiceId, CommandTime = command.CommandTime };
        Assert.Equal(SerializeUtils.GetByteArray(expected), SerializeUtils.GetByteArray(command));
    }

    [Fact]
    public void Home_base_is_rebuilt_after_a_battle_that_ended_without_it()
    {
        Server.Responses[typeof(GetServerDateTimeCommand)] = DateTime.UtcNow;
        // With `isCreateField: false` the battle ends without a town being built, which is the
        // state that both halves of this test start from.
        session.TryEndBattleInternal(null, isCreateField: false);
        // Waiting for the field to disappear matters, because otherwise the next wait for
        // `IsCreatedField` could succeed with the old field.
        WaitUntil(() => !session.IsCreatedField && !Loader.IsLoading);
        session.ReturnToBuildMode(false, null);
        WaitUntil(() => session.IsCreatedField && !Loader.IsLoading);
        Assert.Same(Player.Instance, session.Field!.User);

        // The same starting state again, but now the town is requested through
        // `TryToStartCreateField` instead of `ReturnToBuildMode`.
        session.TryEndBattleInternal(null, isCreateField: false);
        WaitUntil(() => !session.IsCreatedField && !Loader.IsLoading);
        session.TryToStartCreateField(GameMode.BUILD, disableLoader: false, LoadingMode.Normal);
        WaitUntil(() => session.IsCreatedField && !Loader.IsLoading);
        Assert.True(session.FieldComponent.Exists());
    }

    [Fact]
    public void Outdated_replay_shows_a_message_instead_of_playing()
    {
        session.PlayReplay(5, BattleMode.Multi, null);
        // The replay has version 0, which is older than any real one.
        Respond<GetReplayCommand>(new ReplayData { Replay = new Replay() });
        Step(0.5f);
        // `PlayReplay` was called with `BattleMode.Multi`, so a null battle mode shows that the
        // rejected replay leaves no trace of a battle in the session.
        Assert.Equal((GameMode.BUILD, null), (session.currentMode, session.BattleMode));
        Assert.Contains(GUIView.CreatedViews, static view => view is MessageBoxUIView);
    }

    [Fact]
    public void Several_callers_share_one_request_for_campaign_rewards()
    {
        var count = 0;
        // The three callers arrive before any answer. They have to share the request for the
        // service as well as the following request for the rewards.
        for (var i = 0; i < 3; i++)
            session.GuaranteeCampaignDataAndExecute(() => count++);
        Server.Respond(Assert.Single(Server.PendingRequests), new CampaignServiceExecutor { TransportCommandExecutor = Server });
        Step(0.1f);
        // The first answer delivers just the service. The callbacks have to wait for the rewards,
        // so the count is still 0 and the game still blocks the player.
        Assert.Equal((0, true), (count, GameLogicComponent.IsWaitingFuture));
        Server.Respond(Assert.Single(Server.PendingRequests), new Dictionary<int, CampaignReward>());
        Step(0.1f);
        Assert.Equal((3, false), (count, GameLogicComponent.IsWaitingFuture));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Refused_stage_data_does_not_leave_the_loading_screen_open(bool isList)
    {
        // The stage list and the main story are two entrances that need the same stage data, so
        // both have to close the loading screen when the server refuses it.
        if (isList)
            new SelectAreaUIAction().Perform();
        else
            CheckAttackMenuUIAction.OpenMainStory(null);
        RespondWithError<GetAllCampaignResourcesCommand>();
        Assert.False(Loader.IsLoading);
    }

    [Theory]
    [InlineData(typeof(VokCommonException), false)]
    [InlineData(typeof(VokServiceException), false)]
    [InlineData(typeof(IOException), true)]
    public void Failed_request_shows_a_message_and_an_io_error_also_ends_the_session(Type error, bool isEnd)
    {
        var time = default(DateTime);
        session.SetServerdateTimeAddFutureBlockingObservers(now => time = now);
        Assert.True(GameLogicComponent.IsWaitingFuture);
        // Setting the exception on the pending future simulates the failure. The exception types
        // are created through their parameterless constructors.
        Assert.Single(Server.PendingRequests).Exception = (Exception)Activator.CreateInstance(error)!;
        Step(0.1f);
        // The callback would have assigned the server's time, so the default value proves that it
        // isn't called after a failure. The player must be released from waiting all the same.
        Assert.Equal((default, false), (time, GameLogicComponent.IsWaitingFuture));
        Assert.Contains(GUIView.CreatedViews, static view => view is MessageBoxUIView);
        // The session survives the two exceptions with which a server refuses something. An
        // `IOException` counts as a lost connection and leads to the restart dialog.
        Assert.Equal(isEnd, session.IsVisibledRestartDialog);
    }

    [Fact]
    public void Refused_request_on_the_home_screen_does_not_reload_it()
    {
        // Registering the executor beforehand spares the test the request for the service, so the
        // shield query is the command to be refused.
        RegisterService(new BattleServiceExecutor());
        var home = GUIViewNGUI.GetFirstView<BuildMainUIView>();
        session.QueryShield(static _ => { });
        RespondWithError<CheckShieldCommand>();
        Click<MessageBoxUIView>("OkButton");
        Step(1);
        // Comparing the instances shows whether the home screen was rebuilt: a reload would have
        // created another view. The next assertion shows that closing the message doesn't repeat
        // the query.
        Assert.Same(home, GUIViewNGUI.GetFirstView<BuildMainUIView>());
        Assert.Single(Server.ReceivedCommands.OfType<CheckShieldCommand>());
    }

    [Fact]
    public void Several_refusals_with_the_same_reason_show_one_message_and_lead_home()
    {
        var home = GUIViewNGUI.GetFirstView<BuildMainUIView>();
        // The shop is opened first because the way back to the home screen is only noticeable from
        // another screen. On the home screen itself, a refusal doesn't cause a reload.
        new ShopMenuUIAction().Perform();
        for (var i = 0; i < 3; i++)
            session.SetServerdateTimeAddFutureBlockingObservers(static _ => { });
        Server.PendingRequests.ForEach(static request => request.Exception = new VokCommonException("閉じています。"));
        Step(0.5f);
        Assert.Single(GUIView.CreatedViews.OfType<MessageBoxUIView>());
        Click<MessageBoxUIView>("OkButton");
        // A different instance of the main view proves that the home screen was really built anew
        // and that this isn't the view from before the shop.
        WaitUntil(() => GUIViewNGUI.GetFirstView<BuildMainUIView>() is { } next && next != home);
    }

    [Theory]
    [InlineData(80, false)]
    [InlineData(100, true)]
    public void Unanswered_request_times_out_as_a_lost_connection(int seconds, bool isLost)
    {
        var answer = session.ExecuteServerService(new GetServerDateTimeCommand());
        // The third argument is the moment from which the waiting time is measured. Moving it into
        // the past replaces real waiting: after 80 seconds the request is still open, after 100
        // seconds it counts as lost, so the limit lies between the two.
        session.AddFutureBlockingObservers(answer, static () => { }, DateTime.Now.AddSeconds(-seconds));
        // The player doesn't wait for this request, so it can't time out.
        session.AddFutureObservers(session.ExecuteServerService(new PingCommand()), static () => { });
        Step(0.1f);
        // The two values are opposites: a timeout opens the restart dialog and ends the waiting,
        // while a request within the limit keeps the player waiting and opens nothing.
        Assert.Equal((isLost, !isLost), (session.IsVisibledRestartDialog, GameLogicComponent.IsWaitingFuture));
    }

    [LinuxFact]
    public void Time_zone_change_does_not_cause_a_request_timeout()
    {
        DateTime before;
        // The signs of the "Etc" zones are inverted, so "Etc/GMT+1" is one hour behind UTC.
        // Changing to "Etc/GMT" moves the local time forward by one hour, although hardly any time
        // passes.
        using (new TestTimeZone("Etc/GMT+1"))
        {
            before = DateTime.Now;
            session.AddFutureBlockingObservers(session.ExecuteServerService(new GetServerDateTimeCommand()), static () => { });
        }
        using (new TestTimeZone("Etc/GMT"))
        {
            // Makes sure that the change of zone really reached `DateTime.Now`. If it didn't, the
            // assertion below would succeed without testing anything.
            Assert.True(DateTime.Now - before > TimeSpan.FromMinutes(59));
            Step(0.1f);
            Assert.False(session.IsVisibledRestartDialog);
        }
    }

    [Fact]
    public void Double_upgrade_request_raises_a_general_only_once()
    {
        RegisterService(new GeneralServiceExecutor(-1));
        var general = Player.Instance!.GetUnlockedGenerals().First();
        var level = general.Level;
        // A fixed amount keeps the outcome independent of what the new player happens to own.
        Player.Instance.Resources.GeneralResource.SetAmount(100_000);
        GeneralTraining.Upgrade(general.TypeId, level, static () => { });
        // Both calls name the same starting level, like two quick taps on the button before the
        // server has answered the first one.
        GeneralTraining.Upgrade(general.TypeId, level, static () => { });
        Respond<UpgradeGeneralCommand>(0);
        // The level is compared with the one read before the calls, so an upgrade applied twice
        // would show up as `level + 2`.
        Assert.Equal(level + 1, general.Level);
        Assert.Single(Server.ReceivedCommands.OfType<UpgradeGeneralCommand>());
    }

    [Fact]
    public void Player_record_is_loaded_from_the_server_with_cards_and_stages()
    {
        // The clone is a separate object, so the changed name can reach the started player only
        // through the server's answer.
        var record = session.ClonePlayer(Player.Instance!);
        record.Name = "サーバー";
        Server.Responses[typeof(GetPlayerCommand)] = record;
        Server.Responses[typeof(GetOpenedSideStageCommand)] = new List<int> { 7 };
        Server.Responses[typeof(GetGotHasCardListCommand)] = new List<int> { 4000101 };
        // One list covers two kinds of stages. 102, the first and lowest number, becomes the next
        // stage of the main story, 103 isn't kept in either place, and the repeated 10011 appears
        // once in the list of side stages.
        Server.Responses[typeof(GetNotPlayStageListCommand)] = new List<int> { 102, 103, 10011, 10011 };
        Server.Responses[typeof(GetStoryDatabaseCommand)] = new StoryDatabase();
        RegisterService(new CampaignServiceExecutor());
        RegisterService(new StoryServiceExecutor());
        Player? started = null;
        new ServerPlayerLoader(session).Begin(player => started = player);
        // The record, the lists and the story database arrive over several requests, so the test
        // waits for the database and for the end of the last blocking request.
        WaitUntil(() => session.StoryDatabase != null && !GameLogicComponent.IsWaitingFuture);
        Assert.Equal("サーバー", started!.Name);
        Assert.Equal([7], started.OpenedSideStageIdList);
        Assert.Equal([4000101], started.GotCardTypeIdList);
        Assert.Equal(102, started.NotPlaySingleStageId);
        Assert.Equal([10011], started.NotPlaySideStageIdList);
    }

    [Fact]
    public void Stage_loot_and_rewards_come_from_the_server()
    {
        const int STAGE = 101;
        var player = Player.Instance!;
        // The wallet has to be a copy. If the gold of the player himself were changed here, the
        // final assertion would hold without any report from the server.
        var wallet = player.Resources.Clone();
        wallet.Gold.UpdateAmount(77, ResourceChangeReason.UNKNOWN);
        Server.Responses[typeof(GetCampaignResourcesAndReinforceUnitsCommand)]
            = new CampaignResourcesAndReinfoerceUnits(new() { [ResourceType.Gold] = 1234 }, null, DateTime.UtcNow);
        // The validity from the smallest to the largest date keeps the bonus active whatever the
        // clock says.
        Server.Responses[typeof(GetBonusCampaignInfoCommand)]
            = new BonusCampaignInfo(1, BonusCampaignType.MainStoryExp, FixedPoint.ONE, DateTime.MinValue, DateTime.MaxValue);
        Server.Responses[typeof(ReportCampaignResultCommand)] = new ReportCampaignResult(wallet, []);
        RegisterService(new CampaignServiceExecutor());
        session.RemainingCampaignResources = new() { [STAGE] = new CampaignReward() };
        session.SingleStageInfo = new(AllStoryData.GetStageById(STAGE), [], null, default);

        PrepareStage(STAGE);
        Assert.Equal(1234, session.CampaignPlayer!.Resources.Gold.Amount);
        PlaceHeadquarters(session.Field!.BattlePlayer!);
        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        // An interim report isn't due in frame 0 but is due in frame 1, so the battle's own clock
        // has to start before the report can be expected.
        WaitUntil(() => session.Field!.BattlePlayer!.Scheduler.GameTime > 0);
        Step(0.1f);
        Assert.Single(Server.ReceivedCommands.OfType<MidstreamReportCampaignResultCommand>());

        session.Field!.BattlePlayer!.BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        WaitUntil(static () => GUIView.CreatedViews.Any(static view => view is BattleResultUIView));
        // The balance is the 77 from the answer to the final report: the server's wallet replaces
        // the player's, and loot isn't added on top of it.
        Assert.Equal(77, player.Resources.Gold.Amount);
    }

    [Fact]
    public void Battle_cannot_start_shortly_before_maintenance()
    {
        // The handler has to be registered before the notification is delivered, because it is
        // what takes note of the approaching maintenance.
        new ServerNotificationHandler(session).RegisterMaintenanceHandler();
        session.ProcessNotificationOnce(new MaintenanceNotify { Minutes = 5 });
        session.SetupBattle(BattleMode.Multi, false);
        Step(0.5f);
        Assert.Equal(GameMode.BUILD, session.currentMode);
        Assert.Contains(GUIView.CreatedViews, static view => view is MessageBoxUIView);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void Maintenance_and_reinforcement_notices_survive_a_change_of_screen(bool isHelp, bool isLoading)
    {
        new ServerNotificationHandler(session).RegisterMaintenanceHandler();
        new ReinforcementNotificationHandler(session).RegisterHandlers();
        // A `using` statement accepts null and then disposes nothing. In the other case the
        // loading screen stays open during the change of screen and closes at the end of this
        // block.
        using (isLoading ? Loader.StartLoad(LoadingMode.FullScreen) : null)
        {
            session.ProcessNotificationOnce(isHelp
                ? new AddReinforcementUnitsNotify { Card = Player.Instance!.Cards[0], UnitCount = 1 }
                : new MaintenanceNotify { Minutes = 5 });
            Step(0.1f);
            // Both branches remove the screen on which the notice may already be visible: one
            // destroys the views at once during loading, the other opens the friend menu.
            if (isLoading)
                GUIView.CloseAll(destroyImmediate: true);
            else
                new FriendMenuUIAction().Perform();
            Step(0.1f);
        }
        // The notice may have to wait until the loading screen is gone, so the check comes after
        // some more time outside the block.
        Step(0.5f);
        Assert.Contains(GUIView.CreatedViews, static view => view is NotificationLabelUIView);
    }

    [Fact]
    public void The_server_corrects_the_counts_of_quests()
    {
        // The notification names just the type of the condition. The count of 42 comes from the
        // answer to the query that the game sends in response.
        var counted = new QuestConditionData { ConditionId = QuestConditionMaster.CalculateConditionId(QuestConditionType.WinBattle), Count = 42 };
        RegisterService(new QuestServiceExecutor());
        Server.Responses[typeof(GetQuestConditionsCommand)] = new[] { counted };
        new ServerNotificationHandler(session).RegisterPlayerHandlers();
        session.ProcessNotificationOnce(new UpdateQuestConditionNotify(QuestConditionType.WinBattle));
        Step(0.5f);
        Assert.Equal(42, Player.Instance!.QuestData.GetGlobalCount(counted.ConditionId));

        // The second route to a correction: the server asks for the queued updates, and its answer
        // to them contains the new count. A new object is used so that `counted` keeps its 42.
        Server.Responses[typeof(ApplyQuestUpdateQueueCommand)] = new[] { new QuestConditionData { ConditionId = counted.ConditionId, Count = 43 } };
        session.ProcessNotificationOnce(new NeedApplyQuestConditionQueueNotify());
        Step(0.5f);
        Assert.Equal(43, Player.Instance.QuestData.GetGlobalCount(counted.ConditionId));
    }

    [Fact]
    public void Reinforcements_stroll_only_while_they_are_in_the_castle()
    {
        var player = Player.Instance!;
        new ReinforcementNotificationHandler(session).RegisterHandlers();
        var town = session.Field;
        // Without a field there is no town in which units could stroll. A notification that
        // arrives in this state has to be processed without an exception.
        session.Field = null;
        session.ProcessNotificationOnce(new EnableReinforcementStatusNotify([], TimeService.UtcNow));
        session.Field = town;
        session.ProcessNotificationOnce(new EnableReinforcementStatusNotify([new(player.Cards[0], 4)], TimeService.UtcNow.AddHours(1)));
        // Only one of the four units strolls. It appears after a random time.
        WaitUntil(() => CountHelpers() == 1);
        // An empty list means that the reinforcements have left the castle. The times of the three
        // notifications ascend, so each of them is newer than the one before.
        session.ProcessNotificationOnce(new EnableReinforcementStatusNotify([], TimeService.UtcNow.AddHours(2)));
        Step(6);
        Assert.Equal(0, CountHelpers());

        // Villagers have the same kind of algorithm, so the home of the citizen decides who is
        // counted. The field is read anew at each call.
        int CountHelpers() => session.Field!.Units[BattleSide.Defence].All.Count(
            static unit => unit is { IsAlive: true, Algorithm: BuildingModeAlgorithm { Citizen.Home: ReinforcementCastle } });
    }

    /// <summary>
    /// A notice counts as news if the last known state is older: one hour ago leads to an
    /// announcement, one hour ahead doesn't. In the third row the state is old enough, but the
    /// stage in progress suppresses the announcement.
    /// </summary>
    [Theory]
    [InlineData(-1, null, 1)]
    [InlineData(1, null, 0)]
    [InlineData(-1, BattleMode.Single, 0)]
    public void Reinforcements_are_announced_unless_already_known_or_during_a_stage(int lastStateHoursFromNow, BattleMode? battle, int announced)
    {
        session.BattleMode = battle;
        Player.Instance!.ChangeReinforcementsState([], [], true, TimeService.UtcNow.AddHours(lastStateHoursFromNow));
        new ReinforcementNotificationHandler(session).RegisterHandlers();
        session.ProcessNotificationOnce(new AddReinforcementUnitsNotify { Card = Player.Instance.Cards[0], UnitCount = 1, Owner = "盟友" });
        Step(0.1f);
        // Other notices may be visible too, so a view counts only if one of its labels starts with
        // the name of the owner. The comparison with `true` also covers labels without text.
        Assert.Equal(announced, GUIView.CreatedViews.OfType<NotificationLabelUIView>().Count(static view => view.RootObject!.GetComponentsInChildren<Label>().Exists(static label => label.Text?.StartsWith("盟友") == true)));
    }

    [Fact]
    public void Defence_report_appears_before_the_login_bonus()
    {
        RegisterService(new BattleServiceExecutor());
        Server.Responses[typeof(GetServerDateTimeCommand)] = DateTime.UtcNow;
        var campaign = new LoginBonusCampaign { Id = 7, Title = "ログイン", DayCount = 2, Prizes = { [1] = [ItemSet.CreateByFreeGems(30)] } };
        Server.Responses[typeof(GetLoginBonusSettingCommand)] = new LoginBonusSetting { Campaigns = { [7] = campaign } };
        Server.Responses[typeof(OpenBattleHistoryCommand)] = new BattleHistories(
        [
            new() { OwnerName = "盾", DefendPoint = -100, EnabledShield = true, CreateDate = DateTime.Now },
            new() { OwnerName = "敵", DefendPoint = -5, CreateDate = DateTime.Now },
            // Listed in spite of the shield, because shields don't protect against league battles.
            new() { OwnerName = "階級", DefendPoint = -30, Kind = BattleKind.LEAGUE, EnabledShield = true, CreateDate = DateTime.Now },
        ]);
        // Simulates the start of a session, because the game only requests the defence report then.
        GUIView.CloseAll(destroyImmediate: true);
        session.IsInitialized = false;
        // The settings contain no campaign with the id 8. This notice comes first in the queue and
        // must not block the valid one behind it.
        LoginBonusCache.Instance.EnqueueNotify(new LoginBonusNotify { LoginBonusId = 8, LoginBonusUIType = LoginBonusUIType.Normal });
        LoginBonusCache.Instance.EnqueueNotify(new LoginBonusNotify { LoginBonusId = 7, DayCount = 3, LoginBonusUIType = LoginBonusUIType.Normal });
        Step(0.1f);
        session.ReturnToBuildMode(false, null);
        var attacks = ReadAndClose<DefenceReportUIView>();
        Assert.Contains("敵", attacks);
        Assert.Contains("階級", attacks);
        Assert.DoesNotContain("盾", attacks);
        Assert.Contains("-5", attacks);
        // The campaign's prizes start again after two days, so the third day has the prize of the first one.
        Assert.Contains("×30", ReadAndClose<LoginBonusUIView>().First(static text => text.StartsWith("ログイン3日目")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Login_bonus_opens_at_home_after_other_windows_are_closed(bool isReading)
    {
        // The test begins on a quiet home screen, so that just the message box opened below can
        // delay the bonus.
        WaitUntil(static () => !Loader.IsLoading && GUIFullScreenView.Count == 0);
        if (isReading)
            MessageBoxUIAction.CreatePopup("情報", "敵が来ました。");
        var tomorrow = ItemSet.CreateEmpty();
        // Tomorrow's prize contains a card that only a newer version of the game has.
        tomorrow.Contents.Add(new(new ItemSet.CardData(987654, 0, 0, null), new(1)));
        var campaign = new LoginBonusCampaign { Id = 7, Title = "ログイン", DayCount = 2, Prizes = { [1] = [ItemSet.CreateByFreeGems(30)], [2] = [tomorrow] } };
        Server.Responses[typeof(GetLoginBonusSettingCommand)] = new LoginBonusSetting { Campaigns = { [7] = campaign } };
        LoginBonusCache.Instance.EnqueueNotify(new LoginBonusNotify { LoginBonusId = 7, DayCount = 1, LoginBonusUIType = LoginBonusUIType.Normal });
        if (isReading)
        {
            // The bonus is already queued, and the message stays open for another second before it
            // is read and closed.
            Step(1);
            ReadAndClose<MessageBoxUIView>();
        }
        WaitUntil(static () => GUIView.CreatedViews.Any(static view => view is LoginBonusUIView));
        Step(0.3f);
        // During the animation of the prize, taps must not reach the town.
        Assert.NotNull(World.Module<InterfaceTouchDispatcher>().Find(Vector2.One));
        Assert.Contains("×30", ReadAndClose<LoginBonusUIView>().First(static text => text.StartsWith("ログイン1日目")));
    }

    /// <summary>Waits for a popup, closes it and returns its texts.</summary>
    private string[] ReadAndClose<TView>() where TView : GUIPopupView
    {
        WaitUntil(static () => GUIView.CreatedViews.Any(static view => view is TView) && !Loader.IsLoading);
        var popup = GUIViewNGUI.GetFirstView<TView>()!;
        // The texts are collected before closing, while the labels still exist. A label without
        // text yields an empty string, so callers can search the result without null checks.
        var texts = popup.RootObject!.GetComponentsInChildren<Label>().Select(static label => label.Text ?? "").ToArray();
        popup.Close();
        // Waits until the popup has left the list, so that a later search for a view of this type
        // can't find the closing one.
        WaitUntil(() => !GUIView.CreatedViews.Contains(popup));
        return texts;
    }

    /// <summary>
    /// The rows that are due have frame 1 or a multiple of 250. A long gap isn't enough: frame 760
    /// isn't due although the last report was in frame 240. Frame 9000 is a multiple of 250 and
    /// still gets no report, whereas 8750 does.
    /// </summary>
    [Theory]
    [InlineData(0, 0, false)]
    [InlineData(1, 0, true)]
    [InlineData(249, 1, false)]
    [InlineData(250, 1, true)]
    [InlineData(499, 260, false)]
    [InlineData(760, 240, false)]
    [InlineData(8750, 8500, true)]
    [InlineData(9000, 8750, false)]
    public void Interim_stage_report_is_due_once_per_interval(int frame, int lastReportFrame, bool isDue)
        => Assert.Equal(isDue, BattleReporter.IsMidstreamReportDue(frame, lastReportFrame));
}

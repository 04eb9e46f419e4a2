/*
 * Runs a client session against the test server of OnlineTest, and checks how it reacts to
 * disturbances. A test breaks the connection through Server, hands a notification directly to the
 * session, or answers a pending command itself, and lets time pass with Step where the reaction
 * needs it. Tests that deliver a notification first register its handlers with a
 * ServerNotificationHandler, because the session is created without them here.
 */
namespace Tovari;

/// <summary>Tests a running session with a server, for example with lost connections, notifications and pings.</summary>
[Collection("Shared state")]
public sealed class ConnectionTests : OnlineTest
{
    [Fact]
    public void Lost_connection_opens_the_restart_dialog_and_is_reported_only_once()
    {
        Server.Close();
        Step(0.1f);
        Assert.True(session.IsVisibledRestartDialog);
        Assert.True(session.IsDisconnection(true));
        Assert.False(session.IsDisconnection(false));
    }

    [Fact]
    public void Settings_window_closed_by_a_lost_connection_causes_no_exception()
    {
        new UserSettingsUIAction().Perform();
        Step(0.5f);
        GUIViewNGUI.GetFirstView<UserSettingsUIView>()!.OnAllowTapSummonClicked();
        // The exception would show up in the log, so the log is captured just while the connection
        // breaks. The previous output is restored before the assertion, so that a failure doesn't
        // leave the writer in place for later tests.
        var (log, previousOutput) = (new StringWriter(), DebugLog.Output);
        DebugLog.Output = log;
        Server.Close();
        Step(0.1f);
        DebugLog.Output = previousOutput;
        Assert.DoesNotContain("[Exception]", log.ToString());
    }

    [Fact]
    public void Losing_the_connection_with_a_pending_request_opens_the_restart_dialog()
    {
        // Nobody answers this ping, so its blocking observer is still waiting when the connection
        // breaks.
        session.AddFutureBlockingObservers(session.ExecuteServerService(new PingCommand()), static () => { });
        Server.LosesConnection = true;
        Step(0.01f);
        Assert.True(session.IsVisibledRestartDialog);
    }

    [Theory]
    [InlineData(null, true)]
    [InlineData("own", true)]
    [InlineData("former", false)]
    public void Disconnection_notice_for_the_previous_connection_is_ignored(string? hash, bool isEnd)
    {
        // A notice without a hash or with the hash of the current connection ends the session.
        // "former" belongs to a connection that has already been replaced.
        Server.Hash = "own";
        new ServerNotificationHandler(session).RegisterConnectionHandlers();
        session.ProcessNotificationOnce(new DisconnectionNotify { Hash = hash });
        Assert.Equal(isEnd, session.IsVisibledRestartDialog);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(600, false)]
    public void Client_sends_a_ping_only_after_the_ping_interval(int seconds, bool isDue)
    {
        // KeepAlive follows directly after Connect, so an interval of 0 seconds is already over
        // and one of 600 seconds isn't.
        var calls = new ServiceCalls(session) { PingInterval = TimeSpan.FromSeconds(seconds) };
        calls.Connect(Server);
        calls.KeepAlive();
        Assert.Equal(isDue, Server.ReceivedCommands.OfType<PingCommand>().Any());
    }

    [Fact]
    public void Desync_notification_ends_the_session()
    {
        new ServerNotificationHandler(session).RegisterConnectionHandlers();
        session.ProcessNotificationOnce(new DesyncNotify());
        Assert.Equal((true, false), (session.IsVisibledRestartDialog, session.IsInitialized));
    }

    [Theory]
    [InlineData(BattleMode.Single, CampaignData.StageCategory.ScoreEvent, "コースの続き")]
    [InlineData(BattleMode.Single, CampaignData.StageCategory.SingleStage, "結果は街に届いています")]
    [InlineData(BattleMode.Multi, null, "「戦の記録」")]
    public void Interrupted_online_battle_is_explained_only_at_the_next_online_start(BattleMode mode, CampaignData.StageCategory? category, string news)
    {
        UnfinishedBattle.StoreOnlineBattleMessage("相手", mode, category);
        // The offline start must leave the stored message in place, or the online start below
        // would have nothing to show.
        session.VokSettings.UseNetWork = false;
        Assert.Null(UnfinishedBattle.ReadAndDeleteMessage());
        session.VokSettings.UseNetWork = true;
        Assert.Contains(news, UnfinishedBattle.ReadAndDeleteMessage());
    }

    [Fact]
    public void Response_handler_runs_at_the_time_of_its_command()
    {
        // The command is dated three minutes back, so that its time can't be confused with the
        // current one.
        var (now, commandTime, handlerTime) = (TimeService.CommandTime, DateTime.UtcNow.AddMinutes(-3), default(DateTime));
        var answer = session.ExecuteServerService(new GetServerDateTimeCommand { CommandTime = commandTime });
        session.AddFutureObservers(answer, () => handlerTime = TimeService.CommandTime);
        Server.Respond(Server.PendingRequests.Single(static future => future.Command is GetServerDateTimeCommand), DateTime.UtcNow);
        Step(0.05f);
        Assert.Equal(commandTime, handlerTime);
        // After the handler, the clock must not stay at the command's older time.
        Assert.True(TimeService.CommandTime >= now);
    }

    [Fact]
    public void Play_time_is_paused_while_the_servers_count_is_requested()
    {
        var quests = Player.Instance!.QuestData;
        var playTimeCondition = quests.Quests.SelectMany(static quest => quest.Conditions).First(static condition => condition.ConditionType == QuestConditionType.PlayTime);
        var (counter, counts) = (session.SceneObject.GetComponent<PlayTimeCounter>()!, new List<int>());
        counter.Deactivate();
        session.IsFinishedLogin = true;
        RegisterService(new QuestServiceExecutor());
        using var clock = new TestClock(TimeService.UtcNow.AddSeconds(1));
        counter.ActivateOnce();
        // Leaves the condition 2 short of its goal: with a goal of 100 and a count of 30, 100 - 30
        // - 2 = 68 is added, which gives 98.
        quests.UpdateWithCount(QuestConditionType.PlayTime, playTimeCondition.CompleteCount - playTimeCondition.GetCount(quests) - 2, []);
        Count();
        Count();
        Count();
        Assert.Equal((true, false, 1), (playTimeCondition.IsWaiting, playTimeCondition.IsComplete(quests), Server.ReceivedCommands.OfType<SyncPlayTimeCommand>().Count()));
        // The count after the third second equals that after the first, because counting stops
        // until the server has answered.
        Assert.Equal(counts[0], counts[2]);
        // The server's count is 2 higher than the client's, which is just enough to complete the
        // condition.
        Respond<SyncPlayTimeCommand>(quests.GetGlobalCount(playTimeCondition.ConditionId) + 2);
        Assert.Equal((false, true), (playTimeCondition.IsWaiting, playTimeCondition.IsComplete(quests)));

        void Count()
        {
            // Lets one second of play time pass, and records the count that the client shows
            // afterwards.
            clock.UtcNow = clock.UtcNow.AddSeconds(1);
            counter.ActivateOnce();
            Step(0.1f);
            counts.Add(playTimeCondition.GetCount(quests));
        }
    }

    [Fact]
    public void Activated_event_story_is_added_to_the_story_database()
    {
        session.StoryDatabase = new StoryDatabase();
        new ServerNotificationHandler(session).RegisterPlayerHandlers();
        session.ProcessNotificationOnce(new ActivateStoryNotify { ParentId = 7, StoryId = 0x4000000A });
        // The story can't be added a second time, so false proves that the notification has added
        // it.
        Assert.False(session.StoryDatabase.TryAddAvailableEventStory(7, 0x4000000A));
    }

    [Fact]
    public void Log_of_a_monitored_player_is_stored_for_sending_on_quit()
    {
        // A log left by an earlier run could satisfy the assertion, so old files are deleted
        // first.
        FileUtils.DeleteFiles(GameLogicComponent.sendLogFilenames);
        ClientLogManager.Initialize();
        session.IsMonitoringClientLog = true;
        World.CallQuitHooks();
        var log = SerializeUtils.GetObject<ClientLog[]>(FileUtils.LoadLatestFile(GameLogicComponent.sendLogFilenames)!)!;
        Assert.Contains(log, static entry => entry.Message.Contains("アプリ終了"));
        FileUtils.DeleteFiles(GameLogicComponent.sendLogFilenames);
    }
}

namespace Tovari;

/// <summary>Tests how a session with a server begins and ends.</summary>
[Collection("Clock")]
public sealed class ConnectionTests : OnlineTest
{
    [Fact]
    public void A_lost_connection_is_told_once_and_closed()
    {
        Server.Close();
        Step(0.1f);
        Assert.True(session.IsVisibledRestartDialog);
        Assert.True(session.IsDisconnection(true));
        Assert.False(session.IsDisconnection(false));
    }

    [Fact]
    public void A_screen_that_closes_with_the_connection_has_nobody_to_tell()
    {
        new UserSettingsUIAction().Perform();
        Step(0.5f);
        GUIViewNGUI.GetFirstView<UserSettingsUIView>()!.OnAllowTapSummonClicked();
        var (log, former) = (new StringWriter(), DebugLog.Output);
        DebugLog.Output = log;
        Server.Close();
        Step(0.1f);
        DebugLog.Output = former;
        Assert.DoesNotContain("[Exception]", log.ToString());
    }

    [Fact]
    public void What_was_asked_of_a_lost_connection_is_no_news_of_its_own()
    {
        session.AddFutureBlockingObservers(session.ExecuteServerService(new PingCommand()), static () => { });
        Server.IsDying = true;
        Step(0.01f);
        Assert.True(session.IsVisibledRestartDialog);
    }

    [Theory]
    [InlineData(null, true)]
    [InlineData("own", true)]
    [InlineData("former", false)]
    public void Only_the_end_of_this_connection_matters(string? hash, bool isEnd)
    {
        Server.Hash = "own";
        new ServerNotices(session).ListenToConnection();
        session.ProcessNotificationOnce(new DisconnectionNotify { Hash = hash });
        Assert.Equal(isEnd, session.IsVisibledRestartDialog);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(600, false)]
    public void Whoever_was_silent_for_long_tells_the_server_that_he_is_there(int seconds, bool isDue)
    {
        var calls = new ServiceCalls(session) { PingInterval = TimeSpan.FromSeconds(seconds) };
        calls.Connect(Server);
        calls.KeepAlive();
        Assert.Equal(isDue, Server.Heard.OfType<PingCommand>().Any());
    }

    [Fact]
    public void A_record_that_differs_from_the_servers_is_fetched_anew()
    {
        new ServerNotices(session).ListenToConnection();
        session.ProcessNotificationOnce(new DesyncNotify());
        Assert.Equal((true, false), (session.IsVisibledRestartDialog, session.IsInitialized));
    }

    [Theory]
    [InlineData(BattleMode.Single, CampaignData.StageCategory.ScoreEvent, "コースの続き")]
    [InlineData(BattleMode.Single, CampaignData.StageCategory.SingleStage, "結果は街に届いています")]
    [InlineData(BattleMode.Multi, null, "「戦の記録」")]
    public void Who_lost_the_server_in_a_battle_hears_there_what_became_of_it(BattleMode mode, CampaignData.StageCategory? category, string news)
    {
        UnfinishedBattle.BeginOnline("相手", mode, category);
        session.VokSettings.UseNetWork = false;
        Assert.Null(UnfinishedBattle.Take());
        session.VokSettings.UseNetWork = true;
        Assert.Contains(news, UnfinishedBattle.Take());
    }

    [Fact]
    public void What_an_answer_brings_happens_when_the_server_did_it()
    {
        var (now, done, happened) = (TimeService.CommandTime, DateTime.UtcNow.AddMinutes(-3), default(DateTime));
        var answer = session.ExecuteServerService(new GetServerDateTimeCommand { CommandTime = done });
        session.AddFutureObservers(answer, () => happened = TimeService.CommandTime);
        Server.Answer(Server.Waiting.Single(static future => future.Command is GetServerDateTimeCommand), DateTime.UtcNow);
        Step(0.05f);
        Assert.Equal(done, happened);
        Assert.True(TimeService.CommandTime >= now);
    }

    [Fact]
    public void Play_time_stands_still_while_the_server_is_asked_for_its_own_count()
    {
        var quests = Player.Instance!.QuestData;
        var hour = quests.Quests.SelectMany(static quest => quest.Conditions).First(static condition => condition.ConditionType == QuestConditionType.PlayTime);
        var (counter, counts) = (session.SceneObject.GetComponent<PlayTimeCounter>()!, new List<int>());
        counter.Deactivate();
        session.IsFinishedLogin = true;
        Introduce(new QuestServiceExecutor());
        using var clock = new TestClock(TimeService.UtcNow.AddSeconds(1));
        counter.ActivateOnce();
        quests.UpdateWithCount(QuestConditionType.PlayTime, hour.CompleteCount - hour.GetCount(quests) - 2, []);
        Count();
        Count();
        Count();
        Assert.Equal((true, false, 1), (hour.IsWaiting, hour.IsComplete(quests), Server.Heard.OfType<SyncPlayTimeCommand>().Count()));
        Assert.Equal(counts[0], counts[2]);
        Answer<SyncPlayTimeCommand>(quests.GetGlobalCount(hour.ConditionId) + 2);
        Assert.Equal((false, true), (hour.IsWaiting, hour.IsComplete(quests)));

        void Count()
        {
            clock.UtcNow = clock.UtcNow.AddSeconds(1);
            counter.ActivateOnce();
            Step(0.1f);
            counts.Add(hour.GetCount(quests));
        }
    }

    [Fact]
    public void A_scene_that_opens_can_be_read()
    {
        session.StoryDatabase = new StoryDatabase();
        new ServerNotices(session).ListenToPlayer();
        session.ProcessNotificationOnce(new ActivateStoryNotify { ParentId = 7, StoryId = 0x4000000A });
        Assert.False(session.StoryDatabase.TryAddAvailableEventStory(7, 0x4000000A));
    }

    [Fact]
    public void The_makers_get_the_log_of_a_player_whom_they_watch_when_he_leaves()
    {
        FileUtils.DeleteFiles(GameLogicComponent.sendLogFilenames);
        ClientLogManager.Initialize();
        session.IsMonitoringClientLog = true;
        World.Quit();
        var log = SerializeUtils.GetObject<ClientLog[]>(FileUtils.LoadLatestFile(GameLogicComponent.sendLogFilenames)!)!;
        Assert.Contains(log, static entry => entry.Message.Contains("アプリ終了"));
        FileUtils.DeleteFiles(GameLogicComponent.sendLogFilenames);
    }
}

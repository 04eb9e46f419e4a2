namespace Tovari;

/// <summary>How a session with a server begins and ends.</summary>
[Collection("Clock")]
public sealed class ConnectionTests : OnlineStage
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

/*
 * Checks how a session takes a lost server, its notices, long silence and quitting, and how the
 * game restarts and counts play time. The server is the AnsweringServer that OnlineStage connects;
 * tests close it, set its Hash or look at what it has Heard. Notices go straight into
 * ProcessNotificationOnce, after the matching listener of ServerNotices has been registered. The
 * restart and play time tests run with UseNetWork switched off.
 */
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

    /// <summary>
    /// A notice without a hash concerns whatever connection there is. One with a hash counts only
    /// if it equals the server's EncryptionHash, here "own".
    /// </summary>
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
        // With an interval of 0 a ping is due at the first KeepAlive; 600 seconds cannot have
        // passed since Connect.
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
        // TryAddAvailableEventStory returns false because the notice has already added this pair
        // of ids.
        Assert.False(session.StoryDatabase.TryAddAvailableEventStory(7, 0x4000000A));
    }

    [Fact]
    public void The_makers_get_the_log_of_a_player_whom_they_watch_when_he_leaves()
    {
        // Older logs are removed first, so that the file loaded below can only come from this
        // Quit.
        FileUtils.DeleteFiles(GameLogicComponent.sendLogFilenames);
        ClientLogManager.Initialize();
        session.IsMonitoringClientLog = true;
        World.Quit();
        var log = SerializeUtils.GetObject<ClientLog[]>(FileUtils.LoadLatestFile(GameLogicComponent.sendLogFilenames)!)!;
        Assert.Contains(log, static entry => entry.Message.Contains("アプリ終了"));
        FileUtils.DeleteFiles(GameLogicComponent.sendLogFilenames);
    }

    [Fact]
    public void The_game_can_begin_anew_with_the_present_record()
    {
        session.VokSettings.UseNetWork = false;
        var (player, starts) = (Player.Instance, 0);
        session.ForceStartGame(() => starts++);
        WaitUntil(() => starts > 0 && !Loader.IsLoading);
        Assert.Same(player, Player.Instance);
        Assert.Same(player!.Field, session.Field);
    }

    [Fact]
    public void Play_time_counts_each_second_when_it_begins()
    {
        session.VokSettings.UseNetWork = false;
        var counter = session.SceneObject.GetComponent<PlayTimeCounter>()!;
        counter.Deactivate();
        Scene.Destroy(counter);
        // The destroyed counter gets time to disappear before a new one starts under the test
        // clock.
        Step(0.1f);
        using var clock = new TestClock(new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc));
        counter = session.SceneObject.AddComponent<PlayTimeCounter>();
        var key = QuestConditionMaster.CalculateConditionId(QuestConditionType.PlayTime);
        var quests = Player.Instance!.QuestData;
        var before = quests.GetGlobalCount(key);
        var counts = new List<int>();
        foreach (var seconds in (int[])[0, 1, 1, 1, -3600, 1])
        {
            clock.UtcNow = clock.UtcNow.AddSeconds(seconds);
            counter.ActivateOnce();
            counts.Add(quests.GetGlobalCount(key) - before);
        }
        // A run of n seconds counts n + 1 once n is above 0: after 1, 2 and 3 seconds the counts
        // are 2, 3 and 4. Setting the clock back an hour adds nothing and begins a new run, whose
        // first second again adds two, from 4 to 6.
        Assert.Equal([0, 2, 3, 4, 4, 6], counts);
    }
}

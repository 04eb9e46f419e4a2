namespace Tovari;

/// <summary>How a session with a server begins and ends.</summary>
[Collection("Clock")]
public sealed class ConnectionTests : OnlineStage
{
    [Fact]
    public void Whoever_logs_in_plays_with_the_record_of_the_server()
    {
        var record = session.ClonePlayer(Player.Instance!);
        record.Name = "サーバー";
        Server.Answers[typeof(GetPlayerCommand)] = record;
        LogIn(new LoginResult { Executor = new PlayerServiceExecutor(5) { TransportCommandExecutor = Server }, IsMonitoringClientLog = true });
        WaitUntil(static () => Player.Instance!.Name == "サーバー");
        Assert.True(session.IsMonitoringClientLog);
        Assert.Equal(7, Assert.Single(Server.Heard.OfType<LoginCommand>()).UserId);
    }

    [Theory]
    [InlineData(LoginResult.ErrorType.Ban)]
    [InlineData(LoginResult.ErrorType.MismatchedMaster)]
    public void A_refused_login_ends_the_session(LoginResult.ErrorType error)
    {
        LogIn(new LoginResult { Error = error });
        Step(0.1f);
        Assert.True(session.IsVisibledRestartDialog);
        Assert.Empty(Server.Heard.OfType<GetPlayerCommand>());
    }

    [Fact]
    public void A_lost_connection_is_told_once_and_closed()
    {
        Server.Close();
        Step(0.1f);
        Assert.True(session.IsVisibledRestartDialog);
        Assert.True(session.IsDisconnection(true));
        Assert.False(session.IsDisconnection(false));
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

    [Fact]
    public void Play_time_counts_each_second_when_it_begins()
    {
        session.VokSettings.UseNetWork = false;
        var counter = session.SceneObject.GetComponent<PlayTimeCounter>()!;
        counter.Deactivate();
        Scene.Destroy(counter);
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
        Assert.Equal([0, 2, 3, 4, 4, 6], counts);
    }

    private void LogIn(LoginResult result)
    {
        GameLogicComponent.SaveUserCertificationFile(new UserCertification { UserId = 7, Hash = "secret" });
        Server.Answers[typeof(GetServerIpDispatchCommand)] = new GetServerIpDispatchCommand.Result { IsSuccess = true };
        Server.Answers[typeof(LoginCommand)] = result;
        new ServerLogin(session).BeginCertification();
    }
}

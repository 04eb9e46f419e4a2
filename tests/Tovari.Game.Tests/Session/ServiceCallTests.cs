namespace Tovari;

/// <summary>A session that plays with a server, whose answers come when the test gives them.</summary>
[Collection("Clock")]
public sealed class ServiceCallTests : SessionStage, IDisposable
{
    private readonly Server server = new();

    public ServiceCallTests()
    {
        session.VokSettings.UseNetWork = true;
        session.Connect(server);
        session.SetPlayerService(new PlayerServiceExecutor(ServiceIds.DYNAMIC_BASE) { TransportCommandExecutor = server });
    }

    void IDisposable.Dispose()
    {
        session.VokSettings.UseNetWork = false;
        Dispose();
    }

    [Fact]
    public void A_service_is_looked_for_once_and_then_hears_all_that_was_asked()
    {
        session.ExecuteQuestService(new ClaimQuestRewardCommand(1));
        session.ExecuteQuestService(new ClaimQuestRewardCommand(2));
        Step(0.1f);
        server.Answer(Assert.Single(server.Waiting), new QuestServiceExecutor { TransportCommandExecutor = server });
        Step(0.1f);
        Assert.Equal(2, server.Waiting.Count(static future => future.Command is ClaimQuestRewardCommand));
    }

    [Fact]
    public void Everybody_who_waits_for_the_rewards_gets_them_by_one_request()
    {
        var count = 0;
        for (var i = 0; i < 3; i++)
            session.GuaranteeCampaignDataAndExecute(() => count++);
        server.Answer(Assert.Single(server.Waiting), new CampaignServiceExecutor { TransportCommandExecutor = server });
        Step(0.1f);
        Assert.Equal((0, true), (count, GameLogicComponent.IsWaitingFuture));
        server.Answer(Assert.Single(server.Waiting), new Dictionary<int, CampaignReward>());
        Step(0.1f);
        Assert.Equal((3, false), (count, GameLogicComponent.IsWaitingFuture));
    }

    [Fact]
    public void A_failed_request_lets_the_player_go_on()
    {
        var time = default(DateTime);
        session.SetServerdateTimeAddFutureBlockingObservers(now => time = now);
        Assert.True(GameLogicComponent.IsWaitingFuture);
        Assert.Single(server.Waiting).Exception = new IOException();
        Step(0.1f);
        Assert.Equal((default, false), (time, GameLogicComponent.IsWaitingFuture));
    }

    private sealed class Server : TransportCommandExecutor
    {
        public List<TransportFuture> Waiting { get; } = [];

        public void Answer(TransportFuture future, object answer)
        {
            Waiting.Remove(future);
            future.Response = answer;
        }

        protected override void Enqueue(TransportFuture future, byte[] request) => Waiting.Add(future);
    }
}

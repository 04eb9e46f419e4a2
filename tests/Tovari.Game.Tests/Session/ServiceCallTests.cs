/*
 * Checks how the session bundles requests, blocks while it waits and recovers from failure. Tests
 * send through the session, see in Server.Waiting what has arrived and complete it with an answer
 * or an exception, after which Step lets the session take it in.
 */
namespace Tovari;

/// <summary>What becomes of requests to the Server.</summary>
[Collection("Clock")]
public sealed class ServiceCallTests : OnlineStage
{
    [Fact]
    public void A_service_is_looked_for_once_and_then_hears_all_that_was_asked()
    {
        session.ExecuteQuestService(new ClaimQuestRewardCommand(1));
        session.ExecuteQuestService(new ClaimQuestRewardCommand(2));
        Step(0.1f);
        // Assert.Single shows that two commands caused only one lookup; both follow once the
        // service is known.
        Server.Answer(Assert.Single(Server.Waiting), new QuestServiceExecutor { TransportCommandExecutor = Server });
        Step(0.1f);
        Assert.Equal(2, Server.Waiting.Count(static future => future.Command is ClaimQuestRewardCommand));
    }

    [Fact]
    public void Everybody_who_waits_for_the_rewards_gets_them_by_one_request()
    {
        var count = 0;
        for (var i = 0; i < 3; i++)
            session.GuaranteeCampaignDataAndExecute(() => count++);
        Server.Answer(Assert.Single(Server.Waiting), new CampaignServiceExecutor { TransportCommandExecutor = Server });
        Step(0.1f);
        // Finding the service serves nobody yet. The rewards are a second request, whose answer
        // releases all three callbacks together.
        Assert.Equal((0, true), (count, GameLogicComponent.IsWaitingFuture));
        Server.Answer(Assert.Single(Server.Waiting), new Dictionary<int, CampaignReward>());
        Step(0.1f);
        Assert.Equal((3, false), (count, GameLogicComponent.IsWaitingFuture));
    }

    [Fact]
    public void A_failed_request_lets_the_player_go_on()
    {
        var time = default(DateTime);
        session.SetServerdateTimeAddFutureBlockingObservers(now => time = now);
        Assert.True(GameLogicComponent.IsWaitingFuture);
        Assert.Single(Server.Waiting).Exception = new IOException();
        Step(0.1f);
        // The observer is not called on failure, so time keeps its default, but the block is
        // lifted.
        Assert.Equal((default, false), (time, GameLogicComponent.IsWaitingFuture));
    }
}

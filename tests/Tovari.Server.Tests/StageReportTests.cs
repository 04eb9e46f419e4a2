/*
 * Checks that the server pays for a stage only after simulating the battle itself. The tests build
 * reports by hand, send them with ReportCampaignResultCommand and expect a VokServiceException,
 * which BattleSimulator throws for an invalid duration, too many inputs or a result that differs
 * from the claim. One test compares the serialized player before and after, another measures the
 * server's CPU time, and a third checks that the list of remaining rewards covers all stages of
 * four stories.
 */
namespace Tovari.Server;

public class StageReportTests
{
    /// <summary>
    /// The first case has an acceptable duration but claims 3 stars without any input, so the
    /// simulated result contradicts it. The others claim 0 stars, which an empty battle could
    /// really give, and rely on the check that FinalGameTime is at most MATCH_DURATION.
    /// </summary>
    [Theory]
    [InlineData(3, 100)]
    [InlineData(0, BattleStatus.MATCH_DURATION_INFINITY)]
    [InlineData(0, int.MaxValue)]
    public void Stage_report_without_a_real_battle_is_refused_and_pays_nothing(int stars, int finalTime)
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "カイ");
        var inputs = new EventRecorder();
        inputs.SetFinalGameTime(finalTime);
        // Comparing the whole serialized record catches any change, not just paid resources.
        var before = SerializeUtils.GetByteArray(player.SendRequest(new GetPlayerCommand()));

        Assert.Throws<VokServiceException>(() => player.SendRequest(new ReportCampaignResultCommand(new ReportCampaignResultCommand.Arguments
        {
            StageNum = SinglePlayerData.Instance.CachedStages.Keys.Min(),
            StarNum = stars,
            BattleResult = new BattleResult { BattleEndTime = finalTime },
            EventRecorder = inputs,
            BattleStartTime = DateTime.UtcNow,
        })));

        Assert.Equal(before, SerializeUtils.GetByteArray(player.SendRequest(new GetPlayerCommand())));
    }

    [Fact]
    public void Server_returns_the_remaining_rewards_of_every_stage()
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "カイ");
        var rewards = player.SendRequest(new GetAllCampaignResourcesCommand());
        // Except works in one direction: a stage without an entry in the rewards fails the test,
        // while additional entries are allowed.
        Assert.All([SinglePlayerData.Instance, SideStoryData.Instance, LimitedStoryData.Instance, ScoreEventStoryData.Instance],
            (MainStoryData story) => Assert.Empty(story.CachedStages.Keys.Except(rewards.Keys)));
    }

    /// <summary>Simulating such a battle could take minutes, in which the server would answer no other player.</summary>
    [Theory]
    [InlineData(20_000, 0)]
    [InlineData(1900, 0)]
    [InlineData(0, 1900)]
    public void Stage_report_with_impossibly_many_inputs_is_refused_within_a_second(int camps, int abilities)
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "カイ");
        var inputs = new EventRecorder(player.PlayerRecord.Field, new Scheduler());
        // A permitted duration, so that the refusal has to come from the number of inputs.
        inputs.SetFinalGameTime(BattleStatus.MATCH_DURATION);
        inputs.Add(new AssaultEvent(-1));
        inputs.Add(new HQCreationEvent(0, -1));
        // 20,000 camps exceed the limit of 5000 inputs in total. 1900 stay below it but exceed the
        // 20 permitted camps, and 1900 abilities exceed the one that a general has per battle.
        for (var i = 0; i < camps; i++)
            inputs.Add(new HQCreationEvent(i * 2 % 7000, i / 3));
        for (var i = 0; i < abilities; i++)
            inputs.Add(new GeneralAbilityEvent(101, 10101, i / 3));
        var report = new ReportCampaignResultCommand.Arguments
        {
            StageNum = SinglePlayerData.Instance.CachedStages.Keys.Min(), BattleResult = new BattleResult(), EventRecorder = inputs, BattleStartTime = DateTime.UtcNow,
        };

        var (before, after) = (0.0, 0.0);
        // Read inside RunOnServer, because the time belongs to the thread that handles the report.
        // Time that the test spends waiting doesn't count.
        server.RunOnServer(() => before = CpuClock.ThreadMilliseconds);
        Assert.Throws<VokServiceException>(() => player.SendRequest(new ReportCampaignResultCommand(report)));
        server.RunOnServer(() => after = CpuClock.ThreadMilliseconds);
        Assert.InRange(after - before, 0, 1000);
    }
}

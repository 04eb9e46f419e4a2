namespace Tovari.Server;

public class StageReportTests
{
    [Theory]
    [InlineData(3, 100)]
    [InlineData(0, BattleStatus.MATCH_DURATION_INFINITY)]
    [InlineData(0, int.MaxValue)]
    public void A_battle_that_was_never_fought_so_pays_nothing(int stars, int finalTime)
    {
        using var server = new GameServer();
        using var player = new LocalPlayer(server, "カイ");
        var inputs = new EventRecorder();
        inputs.SetFinalGameTime(finalTime);
        var before = SerializeUtils.GetByteArray(player.Ask(new GetPlayerCommand()));

        Assert.Throws<VokServiceException>(() => player.Ask(new ReportCampaignResultCommand(new ReportCampaignResultCommand.Arguments
        {
            StageNum = SinglePlayerData.Instance.CachedStages.Keys.Min(),
            StarNum = stars,
            BattleResult = new BattleResult { BattleEndTime = finalTime },
            EventRecorder = inputs,
            BattleStartTime = DateTime.UtcNow,
        })));

        Assert.Equal(before, SerializeUtils.GetByteArray(player.Ask(new GetPlayerCommand())));
    }
}

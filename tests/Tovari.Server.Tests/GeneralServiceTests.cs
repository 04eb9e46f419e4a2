/*
 * Checks that the server refuses to upgrade a general without resources, and that a paid upgrade
 * raises the level by one.
 */
namespace Tovari.Server;

public sealed class GeneralServiceTests
{
    [Fact]
    public void Upgrading_a_general_requires_and_consumes_resources()
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "セン");
        var general = player.PlayerRecord.CurrentTeamGeneral();
        Assert.ThrowsAny<Exception>(() => player.SendRequest(new UpgradeGeneralCommand(general.TypeId)));
        // One unit more than the price is granted, so the 1 left at the end proves that exactly
        // the price was taken.
        server.RunOnServer(() => player.Account.Player.Resources.GeneralResource.SetAmount(general.LevelUpCost + 1));
        player.SendRequest(new UpgradeGeneralCommand(general.TypeId));
        var record = player.SendRequest(new GetPlayerCommand());
        Assert.Equal((2, 1), (record.GetGeneral(general.TypeId).Level, record.Resources.GeneralResource.Amount));
        // The single remaining unit does not pay for the last visible ability.
        Assert.ThrowsAny<Exception>(() => player.SendRequest(new UnlockGeneralAbilityCommand(general.TypeId, general.VisibleAbilityTypes[^1].Id)));
    }
}

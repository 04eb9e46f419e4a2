/*
 * Buys offers of the prize shops through a test client and checks what a trade takes and gives.
 * Each test starts its own server, sets the prize currency directly in the server's record of the
 * player with RunOnServer, and sends trade commands from then on. The answers to later requests,
 * or the server's own record, then show what the trades changed.
 */
namespace Tovari.Server;

public sealed class PrizeShopServiceTests
{
    [Fact]
    public void Prize_shop_trades_are_paid_until_the_offer_is_sold_out()
    {
        const int GemShopId = 2;
        using var server = new GameServer();
        using var player = new TestClient(server, "セン");
        server.RunOnServer(() => player.Account.Player.Resources.TournamentPrizeResource.SetAmount(350));
        var before = player.SendRequest(new GetPlayerCommand()).Resources.Gems!.Amount;
        var command = new TradePrizeCommand(GemShopId, 1);
        for (var i = 0; i < 3; i++)
            player.SendRequest(command);
        Assert.Throws<VokCommonException>(() => player.SendRequest(command));
        // The player can't afford this offer any more.
        Assert.Throws<VokCommonException>(() => player.SendRequest(new TradePrizeCommand(1, 1)));

        var wallet = player.SendRequest(new GetPlayerCommand()).Resources;
        // Three trades at 100 each take the balance from 350 to 50, and each of them adds 10 gems.
        Assert.Equal((50, before + 30), (wallet.TournamentPrizeResource.Amount, wallet.Gems!.Amount));
        Assert.True(player.SendRequest(new GetPrizeShopCommand()).PrizeShops[GemShopId].Menus[1].IsLimitTradeCount);
    }

    [Fact]
    public void Traded_card_is_sent_by_message_when_the_card_box_is_full()
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "セン");
        server.RunOnServer(() => server.ChangePlayer(player.Account, static player =>
        {
            player.Resources.TournamentPrizeResource.SetAmount(300);
            // Adds as many cards as the box can hold, so it is full whatever the player owned
            // before.
            new ItemSet.CardData(Player.INITIAL_CARD_ID, 0, 0, null).Give(player, player.MaxCardCount, ResourceChangeReason.CHEAT);
        }));
        player.SendRequest(new TradePrizeCommand(PrizeShop.TOURNAMENT_ID, 1));
        var letter = player.SendRequest(new GetDirectMessagesCommand()).OfType<SupportMessage>().Single();

        // Makes room first, because receiving the letter's item puts the card into the box, as its
        // last entry.
        server.RunOnServer(() => server.ChangePlayer(player.Account, static player => player.RemoveCard(player.Cards[^1], ResourceChangeReason.CHEAT)));
        player.SendRequest(new ReceiveSupportItemCommand(letter.Id));
        Assert.Equal(4002101, player.Account.Player.Cards[^1].Type.Id);
    }
}

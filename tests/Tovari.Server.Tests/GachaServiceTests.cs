/*
 * Checks card draws against the texts that players see, and the server's bookkeeping against the
 * client's. The rate test calls the draw function directly with a random generator of its own,
 * whereas the other tests send commands through a TestClient. There, player.Account.Player is the
 * server's record and player.PlayerRecord the client's copy, and a test has to apply a granted
 * draw to the copy itself.
 */
using System.Globalization;

namespace Tovari.Server;

public sealed class GachaServiceTests
{
    [Fact]
    public void Cards_are_drawn_at_the_displayed_rates()
    {
        const int Draws = 100_000;
        using var server = new GameServer();
        using var player = new TestClient(server, "セン");
        foreach (var gacha in player.SendRequest(new GetGachaLineupCommand()).BaseSettings.Values)
        {
            foreach (var step in gacha.PriceSettings.Values)
            {
                // The step's id is the seed, so a run repeats the same draws and the result does
                // not change by chance.
                var (random, drawn) = (new Random(step.Id), new Dictionary<(CardRarity, string), int>());
                for (var i = 0; i < Draws; i++)
                {
                    var type = Master<CardType>.Get(GachaHandler.Draw(gacha.DisplayRateMaps[step.Id], random));
                    drawn[(type.Rarity, type.NickName!)] = drawn.GetValueOrDefault((type.Rarity, type.NickName!)) + 1;
                }
                // ToDictionary throws on a duplicate key, so rarity and nickname together must
                // identify one displayed card within a step.
                var shown = PremiumGachaDetailsSubview.GetRarities(step).SelectMany(rarity => ReadRates(gacha, step, rarity)).ToDictionary();
                Assert.Equal(100, shown.Values.Sum(), 6);
                // Fails if a card is drawn but not displayed, or displayed but not drawn. It also
                // guarantees that the lookup of each name below finds an entry.
                Assert.Equal(shown.Keys.Order(), drawn.Keys.Order());
                foreach (var (name, percent) in shown)
                {
                    var expected = Draws * percent / 100;
                    // The tolerance is five times the square root of the expected count. A card
                    // shown at 1% is expected 1000 times and may appear about 842 to 1158 times.
                    Assert.InRange(drawn[name], expected - 5 * Math.Sqrt(expected), expected + 5 * Math.Sqrt(expected));
                }
            }
        }
    }

    [Fact]
    public void Client_and_server_records_stay_equal_after_granted_and_refused_draws()
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "セン");
        server.RunOnServer(() => player.Account.Player.Resources.Gems!.SetAmount(220));
        player.PlayerRecord.Resources.Gems!.SetAmount(220);
        SessionState.Current.Player = player.PlayerRecord;
        var gacha = player.SendRequest(new GetGachaLineupCommand()).BaseSettings[1];
        var (one, ten) = (gacha.PriceSettings[1], gacha.PriceSettings[2]);
        var cards = player.PlayerRecord.Cards.Count;

        Draw(ten);
        // Of the 220 gems, 20 are left, so the step has cost 200.
        Assert.Equal((20, cards + ten.Number), (player.PlayerRecord.Resources.Gems.Amount, player.PlayerRecord.Cards.Count));
        Assert.True(gacha.PriceSettings[ten.Id].Played.IsPlayed);
        Assert.Throws<VokCommonException>(() => player.SendRequest(new PlayGachaCommand(gacha.Id, ten.Id)));
        // With the limit lowered to the number of cards already held, not even a single card fits.
        server.RunOnServer(() => player.Account.Player.InitialMaxCardCount = player.PlayerRecord.Cards.Count);
        Assert.Throws<VokCommonException>(() => player.SendRequest(new PlayGachaCommand(gacha.Id, one.Id)));

        var kept = player.SendRequest(new GetPlayerCommand());
        Assert.Equal(player.PlayerRecord.Resources.Gems.Amount, kept.Resources.Gems!.Amount);
        Assert.Equal(player.PlayerRecord.Cards.Select(static card => (card.Id, card.Type.Id)), kept.Cards.Select(static card => (card.Id, card.Type.Id)));

        void Draw(GachaPriceSetting step)
        {
            // The checker is made before the request, but it pays only after the answer. A refused
            // request throws first and leaves the client's record untouched.
            var checker = new GachaPlayableChecker(gacha, step);
            var result = player.SendRequest(new PlayGachaCommand(gacha.Id, step.Id));
            checker.Pay();
            result.UpdatePlayCounters(gacha);
            result.AddCards(player.PlayerRecord);
        }
    }

    [Fact]
    public void Free_draw_cannot_be_repeated_on_the_same_day()
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "セン");
        var command = new PlayGachaCommand(2, 3);
        Assert.Single(player.SendRequest(command).AddCardTypeIds);
        Assert.Throws<VokCommonException>(() => player.SendRequest(command));
    }

    /// <summary>Reads the rates from the texts that players see.</summary>
    private static IEnumerable<((CardRarity, string) Name, double Percent)> ReadRates(GachaBaseSetting gacha, GachaPriceSetting step, CardRarity rarity)
    {
        // Both texts have one line per card in the same order, because Zip pairs them by position.
        var (names, rates) = PremiumGachaDetailsSubview.DescribeCards(gacha, step, rarity);
        // Names have the form "<branch>[nickname]name".
        return names.Split('\n').Zip(rates.Split('\n'), (name, rate)
            => ((rarity, name.Split('[', ']')[1]), double.Parse(rate.TrimEnd('％'), CultureInfo.InvariantCulture)));
    }
}

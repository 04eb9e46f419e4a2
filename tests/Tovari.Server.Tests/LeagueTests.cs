/*
 * Plays league attacks through a TestClient and checks points, attack counts, prizes and loot. An
 * attack takes three steps: the start request returns the battle's details, Fight plays it on the
 * client, and CheckBattleEndCommand reports the result. To finish a league period, the tests move
 * the server's clock by four round durations and ask for the league data again, whose
 * PrizeMatchingUserId then leads to the finished group.
 */
namespace Tovari.Server;

public sealed class LeagueTests
{
    [Fact]
    public void League_battles_earn_points_and_the_group_prize_is_paid_once()
    {
        using var server = new GameServer(simulatedPlayers: 2) { TournamentRoundDuration = TimeSpan.FromMinutes(10) };
        using var player = new TestClient(server, "ユズ");
        var data = player.SendRequest(new GetCurrentLeagueDataCommand());
        // The group consists of the player and the two simulated players, and each attack count
        // starts at 3.
        Assert.Equal((3, 3, true), (data.Matching!.Users.Count, data.Matching.Users[player.PlayerRecord.Id].AttackCount, data.Matching.IsPlayable));

        server.RunOnServer(() => server.ChangePlayer(player.Account, static player => player.Resources.Wheat.ForceMax()));
        var battle = player.Fight(player.SendRequest(new RequestLeagueBattleStartCommand()), BattleMode.League);
        var reward = player.SendRequest(new CheckBattleEndCommand(new BattleResultData(battle, battle.AttackerPlayer), battle.Scheduler.GameTime));
        // The points are calculated again from the client's own battle, so client and server must
        // agree on its stars and value.
        Assert.Equal(LeagueRules.GetPoints(battle.BattleResult.CurrentStars, battle.BattleResult.CurrentValue), reward.DiffPoint);
        var own = player.SendRequest(new GetCurrentLeagueDataCommand()).Matching!.Users[player.PlayerRecord.Id];
        // One of the three attacks is used up.
        Assert.Equal((reward.DiffPoint, 2), (own.Point, own.AttackCount));
        Assert.Equal(own.Point, player.SendRequest(new GetBattleHistoryCommand(BattleHistoryType.ATTACK, 0)).BattleHistorySummaries!.Single().AttackPoint);

        server.MoveClock(server.TournamentRoundDuration * 4);
        data = player.SendRequest(new GetCurrentLeagueDataCommand());
        var group = player.SendRequest(new GetLeagueMatchingCommand(data.PrizeMatchingUserId)).Users;
        var result = group[player.PlayerRecord.Id];
        // Each member has two attacks left: the simulated ones have attacked during the skipped time.
        Assert.All(group.Values, static member => Assert.Equal(2, member.AttackCount));
        // The finished group keeps the old rate and its change separately. Their sum must be the
        // rate that the current data already shows.
        Assert.Equal((data.LeagueUser.LeagueRate, false), (result.LeagueUser.LeagueRate + result.ChangeLeagueRate, result.PrizeItemSet!.IsEmpty()));
        Assert.True(player.SendRequest(new ReceiveLeaguePrizeCommand(data.PrizeMatchingUserId)));
        // The first request has marked the prize as received, so the second one is refused and
        // cannot pay it again.
        Assert.ThrowsAny<Exception>(() => player.SendRequest(new ReceiveLeaguePrizeCommand(data.PrizeMatchingUserId)));
        Assert.True(player.SendRequest(new GetLeagueHistorySummaryCommand()).Single().ReceiveDailyPrize);
    }

    [Fact]
    public void League_attack_that_ends_after_the_period_counts_for_the_old_group()
    {
        using var server = new GameServer(simulatedPlayers: 2) { TournamentRoundDuration = TimeSpan.FromMinutes(1) };
        using var player = new TestClient(server, "ユズ");
        player.SendRequest(new GetCurrentLeagueDataCommand());
        server.RunOnServer(() => server.ChangePlayer(player.Account, static player => player.Resources.Wheat.ForceMax()));
        // The battle is fought in the old period, but its result is held back until the clock has
        // moved on.
        var battle = player.Fight(player.SendRequest(new RequestLeagueBattleStartCommand()), BattleMode.League);

        server.MoveClock(server.TournamentRoundDuration * 4);
        // Requests the new period's data before the late report, so that the report could be
        // counted for the wrong group.
        player.SendRequest(new GetCurrentLeagueDataCommand());
        player.SendRequest(new CheckBattleEndCommand(new BattleResultData(battle, battle.AttackerPlayer), battle.Scheduler.GameTime));

        var data = player.SendRequest(new GetCurrentLeagueDataCommand());
        // The new group still has all 3 attacks, while the old group below shows 3 - 1 = 2.
        Assert.Equal(3, data.Matching!.Users[player.PlayerRecord.Id].AttackCount);
        Assert.Equal(2, player.SendRequest(new GetLeagueMatchingCommand(data.PrizeMatchingUserId)).Users[player.PlayerRecord.Id].AttackCount);
    }

    /// <summary>The attacked member keeps his resources, so looting them would duplicate them.</summary>
    [Fact]
    public void League_loot_does_not_depend_on_the_opponents_resources()
    {
        // There are no simulated players, which leaves the rich player as the only possible
        // opponent.
        using var server = new GameServer();
        using var player = new TestClient(server, "ユズ");
        using var rich = new TestClient(server, "ハナ");
        server.RunOnServer(() =>
        {
            server.ChangePlayer(player.Account, static player => player.Resources.Wheat.ForceMax());
            server.ChangePlayer(rich.Account, static rich =>
            {
                // Storages and mines are both filled, so loot taken from either of them would show
                // up in the totals below.
                foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
                    rich.Resources.GetResourceByType(type)!.ForceMax();
                foreach (var mine in rich.Field.MapElements.OfType<ResourceProduceBuilding>())
                    mine.StoredResource.ForceMax();
            });
        });
        // The opponent enters the league with this request, which must come before the player's
        // search for a battle.
        rich.SendRequest(new GetCurrentLeagueDataCommand());

        var details = player.SendRequest(new RequestLeagueBattleStartCommand());
        var (town, loot) = (details.Player!, details.LeagueAllocatedResources!);
        // The town has to be initialized before its loot is calculated, as the client does with a
        // town that it has received.
        town.Field.InitializeCommonContext(town, true, town.MapElementMasterType);
        town.Field.CalculateLootableResources(false, player.PlayerRecord);
        var found = town.Field.MaxPotentialResourcesLooted;
        // Gold equals the amount that the server allotted to this battle, and wheat is 0.
        Assert.Equal((loot[ResourceType.Gold], 0), (found[ResourceType.Gold], found[ResourceType.Wheat]));
    }
}

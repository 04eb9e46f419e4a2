using Velmora;
using Velmora.RaidBossEvent;

namespace Tovari.Server;

public sealed class RaidBossTests : IDisposable
{
    private const int WITHOUT_PLAN = 86000001;

    // A long period, because moving the clock to the end of an event would otherwise run thousands of tournaments.
    private readonly GameServer server = new() { TournamentPeriod = TimeSpan.FromDays(5000) };
    private readonly TestClient planner;
    private readonly TestClient friend;

    public RaidBossTests()
    {
        (planner, friend) = (new(server, "タロウ"), new(server, "ハナ"));
        foreach (var player in new[] { planner.Record, planner.Account.Player })
            server.Do(() => player.Resources.GetResourceByType(ResourceType.Wheat)!.SetAmount(1000));
    }

    private RaidBossMaps RaidBossMaps => new(server);

    public void Dispose()
    {
        planner.Dispose();
        friend.Dispose();
        server.Dispose();
    }

    [Fact]
    public void Raid_map_beaten_by_several_players_rewards_each_of_them_once()
    {
        var record = planner.Ask(new GetRaidBossEventPlayerCommand());
        var map = Plan();
        record.PayCreateMapCost(planner.Record, Master<StrategyPlanningItemType>.Get(WITHOUT_PLAN));
        Assert.Equal(RaidBossParticipationResult.NOT_INVITED, friend.Ask(new TryJoinRaidBossMapCommand(map.MapId)));
        Assert.Equal(RaidBossParticipationResult.SUCCESS, planner.Ask(new TryJoinRaidBossMapCommand(map.MapId)));
        Assert.Equal(RaidBossRequestResult.SUCCESS, planner.Ask(new RaidBossRequestHelpCommand(map.MapId)));
        Assert.Equal(RaidBossRequestResult.WAIT_COOLDOWN, planner.Ask(new RaidBossRequestHelpCommand(map.MapId)));
        Assert.Equal(RaidBossParticipationResult.SUCCESS, friend.Ask(new TryJoinRaidBossMapCommand(map.MapId)));

        Hit(friend, map, map.MaxHp - 1);
        Assert.Equal(SucceededRaidBossEventMapCommand.Reason.STILL_ALIVE, planner.Ask(new SucceededRaidBossEventMapCommand(map.MapId)).Reason);
        Hit(planner, map, 700);
        Assert.Equal([friend.Record.Id, planner.Record.Id], planner.Ask(new GetRaidBossEventBattleRankingCommand(map.MapId)).Ranking!.Select(static row => row.UserId));

        var won = planner.Ask(new SucceededRaidBossEventMapCommand(map.MapId));
        won.RaidBossBattleResult!.DropItems!.ForEach(spoils => spoils.Give(planner.Record, ResourceChangeReason.RAIDBOSS_EVENT_DROP, "", -1));
        Assert.Equal(SucceededRaidBossEventMapCommand.Reason.ALREADY_SUCCEEDED, planner.Ask(new SucceededRaidBossEventMapCommand(map.MapId)).Reason);
        Assert.True(friend.Ask(new SucceededRaidBossEventMapCommand(map.MapId)).Success);
        Assert.NotEmpty(won.RaidBossBattleResult.DropItems!);
        Assert.Equal(GetPossessions(planner.Account.Player), GetPossessions(planner.Record));

        // The prizes for points arrive as messages.
        Assert.Equal(
            won.RaidBossBattleResult.PrizesKeys!.Count, planner.Ask(new GetDirectMessagesCommand()).OfType<SupportMessage>().Count());

        Assert.True(planner.Ask(new ValidateCurrentEventMapCommand()));
        Assert.False(planner.Ask(new ValidateCurrentEventMapCommand()));
        Assert.False(friend.Ask(new ValidateCurrentEventMapCommand()));
        record = planner.Ask(new GetRaidBossEventPlayerCommand());
        Assert.Equal((1 + map.MapType!.Prize, (long)won.RaidBossBattleResult.TotalScore), (record.Level, record.TotalEventPoint));
    }

    [Fact]
    public void Players_asked_for_help_receive_the_hit_points_of_the_raid_map()
    {
        var notices = friend.Listen();
        var map = Plan();
        planner.Ask(new TryJoinRaidBossMapCommand(map.MapId));
        Hit(planner, map, 30);
        planner.Ask(new RaidBossRequestHelpCommand(map.MapId));
        Hit(planner, map, 70);
        Hit(planner, map, map.MaxHp);
        foreach (var hp in new[] { map.MaxHp - 30, map.MaxHp - 100, 0 })
        {
            var news = notices.Await<RaidBossChangeNotify>();
            Assert.Equal((map.MapId, hp), (news.MapId, news.Hp));
        }
    }

    [Fact]
    public void Expired_raid_map_costs_a_level_and_allows_the_next_map()
    {
        var map = Plan();
        Assert.ThrowsAny<Exception>(Plan);
        planner.Ask(new TryJoinRaidBossMapCommand(map.MapId));
        Hit(planner, map, map.MaxHp);
        planner.Ask(new SucceededRaidBossEventMapCommand(map.MapId));
        map = Plan();
        Assert.Equal(3, map.Level);

        server.MoveClock(TimeSpan.FromHours(2));
        Assert.Equal(RaidBossParticipationResult.ALREADY_OVER, planner.Ask(new TryJoinRaidBossMapCommand(map.MapId)));
        Assert.Equal(SucceededRaidBossEventMapCommand.Reason.ALREADY_FAILED, planner.Ask(new SucceededRaidBossEventMapCommand(map.MapId)).Reason);
        Assert.True(planner.Ask(new ValidateCurrentEventMapCommand()));
        Assert.Equal(2, planner.Ask(new GetRaidBossEventPlayerCommand()).Level);
        Assert.Equal(2, Plan().Level);
    }

    [Fact]
    public void Planner_can_complete_a_raid_map_without_attacking_but_a_guest_cannot()
    {
        using var guest = new TestClient(server, "ケン");
        var map = Plan();
        planner.Ask(new TryJoinRaidBossMapCommand(map.MapId));
        planner.Ask(new RaidBossRequestHelpCommand(map.MapId));
        friend.Ask(new TryJoinRaidBossMapCommand(map.MapId));
        guest.Ask(new TryJoinRaidBossMapCommand(map.MapId));
        Hit(friend, map, map.MaxHp);

        Assert.Equal(SucceededRaidBossEventMapCommand.Reason.HAVE_NOT_ATTACKED, guest.Ask(new SucceededRaidBossEventMapCommand(map.MapId)).Reason);
        Assert.Null(guest.Ask(new GetRaidBossLobbyDataCommand()).GetById(map.MapId));
        Assert.ThrowsAny<Exception>(Plan);
        Assert.True(planner.Ask(new SucceededRaidBossEventMapCommand(map.MapId)).Success);
        Plan();
    }

    [Fact]
    public void Raid_attempts_can_be_restored_with_items_or_gems()
    {
        const int LUNCH = 85000011;
        var record = planner.Ask(new GetRaidBossEventPlayerCommand());
        Assert.False(planner.Ask(new RaidBossEventRecoveryChallengeResourceByItemCommand(record.EventId, LUNCH)));
        server.Do(() =>
        {
            for (var i = 0; i < RaidBossEventPlayer.RESOURCE_MAX; i++)
                record.PayPlayStageCost();
            RaidBossMaps.Keep(record);
            planner.Account.Player.ItemBox.AddItem(ItemBox.CategoryType.ResourceRecoveryItem, LUNCH, 1, ResourceChangeReason.UNKNOWN, "", -1);
        });
        var map = Plan();
        planner.Ask(new TryJoinRaidBossMapCommand(map.MapId));
        Hit(planner, map, 1);
        Assert.ThrowsAny<Exception>(() => planner.Ask(new StartRaidBossEventStageCommand(map.MapId)));

        Assert.True(planner.Ask(new RaidBossEventRecoveryChallengeResourceByItemCommand(record.EventId, LUNCH)));
        Assert.Equal(1, planner.Ask(new GetRaidBossEventPlayerCommand()).ChallengeResource.Amount);
        planner.Ask(new StartRaidBossEventStageCommand(map.MapId));
        var gems = planner.Account.Player.Resources.Gems!.Amount;
        Assert.True(planner.Ask(new RaidBossEventRecoveryChallengeResourceCommand(record.EventId)));
        Assert.Equal((5, gems - 25), (planner.Ask(new GetRaidBossEventPlayerCommand()).ChallengeResource.Amount, planner.Account.Player.Resources.Gems!.Amount));
    }

    [Fact]
    public void Ranking_prizes_are_paid_once_after_the_raid_ends()
    {
        var map = Plan();
        var raid = Master<RaidBossEventMaster>.Get(map.EventId);
        foreach (var (player, points) in new[] { (planner, 5L), (friend, 0L) })
        {
            server.Do(() =>
            {
                var record = RaidBossMaps.GetPlayer(player.Account.Id);
                record.SetTotalScore(points);
                RaidBossMaps.Keep(record);
            });
        }
        server.MoveClock(raid.EndDate - DateTime.UtcNow + raid.AggregateTimeSpan);

        server.PassTimeUntil(() => GetLetters(planner).Any(), "The ranking prizes were never sent");
        server.Do(RaidBossMaps.PayRankings);
        Assert.Equal(raid.TotalPointRankingPrizes.Items.First().Value.Count, GetLetters(planner).Count(static letter => letter.Message!.Contains("1位")));
        Assert.Empty(GetLetters(friend));

        static IEnumerable<SupportMessage> GetLetters(TestClient player) => player.Ask(new GetDirectMessagesCommand()).OfType<SupportMessage>();
    }

    private static IEnumerable<string> GetPossessions(Player player) => player.Resources.GetSimpleDictionary().Select(static entry => $"{entry.Key} {entry.Value}")
        .Concat(player.ItemBox.ItemDic.Values.SelectMany(static items => items.Values).Select(static item => $"{item.CategoryType} {item.TypeId} {item.Number}")).Order();

    private RaidBossEventMap Plan() => planner.Ask(new CreateRaidBossEventMapCommand(WITHOUT_PLAN));

    private void Hit(TestClient player, RaidBossEventMap map, int points) =>
        server.Do(() => RaidBossMaps.Hit(RaidBossMaps.Find(map.MapId), player.Account, Difficulty.Easy, points));
}

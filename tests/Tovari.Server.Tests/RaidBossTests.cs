/*
 * Plays the cooperative raid event with a planner, who creates raid maps, and a friend, who joins
 * them on request. The constructor and Dispose surround each test, so every test has its own
 * server and clients. Commands go through SendRequest as from the game, while AddDamage lowers a
 * map's hit points directly on the server, without a battle. A map has to be created, joined and
 * beaten before its success can be claimed, and the planner can create the next one only when the
 * current one is settled. Tests about expiry and ranking prizes move the server's clock instead of
 * waiting.
 */
using Velmora;
using Velmora.RaidBossEvent;

namespace Tovari.Server;

public sealed class RaidBossTests : IDisposable
{
    /// <summary>Id in <see cref="StrategyPlanningItemType"/> for creating a raid map without a planning item.</summary>
    private const int ITEMLESS_PLAN_ID = 86000001;

    // A long period, because moving the clock to the end of an event would otherwise run thousands of tournaments.
    private readonly GameServer server = new() { TournamentRoundDuration = TimeSpan.FromDays(5000) };
    /// <summary>
    /// Creates the maps in these tests. PlayerRecord is the client's copy of the player's record
    /// and Account.Player is the server's, so a test has to change both wherever it compares them
    /// later.
    /// </summary>
    private readonly TestClient planner;
    private readonly TestClient friend;

    public RaidBossTests()
    {
        (planner, friend) = (new(server, "タロウ"), new(server, "ハナ"));
        // Pays for the maps. Both the client's and the server's record get the same amount,
        // because the first test ends by comparing the possessions in the two.
        foreach (var player in new[] { planner.PlayerRecord, planner.Account.Player })
            server.RunOnServer(() => player.Resources.GetResourceByType(ResourceType.Wheat)!.SetAmount(1000));
    }

    /// <summary>
    /// Makes a new object at each access. What one of them saves is found by the next, because the
    /// state is kept by the server and not in the object.
    /// </summary>
    private RaidBossMaps RaidBossMaps => new(server);

    /// <summary>
    /// Closes the clients before the server that they are connected to.
    /// </summary>
    public void Dispose()
    {
        planner.Dispose();
        friend.Dispose();
        server.Dispose();
    }

    [Fact]
    public void Raid_map_beaten_by_several_players_rewards_each_of_them_once()
    {
        var record = planner.SendRequest(new GetRaidBossEventPlayerCommand());
        var map = PlanMap();
        // The server took the cost from its own record when it created the map. The client has to
        // take it from its copy too, or the possessions compared below would differ.
        record.PayCreateMapCost(planner.PlayerRecord, Master<StrategyPlanningItemType>.Get(ITEMLESS_PLAN_ID));
        Assert.Equal(RaidBossParticipationResult.NOT_INVITED, friend.SendRequest(new TryJoinRaidBossMapCommand(map.MapId)));
        Assert.Equal(RaidBossParticipationResult.SUCCESS, planner.SendRequest(new TryJoinRaidBossMapCommand(map.MapId)));
        Assert.Equal(RaidBossRequestResult.SUCCESS, planner.SendRequest(new RaidBossRequestHelpCommand(map.MapId)));
        Assert.Equal(RaidBossRequestResult.WAIT_COOLDOWN, planner.SendRequest(new RaidBossRequestHelpCommand(map.MapId)));
        Assert.Equal(RaidBossParticipationResult.SUCCESS, friend.SendRequest(new TryJoinRaidBossMapCommand(map.MapId)));

        // Leaves a single hit point, so success can't be claimed yet. The planner's 700 points
        // then beat the map, but the friend stays first in the ranking with MaxHp - 1.
        AddDamage(friend, map, map.MaxHp - 1);
        Assert.Equal(SucceededRaidBossEventMapCommand.Reason.STILL_ALIVE, planner.SendRequest(new SucceededRaidBossEventMapCommand(map.MapId)).Reason);
        AddDamage(planner, map, 700);
        Assert.Equal([friend.PlayerRecord.Id, planner.PlayerRecord.Id], planner.SendRequest(new GetRaidBossEventBattleRankingCommand(map.MapId)).Ranking!.Select(static row => row.UserId));

        var won = planner.SendRequest(new SucceededRaidBossEventMapCommand(map.MapId));
        // Adds the spoils to the client's copy, as the server did to its own record. The
        // comparison below comes after the repeated claim, so it would also reveal spoils that
        // were paid twice.
        won.RaidBossBattleResult!.DropItems!.ForEach(spoils => spoils.Give(planner.PlayerRecord, ResourceChangeReason.RAIDBOSS_EVENT_DROP));
        Assert.Equal(SucceededRaidBossEventMapCommand.Reason.ALREADY_SUCCEEDED, planner.SendRequest(new SucceededRaidBossEventMapCommand(map.MapId)).Reason);
        Assert.True(friend.SendRequest(new SucceededRaidBossEventMapCommand(map.MapId)).Success);
        Assert.NotEmpty(won.RaidBossBattleResult.DropItems!);
        Assert.Equal(GetPossessions(planner.Account.Player), GetPossessions(planner.PlayerRecord));

        // The prizes for points arrive as messages.
        Assert.Equal(
            won.RaidBossBattleResult.PrizesKeys!.Count, planner.SendRequest(new GetDirectMessagesCommand()).OfType<SupportMessage>().Count());

        // The first call after the success settles the planner's map and returns true. After that
        // nothing is left to settle, so it returns false, as it does for the friend, who planned
        // no map.
        Assert.True(planner.SendRequest(new ValidateCurrentEventMapCommand()));
        Assert.False(planner.SendRequest(new ValidateCurrentEventMapCommand()));
        Assert.False(friend.SendRequest(new ValidateCurrentEventMapCommand()));
        record = planner.SendRequest(new GetRaidBossEventPlayerCommand());
        // Success raises the level by the Prize of the map's type, starting from level 1, and the
        // points of the battle become the total of the event.
        Assert.Equal((1 + map.MapType!.Prize, (long)won.RaidBossBattleResult.TotalScore), (record.Level, record.TotalEventPoint));
    }

    [Fact]
    public void Players_asked_for_help_receive_the_hit_points_of_the_raid_map()
    {
        // Recording has to begin before the first damage, because notifications sent earlier would
        // be missed.
        var notices = friend.RecordNotifications();
        var map = PlanMap();
        planner.SendRequest(new TryJoinRaidBossMapCommand(map.MapId));
        AddDamage(planner, map, 30);
        planner.SendRequest(new RaidBossRequestHelpCommand(map.MapId));
        AddDamage(planner, map, 70);
        AddDamage(planner, map, map.MaxHp);
        // The friend never joins the map. The first notification comes with the request for help
        // and already includes the 30 points dealt before it. The next 70 points make it MaxHp -
        // 100, and the last blow, which exceeds the rest, gives 0 and not a negative number.
        foreach (var hp in new[] { map.MaxHp - 30, map.MaxHp - 100, 0 })
        {
            var news = notices.Await<RaidBossChangeNotify>();
            Assert.Equal((map.MapId, hp), (news.MapId, news.Hp));
        }
    }

    [Fact]
    public void Expired_raid_map_costs_a_level_and_allows_the_next_map()
    {
        var map = PlanMap();
        // Only one map can be open at a time, so a second plan fails until the first map is won or
        // has expired and been settled.
        Assert.ThrowsAny<Exception>(PlanMap);
        planner.SendRequest(new TryJoinRaidBossMapCommand(map.MapId));
        AddDamage(planner, map, map.MaxHp);
        planner.SendRequest(new SucceededRaidBossEventMapCommand(map.MapId));
        map = PlanMap();
        // The victory raised the planner's level from 1 to 3, and a new map takes the level of its
        // planner.
        Assert.Equal(3, map.Level);

        // Goes past the time limit of the second map, which nobody has beaten. Settling it with
        // ValidateCurrentEventMapCommand lowers the level from 3 to 2, and the next map is created
        // at that level.
        server.MoveClock(TimeSpan.FromHours(2));
        Assert.Equal(RaidBossParticipationResult.ALREADY_OVER, planner.SendRequest(new TryJoinRaidBossMapCommand(map.MapId)));
        Assert.Equal(SucceededRaidBossEventMapCommand.Reason.ALREADY_FAILED, planner.SendRequest(new SucceededRaidBossEventMapCommand(map.MapId)).Reason);
        Assert.True(planner.SendRequest(new ValidateCurrentEventMapCommand()));
        Assert.Equal(2, planner.SendRequest(new GetRaidBossEventPlayerCommand()).Level);
        Assert.Equal(2, PlanMap().Level);
    }

    [Fact]
    public void Planner_can_complete_a_raid_map_without_attacking_but_a_guest_cannot()
    {
        using var guest = new TestClient(server, "ケン");
        var map = PlanMap();
        planner.SendRequest(new TryJoinRaidBossMapCommand(map.MapId));
        planner.SendRequest(new RaidBossRequestHelpCommand(map.MapId));
        friend.SendRequest(new TryJoinRaidBossMapCommand(map.MapId));
        guest.SendRequest(new TryJoinRaidBossMapCommand(map.MapId));
        // The friend alone beats the map, so both the planner and the guest have joined without
        // attacking.
        AddDamage(friend, map, map.MaxHp);

        Assert.Equal(SucceededRaidBossEventMapCommand.Reason.HAVE_NOT_ATTACKED, guest.SendRequest(new SucceededRaidBossEventMapCommand(map.MapId)).Reason);
        Assert.Null(guest.SendRequest(new GetRaidBossLobbyDataCommand()).GetById(map.MapId));
        // The map is beaten, but it still occupies the planner until he claims his success. The
        // last call of this test checks the opposite simply by not throwing.
        Assert.ThrowsAny<Exception>(PlanMap);
        Assert.True(planner.SendRequest(new SucceededRaidBossEventMapCommand(map.MapId)).Success);
        PlanMap();
    }

    [Fact]
    public void Raid_attempts_can_be_restored_with_items_or_gems()
    {
        const int RECOVERY_ITEM_ID = 85000011;
        var record = planner.SendRequest(new GetRaidBossEventPlayerCommand());
        Assert.False(planner.SendRequest(new RaidBossEventRecoveryChallengeResourceByItemCommand(record.EventId, RECOVERY_ITEM_ID)));
        server.RunOnServer(() =>
        {
            // Uses up all attempts in the client's copy of the event record and then saves that
            // copy on the server, which is quicker than playing so many battles.
            for (var i = 0; i < RaidBossEventPlayer.RESOURCE_MAX; i++)
                record.PayPlayStageCost();
            RaidBossMaps.SavePlayer(record);
            planner.Account.Player.ItemBox.AddItem(ItemBox.CategoryType.ResourceRecoveryItem, RECOVERY_ITEM_ID, 1, ResourceChangeReason.UNKNOWN);
        });
        var map = PlanMap();
        planner.SendRequest(new TryJoinRaidBossMapCommand(map.MapId));
        AddDamage(planner, map, 1);
        Assert.ThrowsAny<Exception>(() => planner.SendRequest(new StartRaidBossEventStageCommand(map.MapId)));

        Assert.True(planner.SendRequest(new RaidBossEventRecoveryChallengeResourceByItemCommand(record.EventId, RECOVERY_ITEM_ID)));
        // The item restores a single attempt, and the next start of a stage uses it up. The gems
        // then bring the attempts from 0 to 5 for a price of 25.
        Assert.Equal(1, planner.SendRequest(new GetRaidBossEventPlayerCommand()).ChallengeResource.Amount);
        planner.SendRequest(new StartRaidBossEventStageCommand(map.MapId));
        var gems = planner.Account.Player.Resources.Gems!.Amount;
        Assert.True(planner.SendRequest(new RaidBossEventRecoveryChallengeResourceCommand(record.EventId)));
        Assert.Equal((5, gems - 25), (planner.SendRequest(new GetRaidBossEventPlayerCommand()).ChallengeResource.Amount, planner.Account.Player.Resources.Gems!.Amount));
    }

    [Fact]
    public void Ranking_prizes_are_paid_once_after_the_raid_ends()
    {
        var map = PlanMap();
        var raid = Master<RaidBossEventMaster>.Get(map.EventId);
        // The planner gets 5 points and the friend 0. So the planner is first, and the friend
        // shows that a player without points receives no prize.
        foreach (var (player, points) in new[] { (planner, 5L), (friend, 0L) })
        {
            server.RunOnServer(() =>
            {
                var record = RaidBossMaps.GetPlayer(player.Account.Id);
                record.SetTotalScore(points);
                RaidBossMaps.SavePlayer(record);
            });
        }
        // Moves the clock to the moment when the time for adding up the results is over too, since
        // prizes aren't due at the end of the raid itself.
        server.MoveClock(raid.EndDate - DateTime.UtcNow + raid.AggregateTimeSpan);

        server.PassTimeUntil(() => GetLetters(planner).Any(), "The ranking prizes were never sent");
        // Sends the prizes a second time by hand. The number of letters below must still equal the
        // number of prizes for the first place.
        server.RunOnServer(RaidBossMaps.SendRankingPrizes);
        Assert.Equal(raid.TotalPointRankingPrizes.Items.First().Value.Count, GetLetters(planner).Count(static letter => letter.Message!.Contains("1位")));
        Assert.Empty(GetLetters(friend));

        static IEnumerable<SupportMessage> GetLetters(TestClient player) => player.SendRequest(new GetDirectMessagesCommand()).OfType<SupportMessage>();
    }

    /// <summary>
    /// Lists resources and items as sorted lines of text, so two records are equal whatever the
    /// order of their dictionaries, and a failed test shows the entry that differs.
    /// </summary>
    private static IEnumerable<string> GetPossessions(Player player) => player.Resources.GetSimpleDictionary().Select(static entry => $"{entry.Key} {entry.Value}")
        .Concat(player.ItemBox.ItemDic.Values.SelectMany(static items => items.Values).Select(static item => $"{item.CategoryType} {item.TypeId} {item.Number}")).Order();

    private RaidBossEventMap PlanMap() => planner.SendRequest(new CreateRaidBossEventMapCommand(ITEMLESS_PLAN_ID));

    /// <summary>
    /// Uses only the id of the given map and looks up the server's own one. The client's object
    /// therefore keeps the values that it had when it was created, and MaxHp can be used again for
    /// later blows.
    /// </summary>
    private void AddDamage(TestClient player, RaidBossEventMap map, int points) =>
        server.RunOnServer(() => RaidBossMaps.AddDamage(RaidBossMaps.Find(map.MapId), player.Account, Difficulty.Easy, points));
}

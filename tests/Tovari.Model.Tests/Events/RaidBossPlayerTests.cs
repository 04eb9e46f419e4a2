/*
 * Exercises a player's raid record (planning costs, planner level, battle stock, points) together
 * with the raid maps and event lists it depends on. The constructor fills static master tables
 * with one event, one map type, three stages and two plans, and the tests then move the clock and
 * call the record or a map directly. Because the tables and the clock are shared by the whole
 * process, the class belongs to a collection whose classes xUnit doesn't run in parallel, and it
 * clears the tables before and after each test.
 */
using Velmora;
using Velmora.RaidBossEvent;

namespace Tovari;

[Collection("Shared state")]
public sealed class RaidBossPlayerTests : IDisposable
{
    private const int EVENT_ID = 81;
    private const int MAP_TYPE_ID = 81;
    private const int PLAN_ID = 81;
    private const int OWNER_ID = 1;

    private static readonly DateTime start = new(2030, 5, 1, 0, 0, 0, DateTimeKind.Utc);

    private readonly TestClock clock = new(start);
    private readonly Player player = new() { Id = OWNER_ID, Field = new Field(), Resources = new UserResources(1) };
    private readonly RaidBossEventPlayer record = new(OWNER_ID, EVENT_ID);

    public RaidBossPlayerTests()
    {
        // The tables are static, so entries left by other tests could otherwise show up in the
        // lists checked here.
        Clear();
        // The map cost is 100 + 20 × level, thus 120 wheat at level 1. The point prizes are
        // deliberately out of order here, so a test that gets them sorted can't be relying on the
        // order of insertion.
        Master<RaidBossEventMaster>.Add(EVENT_ID, new()
        {
            Id = EVENT_ID,
            ReleaseDate = start,
            EndDate = start.AddDays(10),
            CloseDate = start.AddDays(11),
            CreateMapCost = new LinearModel(100, 20),
            LevelDownValue = 5,
            LevelDownLimit = 1,
            LevelDownLimitResetHours = 5,
            PointPrizes = { [150] = [ItemSet.CreateByFreeGems(3)], [50] = [ItemSet.CreateByFreeGems(1)], [100] = [ItemSet.CreateByFreeGems(2)] },
        });
        // At level 1 a map has 1000 + 200 × 1 = 1200 hit points. Beating it raises the planner
        // level by 3, and letting it expire lowers the level by 5.
        Master<RaidBossEventMapType>.Add(MAP_TYPE_ID, new()
        {
            Id = MAP_TYPE_ID, EventId = EVENT_ID, LifeTimeSpan = TimeSpan.FromHours(2), MaxMembers = 3, Prize = 3, Penalty = 5, MaxHp = new LinearModel(1000, 200),
        });
        // The stage ids become 8101, 8102 and 8103, which the test of the stage list expects.
        foreach (var difficulty in new[] { Difficulty.Easy, Difficulty.Normal, Difficulty.Hard })
            Master<RaidBossEventStageType>.Add(8100 + (int)difficulty, new() { Id = 8100 + (int)difficulty, EventId = EVENT_ID, OwnerMapTypeId = MAP_TYPE_ID, Difficulty = difficulty });
        AddPlan(PLAN_ID, StrategyPlanningSettingType.Normal);
        AddPlan(PLAN_ID + 1, StrategyPlanningSettingType.Dummy);
    }

    public void Dispose()
    {
        Clear();
        clock.Dispose();
    }

    [Fact]
    public void Planning_a_raid_costs_both_wheat_and_a_plan_or_nothing()
    {
        var (plan, wheat) = (Master<StrategyPlanningItemType>.Get(PLAN_ID), player.Resources.GetResourceByType(ResourceType.Wheat)!);
        wheat.SetMaxAmount(1000);
        wheat.SetAmount(300);
        // The wheat would suffice, but the player has no plan yet. Both must be checked before
        // either is taken, or the wheat would be lost here.
        Assert.ThrowsAny<Exception>(() => record.PayCreateMapCost(player, plan));
        Assert.Equal(300, wheat.Amount);

        player.ItemBox.AddItem(ItemBox.CategoryType.StrategyPlanningItem, PLAN_ID, 1, ResourceChangeReason.UNKNOWN);
        record.PayCreateMapCost(player, plan);
        Assert.Equal((180, 0), (wheat.Amount, player.ItemBox.GetItemCount(ItemBox.CategoryType.StrategyPlanningItem, PLAN_ID)));
        // The dummy plan isn't in the item box and yet can be used: only the wheat is taken, 180 -
        // 120 = 60, which is too little for another map.
        record.PayCreateMapCost(player, Master<StrategyPlanningItemType>.Get(PLAN_ID + 1));
        Assert.Equal(60, wheat.Amount);
        Assert.False(record.HasEnoughCreateMapCost(player));
    }

    [Fact]
    public void Planner_level_rises_with_beaten_maps_and_falls_with_expired_ones()
    {
        var map = CreatePlannedMap(1);
        // The map still has hit points and time left, so it counts neither as beaten nor as
        // expired, whatever the success argument says.
        record.ChangeLevel(map, success: true);
        record.ChangeLevel(map, success: false);
        Assert.Equal(1, record.Level);

        // Damage beyond the remaining hit points stops at 0.
        map.SubtractHp(5000);
        Assert.Equal((0, 1200), (map.Hp, map.MaxHp));
        record.ChangeLevel(map, success: true);
        Assert.Equal(4, record.Level);
        // A beaten map of another owner must not raise this player's level.
        var foreign = RaidBossEventMap.CreatePlannedMap(2, map.MapType!, 1, OWNER_ID + 1, "", start);
        foreign.SubtractHp(foreign.MaxHp);
        record.ChangeLevel(foreign, success: true);
        clock.UtcNow += TimeSpan.FromHours(2);
        // This map is created after the clock has moved, so its two hours have only just begun and
        // the level stays at 4.
        record.ChangeLevel(CreatePlannedMap(3), success: false);
        Assert.Equal(4, record.Level);
        // The first map's time has now run out. 4 - 5 would be -1, but the level doesn't fall
        // below 1.
        record.ChangeLevel(map, success: false);
        Assert.Equal(1, record.Level);
    }

    [Fact]
    public void Lowering_the_planner_level_is_limited_per_day()
    {
        Assert.False(record.CanLevelDown());
        Assert.ThrowsAny<Exception>(() => record.TryLevelDown());
        var map = CreatePlannedMap(1);
        map.SubtractHp(map.MaxHp);
        // ChangeLevel doesn't remember which maps it has counted, so one beaten map can raise the
        // level three times: 1 + 3 × 3 = 10.
        for (var i = 0; i < 3; i++)
            record.ChangeLevel(map, success: true);

        // The first reset succeeds before 05:00 too. It counts for the day that began at 05:00 the
        // day before, so 04:59 is still the same day and 05:00 starts a new one.
        Assert.True(record.TryResetLevelDownCount(start.AddHours(4)));
        record.TryLevelDown();
        Assert.Equal((5, false), (record.Level, record.CanLevelDown()));
        Assert.ThrowsAny<Exception>(() => record.TryLevelDown());
        Assert.False(record.TryResetLevelDownCount(start.AddHours(5).AddMinutes(-1)));
        Assert.True(record.TryResetLevelDownCount(start.AddHours(5)));
        Assert.True(record.CanLevelDown());
    }

    [Fact]
    public void The_first_battle_from_a_full_stock_starts_the_recovery_time()
    {
        // The ten hours with a full stock must not count towards recovery. The time runs from the
        // first payment, and the second one doesn't restart it: nothing is regained after 2 h 59
        // min, one battle after 3 h 1 min.
        clock.UtcNow += TimeSpan.FromHours(10);
        record.PayPlayStageCost();
        clock.UtcNow += TimeSpan.FromHours(2);
        record.PayPlayStageCost();
        Assert.Equal(3, record.ChallengeResource.Amount);
        clock.UtcNow += TimeSpan.FromMinutes(59);
        Assert.Equal(3, record.ChallengeResource.Amount);
        clock.UtcNow += TimeSpan.FromMinutes(2);
        Assert.Equal(4, record.ChallengeResource.Amount);
        for (var i = 0; i < 4; i++)
            record.PayPlayStageCost();
        Assert.ThrowsAny<Exception>(record.PayPlayStageCost);
    }

    [Fact]
    public void Point_prizes_are_given_once_and_in_order()
    {
        var result = new RaidBossBattleResult();
        // 100 points pass two thresholds at once, and the one at exactly 100 is included.
        record.AddPoints(100, result);
        var prizes = result.GotPrizes()!;
        Assert.Equal([50L, 100L], [prizes.Dequeue().Key, prizes.Dequeue().Key]);
        // With -1 the search goes by the record's own total of 100; otherwise it would find the
        // prize at 50.
        Assert.Equal(150, record.GetNextTotalScoreReward(-1)!.Value.t1);
        // The total is now 149, one short of the next prize, and the two prizes already dequeued
        // must not come back.
        record.AddPoints(49, result);
        Assert.True(result.GotPrizes()!.IsEmpty);
        Assert.Null(record.GetNextTotalScoreReward(150));
        Assert.Null(new RaidBossMapResult().GotPrizes());
    }

    [Fact]
    public void The_raid_record_of_a_player_is_serialized_completely()
    {
        // Activating map 7 again makes it the active map without listing it twice.
        record.SetActiveOwnLevel(7);
        record.SetActiveOwnLevel(9);
        record.SetActiveOwnLevel(7);
        // This value doesn't fit in 32 bits, so a total saved as an int would be noticed.
        record.SetTotalScore(1L << 40);
        record.PayPlayStageCost();
        var copy = SerializeUtils.GetObject<RaidBossEventPlayer>(SerializeUtils.GetByteArray(record))!;
        Assert.Equal((7L, 1L << 40, 1, 4), (copy.ActiveOwnMap, copy.TotalEventPoint, copy.Level, copy.ChallengeResource.Amount));
        Assert.Equal([7L, 9L], copy.AvailableMaps!);
    }

    /// <summary>When a map is defeated, its members can attack the boss until the event ends, even after the map's time has run out.</summary>
    [Theory]
    [InlineData(1, true, 0, true, true, false)]
    [InlineData(0, true, 0, false, true, false)]
    [InlineData(0, true, 3, false, true, true)]
    [InlineData(0, false, 3, false, false, true)]
    [InlineData(1, true, 3, false, false, true)]
    [InlineData(0, true, 240, false, false, true)]
    public void Raid_map_actions_depend_on_hit_points_membership_and_time(int hp, bool joined, int hoursLater, bool canJoin, bool canInteract, bool isOver)
    {
        var map = CreatePlannedMap(1);
        // The map is created with full hit points, so this leaves exactly hp of them. IsOver
        // follows the time in these cases: a beaten map with time left isn't over. The 240 hours
        // are ten days and end exactly on the event's EndDate, when members can no longer attack.
        map.SubtractHp(map.MaxHp - hp);
        map.SetMembersCount(1, joined, gotReward: false);
        clock.UtcNow += TimeSpan.FromHours(hoursLater);
        Assert.Equal((canJoin, canInteract, isOver), (map.CanJoin(), map.CanInteract(), map.IsOver()));
    }

    [Fact]
    public void Only_owners_who_have_attacked_can_request_help_every_twenty_minutes()
    {
        var map = CreatePlannedMap(1);
        // Nobody has attacked yet, but ownership is checked first, so a stranger gets NOT_OWNED
        // and not ATTACK_FIRST.
        Assert.Equal(RaidBossRequestResult.NOT_OWNED, map.CheckHelpRequest(OWNER_ID + 1, start, out _));
        Assert.Equal(RaidBossRequestResult.ATTACK_FIRST, map.CheckHelpRequest(OWNER_ID, start, out _));
        map.SetMembersCount(1, joined: true, gotReward: false);
        Assert.Equal(RaidBossRequestResult.SUCCESS, map.CheckHelpRequest(OWNER_ID, start, out _));
        map.SetLastRequestDate(start);
        Assert.Equal(RaidBossRequestResult.WAIT_COOLDOWN, map.CheckHelpRequest(OWNER_ID, start.AddMinutes(5), out var wait));
        Assert.Equal(TimeSpan.FromMinutes(15), wait);
        // Exactly twenty minutes are enough.
        Assert.Equal(RaidBossRequestResult.SUCCESS, map.CheckHelpRequest(OWNER_ID, start.AddMinutes(20), out _));
        // If the last request has a future date, because the clock was ahead, it doesn't block new ones.
        Assert.Equal(RaidBossRequestResult.SUCCESS, map.CheckHelpRequest(OWNER_ID, start.AddMinutes(-5), out _));
        map.SubtractHp(map.MaxHp);
        // The waiting time is over as well, so the refusal is due to the defeat alone.
        Assert.Equal(RaidBossRequestResult.ALREADY_OVER, map.CheckHelpRequest(OWNER_ID, start.AddMinutes(20), out _));
    }

    [Theory]
    [InlineData(-1, 0)]
    [InlineData(0, 1)]
    [InlineData(11 * 24 * 60, 0)]
    public void A_raid_event_is_listed_only_between_release_and_close(int minutes, int count)
    {
        SampleBuildings.Load();
        player.Field = Field.CreateInitialField(OWNER_ID);
        // 11 × 24 × 60 minutes lead exactly to CloseDate, when the event is no longer listed,
        // whereas it is already listed at the very moment of its release.
        clock.UtcNow = start.AddMinutes(minutes);
        player.Field.OverwriteMapElement(player.Field.Castle!, 1, player.Field.Castle!.MapPosition, BuildingState.Normal, start);
        Assert.Equal(count, RaidBossEventMaster.GetReleasedList(player)!.Count);
    }

    [Fact]
    public void Raid_stages_are_listed_grouped_by_map()
    {
        Master<RaidBossEventMapType>.Add(MAP_TYPE_ID + 1, new() { Id = MAP_TYPE_ID + 1, EventId = EVENT_ID });
        Master<RaidBossEventStageType>.Add(8200, new() { Id = 8200, EventId = EVENT_ID, OwnerMapTypeId = MAP_TYPE_ID + 1 });
        // This stage is added last but belongs to the first map, so it must be listed before 8200.
        Master<RaidBossEventStageType>.Add(8104, new() { Id = 8104, EventId = EVENT_ID, OwnerMapTypeId = MAP_TYPE_ID });
        var catalogue = new RaidBossEventStoryData();
        catalogue.CreateStoryData();

        Assert.Equal([8101, 8102, 8103, 8104, 8200], catalogue.Areas.Single().Stages.Select(static stage => stage.id));
        Assert.Equal($"Masters/RaidBossEventPlayer/{EVENT_ID}/s8200.bytes", catalogue.StageIdToFilename(8200));
    }

    /// <summary>
    /// The map's lifetime starts at the current time of the test clock, so move the clock first if
    /// a map has to be fresh at a later time.
    /// </summary>
    private static RaidBossEventMap CreatePlannedMap(long id) => RaidBossEventMap.CreatePlannedMap(id, Master<RaidBossEventMapType>.Get(MAP_TYPE_ID), 1, OWNER_ID, "", TimeService.UtcNow);

    private static void AddPlan(int id, StrategyPlanningSettingType type) => Master<StrategyPlanningItemType>.Add(
        id, SampleTable.Create(builder => StrategyPlanningItemType.CreateStrategyPlanningItemType(builder, id: id, settingType: type)));

    /// <summary>
    /// Each master table that the constructor fills has to be cleared here, or its entries would
    /// outlive the test.
    /// </summary>
    private static void Clear()
    {
        Master<RaidBossEventMaster>.ForceClearAll();
        Master<RaidBossEventMapType>.ForceClearAll();
        Master<RaidBossEventStageType>.ForceClearAll();
        Master<StrategyPlanningItemType>.ForceClearAll();
    }
}

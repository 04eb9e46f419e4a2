/*
 * Checks how resources are divided, spent, produced and serialized. A wallet (UserResources)
 * spreads its gold over the attached storages, gems are kept apart by platform and price, and a
 * TimedResource derives its amount from the time passed. Tests of production set a TestClock to
 * exact seconds, which determine the expected amounts. Several tests also read a serialized copy,
 * because it has to give the same amounts.
 */
using Google.FlatBuffers;

namespace Tovari;

/// <summary>
/// Classes of one xUnit collection don't run in parallel. TimedResource gets no clock passed, so
/// TestClock has to change state that others could see.
/// </summary>
[Collection("Shared state")]
public class WalletTests
{
    /// <summary>
    /// In the first row, a third of 1000 exceeds the first cap, so that storage takes 300 and the
    /// others share 700. In the last row, the storages hold only 200, but the wallet still counts
    /// 201.
    /// </summary>
    [Theory]
    [InlineData(1000, new[] { 300, 500, 1000 }, new[] { 300, 350, 350 })]
    [InlineData(2, new[] { 300, 500, 1000 }, new[] { 1, 1, 0 })]
    [InlineData(5000, new[] { 300, 500, 1000 }, new[] { 300, 500, 1000 })]
    [InlineData(201, new[] { 100, 100 }, new[] { 100, 100 })]
    public void Storages_share_the_gold_of_the_wallet_up_to_their_capacity(int gold, int[] caps, int[] shares)
    {
        var wallet = new UserResources(1);
        var stores = Array.ConvertAll(caps, CreateGold);
        foreach (var store in stores)
            wallet.AddResourceStore(store, false);
        wallet.Gold.UpdateAmount(gold, ResourceChangeReason.CHEAT);

        Assert.Equal(shares, stores.Select(store => store.Amount));
        Assert.Equal(gold, wallet.Gold.Amount);

        wallet.Clone().Gold.UpdateAmount(0, ResourceChangeReason.CHEAT);
        Assert.Equal(shares, stores.Select(store => store.Amount));
    }

    [Theory]
    [InlineData(400, new[] { 210, 160, 30 })]
    // The last coin is added to the second storage, although the first one isn't full.
    [InlineData(170, new[] { 87, 53, 30 })]
    public void The_gold_of_a_stage_is_divided_completely_among_its_buildings(int gold, int[] shares)
    {
        // The results add up to the given gold: 210 + 160 + 30 = 400 and 87 + 53 + 30 = 170. The
        // producer gets its cap of 30, and the storages may exceed theirs of 100 and 50.
        var wallet = new UserResources(1);
        wallet.Gold.UpdateAmount(gold, ResourceChangeReason.CHEAT);
        BaseResource[] storages = [CreateGold(100), CreateGold(50)], producers = [CreateGold(30)];
        wallet.DivideResourcesForSingleStage(ResourceType.Gold, storages, producers);
        Assert.Equal(shares, storages.Concat(producers).Select(resource => resource.Amount));
    }

    [Fact]
    public void Free_gems_are_spent_first_and_then_the_most_expensive_ones()
    {
        var gems = new UserResources(1).Gems!;
        gems.SetResourcePlatformType(ResourcePlatformType.IOS);
        gems.AddForPurchased(ResourcePlatformType.IOS, 50, 1, 1, ResourceChangeReason.PURCHASE_GEMS);
        gems.AddForPurchased(ResourcePlatformType.IOS, 10, 120, 10, ResourceChangeReason.PURCHASE_GEMS);
        gems.AddForPurchased(ResourcePlatformType.ANDROID, 70, 120, 10, ResourceChangeReason.PURCHASE_GEMS);
        gems.AddForFree(20, ResourceChangeReason.QUEST_REWARD);
        // The platform is set to iOS, so 50 + 10 + 20 count, but not the 70 gems bought on
        // Android.
        Assert.Equal((80, 20), (gems.Amount, gems.FreeAmount));

        // The 20 free gems go first, then 10 with base cost 120, before the 50 with base cost 1.
        // Subtracting nothing still reports one detail, with the base cost of the gems that are
        // left.
        var details = (PrioritizedResourcesChangeDetails)gems.Subtract(30, ResourceChangeReason.GACHA_COST);
        Assert.Equal([(-20, 0), (-10, 120)], details.Details.Select(detail => (detail.DiffAmount, detail.BaseCost)));
        var nothing = (PrioritizedResourcesChangeDetails)gems.Subtract(0, ResourceChangeReason.GACHA_COST);
        Assert.Equal([(0, 1)], nothing.Details.Select(detail => (detail.DiffAmount, detail.BaseCost)));

        var copy = (PrioritizedResources)BaseResource.CreateFromData(Read<BaseResourceData>(gems));
        // Of 80 gems, 50 are left. The difference leaves the Android gems alone, of which all 70
        // must survive serialization.
        Assert.Equal((50, 70), (copy.Amount, copy.CalcPurchaseAmount(ResourcePlatformType.ANDROID) - copy.CalcAmount(ResourcePlatformType.ANY)));
        Assert.Throws<ArgumentException>(
            () => gems.AddForPurchased(ResourcePlatformType.IOS, 10, 0, 0, ResourceChangeReason.PURCHASE_GEMS));
    }

    [Fact]
    public void Synchronizing_a_wallet_copies_limits_and_adding_gems_reports_the_overflow()
    {
        var (wallet, server) = (new UserResources(1), new UserResources(1));
        server.Gold.Initialize(300_000_000, 200_000_000);
        wallet.SynchronizeTo(server);
        Assert.Equal((200_000_000, 300_000_000), (wallet.Gold.Amount, wallet.Gold.MaxAmount));

        wallet.Gems!.Initialize(100, 70);
        var change = wallet.Gems.AddForFree(50, ResourceChangeReason.CHEAT);
        Assert.Equal((100, 30, 20), (wallet.Gems.Amount, change.DiffAmount, change.OverAmount));
    }

    [Theory]
    [InlineData(true, 300)]
    [InlineData(false, 600)]
    public void Removing_a_storage_moves_its_gold_to_the_others_except_in_battle(bool isOnBattle, int remaining)
    {
        var wallet = new UserResources(1);
        BaseResource[] stores = [CreateGold(1000), CreateGold(1000)];
        Array.ForEach(stores, store => wallet.AddResourceStore(store, false));
        wallet.Gold.UpdateAmount(600, ResourceChangeReason.CHEAT);
        // Each storage holds 300. In battle, the gold goes away with its storage. Otherwise the
        // remaining storage takes it and holds 600.
        wallet.RemoveResourceStore(stores[0], isOnBattle);
        Assert.Equal(remaining, stores[1].Amount);
    }

    [Fact]
    public void Gems_set_by_synchronization_can_be_spent_completely()
    {
        var wallet = new UserResources(1);
        wallet.SynchronizeTo(new Dictionary<ResourceType, int> { [ResourceType.Gems] = 100 });
        wallet.SynchronizeTo(new Dictionary<ResourceType, int> { [ResourceType.Gems] = 90 });
        Assert.Equal(-90, wallet.Gems!.Subtract(90, ResourceChangeReason.GACHA_COST).DiffAmount);
        Assert.Equal((0, 0), (wallet.Gems.Amount, wallet.Gems.FreeAmount));
    }

    [Theory]
    // The seconds since the start of a boost, and the units produced until then. A unit normally takes ten seconds, and half of that during the
    // boost, which lasts a minute.
    [InlineData(30, 6)]
    [InlineData(63, 12)]
    [InlineData(101, 16)]
    [InlineData(-5, 0)]
    public void A_production_boost_is_credited_even_after_it_has_ended(int seconds, int units)
    {
        var start = new DateTime(2026, 4, 1, 0, 0, 0, DateTimeKind.Utc);
        using var clock = new TestClock(start);
        var resource = new TimedResource(FixedPoint.Create(10), ResourceType.Gold);
        resource.Initialize(1000, 0);
        resource.TemporaryBoost(2, TimeSpan.FromMinutes(1));
        // After 30 seconds at 5 seconds each there are 6 units. After 101 there are 12 from the
        // boosted minute and 4 from the other 41 seconds. At -5 the clock is before the start,
        // which must not give a negative amount.
        clock.UtcNow = start.AddSeconds(seconds);
        var copy = BaseResource.CreateFromData(Read<BaseResourceData>(resource));
        Assert.Equal((units, units), (resource.Amount, copy.Amount));
    }

    [Fact]
    public void A_boost_counts_from_its_start_even_if_production_was_updated_later()
    {
        var start = new DateTime(2026, 4, 1, 0, 0, 0, DateTimeKind.Utc);
        using var clock = new TestClock(start);
        var (client, server) = (new TimedResource(FixedPoint.Create(10), ResourceType.Gold), new TimedResource(FixedPoint.Create(10), ResourceType.Gold));
        client.Initialize(1000, 0);
        server.Initialize(1000, 0);
        clock.UtcNow = start.AddSeconds(21);
        // Only the client's amount is read, and thereby updated, at second 21. The clock then goes
        // back to 19, where both boosts start, and both resources must still agree at second 41.
        Assert.Equal(2, client.Amount);
        clock.UtcNow = start.AddSeconds(19);
        client.TemporaryBoost(2, TimeSpan.FromMinutes(1));
        server.TemporaryBoost(2, TimeSpan.FromMinutes(1));
        clock.UtcNow = start.AddSeconds(41);
        Assert.Equal((7, 7), (client.Amount, server.Amount));
    }

    [Fact]
    public void A_boost_keeps_its_factor_when_the_production_speed_changes()
    {
        var start = new DateTime(2026, 4, 1, 0, 0, 0, DateTimeKind.Utc);
        using var clock = new TestClock(start);
        var gold = new TimedResource(FixedPoint.Create(10), ResourceType.Gold);
        gold.Initialize(1000, 0);
        gold.TemporaryBoost(2, TimeSpan.FromMinutes(1));
        // 16 seconds at half of 10 give 3 units. The new time of 4 is halved as well, so the 12
        // seconds up to 28 add 6.
        clock.UtcNow = start.AddSeconds(16);
        gold.UpdateTimer(FixedPoint.Create(4));
        Assert.Equal(3, gold.Amount);
        clock.UtcNow = start.AddSeconds(28);
        Assert.Equal(3 + 6, gold.Amount);
    }

    [Fact]
    public void Purchased_gems_are_kept_separate_when_reading_old_records()
    {
        var gems = (PrioritizedResources)BaseResource.CreateFromData(SampleTable.Create(static builder => BaseResourceData.CreateBaseResourceData(
            builder, 100, 99999999, ResourceType.Gems, ResourceUnion.GemResourceData, GemResourceData.CreateGemResourceData(builder, 30).Value)));
        // The old record holds only a total of 100 and 30 purchased gems, so the other 70 count as
        // free. Subtracting 80 uses those up and 10 purchased ones, which leaves 20.
        Assert.Equal((100, 70, 30, 99999999), (gems.Amount, gems.FreeAmount, gems.PurchaseAmount, gems.MaxAmount));
        gems.Subtract(80, ResourceChangeReason.GACHA_COST);
        Assert.Equal((0, 20), (gems.FreeAmount, gems.CalcPurchasePrize(ResourcePlatformType.ANY)));
    }

    [Fact]
    public void The_displayed_amount_gradually_approaches_the_actual_amount()
    {
        var gold = CreateGold(2000);
        var shown = new List<int>();
        gold.UpdateAmount(1000, ResourceChangeReason.CHEAT);
        gold.AddEffectObserver(resource => shown.Add(resource.EffectAmount));
        for (var step = 0; step < 100; step++)
            gold.LogicUpdate();
        // The steps shrink with the remaining distance: 78, 72, 67, 61. Only 94 amounts are
        // reported in 100 updates, as nothing changes any more after 1000 is reached.
        Assert.Equal([0, 78, 150, 217, 278], shown.Take(5));
        Assert.Equal((1000, 94), (shown[^1], shown.Count));
    }

    /// <summary>
    /// Long times are charged in proportion, as 7776 doubles to 15552. At that rate an hour would
    /// cost about 3 gems, but shorter times cost relatively more, here 14.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(100, 1)]
    [InlineData(3600, 14)]
    [InlineData(10000000, 7776)]
    [InlineData(20000000, 15552)]
    public void Skipping_waiting_time_costs_gems_according_to_its_length(int seconds, int gems) => Assert.Equal(gems, ConversionUtils.TimeToGems(seconds));

    [Theory]
    [InlineData(3, 0, -99, 30)]
    [InlineData(1, 0, -99, 10)]
    [InlineData(0, 0, -99, -20)]
    // A victory over a much stronger opponent gains the most, and a defeat by a much weaker one costs the most.
    [InlineData(3, 2000, -99, 59)]
    [InlineData(0, -2000, -99, -39)]
    [InlineData(0, -2000, -10, -10)]
    public void Trophy_changes_depend_on_stars_and_opponent_strength_within_limits(int stars, int trophyDifference, int limit, int change)
    {
        var attacker = new Player { Resources = new UserResources(1) };
        attacker.Resources.Trophy.SetAmount(3000);
        // The limit for the number of stars restricts the loss: in the last row, -39 becomes -10,
        // while -99 is too low to have an effect.
        Assert.Equal(change, attacker.CalculateGetTrophy(stars, 3000 + trophyDifference, new() { [stars] = limit }));
    }

    [Fact]
    public void An_old_wallet_without_general_and_tournament_resources_receives_them()
    {
        // The record contains nothing but gold, so both amounts must come from defaults.
        var wallet = new UserResources(SampleTable.Create(static builder => UserResourcesData.CreateUserResourcesData(
            builder, UserResourcesData.CreateResourcesVector(builder, [CreateGold(10).Serialize(builder, false)]))), 1);
        Assert.Equal((100000, 100000), (wallet.GeneralResource.Amount, wallet.TournamentPrizeResource.Amount));
    }

    private static BaseResource CreateGold(int cap)
    {
        var gold = new BaseResource(ResourceType.Gold);
        gold.Initialize(cap, 0);
        return gold;
    }

    private static T Read<T>(IBaseFlatSerializable record) where T : Table, new() =>
        Table.GetRootAsCardType<T>(new ByteBuffer(record.SerializeRoot().AsSpan().ToArray()));
}

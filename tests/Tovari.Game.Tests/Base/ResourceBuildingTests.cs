/*
 * Tests the buildings that produce and store resources: collecting, boosting, upgrading, saving,
 * looting and loading from master data. Each test works on the home of a SampleHome and moves its
 * clock to let time pass. Production follows that clock, so reading a stock after the clock has
 * moved already includes what was produced meanwhile. Produce builds on this to measure output
 * over a period, and commands go through home.Execute as they do for a player's actions.
 */
namespace Tovari;

[Collection("Shared state")]
public sealed class ResourceBuildingTests : IDisposable
{
    private readonly SampleHome home = new();

    private UserResources Wallet => home.Player.Resources;

    public void Dispose() => home.Dispose();

    [Theory]
    [InlineData(120, 50, 50)]
    [InlineData(120, 500, 120)]
    [InlineData(120, 0, 0)]
    [InlineData(0, 500, 0)]
    public void Resources_without_storage_room_stay_in_the_mine(int stock, int room, int collected)
    {
        // With a stock of 120 and room for 50, 50 are collected, 70 stay in the mine and no room
        // is left. The observer must report the same 50 that the command returns.
        var (mine, reportedAmount) = (Find(VKBuildingType.GoldMine), 0);
        mine.CollectObservers += amount => reportedAmount += amount;
        mine.StoredResource.SetAmount(stock);
        Wallet.Gold.SetAmount(Wallet.Gold.MaxAmount - room);

        Assert.Equal(collected, home.Execute(new CollectCommand { Building = mine }).OutAmount);
        Assert.Equal((stock - collected, room - collected, collected), (mine.StoredResource.Amount, Wallet.Gold.MaxAmount - Wallet.Gold.Amount, reportedAmount));
    }

    [Theory]
    [InlineData(VKBuildingType.GoldMine, 4, 2, 24)]
    [InlineData(VKBuildingType.WheatField, 0, 4, 1)]
    [InlineData(VKBuildingType.Farm, 0, 2, 24)]
    public void Boost_multiplies_production_until_it_expires(VKBuildingType type, int level, int factor, int hours)
    {
        var (producer, starts) = (home.AddBuilding<ResourceProduceBuilding>(type, level), 0);
        producer.BoostStartObservers += () => starts++;
        // Slightly more than 20 minutes, so that resources produced at the very end are certainly included.
        var time = TimeSpan.FromMinutes(20.01);
        // Measures the normal output first. Each call of Produce moves the clock on, so the later
        // measurements cover later periods.
        var normalAmount = Produce(producer, time);
        Wallet.Gems!.AddForFree(100, ResourceChangeReason.CHEAT);
        var price = producer.GetBoostRequiredGems(home.Clock.UtcNow);

        // The boost is refused if the price differs from the one that the player has seen.
        Assert.Equal(BoostResourceCommand.BoostResultType.CHANGED_REQUIRE_GEMS,
            home.Player.Field.BoostResourceFromServer([producer.MapPosition], price - 1, home.Clock.UtcNow).BoostResultType);
        // A building that is listed twice is boosted and paid for only once.
        Assert.True(home.Player.Field.BoostResourceFromClient([producer.MapPosition, producer.MapPosition], home.Clock.UtcNow));
        // A building that is already boosted can't be boosted again, and the refused attempt costs
        // nothing.
        Assert.False(home.Player.Field.BoostResourceFromClient([producer.MapPosition], home.Clock.UtcNow));
        Assert.Equal((100 - price, 1), (Wallet.Gems.Amount, starts));
        // The normal amount is a whole number, so an error of up to one unit is multiplied as
        // well: 10 units at factor 4 may give 36 to 44.
        Assert.InRange(Produce(producer, time), normalAmount * factor - factor, normalAmount * factor + factor);

        // The measurement has used up part of the boost, so only the rest is added. The clock then
        // stands exactly at the end, where the boost no longer counts.
        home.Clock.UtcNow += TimeSpan.FromHours(hours) - time;
        Assert.True(!producer.IsBoosted && producer.IsBoostable);
        Assert.InRange(Produce(producer, time), normalAmount - 1, normalAmount + 1);
    }

    [Fact]
    public void Gold_mine_below_level_five_cannot_be_boosted()
    {
        // Levels start at 0, so 3 is the fourth level. Boost doesn't throw for such a mine but has
        // no effect.
        var mine = home.AddBuilding<ResourceProduceBuilding>(VKBuildingType.GoldMine, 3);
        mine.Boost();
        Assert.False(mine.IsBoostable || mine.IsBoosted);
    }

    [Fact]
    public void Boost_price_exists_only_within_the_period_of_its_table_row()
    {
        var mine = Find(VKBuildingType.GoldMine);
        var row = Master<BoostResourceCostMaster>.GetList().Find(static cost => cost.ResourceType == ResourceType.Gold)!;
        var (start, end) = (DateTime.FromBinary(row.StartDateTime), DateTime.FromBinary(row.EndDateTime));
        Assert.Equal(row.GetRequiredGems(0), mine.GetBoostRequiredGems(start));
        // The end is exclusive: at that moment there is no price any more, while one tick earlier
        // there still is.
        Assert.Contains("BoostResourceCost is not found: Gold", Assert.Throws<InvalidOperationException>(() => mine.GetBoostRequiredGems(end)).Message);
        Assert.Equal(row.GetRequiredGems(0), mine.GetBoostRequiredGems(end.AddTicks(-1)));
    }

    [Fact]
    public void Stocks_of_a_base_do_not_depend_on_when_it_is_loaded()
    {
        // The record is loaded with the clock an hour ahead, and then the clock is set back so
        // that both bases are read at the same moment. If the time of loading mattered, the stocks
        // would differ.
        var (start, record) = (home.Clock.UtcNow, SerializeUtils.GetByteArray(home.Player));
        home.Clock.UtcNow += TimeSpan.FromHours(1);
        var owner = SerializeUtils.GetObject<Player>(record)!;
        home.Clock.UtcNow = start;
        Assert.Equal(
            home.Player.Field.MapElements.OfType<ResourceProduceBuilding>().Select(static mine => mine.StoredResource.Amount),
            owner.Field.MapElements.OfType<ResourceProduceBuilding>().Select(static mine => mine.StoredResource.Amount));
    }

    [Fact]
    public void Upgrade_empties_a_mine_and_production_resumes_at_its_completion_time()
    {
        var mine = Find(VKBuildingType.GoldMine);
        mine.StoredResource.SetAmount(100);
        mine = home.Upgrade(mine);
        var done = mine.BuildCompleteTime;
        // The upgrade has ended half an hour ago, but the command that completes it is yet to
        // come.
        home.Clock.UtcNow = done + TimeSpan.FromMinutes(30.01);
        Assert.True(mine.CheckCompletion());

        var upgraded = (ResourceProduceBuilding)home.Execute(new CompleteUpgradeCommand { Building = mine }).OutMapElement!;
        // Half an hour of production shows that it counts from the completion time and not from
        // the command. The 100 from before the upgrade are gone.
        Assert.Equal((1, upgraded.ResourcePerHour / 2), (upgraded.Level, upgraded.StoredResource.Amount));
        // No stock can be −1, so this value would reveal that the observer was never called.
        var reportedStock = -1;
        upgraded.AddUpdateResourceObservers(stock => reportedStock = stock.Amount);
        home.Clock.UtcNow += TimeSpan.FromMinutes(30);
        // Observers are told about produced resources during this update. Two half hours make the
        // full hourly amount.
        Wallet.LogicUpdate();
        Assert.Equal(upgraded.ResourcePerHour, reportedStock);
    }

    [Fact]
    public void Repair_restarts_the_production_of_a_stopped_mine()
    {
        var mine = Find(VKBuildingType.GoldMine);
        mine.StoredResource.SetAmount(100);
        mine.StopProduce();
        Assert.Equal(0, Produce(mine, TimeSpan.FromHours(1)));
        // The result tells whether anything was repaired, so the second call below returns false.
        Assert.True(home.Player.Field.FixBrokenResourceProduceBuildingData());
        Assert.InRange(Produce(mine, TimeSpan.FromHours(1)), 1, mine.StoreLimit);
        Assert.False(home.Player.Field.FixBrokenResourceProduceBuildingData());
    }

    [Fact]
    public void Upgrade_preview_of_a_mine_is_not_registered_as_a_producer()
    {
        var next = (ResourceProduceBuilding)MapElement.CreateFromMaster(Find(VKBuildingType.GoldMine).GetUpgradeMaster()!);
        next.InitializeFieldElement(home.Player.Field);
        next.InitializeForUpgradePage();
        // Removal succeeds only for a registered producer, so false shows that the preview was
        // never added to the wallet.
        Assert.False(Wallet.RemoveResourceProducer(next.StoredResource));
    }

    [Fact]
    public void A_copy_of_a_mine_has_a_stock_of_its_own()
    {
        var mine = Find(VKBuildingType.GoldMine);
        mine.StoredResource.SetAmount(100);
        var copy = (ResourceProduceBuilding)mine.Clone();
        copy.StoredResource.Clear();
        Assert.Equal((100, 0), (mine.StoredResource.Amount, copy.StoredResource.Amount));
    }

    [Fact]
    public void Storage_raises_the_limit_and_removing_it_loses_no_resources()
    {
        var (limit, field) = (Wallet.Gold.MaxAmount, home.Player.Field);
        var storage = home.AddBuilding<ResourceStoreBuilding>(VKBuildingType.GoldStorage);
        // The wallet takes over the limit of the new storage in this call.
        field.SyncUserResources();
        Assert.Equal(limit + storage.GetDisplayResource().MaxAmount, Wallet.Gold.MaxAmount);
        Wallet.Gold.SetAmount(600);
        // Spreads the 600 over the buildings that store gold. When one of them is destroyed, its
        // share must turn up in the others.
        Wallet.DivideResource(ResourceType.Gold);
        Assert.Equal(600, field.GetResourceStoreAmount(ResourceType.Gold));
        storage.Destroy();
        Assert.Equal(600, field.GetResourceStoreAmount(ResourceType.Gold));
    }

    [Theory]
    [InlineData(VKBuildingType.GoldMine, 500)]
    [InlineData(VKBuildingType.WheatField, 100)]
    [InlineData(VKBuildingType.GoldStorage, 100)]
    [InlineData(VKBuildingType.WheatStorage, 20)]
    public void Lootable_share_depends_on_the_building_type(VKBuildingType type, int part)
    {
        var building = home.AddBuilding<ResourceBuilding>(type);
        // Shares are rounded down: of 1001, a half is 500, a tenth is 100 and a fiftieth is 20.
        building.SetStealableAmount(1001);
        // The total starts at 7 to show that the share is added to it and doesn't replace it; the
        // second dictionary receives the share of this building alone.
        var (all, each) = (new Dictionary<ResourceType, int> { [building.GetDisplayResourceType()] = 7 }, new Dictionary<ResourceBuilding, int>());
        building.GetBaseLootableAmount(all, each);
        Assert.Equal((part + 7, part), (Assert.Single(all).Value, each[building]));
        building.SetAmountByBuildingType();
        Assert.Equal(part, building.GetDisplayResource().Amount);
    }

    [Theory]
    [InlineData(-2, 999)]
    [InlineData(0, 999)]
    [InlineData(1, 499)]
    [InlineData(2, 249)]
    [InlineData(3, 99)]
    [InlineData(7, 99)]
    public void Loot_is_reduced_for_attackers_with_a_higher_castle_level(int levelDifference, int amount)
    {
        var mine = Find(VKBuildingType.GoldMine);
        mine.SetStealableAmount(999);
        // Up to a difference of 0 the whole 999 remain. One level leaves half (499), two a quarter
        // (249), and three or more a tenth (99), each rounded down.
        mine.SetAmountByCastleLevel(levelDifference);
        Assert.Equal(amount, mine.StoredResource.Amount);
    }

    [Fact]
    public void Building_uses_its_constructor_values_until_its_master_is_loaded()
    {
        // The last argument is the limit, so an hour of production stops at 5 until the master
        // data replaces it.
        var field = new ResourceProduceBuilding(2, ResourceType.Wheat, 60, 5);
        home.Clock.UtcNow += TimeSpan.FromHours(1);
        Assert.Equal((5, 5), (field.StoredResource.Amount, field.StoredResource.MaxAmount));
        field.LoadFromMaster();
        Assert.Equal((VKBuildingType.WheatField, 2, field.StoreLimit), (field.BuildingType, field.Level, field.StoredResource.MaxAmount));
        // Ten minutes yield a sixth of the hourly amount, give or take one for rounding.
        Assert.InRange(Produce(field, TimeSpan.FromMinutes(10.01)), field.ResourcePerHour / 6 - 1, field.ResourcePerHour / 6 + 1);

        var tank = new ResourceStoreBuilding(0, ResourceType.Milk, 7);
        Assert.Equal(7, tank.GetResourceByType(ResourceType.Milk)!.MaxAmount);
        tank.LoadFromMaster();
        Assert.Equal(VKBuildingType.MilkTank, tank.BuildingType);
        // The lower bound of 8 proves that the limit of 7 from the constructor has been replaced.
        Assert.InRange(tank.GetDisplayResource().MaxAmount, 8, int.MaxValue);
        Assert.Equal(70, new ManaStorage(0, 70).GetDisplayResource().MaxAmount);
    }

    /// <summary>
    /// The sample home must already contain a building of this type, and it must be a producer.
    /// </summary>
    private ResourceProduceBuilding Find(VKBuildingType type) => (ResourceProduceBuilding)home.Player.Field.GetBuildingByBuildingType(type)!;

    /// <summary>Empties a producer and returns the amount that it produces in this time.</summary>
    private int Produce(ResourceProduceBuilding producer, TimeSpan time)
    {
        producer.StoredResource.SetAmount(0);
        home.Clock.UtcNow += time;
        return producer.StoredResource.Amount;
    }
}

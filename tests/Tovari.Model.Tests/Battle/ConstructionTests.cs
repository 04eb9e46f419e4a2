/*
 * Buys, builds, upgrades and clears map elements for a sample player and checks the wallet, the
 * field and the building limits at each step. The usual path is Place, then ConfirmPayment, which
 * takes the gold and the builder, then ShortcutBuildingTime in place of waiting, and finally a
 * call that swaps the finished building for a new object. Field and Wallet are just views of the
 * one player, so a payment made through an element shows up in Wallet.
 */
namespace Tovari;

/// <summary>
/// xUnit doesn't run tests of the same collection in parallel. These tests look up master data
/// through static members, which they share with the other classes of the collection.
/// </summary>
[Collection("Masters")]
public class ConstructionTests
{
    /// <summary>
    /// The lookups that take a date get this fixed one, so the expected counts don't depend on the
    /// day of the test run.
    /// </summary>
    private static readonly DateTime today = new(2026, 4, 1);

    /// <summary>
    /// xUnit creates a new instance of the class for each test, so a test starts with its own
    /// player, gold and buildings.
    /// </summary>
    private readonly Player player = SampleBuildings.CreatePlayer();

    private Field Field => player.Field;

    private UserResources Wallet => player.Resources;

    [Fact]
    public void A_purchased_building_is_completed_after_its_construction_time()
    {
        // Both observers write into one list, so the last assertion checks the order of the events
        // and that neither is raised twice.
        var events = new List<string>();
        var mortar = Place(MapType.Mortar);
        mortar.OnPurchaseObservers += () => events.Add("bought");
        mortar.FinishUpgradeObservers += () => events.Add("finished");
        Assert.Equal(BuildingState.NotYetPurchased, mortar.GetBuildingState());

        Assert.Equal(MapElement.NO_RESOURCE, mortar.ConfirmPayment(Field, mortar, true));
        // The purchase takes the gold and the only builder at once, not when the building is
        // completed.
        Assert.Equal((1000 - SampleBuildings.PRICE, 0), (Wallet.GetResourceByType(ResourceType.Gold)!.Amount, Wallet.Builders.Amount));
        // Confirming again succeeds although no builder is free now. It isn't a second purchase,
        // because "bought" appears only once in the events.
        Assert.Equal(MapElement.NO_RESOURCE, mortar.ConfirmPayment(Field, mortar, true));
        // A range is checked because the remaining time may already have shrunk a little since the
        // payment.
        Assert.InRange(mortar.GetRemainingBuildTime(), SampleBuildings.BuildTime / 2, SampleBuildings.BuildTime);
        Assert.Equal(3, mortar.GetInstantCompletionCost());
        Assert.False(mortar.CheckCompletion());

        mortar.ShortcutBuildingTime(SampleBuildings.BuildTime, false);
        Assert.True(mortar.CheckCompletion());
        // At this point the builder is free again, but the building still counts as under
        // construction. Only CheckUpgradeBuildings below finishes it.
        Assert.Equal((BuildingState.UnderConstruction, 1), (mortar.GetBuildingState(), Wallet.Builders.Amount));
        Field.CheckUpgradeBuildings(player);
        // Completion puts a new object on the same position and drops the old one from
        // MapElements, so a reference kept from before is stale. The id and the sequence number
        // carry over and identify the building.
        var finished = Field.GetMapElement(mortar.MapPosition)!;
        Assert.NotSame(mortar, finished);
        Assert.Equal((mortar.GetId(), mortar.FieldSequenceId), (finished.GetId(), finished.FieldSequenceId));
        Assert.True(finished.IsCompleted());
        Assert.DoesNotContain(mortar, Field.MapElements);
        Assert.Equal(["bought", "finished"], events);
    }

    [Fact]
    public void A_completed_upgrade_replaces_the_building_with_its_next_level()
    {
        // The calls have to follow this order: pay, start, complete the time, then
        // CompleteUpgrade, which returns the replacement. The old object in cannon isn't the
        // building on the field afterwards.
        var cannon = Field.GetAnyMapElement<Cannon>()!;
        var position = cannon.MapPosition;
        Assert.Equal(MapElement.NO_RESOURCE, cannon.TryToPayUpgrade());
        cannon.StartUpgrade();
        cannon.InstantlyComplete(true);
        var upgraded = cannon.CompleteUpgrade(player);

        // The level rises from 0 to 1, which is the highest level in the sample data, so there is
        // no further upgrade master.
        Assert.Equal((1, position, BuildingState.Normal), (upgraded.Level, upgraded.MapPosition, upgraded.GetBuildingState()));
        Assert.Equal(1, Wallet.Builders.Amount);
        Assert.Null(upgraded.GetUpgradeMaster());

        // Without a further level the upgrade fails, but the building stays.
        upgraded.StartUpgrade();
        Assert.Throws<VokCommonException>(() => upgraded.CompleteUpgrade(player));
        Assert.Same(upgraded, Field.GetMapElement(position));
    }

    [Fact]
    public void CanAfford_returns_the_missing_resource_and_its_amount()
    {
        // With null as the wallet, the player's own resources are compared and stay untouched.
        // Gold is reported before builders: with 30 gold, a price of 100 and no builder, the
        // result is 70 missing gold. Once the gold suffices, the missing builder is reported, with
        // the amount 0.
        var gold = Wallet.GetResourceByType(ResourceType.Gold)!;
        var master = MapElement.GetMaster(MapType.Mortar, 0, 0, MapElementMasterType.Normal)!;
        Wallet.Builders.SetAmount(0);
        gold.SetAmount(30);
        Assert.Equal((ResourceType.Gold, 70), MapElement.CanAfford(Field, master, null));
        gold.SetAmount(100);
        Assert.Equal((ResourceType.Builders, 0), MapElement.CanAfford(Field, master, null));
        Assert.Equal(100, gold.Amount);

        // If CanAfford receives a wallet, it also subtracts the price, or as much as possible, so that several purchases can be checked together.
        var trial = new UserResources(7);
        // The first check takes 100 of the 150 gold. The second finds only 50, reports the other
        // 50 as missing and leaves 0. The player's own wallet, still without a builder, has no
        // influence here.
        trial.GetResourceByType(ResourceType.Gold)!.SetAmount(150);
        Assert.Equal(MapElement.NO_RESOURCE, MapElement.CanAfford(Field, master, trial));
        Assert.Equal((ResourceType.Gold, 50), MapElement.CanAfford(Field, master, trial));
        Assert.Equal(0, trial.GetResourceByType(ResourceType.Gold)!.Amount);
    }

    [Fact]
    public void A_cleared_obstacle_stays_until_the_player_collects_it()
    {
        var obstacle = Field.GetAnyMapElement<Obstacle>()!;
        Assert.Empty(Field.GetCompletedObstacles());
        // Clearing an obstacle is paid for and timed like the construction of a building.
        obstacle.ConfirmPayment(Field, obstacle, true);
        obstacle.ShortcutBuildingTime(SampleBuildings.BuildTime, false);
        Assert.Equal([obstacle], Field.GetCompletedObstacles());
        // This call would replace a completed building, but it leaves a cleared obstacle in place.
        // The obstacle disappears only with Destroy.
        Field.CheckUpgradeBuildings(player);
        Assert.Equal([obstacle], Field.GetCompletedObstacles());
        Assert.InRange(obstacle.GetRandomGemAmount(), 1, 3);
        obstacle.Destroy();
        Assert.Null(Field.GetMapElement(obstacle.MapPosition));
    }

    [Fact]
    public void The_castle_limits_the_number_of_buildings()
    {
        var mortar = MapElement.GetMaster(MapType.Mortar, 0, 0, MapElementMasterType.Normal)!;
        Assert.False(Field.IsMaxPurchases(mortar));
        // The predicate selects the masters to count, and the result is how many more of them the
        // player may buy.
        Assert.Equal(1, Field.GetCanPurchasableBuildingCount(master => master == mortar, today));
        // A building that is merely placed and not yet paid for already uses up the limit.
        Place(MapType.Mortar);
        Assert.True(Field.IsMaxPurchases(mortar));
        Assert.Equal(0, Field.GetCanPurchasableBuildingCount(master => master == mortar, today));
        // The castle allows 50 walls.
        var walls = Field.GetBuildingCount((int)VKBuildingType.Wall);
        Assert.Equal(50 - walls, Field.GetCanPurchasableBuildingCount(static master => master.BuildingType == (int)VKBuildingType.Wall, today));

        var unlocked = Field.Castle!.GetUnlockBuildings(today);
        // Count isn't lowered by the mortar that already stands: it is 1 although no further
        // mortar can be bought.
        Assert.Equal((1, false), (unlocked[mortar.Id].Count, unlocked[mortar.Id].IsNewBuilding));
        Assert.False(unlocked[(int)VKBuildingType.Wall].IsActive);
        Assert.True(Field.IsValidMapElementsCountAndLevel(out var reason), reason);
        // Creating an element doesn't enforce the limit, so a second mortar gets onto the field,
        // and only the validation reports it. The reason ends with the actual number and the
        // allowed one, 2>1.
        Place(MapType.Mortar);
        Assert.False(Field.IsValidMapElementsCountAndLevel(out reason));
        Assert.Contains("が設置数オーバー:2>1", reason);
    }

    /// <summary>Places a building that the player hasn't purchased yet.</summary>
    private MapElement Place(MapType type)
    {
        // Cell 20, 20 is only where the search for free space starts, so that a test can place
        // several buildings without an overlap. Without any space the result would be null.
        var element = Field.CreateMapElement(Field.Map.GetPosFromXY(20, 20), type, 0, 0, findEmpty: true, initializeContext: true, nullIfNoSpace: true)!;
        element.SetSequenceId(Field);
        return element;
    }
}

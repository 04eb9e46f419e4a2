/*
 * Follows buildings on a sample player's field from purchase through building time to the finished
 * state, and checks payment and the castle's limits. Time stands still unless a test moves
 * TimeService.CommandTime. That is shared static state: the constructor sets it before the player
 * is created, and Dispose puts it back to the default. A building is paid first, then its time
 * passes or is skipped, and then CheckUpgradeBuildings or CompleteUpgrade puts the finished
 * building in its place.
 */
namespace Tovari;

[Collection("Masters")]
public sealed class ConstructionTests : IDisposable
{
    private static readonly DateTime start = new(2026, 4, 1, 12, 0, 0, DateTimeKind.Utc);

    private readonly Player player;
    private readonly Field field;

    public ConstructionTests()
    {
        TimeService.CommandTime = start;
        player = SampleBuildings.CreatePlayer();
        field = player.Field;
    }

    public void Dispose() => TimeService.CommandTime = default;

    private UserResources Wallet => player.Resources;

    [Fact]
    public void A_bought_building_stands_when_its_time_is_up()
    {
        var events = new List<string>();
        var mortar = Place(MapType.Mortar);
        mortar.OnPurchaseObservers += () => events.Add("bought");
        mortar.FinishUpgradeObservers += () => events.Add("finished");
        Assert.Equal(BuildingState.NotYetPurchased, mortar.GetBuildingState());

        // Paying takes the gold and the only free builder at once.
        Assert.Equal(MapElement.NO_RESOURCE, mortar.ConfirmPayment(field, mortar, true));
        Assert.Equal((1000 - SampleBuildings.PRICE, 0), (Wallet.GetResourceByType(ResourceType.Gold)!.Amount, Wallet.Builders.Amount));
        // A second confirmation reports nothing missing although no builder is free. The event
        // list at the end shows that it doesn't announce the purchase again.
        Assert.Equal(MapElement.NO_RESOURCE, mortar.ConfirmPayment(field, mortar, true));
        Assert.Equal(SampleBuildings.BuildTime, mortar.GetRemainingBuildTime());
        Assert.Equal(3, mortar.GetInstantCompletionCost());
        Assert.False(mortar.CheckCompletion());

        TimeService.CommandTime = start + SampleBuildings.BuildTime;
        // CheckCompletion gives the builder back, but the building stays under construction until
        // the field replaces it in CheckUpgradeBuildings.
        Assert.True(mortar.CheckCompletion());
        Assert.Equal((BuildingState.UnderConstruction, 1), (mortar.GetBuildingState(), Wallet.Builders.Amount));
        field.CheckUpgradeBuildings(player);
        var finished = field.GetMapElement(mortar.MapPosition)!;
        // The finished building is a new object that takes over the id and the sequence id, so a
        // reference to the old one is outdated and the building must be looked up again.
        Assert.NotSame(mortar, finished);
        Assert.Equal((mortar.GetId(), mortar.FieldSequenceId, BuildingState.Normal), (finished.GetId(), finished.FieldSequenceId, finished.GetBuildingState()));
        Assert.DoesNotContain(mortar, field.MapElements);
        Assert.Equal(["bought", "finished"], events);
    }

    [Fact]
    public void An_upgrade_ends_with_the_next_level_in_the_same_place()
    {
        var cannon = field.GetAnyMapElement<Cannon>()!;
        var position = cannon.MapPosition;
        Assert.Equal(MapElement.NO_RESOURCE, cannon.TryToPayUpgrade());
        cannon.StartUpgrade();
        cannon.InstantlyComplete(true);
        var upgraded = cannon.CompleteUpgrade(player);

        Assert.Equal((1, position, BuildingState.Normal), (upgraded.Level, upgraded.MapPosition, upgraded.GetBuildingState()));
        Assert.Equal(1, Wallet.Builders.Amount);
        // Level 1 is the last level here, so there is no master for a further upgrade and the next
        // CompleteUpgrade throws.
        Assert.Null(upgraded.GetUpgradeMaster());

        // Nothing is lost when there is no further level.
        upgraded.StartUpgrade();
        Assert.Throws<VokCommonException>(() => upgraded.CompleteUpgrade(player));
        Assert.Same(upgraded, field.GetMapElement(position));
    }

    [Fact]
    public void The_answer_names_what_is_missing()
    {
        var gold = Wallet.GetResourceByType(ResourceType.Gold)!;
        var master = MapElement.GetMaster(MapType.Mortar, 0, 0, MapElementMasterType.Normal)!;
        Wallet.Builders.SetAmount(0);
        gold.SetAmount(30);
        // The price is 100 gold and 30 are there, so 70 are missing. Gold is reported first
        // although the builder is missing too.
        Assert.Equal((ResourceType.Gold, 70), MapElement.CanAfford(field, master, null));
        gold.SetAmount(100);
        Assert.Equal((ResourceType.Builders, 0), MapElement.CanAfford(field, master, null));
        // Without a trial wallet, the check takes nothing from the player.
        Assert.Equal(100, gold.Amount);

        // A wallet for trying pays for everything that is tested with it.
        var trial = new UserResources(7);
        trial.GetResourceByType(ResourceType.Gold)!.SetAmount(150);
        Assert.Equal(MapElement.NO_RESOURCE, MapElement.CanAfford(field, master, trial));
        // The first check took 100 of the 150, so 50 are missing now. The failed check still takes
        // the remaining 50, which leaves the trial wallet at 0.
        Assert.Equal((ResourceType.Gold, 50), MapElement.CanAfford(field, master, trial));
        Assert.Equal(0, trial.GetResourceByType(ResourceType.Gold)!.Amount);
    }

    [Fact]
    public void A_cleared_obstacle_waits_for_the_player()
    {
        var obstacle = field.GetAnyMapElement<Obstacle>()!;
        Assert.Empty(field.GetCompletedObstacles());
        obstacle.ConfirmPayment(field, obstacle, true);
        TimeService.CommandTime = start + SampleBuildings.BuildTime;
        Assert.Equal([obstacle], field.GetCompletedObstacles());
        field.CheckUpgradeBuildings(player);
        // Unlike a building, a finished obstacle isn't replaced here. It stays on the list until
        // Destroy takes it off the map.
        Assert.Equal([obstacle], field.GetCompletedObstacles());
        Assert.InRange(obstacle.GetRandomGemAmount(), 1, 3);
        obstacle.Destroy();
        Assert.Null(field.GetMapElement(obstacle.MapPosition));
    }

    [Fact]
    public void The_castle_limits_what_the_shop_sells()
    {
        var mortar = MapElement.GetMaster(MapType.Mortar, 0, 0, MapElementMasterType.Normal)!;
        Assert.False(field.IsMaxPurchases(mortar));
        Assert.Equal(1, field.GetCanPurchasableBuildingCount(master => master == mortar, start));
        Place(MapType.Mortar);
        // The placed mortar isn't paid yet, but it already uses up the limit of 1.
        Assert.True(field.IsMaxPurchases(mortar));
        Assert.Equal(0, field.GetCanPurchasableBuildingCount(master => master == mortar, start));

        var unlocked = field.Castle!.GetUnlockBuildings(start);
        Assert.Equal((1, false), (unlocked[mortar.Id].Count, unlocked[mortar.Id].IsNewBuilding));
        Assert.False(unlocked[(int)VKBuildingType.Wall].IsActive);
        Assert.True(field.IsValidMapElementsCountAndLevel(out var reason), reason);
        Place(MapType.Mortar);
        // The second mortar is put on the same cell as the first and still counts, so the message
        // names 2 placed over 1 allowed.
        Assert.False(field.IsValidMapElementsCountAndLevel(out reason));
        Assert.Contains("が設置数オーバー:2>1", reason);
    }

    private MapElement Place(MapType type)
    {
        var element = field.CreateMapElement(field.Map.GetPosFromXY(20, 20), type, 0, 0, true, true, true)!;
        element.SetSequenceId(field);
        return element;
    }
}

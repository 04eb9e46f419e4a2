namespace Tovari;

[Collection("Masters")]
public class LootTests
{
    private readonly SampleBattle battle = new(SampleBattle.CreateCard(101));

    /// <summary>It keeps the part that its hit points are of all, rounded up.</summary>
    [Fact]
    public void A_storage_loses_its_gold_with_its_hit_points()
    {
        var storage = Build(MapType.ResourceStorage, 1000);
        var stolen = new List<int>();
        storage.StolenResourceEffectObservers += (_, amount) => stolen.Add(amount);
        foreach (var left in (int[])[storage.MaxHp * 2 / 3, storage.MaxHp / 3, 0])
        {
            storage.TryAcceptDamage(storage.Hp - left, null);
            Assert.Equal((left * 1000 + storage.MaxHp - 1) / storage.MaxHp, storage.StoredResources[0].Amount);
        }
        Assert.Equal((3, 1000), (stolen.Count, stolen.Sum()));
        Assert.Equal(1000, battle.Driver.BattleStatus.StolenStorageResources[ResourceType.Gold]);
    }

    [Fact]
    public void Nothing_grows_while_others_fight()
    {
        var mine = Build(MapType.ResourceProduction, 10);
        Assert.IsNotType<TimedResource>(mine.StoredResources[0]);
        Assert.Equal(10, mine.StolenMaximumResources);
    }

    [Fact]
    public void Whoever_fought_for_a_stage_takes_all_he_stole_but_no_trophies()
    {
        ResourceType[] types = [ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk, ResourceType.Trophy];
        var wallet = battle.Attacker.Resources;
        foreach (var (i, type) in types.Index())
        {
            wallet.GetResourceByType(type)!.Initialize(100, 7);
            battle.Driver.BattleStatus.GetStolenResourceByType(type).Initialize(100, 10 + i);
        }
        StagePay.TakeLoot(battle.Attacker, battle.Driver);
        Assert.Equal([17, 18, 19, 7], types.Select(wallet.GetResourceAmountByType));
    }

    private ResourceBuilding Build(MapType type, int amount)
    {
        var field = battle.Field;
        var building = (ResourceBuilding)field.CreateMapElement(
            field.Map.GetPosFromXY(20, 20), type, (int)ResourceType.Gold, 0, false, false, false)!;
        building.ForceNormalState();
        building.StoredResources[0].SetAmount(amount);
        building.InitializeBattleContext();
        return building;
    }
}

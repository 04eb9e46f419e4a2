/*
 * Tests what an attacker takes from resource buildings and what is paid out after a stage or a
 * free battle. Build puts a filled gold building into the field of the shared SampleBattle, and
 * the settlement tests set the stolen or available amounts directly and compare the payout. The
 * tests change static master tables, so the class belongs to the "Masters" collection, whose tests
 * xUnit doesn't run in parallel with each other.
 */
using Velmora;

namespace Tovari;

[Collection("Masters")]
public class LootTests
{
    private readonly SampleBattle battle = new(SampleBattle.CreateCard(101));

    /// <summary>The storage keeps the same share of its gold as of its hit points, rounded up.</summary>
    [Fact]
    public void A_storage_loses_gold_in_proportion_to_its_damage()
    {
        var storage = Build(MapType.ResourceStorage, 1000);
        var stolen = new List<int>();
        storage.StolenResourceEffectObservers += (_, amount) => stolen.Add(amount);
        // Each step deals just enough damage to leave the given hit points: two thirds, one third,
        // then none.
        foreach (var left in (int[])[storage.MaxHp * 2 / 3, storage.MaxHp / 3, 0])
        {
            storage.TryAcceptDamage(storage.Hp - left, null);
            // Adding MaxHp - 1 before the division rounds up. With 133 of 400 hit points left,
            // 332.5 gold becomes (133000 + 399) / 400 = 333.
            Assert.Equal((left * 1000 + storage.MaxHp - 1) / storage.MaxHp, storage.StoredResources[0].Amount);
        }
        // Each of the three hits reports its own share, and the rounded shares must still add up
        // to the full 1000.
        Assert.Equal((3, 1000), (stolen.Count, stolen.Sum()));
        Assert.Equal(1000, battle.BattlePlayer.BattleStatus.StolenStorageResources[ResourceType.Gold]);
    }

    [Fact]
    public void Mines_do_not_produce_during_a_battle()
    {
        var mine = Build(MapType.ResourceProduction, 10);
        // Checks the type of the stored resource, as no time passes in this test.
        Assert.IsNotType<TimedResource>(mine.StoredResources[0]);
        Assert.Equal(10, mine.StolenMaximumResources);
    }

    [Fact]
    public void Loot_of_a_stage_includes_all_stolen_resources_except_trophies()
    {
        ResourceType[] types = [ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk, ResourceType.Trophy];
        var wallet = battle.Attacker.Resources;
        foreach (var (i, type) in types.Index())
        {
            wallet.GetResourceByType(type)!.Initialize(100, 7);
            // Stolen are 10 gold, 11 wheat, 12 milk and 13 trophies. Added to the 7 in the wallet,
            // they give 17, 18 and 19, while the trophies stay at 7.
            battle.BattlePlayer.BattleStatus.GetStolenResourceByType(type).Initialize(100, 10 + i);
        }
        StageSettlement.AddLoot(battle.Attacker, battle.BattlePlayer);
        Assert.Equal([17, 18, 19, 7], types.Select(wallet.GetResourceAmountByType));
    }

    /// <summary>With two buildings, destroying the castle gives two stars and destroying the cannon gives one.</summary>
    [Theory]
    [InlineData(MapType.Cannon, 30, 0)]
    [InlineData(MapType.Castle, 60, 1)]
    public void Free_battles_pay_training_books_per_star_and_ability_books_from_two_stars_on(MapType broken, int training, int books)
    {
        const int Book = 7;
        // The table is static and may still contain entries of other tests.
        Master<CardAbilityMaterialType>.ForceClearAll();
        Master<CardAbilityMaterialType>.Add(Book, SampleTable.Create(static builder => CardAbilityMaterialType.CreateCardAbilityMaterialType(builder, id: Book)));
        var town = new Field();
        foreach (var (x, type) in new[] { (20, MapType.Cannon), (60, MapType.Castle) })
            town.CreateMapElement(town.Map.GetPosFromXY(x, 60), type, 0, 0)!.ForceNormalState();
        var raid = new SampleBattle(town, null, SampleBattle.CreateCard(101));
        // A star pays a third of these 90 training books: 30 for one star, 60 for two. The single
        // ability book added below is paid with two stars but not with one.
        town.User!.Resources.GeneralResource.SetAmount(90);
        town.User.ItemBox.AddItem(ItemBox.CategoryType.CardAbilityMaterial, Book, 1, ResourceChangeReason.UNKNOWN);

        town.MapElements.First(element => element.MapType == broken).Destroy();
        var rewards = FreeBattleSettlement.Settle(raid.Attacker, raid.BattlePlayer, [], default).ConvertAll(static set => set.Reward);
        Assert.Equal((training, books), (rewards.OfType<RewardResource>().Single().Number, rewards.OfType<CardAbilityMaterial>().Sum(static book => book.Number)));
    }

    /// <summary>
    /// The amount is set before the battle context is initialized, because the context takes over
    /// what can be stolen: a mine filled with 10 reports 10 as its maximum.
    /// </summary>
    private ResourceBuilding Build(MapType type, int amount)
    {
        var field = battle.Field;
        var building = (ResourceBuilding)field.CreateMapElement(
            field.Map.GetPosFromXY(20, 20), type, (int)ResourceType.Gold, 0)!;
        building.ForceNormalState();
        building.StoredResources[0].SetAmount(amount);
        building.InitializeBattleContext();
        return building;
    }
}

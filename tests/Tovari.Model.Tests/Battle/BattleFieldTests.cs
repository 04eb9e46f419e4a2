/*
 * Checks how a field and its buildings react to damage, poison, stops, cloning and the end of a
 * battle. The constructor prepares an attacker with one card and ties a BattlePlayer to the
 * defender's field with InitializeBattleContext. The tests then act on buildings directly and
 * advance time with Field.LogicUpdate, without running a whole battle. Dispose clears a static
 * instance so that it does not outlive the test.
 */
namespace Tovari;

[Collection("Masters")]
public sealed class BattleFieldTests : IDisposable
{
    private readonly Player defender = SampleBuildings.CreatePlayer();
    private readonly BattlePlayer battle;

    public BattleFieldTests()
    {
        // The defender is created by a field initializer and so exists before this body runs.
        Master<SkillType>.ForceClearAll();
        Master<SkillType>.Add(0, SampleSkill.Create(0, SkillLogicType.Assault));
        var attacker = new Player { Id = 8, Field = Field.CreateInitialField(8), Resources = new UserResources(8) };
        attacker.Teams.Add(new Team());
        attacker.CreateGeneral(0, 1);
        attacker.Teams[0].CardList.Add(new Card(8, SampleCardType.Create(5000101), 0, 0, [], 1));
        battle = new BattlePlayer(new Scheduler(), null, Field, attacker, new Team(), 5, BattleMode.Single, null, default);
        Field.InitializeBattleContext(battle);
    }

    private Field Field => defender.Field;

    public void Dispose() => RaiserManager.Instance = null;

    [Fact]
    public void A_destroyed_building_leaves_the_map_but_stays_in_the_element_list()
    {
        var cannon = Field.GetAnyMapElement<Cannon>()!;
        var events = new List<string>();
        cannon.DamagedObservers += damage => events.Add("hit " + damage);
        cannon.DestroyObservers += () => events.Add("destroyed");
        Field.MapElementDestroyObservers += element => events.Add(element.MapType + " gone");

        // The cannon starts with 100 hit points: 60 are taken, then a hit of 0 counts as 1, which
        // leaves 39. With ignoreInvalidDamage the hit of 0 is refused instead.
        Assert.True(cannon.TryAcceptDamage(60, null));
        Assert.True(cannon.TryAcceptDamage(0, null));
        Assert.False(cannon.TryAcceptDamage(0, null, ignoreInvalidDamage: true));
        Assert.Equal(39, cannon.Hp);
        Assert.True(cannon.TryAcceptDamage(200000, null));
        Assert.False(cannon.TryAcceptDamage(1, null));

        // A hit is reported as at most 99999, even if 200000 was dealt. Observers of the field
        // hear of the loss before those of the building.
        Assert.Equal(["hit 60", "hit 1", "hit 99999", "Cannon gone", "destroyed"], events);
        Assert.Null(Field.GetMapElement(cannon.MapPosition));
        Assert.Contains(cannon, Field.MapElements);
        Assert.DoesNotContain(cannon, Field.AliveMapElements);
        // Positions count row by row with 84 cells each, so the remainder is x and the quotient is
        // y.
        Assert.True(Field.GetPlacementValue(cannon.MapPosition % 84, cannon.MapPosition / 84) > 0);
    }

    [Fact]
    public void Poison_effects_add_up_and_prevent_healing()
    {
        var cannon = Field.GetAnyMapElement<Cannon>()!;
        // Both strengths and durations add up: 10 + 5 = 15 per step for 3 + 2 = 5 steps, which
        // takes 100 down to 25. The healing of 50 in between has no effect.
        cannon.Poison(3, 10);
        cannon.Poison(2, 5);
        cannon.Heal(null, 50, false);
        Assert.Equal([85, 70, 55, 40, 25, 25], Enumerable.Range(0, 6).Select(_ => RunSecondAndGetHp()));
        Assert.False(cannon.IsPoisoned);
        // Healing works again and gives 75. The cure must wipe out the strength of 100, so that
        // the last poison takes only its own 5 and leaves 70.
        cannon.Heal(null, 50, false);
        cannon.Poison(2, 100);
        cannon.CurePoison();
        cannon.Poison(1, 5);
        Assert.Equal([70, 70, 70], Enumerable.Range(0, 3).Select(_ => RunSecondAndGetHp()));

        cannon.SetInvalidAbnormal(AbnormalType.Poison, true, null);
        cannon.Poison(1, 5);
        Assert.False(cannon.IsPoisoned);

        int RunSecondAndGetHp()
        {
            for (var frame = 0; frame < FieldElement.POISON_SPAN; frame++)
                Field.LogicUpdate();
            return cannon.Hp;
        }
    }

    [Fact]
    public void A_building_stays_stopped_until_all_its_stop_effects_end()
    {
        var cannon = Field.GetAnyMapElement<Cannon>()!;
        var events = new List<bool>();
        cannon.StopObservers += events.Add;
        // The first stop runs out within the five updates, while the one with -1 lasts until
        // UnStop. Observers hear only of the first start and the last end, not of each effect.
        cannon.Stop(true, 2);
        cannon.Stop(true, -1);
        Array.ForEach(new int[5], _ => Field.LogicUpdate());
        Assert.True(cannon.IsStopped);
        cannon.UnStop();
        Assert.Equal([true, false], events);
    }

    [Fact]
    public void Path_finders_are_updated_after_buildings_are_destroyed()
    {
        var finder = Field.GetGridPathFinder(1, 0, typeof(Building), CardElement.None, false);
        var version = finder.Version;
        // The castle is spared so that it is the one building the finder can still lead to.
        foreach (var building in Field.MapElements.OfType<Building>().Where(building => building is not Castle).ToList())
            building.TryAcceptDamage(1000, null);
        for (var frame = 0; frame < 20; frame++)
            Field.LogicUpdate();
        Assert.True(finder.Version > version);
        Assert.Same(Field.Castle, finder.GetNearestMapElementInRange(finder.GetDestination(Field.Map.GetPosFromXY(60, 30), null)));
    }

    [Fact]
    public void After_a_battle_the_base_is_restored_and_can_be_attacked_again()
    {
        Field.GetAnyMapElement<Cannon>()!.TryAcceptDamage(1000, null);
        Field.GetAnyMapElement<Wall>()!.TryAcceptDamage(1000, null);
        // The request for row 6 gives an HQPosition in row 5, while x stays at 0 on the edge of
        // the map.
        var hq = Field.CreateMapElement(Field.Map.GetPosFromXY(0, 6), MapType.HQ, 0, 0, initializeContext: true)!;
        Assert.Same(hq, Field.HQ);
        Assert.Equal(Field.Map.GetPosFromXY(0, 5), Field.HQPosition);
        Assert.Equal((WalkCost.FREE, BattleSide.Attacker), (Field.WalkCostMap[hq.MapPosition], hq.BattleSide));

        // The count of 58 is that of the untouched base, so the destroyed buildings are back and
        // the headquarters is not among them.
        Field.InitializeCommonContext(defender, true, MapElementMasterType.Normal);
        Assert.Equal((58, 58), (Field.MapElements.Count, Field.AliveMapElementCount));
        Assert.All(Field.MapElements, element => Assert.Equal(element.MaxHp, element.Hp));
        Assert.True(Field.IsBuildMode);
        Field.InitializeBattleContext(battle);
        Assert.Null(Field.HQ);
    }

    [Fact]
    public void Cloning_a_field_also_clones_its_elements()
    {
        // The copy is taken before the damage. It still has 58 living elements only if it shares
        // none of them with the original.
        var copy = Field.Clone();
        Field.GetAnyMapElement<Cannon>()!.TryAcceptDamage(1000, null);
        Assert.Equal(58, copy.AliveMapElementCount);
        Assert.All(copy.MapElements, element => Assert.Same(copy, element.Field));
        Assert.True(copy.IsCompatible(copy));
    }
}

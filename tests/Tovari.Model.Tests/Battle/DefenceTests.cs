/*
 * Runs small battles frame by frame and checks what defence buildings, a headquarters ability and
 * a unit's wind do to the units nearby. A test adds elements and units to its SampleBattle,
 * attaches observers if it counts events, calls Run with a number of frames and then compares hit
 * points, which start at 1000. Observers have to be attached before the action they count, as some
 * effects start as soon as a unit is placed. The headquarters tests also change a general in the
 * shared master data.
 */
namespace Tovari;

[Collection("Masters")]
public class DefenceTests
{
    /// <summary>
    /// The cards are shared by the tests of this class, while each test gets its own battle.
    /// </summary>
    private static readonly CardType soldier = SampleBattle.CreateCard(101);
    private static readonly CardType flier = SampleBattle.CreateCard(201, isFlying: true);
    private static readonly CardType ram = SampleBattle.CreateCard(301, CardBranch.Ram);
    private static readonly CardType elephant = SampleBattle.CreateCard(401, CardBranch.WarElephant);

    private readonly SampleBattle battle = new(soldier);

    [Theory]
    [InlineData(MapType.FireArcherTower, false)]
    [InlineData(MapType.Ballista, false)]
    [InlineData(MapType.Railgun, false)]
    [InlineData(MapType.SpearLauncher, false)]
    [InlineData(MapType.TovariMortar, false)]
    [InlineData(MapType.AirDefenceTower, false)]
    [InlineData(MapType.AirDefenceTower, true)]
    [InlineData(MapType.AirDefenceMissile, true)]
    [InlineData(MapType.TeslaTower, true)]
    public void Defence_buildings_damage_near_units_but_not_distant_ones(MapType type, bool isFlying)
    {
        // The near unit is 10 cells to the right of the building's position, the far one 30 cells
        // below it. The far unit must keep exactly 1000 hit points, so a single stray shot within
        // the 300 frames fails the test.
        battle.AddElement(type, 30, 30);
        // This unit is to the right of the building, because AddElement turns a railgun in that direction.
        var near = battle.PlaceUnit(isFlying ? flier : soldier, 40, 32);
        var far = battle.PlaceUnit(isFlying ? flier : soldier, 32, 60);
        battle.Run(300);
        Assert.True(near.Hp < 1000, "The unit near the building wasn't damaged");
        Assert.Equal(1000, far.Hp);
    }

    [Theory]
    [InlineData(BallistaMode.Normal, false, 50)]
    [InlineData(BallistaMode.Fire, false, 10)]
    [InlineData(BallistaMode.Fire, true, 200)]
    public void Fire_arrows_of_a_ballista_do_most_damage_to_rams(BallistaMode mode, bool isRam, int damage)
    {
        // A ballista starts in normal mode, so a single switch leads to fire mode. Fire does 10
        // damage to a soldier instead of 50, but 200 to a ram, and only that last case returns
        // true.
        var ballista = (Ballista)battle.AddElement(MapType.Ballista, 30, 30);
        if (mode == BallistaMode.Fire)
            ballista.SwitchMode();
        Assert.Equal(isRam, ballista.CalculateDamageByUnit(battle.PlaceUnit(isRam ? ram : soldier, 40, 32), out var dealt));
        Assert.Equal(damage, dealt);
    }

    [Fact]
    public void A_railgun_charges_and_then_hits_all_units_in_its_line()
    {
        var railgun = (Railgun)battle.AddElement(MapType.Railgun, 30, 30);
        var shots = new List<string>();
        railgun.ChargeObservers += _ => shots.Add("charge");
        railgun.LaserObservers += _ => shots.Add("beam");
        var near = battle.PlaceUnit(soldier, 40, 33);
        var far = battle.PlaceUnit(soldier, 70, 33);
        var behind = battle.PlaceUnit(soldier, 20, 33);
        // The railgun is still charging after 49 frames. The beam comes in the 50th and takes 50
        // hit points from both units on the right, however far apart they are.
        battle.Run(49);
        Assert.Equal(["charge"], shots);
        battle.Run(1);
        Assert.Equal((950, 950, 1000), (near.Hp, far.Hp, behind.Hp));
        // With these two gone, only the unit behind the railgun is left. Another 200 frames
        // without a new charge show that the railgun doesn't turn by itself and doesn't charge
        // without a unit in its line.
        near.Destroy();
        far.Destroy();
        battle.Run(200);
        Assert.Equal(["charge", "beam"], shots);

        // Four steps turn the railgun from right to left. The following 60 frames leave room for
        // one charge and one beam, so the unit loses 50 hit points once.
        for (var i = 0; i < 4; i++)
            railgun.Rotate();
        battle.Run(60);
        Assert.Equal(950, behind.Hp);
    }

    [Fact]
    public void A_mortar_also_hits_units_next_to_its_target()
    {
        battle.AddElement(MapType.Mortar, 30, 30);
        // The second unit stands one cell beside the first and takes the full 100 damage too. The
        // third, two cells to the right and one below, is already outside the blast.
        Unit[] crowd = [battle.PlaceUnit(soldier, 40, 33), battle.PlaceUnit(soldier, 41, 33), battle.PlaceUnit(soldier, 42, 34)];
        // The loop stops in the frame of the first hit, so the flight time needn't be known and a
        // second shell can't distort the result. It would never end if the mortar didn't hit the
        // first unit.
        while (crowd[0].Hp == 1000)
            battle.Run(1);
        Assert.Equal([900, 900, 1000], crowd.Select(static unit => unit.Hp));
    }

    [Fact]
    public void Spears_hit_elephants_harder_and_do_not_poison_rams()
    {
        battle.AddElement(MapType.SpearLauncher, 30, 30);
        // The three victims stand in a column, at 40, 31 and 40, 33 and 40, 35.
        var victims = new[] { soldier, elephant, ram }.Select((type, i) => battle.PlaceUnit(type, 40, 31 + 2 * i)).ToList();
        battle.Run(25);
        // Within 25 frames the elephant loses 100 hit points and the others 50. The ram takes the
        // normal damage and is only spared the poison.
        Assert.Equal([950, 900, 950], victims.Select(victim => victim.Hp));
        Assert.Equal([true, true, false], victims.Select(victim => victim.IsPoisoned));
    }

    [Fact]
    public void A_missile_ends_without_a_hit_when_its_target_is_destroyed()
    {
        var launcher = (AirDefenceMissile)battle.AddElement(MapType.AirDefenceMissile, 30, 30);
        var fired = new List<IShell>();
        launcher.FireObservers += fired.Add;
        var target = battle.PlaceUnit(flier, 42, 33);
        // One frame is enough for the launcher to fire, but the missile is still on its way, so
        // the target can be destroyed before the impact.
        battle.Run(1);
        var hits = 0;
        var ends = 0;
        fired[0].HitObservers += _ => hits++;
        ((IDestroyable)fired[0]).DestroyObservers += () => ends++;
        target.Destroy();
        battle.Run(2);
        // The missile still has to report its end, exactly once, because observers of its
        // destruction would otherwise keep waiting for it.
        Assert.Equal((0, 1), (hits, ends));
    }

    [Fact]
    public void A_fountain_removes_buffs_once_per_attacker_and_run_and_then_pauses()
    {
        var fountain = (Fountain)battle.AddElement(MapType.Fountain, 30, 30);
        var runs = 0;
        // The observers are attached before any unit is placed, because placing one in range
        // starts a run at once, without a call of Run.
        fountain.StartObservers += () => runs++;
        var stripped = 0;
        battle.Field.InvalidUnitSkillObservers += _ => stripped++;
        var first = battle.PlaceUnit(soldier, 40, 33);
        Assert.True(first.IsExistsExecutingFountainAroundUnit);
        battle.PlaceUnit(soldier, 41, 33);
        // The second soldier arrives during the first run. It loses its buffs too, but doesn't
        // start another run.
        Assert.Equal((1, 2), (runs, stripped));
        battle.Run(10);
        Assert.False(first.IsExistsExecutingFountainAroundUnit);
        // The first run is over after 10 frames. Within the next 12 a second run begins and strips
        // both soldiers again, which makes 2 runs and 4 removals.
        battle.Run(12);
        Assert.Equal((2, 4), (runs, stripped));
    }

    [Theory]
    [InlineData(HqAbilityGeometryType.Circle, true, false)]
    // A line reaches up to the castle, but not beyond it.
    [InlineData(HqAbilityGeometryType.Line, true, true)]
    [InlineData(HqAbilityGeometryType.Fan, false, false)]
    public void A_headquarters_ability_weakens_defenders_within_its_area(HqAbilityGeometryType geometry, bool isBesideReached, bool isFarReached)
    {
        // The ability belongs to the general's shared master object, not to this battle, so it is
        // set before Run processes the creation of the headquarters.
        var general = Master<GeneralType>.Get(SampleBattle.GENERAL_ID);
        general.HqAbilityType = new HqAbilityType
        {
            LogicType = HqAbilityLogicType.AttackDown, GeometryType = geometry, RangeA = 10, RangeB = 20, PowerSeed = 40,
            TargetFinder = new SkillTargetFinder(new SkillTargetFinderConditionAll()),
        };
        // The castle lies at 60, 60.
        Unit[] guards = [PlaceGuard(15, 15), PlaceGuard(11, 17), PlaceGuard(40, 40), PlaceGuard(75, 75)];
        var mortar = (DefenceBuilding)battle.AddElement(MapType.TovariMortar, 14, 12);
        var bomb = (TrapBomb)battle.AddElement(MapType.TrapBomb, 12, 12);
        battle.BattlePlayer.EventRecorder.Add(new HQCreationEvent(battle.Field.Map.GetPosFromXY(8, 8), -1));
        battle.Run(10);
        // A guard within the area drops from 100 to 60 with a PowerSeed of 40, and one outside
        // keeps 100. The mortar and the bomb are near enough to be weakened by each shape, so
        // their values don't depend on the case.
        Assert.Equal([60, isBesideReached ? 60 : 100, isFarReached ? 60 : 100, 100], guards.Select(static unit => unit.AbilityValue.Value));
        Assert.Equal((30, 6), (mortar.AttackDamage, bomb.AttackDamageValue!.Value));
    }

    [Fact]
    public void A_headquarters_ability_ignores_traps_that_are_being_upgraded()
    {
        // The upgrade has to be running before the battle begins, so this test prepares its own
        // field and doesn't use the shared battle fixture.
        var field = new Field();
        var trap = field.CreateMapElement(field.Map.GetPosFromXY(12, 12), MapType.TrapBall, 0, 0)!;
        trap.StartUpgrade();
        var siege = new SampleBattle(field, null, soldier);
        Master<GeneralType>.Get(SampleBattle.GENERAL_ID).HqAbilityType = new HqAbilityType
        {
            LogicType = HqAbilityLogicType.AttackDown, GeometryType = HqAbilityGeometryType.Circle, RangeA = 20, PowerSeed = 40,
            TargetFinder = new SkillTargetFinder(new SkillTargetFinderConditionAll()),
        };
        // The trap is less than 6 cells from the headquarters and the circle reaches 20, so
        // distance can't be what keeps the effect away.
        var effectCount = 0;
        trap.AddSkillEffectObservers += _ => effectCount++;
        siege.BattlePlayer.EventRecorder.Add(new HQCreationEvent(field.Map.GetPosFromXY(8, 8), -1));
        siege.Run(10);
        Assert.Equal(0, effectCount);
    }

    [Fact]
    public void A_deserialized_target_finder_applies_its_conditions()
    {
        // The tree accepts an element that is a defending ram, or a cannon, or a trap. Nesting And
        // within Or checks that inner conditions survive serialization as well.
        var condition = new SkillTargetFinderConditionOr
        {
            Conditions =
            {
                new SkillTargetFinderConditionAnd
                {
                    Conditions = { new SkillTargetFinderConditionBattleSide(BattleSide.Defence), new SkillTargetFinderConditionBranch(CardBranch.Ram) },
                },
                new SkillTargetFinderConditionBuildingType(VKBuildingType.Cannon),
                new SkillTargetFinderConditionClass(typeof(Trap)),
            },
        };
        var finder = SerializeUtils.GetObject<SkillTargetFinder>(SerializeUtils.GetByteArray(new SkillTargetFinder(condition)))!;
        // Each accepted element satisfies exactly one branch. The bomb is found through the class
        // Trap, so derived classes count.
        FieldElement[] accepted = [battle.PlaceUnit(ram, 10, 10, BattleSide.Defence), battle.AddElement(MapType.Cannon, 30, 30), battle.AddElement(MapType.TrapBomb, 40, 30)];
        // These are near misses: a ram that isn't on the defending side, a defender that isn't a
        // ram, and a building of another type.
        FieldElement[] others = [battle.PlaceUnit(ram, 10, 10), PlaceGuard(10, 10), battle.AddElement(MapType.Mortar, 20, 30)];
        Assert.Equal(accepted, finder.Calculate(others.Concat(accepted)));
    }

    [Fact]
    public void A_wind_damages_units_in_front_and_pushes_flying_ones_farther()
    {
        var sweeper = battle.PlaceUnit(SampleBattle.CreateCard(501, maxRange: 8, targetRange: 3, subAbility: 4), 20, 20);
        var front = battle.PlaceUnit(soldier, 24, 20, BattleSide.Defence);
        var flying = battle.PlaceUnit(flier, 24, 20, BattleSide.Defence);
        var behind = battle.PlaceUnit(soldier, 18, 20, BattleSide.Defence);
        // The wind is triggered directly and aims at the soldier on the right. The flier on the
        // same cell is hit as well, without being passed.
        sweeper.SweptUnit(front);
        // The greatest x is recorded in each frame, because the units may walk on after the push
        // and their final positions would say little. Starting from 24, the soldier gets to 26 and
        // the flier to 28.
        var furthest = (Walker: 0, Flier: 0);
        for (var frame = 0; frame < 200; frame++)
        {
            battle.Run(1);
            furthest = (Math.Max(furthest.Walker, front.Position.x.ToInt()), Math.Max(furthest.Flier, flying.Position.x.ToInt()));
        }
        Assert.Equal((900, 900, 1000), (front.Hp, flying.Hp, behind.Hp));
        Assert.Equal((26, 28), furthest);
    }

    private Unit PlaceGuard(int x, int y) => battle.PlaceUnit(soldier, x, y, BattleSide.Defence);
}

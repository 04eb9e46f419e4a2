/*
 * Exercises the traps of a defended field: when they react, whom they hurt and what is left of
 * them. Most tests build a trap at (30, 30) with CreateTrap, which records its notifications in
 * the events list, then place units nearby and run the battle. The order and number of the
 * recorded texts show how far the trap has gone. The tests of unfinished towers prepare a field
 * first and then create a battle on it.
 */
namespace Tovari;

[Collection("Masters")]
public class TrapTests
{
    // A spring trap throws units with a total mana of up to 50, so at most two of these soldiers.
    private static readonly CardType soldier = SampleBattle.CreateCard(101, mana: 20);
    private static readonly CardType flier = SampleBattle.CreateCard(201, isFlying: true);
    private static readonly CardType rider = SampleBattle.CreateCard(301, CardBranch.Cavalry);

    private readonly SampleBattle battle = new(soldier);
    private readonly List<string> events = [];

    [Fact]
    public void A_flying_unit_reveals_a_ground_trap_without_triggering_it()
    {
        CreateTrap(MapType.TrapBomb);
        battle.PlaceUnit(flier, 33, 30);
        battle.Run(100);
        Assert.Equal(["touched"], events);
        battle.PlaceUnit(soldier, 33, 31);
        // The trap was already revealed by the flier, so it isn't touched a second time. It shows
        // itself within 51 frames and explodes in the next one.
        battle.Run(51);
        Assert.Equal(["touched", "disarmed: False"], events);
        battle.Run(1);
        Assert.Equal(["touched", "disarmed: False", "exploded"], events);
    }

    [Fact]
    public void A_trap_breaker_disarms_a_trap_triggered_in_the_same_frame()
    {
        CreateTrap(MapType.TrapBomb);
        battle.PlaceUnit(soldier, 33, 30);
        var breaker = battle.PlaceUnit(soldier, 40, 30);
        // This entry applies only to spring traps and must not disarm the bomb. The second entry
        // names no trap type, and its range of 10 just covers the distance to the trap.
        breaker.BreakTrapStatusSet.Add(new BreakTrapStatus { TargetTrapType = VKBuildingType.TrapSpring, Range = 10 });
        breaker.BreakTrapStatusSet.Add(new BreakTrapStatus { Range = 10 });
        battle.Run(100);
        Assert.Equal(["touched", "disarmed: True"], events);
    }

    [Fact]
    public void Area_traps_are_inactive_during_the_tutorial()
    {
        battle.Attacker.TutorialData.CurrentStep = default;
        var trap = CreateTrap(MapType.TrapBomb);
        battle.PlaceUnit(soldier, 33, 30);
        battle.Run(100);
        Assert.Empty(events);
        // Triggered directly, the trap reacts even during the tutorial, but the second call has no
        // further effect.
        trap.ExecuteTouchEvent();
        trap.ExecuteTouchEvent();
        Assert.Equal(["touched"], events);
    }

    [Fact]
    public void The_fire_of_a_bomb_trap_deals_damage_25_times()
    {
        CreateTrap(MapType.TrapBomb);
        var walker = battle.PlaceUnit(soldier, 33, 31);
        var horse = battle.PlaceUnit(rider, 34, 31);
        var engine = battle.PlaceUnit(SampleBattle.CreateCard(401, CardBranch.Ram), 33, 32);
        // Stops in the frame of the first burn, so that a single portion of damage can be compared
        // between the soldier and the ram.
        while (walker.Hp == 1000)
            battle.Run(1);
        // Rams take twenty times the damage from fire.
        Assert.Equal((1000 - 10, 1000 - 20 * 10), (walker.Hp, engine.Hp));
        // Long enough for the fire to burn out. The soldier loses 25 * 10 = 250 points, while the
        // rider loses all of its points to the same fire.
        battle.Run(400);
        Assert.Equal((1000 - 25 * 10, false), (walker.Hp, horse.IsAlive));
    }

    [Fact]
    public void A_spring_trap_throws_only_the_nearest_units_and_no_riders()
    {
        CreateTrap(MapType.TrapSpring);
        var horse = battle.PlaceUnit(rider, 31, 31);
        // The limit is 50 mana. The rider is nearer but is ignored; the soldiers at x = 32 and 33
        // use 40. The third soldier would bring the sum to 60 and is skipped, while the light unit
        // behind it, with 10, still fits exactly.
        Unit[] walkers = [.. Enumerable.Range(32, 3).Select(x => battle.PlaceUnit(soldier, x, 31))];
        var light = battle.PlaceUnit(SampleBattle.CreateCard(401, mana: 10), 34, 32);
        battle.Run(60);
        Assert.True(horse.IsAlive);
        Assert.Equal([false, false, true], walkers.Select(walker => walker.IsAlive));
        Assert.False(light.IsAlive);
    }

    [Fact]
    public void The_last_task_of_the_scheduler_takes_the_place_of_a_used_spring_trap()
    {
        var trap = CreateTrap(MapType.TrapSpring);
        battle.PlaceUnit(soldier, 33, 31);
        battle.Run(60);
        var ran = "";
        // These tasks run in every frame and are registered after the trap's own task, so their
        // letters show the order in which the scheduler calls them.
        foreach (var name in "abc")
            battle.BattlePlayer.Scheduler.AddTask(1, () => ran += name);
        // The text is cleared before each frame, so after the loop it holds only the calls of the
        // frame in which the trap disappeared.
        for (; trap.IsAlive; battle.Run(1))
            ran = "";
        Assert.Equal("abc", ran);
        battle.Run(1);
        // In the frame of the removal the order is still "abc". Afterwards c has moved from the
        // end into the freed place ahead of a and b, so the next frame adds "cab".
        Assert.Equal("abccab", ran);
    }

    [Fact]
    public void A_triggered_tesla_trap_becomes_a_tower_that_attacks()
    {
        var trap = CreateTrap(MapType.TeslaTrap);
        var walker = battle.PlaceUnit(soldier, 35, 31);
        battle.Run(50);
        // The trap doesn't change at once: after 50 frames it is still there, and the tower
        // replaces it only later.
        Assert.True(trap.IsAlive);
        battle.Run(200);
        Assert.False(trap.IsAlive);
        Assert.Single(battle.Field.MapElements.OfType<TeslaTower>());
        Assert.True(walker.Hp < 1000);
    }

    [Fact]
    public void A_risen_tesla_tower_does_not_prevent_the_placement_of_units_near_it()
    {
        var (field, beside) = (battle.Field, battle.Field.Map.GetPosFromXY(34, 31));
        battle.AddElement(MapType.Wall, 26, 30);
        var trap = CreateTrap(MapType.TeslaTrap);
        Assert.False(field.IsPlaceable(beside));
        battle.PlaceUnit(soldier, 35, 31);
        while (trap.IsAlive)
            battle.Run(1);
        // The tower no longer blocks the cells around it. The cell (28, 31) is also close to the
        // wall, whose share of 1 must remain when that of the trap is removed.
        Assert.Equal((true, 1), (field.IsPlaceable(beside), field.GetPlacementValue(28, 31)));
        // Destroying the tower must not change the placement values again, since those of the trap
        // were already taken back when it rose.
        Assert.Single(field.MapElements.OfType<TeslaTower>()).TryAcceptDamage(99999, null);
        Assert.True(field.IsPlaceable(beside));
    }

    [Fact]
    public void A_tesla_tower_under_construction_is_visible_and_does_not_attack()
    {
        var field = new Field();
        var trap = field.CreateMapElement(field.Map.GetPosFromXY(30, 30), MapType.TeslaTrap, 0, 0)!;
        trap.ForceChangeState(BuildingState.UnderConstruction);
        trap.InstantlyComplete(false);
        // A negative shortcut moves the end of the work further away, so the trap is still
        // unfinished when the battle is created on this field.
        trap.ShortcutBuildingTime(-SampleBuildings.BuildTime, false);
        var siege = new SampleBattle(field, null, soldier);
        var tower = Assert.Single(field.MapElements.OfType<TeslaTower>());
        // The tower takes the place of the trap right at the start of the battle, and this
        // replacement doesn't count as destruction for the attacker.
        Assert.Equal((false, true, 0), (trap.IsAlive, tower.IsAlive, siege.BattlePlayer.BattleResult.CurrentValue));
        var walker = siege.PlaceUnit(soldier, 35, 31);
        // In the tests with a finished trap, 250 frames are enough for the walker to be hurt, so
        // an active tower would show here.
        siege.Run(300);
        Assert.Equal(1000, walker.Hp);
        tower.TryAcceptDamage(99999, null);
        Assert.Equal(50, siege.BattlePlayer.BattleResult.CurrentValue);
    }

    [Fact]
    public void A_tesla_trap_whose_upgrade_has_just_ended_is_hidden_and_rises_only_once()
    {
        var field = new Field();
        var trap = field.CreateMapElement(field.Map.GetPosFromXY(30, 30), MapType.TeslaTrap, 0, 0)!;
        trap.ForceChangeState(BuildingState.Upgrading);
        trap.InstantlyComplete(false);
        // Here the work is complete when the battle is created, so the trap starts hidden and not
        // as a tower.
        var siege = new SampleBattle(field, null, soldier);
        Assert.True(trap.IsAlive);
        var walker = siege.PlaceUnit(soldier, 35, 31);
        siege.Run(250);
        Assert.Single(field.MapElements.OfType<TeslaTower>());
        Assert.True(walker.Hp < 1000);
    }

    [Fact]
    public void An_ambush_releases_its_units_and_an_empty_one_stays_hidden()
    {
        var empty = (TrapAmbush)CreateTrap(MapType.TrapAmbush);
        battle.PlaceUnit(soldier, 33, 31);
        battle.Run(60);
        Assert.Empty(events);

        // Added without CreateTrap, so this ambush writes nothing to the events list, which was
        // checked for the empty one above.
        var trap = (TrapAmbush)battle.AddElement(MapType.TrapAmbush, 50, 30);
        trap.Card = new Card(8, SampleBattle.CreateCard(501, units: 3), 0, 0, [], 50);
        battle.BattlePlayer.EventRecorder.Add(new HQCreationEvent(battle.Field.Map.GetPosFromXY(4, 4), battle.BattlePlayer.Scheduler.GameTime));
        battle.PlaceUnit(soldier, 53, 31);
        battle.Run(80);
        var defenders = battle.Field.Units[BattleSide.Defence].All.ToList();
        Assert.Equal(3, defenders.Count);
        Assert.All(defenders, unit => Assert.True((unit.Position - trap.Position).Magnitude < 4));
        battle.Run(500);
        // The ambush that released its units is used up. The empty one was never triggered and
        // remains on the field.
        Assert.Equal((true, false), (empty.IsAlive, trap.IsAlive));
    }

    [Fact]
    public void An_air_trap_missile_also_damages_units_around_its_target()
    {
        CreateTrap(MapType.AirDefenseTrap);
        var bird = battle.PlaceUnit(flier, 33, 31);
        var below = battle.PlaceUnit(soldier, 34, 31);
        battle.Run(2);
        battle.PlaceUnit(soldier, 70, 70);
        battle.Run(100);
        // The missile is aimed at the flier, but the soldier one cell away loses the same 10
        // points, although it walks on the ground.
        Assert.Equal((990, 990), (bird.Hp, below.Hp));
        Assert.Equal("exploded", events[^1]);
    }

    [Fact]
    public void A_ball_trap_rolls_toward_units_in_its_path_and_off_the_field()
    {
        var ball = (TrapBall)CreateTrap(MapType.TrapBall);
        // This unit is near in x but ten rows away, outside the path, so the ball has to stay at
        // rest.
        battle.PlaceUnit(soldier, 33, 40);
        battle.Run(5);
        Assert.False(ball.IsMoving);
        var stepped = battle.PlaceUnit(soldier, 28, 31);
        var beside = battle.PlaceUnit(soldier, 10, 33);
        var heavy = battle.PlaceUnit(SampleBattle.CreateCard(501, CardBranch.HeavySoldier), 10, 31);
        battle.Run(5);
        // The units in the path stand at smaller x, so the ball starts to roll that way, which is
        // direction 3.
        Assert.Equal((true, 3), (ball.IsMoving, ball.GetDirection()));
        battle.Run(400);
        Assert.Equal((false, 1000), (ball.IsAlive, beside.Hp));
        // Both units in the path are hit, the heavy soldier less hard. The unit two rows beside it
        // keeps all its points.
        Assert.True(stepped.Hp < heavy.Hp && heavy.Hp < 1000);
    }

    [Fact]
    public void A_ball_trap_looks_for_free_cells_again_only_when_a_unit_moves()
    {
        // The walls stand on both sides of the trap and block its way until they are destroyed
        // below.
        MapElement[] walls = [battle.AddElement(MapType.Wall, 32, 30), battle.AddElement(MapType.Wall, 28, 30)];
        var ball = (TrapBall)CreateTrap(MapType.TrapBall);
        foreach (var wall in walls)
        {
            wall.TryAcceptDamage(99999, null);
            battle.Run(1);
        }
        // The frames after the destruction of the walls contain no unit. The arrival of this one
        // must make the ball check its surroundings again and start within a single frame.
        battle.PlaceUnit(soldier, 26, 30);
        battle.Run(1);
        Assert.True(ball.IsMoving);
    }

    private Trap CreateTrap(MapType type)
    {
        var trap = (Trap)battle.AddElement(type, 30, 30);
        trap.TrapTouchedObservers += () => events.Add("touched");
        trap.ShowObservers += isDisarmed => events.Add("disarmed: " + isDisarmed);
        trap.ExplodeObservers += () => events.Add("exploded");
        return trap;
    }
}

/*
 * Checks how units move and choose targets: travel times, sliding along buildings, forced moves,
 * jumps over walls, position estimates and the change of targets. Units from PlaceUnit carry a
 * ControlledAlgorithm that goes where the test sends it, and a test that needs real behaviour
 * replaces this algorithm or creates the unit through the field. After a change of algorithm or
 * goal, CalculateDestination makes the unit plan anew, and battle.Run then advances the frames.
 * Positions are fixed-point numbers, so results can be compared exactly.
 */
namespace Tovari;

[Collection("Masters")]
public class UnitMovementTests
{
    private static readonly CardType soldier = SampleBattle.CreateCard(101);
    private static readonly CardType flyer = SampleBattle.CreateCard(201, isFlying: true);

    private readonly SampleBattle battle = new(soldier, flyer);

    [Fact]
    public void The_assault_speed_bonus_also_applies_to_late_units()
    {
        Master<SkillType>.ForceClearAll();
        Master<SkillType>.Add(1, SampleSkill.Create(1, SkillLogicType.Assault, "20", "300", "7", "90", "10"));
        var charge = AssaultSkillLogic.Create(battle.BattlePlayer);
        // The third and fourth parameters supply the rate and its maximum. The minimum is 0 and
        // does not come from the fifth parameter, 10.
        Assert.Equal((7, 0, 90), (charge.SpeedUpRateLate, charge.SpeedUpRateLateMin, charge.SpeedUpRateLateMax));
    }

    /// <summary>
    /// The numbers go round in steps of 45 degrees, from 0 at positive y through 2 at positive x to
    /// 4 at negative y and 6 at negative x.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0)]
    [InlineData(1, 1, 1)]
    [InlineData(1, 0, 2)]
    [InlineData(1, -1, 3)]
    [InlineData(0, -1, 4)]
    [InlineData(-1, -1, 5)]
    [InlineData(-1, 0, 6)]
    [InlineData(-1, 1, 7)]
    public void Movement_vectors_map_to_eight_directions(int x, int y, int facing) =>
        Assert.Equal(facing, Unit.CalculateDirection(FixedPoint.Create(x), FixedPoint.Create(y), -2, -2));

    [Fact]
    public void A_movement_takes_the_calculated_time_and_ends_exactly_at_its_goal()
    {
        var unit = battle.PlaceUnit(soldier, 20, 20);
        var goal = unit.Position + new VectorFixedPoint2(FixedPoint.CreateFromRaw(384), FixedPoint.ZERO);
        Send(unit, goal);
        // The soldier covers 16 raw units per frame, so 384 raw units take 384 / 16 = 24 frames.
        Assert.Equal(24, unit.GoalTime - unit.Time);
        battle.Run(23);
        // One frame before the goal time, the unit must still be on its way. This catches a
        // movement that ends too early.
        Assert.NotEqual(goal, unit.Position);
        battle.Run(1);
        Assert.Equal((goal, 2), (unit.Position, unit.GetDirection()));
        Assert.Equal(FixedPoint.CreateFromRaw(384), unit.MovedDistance);
    }

    [Fact]
    public void Charging_units_move_on_when_no_building_is_left()
    {
        // Without the castle, the unit has no building to charge at and needs another goal.
        battle.Field.Castle!.Destroy();
        var charger = new Card(8, SampleBattle.CreateCard(301, role: CardRole.AssaultAttacker), 0, 0, [], 99);
        // This unit doesn't come from PlaceUnit, so no test algorithm steers it. It must find a
        // destination by itself.
        var unit = battle.Field.CreateUnit(new(20, 20), charger, BattleSide.Attacker, false, false);
        battle.Run(100);
        Assert.NotEqual(new(20, 20), unit.Position);
    }

    /// <summary>No path finders to buildings are prepared for cards that prefer graves. Their units must still be able to move.</summary>
    [Theory]
    [InlineData(CardRole.Attacker, false)]
    [InlineData(CardRole.Poisoner, true)]
    public void Units_that_prefer_graves_move_on_when_there_are_none(CardRole role, bool isFlying)
    {
        var type = SampleBattle.CreateCard(302, favorite: CardFavorite.Grave, role: role, maxRange: 2, isFlying: isFlying);
        var unit = battle.Field.CreateUnit(new(20, 20), new Card(8, type, 0, 0, [], 99), BattleSide.Attacker, false, false);
        battle.Run(100);
        Assert.NotEqual(new(20, 20), unit.Position);
    }

    [Fact]
    public void Walking_units_slide_along_buildings_and_flying_units_cross_them()
    {
        var mortar = battle.Field.CreateMapElement(battle.Field.Map.GetPosFromXY(24, 20), MapType.Mortar, 0, 0)!;
        var walker = battle.PlaceUnit(soldier, 22, 19);
        var bird = battle.PlaceUnit(flyer, 22, 19);
        var offset = new VectorFixedPoint2(FixedPoint.CreateFromRaw(200), FixedPoint.CreateFromRaw(250));
        foreach (var unit in (Unit[])[walker, bird])
        {
            for (var i = 0; i < 200; i++)
            {
                // The goal is moved ahead of the unit in every frame, so the unit never arrives
                // and keeps pressing diagonally against the mortar.
                Send(unit, unit.Position + offset);
                battle.Run(1);
                // The cell is checked after each frame, because a walker that cuts through a
                // corner for a moment would look fine at the end. Flying units are exempt.
                Assert.True(unit.IsFlying || battle.Field.IsRoom(unit.MapPosition), $"The unit is in a blocked cell in frame {i}: {unit.Position}");
            }
        }
        // The bird flies straight on and gets further in x. The walker loses x while it slides,
        // but must have passed the mortar's lower edge instead of getting stuck.
        Assert.True(bird.Position.x > walker.Position.x && walker.Position.y > mortar.GetBottomRightPosition().y);
    }

    [Theory]
    [InlineData(CardRole.Charm)]
    [InlineData(CardRole.Poisoner)]
    [InlineData(CardRole.Stopper)]
    public void Of_two_equally_near_enemies_the_one_that_came_first_is_the_target(CardRole role)
    {
        battle.Field.Castle!.Destroy();
        var unit = battle.PlaceUnit(SampleBattle.CreateCard(301, role: role, subAbility: 1), 20, 20);
        Unit[] enemies = [battle.PlaceUnit(soldier, 23, 21, BattleSide.Defence), battle.PlaceUnit(soldier, 21, 23, BattleSide.Defence)];
        // The products in the distances must have fractions, so that differences in rounding become visible.
        var (far, near) = (FixedPoint.CreateFromRaw(868), FixedPoint.ONE);
        // Both enemies get the same two offsets with x and y swapped. Their distances are equal
        // only if each product is rounded in the same way, whichever axis it belongs to.
        enemies[0].ForceMove(unit.Position + new VectorFixedPoint2(far, near));
        enemies[1].ForceMove(unit.Position + new VectorFixedPoint2(near, far));
        // The algorithm is created after the enemies have reached their final places, so its first
        // choice of a target already sees the tie.
        unit.Algorithm = CardTypeExtension.CreateAlgorithm(unit, CardFavorite.Any);
        unit.CalculateDestination();
        Assert.Same(enemies[0], unit.Algorithm.CurrentTarget);
    }

    [Fact]
    public void A_unit_keeps_targeting_a_flying_enemy_that_crosses_a_building()
    {
        battle.AddElement(MapType.Mortar, 30, 30);
        var prey = battle.PlaceUnit(flyer, 29, 29, BattleSide.Defence);
        // The straight line from (29, 29) to (36, 36) leads across the mortar at (30, 30), where a
        // walking unit could not stand.
        Send(prey, new(36, 36));
        var hunter = battle.PlaceUnit(SampleBattle.CreateCard(301), 25, 31);
        hunter.Algorithm = CardTypeExtension.CreateAlgorithm(hunter, CardFavorite.OtherSideUnit);
        hunter.CalculateDestination();
        battle.Run(300);
        Assert.Same(prey, hunter.Algorithm.CurrentTarget);
    }

    [Fact]
    public void A_hunter_follows_a_flying_enemy_again_after_it_has_left_the_top_of_a_building()
    {
        var prey = battle.PlaceUnit(flyer, 0, 0, BattleSide.Defence);
        // The prey is put on top of the castle before the hunter exists, so the hunter starts with
        // an enemy that it cannot reach on foot.
        Blow(prey, battle.Field.Castle!.Position);
        var hunter = battle.PlaceUnit(SampleBattle.CreateCard(301), 40, 60);
        hunter.Algorithm = CardTypeExtension.CreateAlgorithm(hunter, CardFavorite.Barracks);
        hunter.CalculateDestination();
        battle.Run(50);
        var start = hunter.Position;
        Blow(prey, new(60, 30));
        battle.Run(100);
        // The prey is now at y = 30 and the hunter started from y = 60, so following it means that
        // y falls. Two cells of tolerance rule out small shifts.
        Assert.True(hunter.Position.y < start.y - 2, $"The hunter at {hunter.Position} didn't follow the enemy");

        // Pushes a unit to the goal at 8 cells per frame, so 20 frames suffice for 160 cells. The
        // goal also becomes its destination, or else the unit would head elsewhere after the push.
        void Blow(Unit unit, VectorFixedPoint2 goal)
        {
            ((SampleBattle.ControlledAlgorithm)unit.Algorithm).Destination = goal;
            unit.ForciblyMove((goal - unit.Position).Normalized, FixedPoint.Create(8), (goal - unit.Position).Magnitude);
            battle.Run(20);
        }
    }

    [Theory]
    [InlineData(false)]
    // A healed unit can be hurt again, so the hunter keeps it as its target.
    [InlineData(true)]
    public void Units_drop_targets_that_cannot_die_but_keep_healed_ones(bool isHeal)
    {
        var prey = battle.PlaceUnit(soldier, 30, 30, BattleSide.Defence);
        // Damage can't push an undying unit below 1 hit point. At that point, attacking it
        // achieves nothing.
        prey.SetUndying(true);
        if (isHeal)
            prey.TryAcceptDamage(1000, null);
        var hunter = battle.PlaceUnit(SampleBattle.CreateCard(301), 25, 30);
        hunter.Algorithm = CardTypeExtension.CreateAlgorithm(hunter, CardFavorite.Barracks);
        hunter.CalculateDestination();
        // This enemy is 3 cells from the hunter and the prey 5, but it arrives after the choice
        // was made. Its arrival alone must not change the target.
        var nearer = battle.PlaceUnit(soldier, 22, 30, BattleSide.Defence);
        Assert.Same(prey, hunter.Algorithm.CurrentTarget);
        if (isHeal)
            prey.Heal(null, 10, false);
        else
            prey.TryAcceptDamage(1000, null);
        // No frame runs between the hit or the healing and this check, so the hunter must react to
        // the event itself.
        Assert.Same(isHeal ? prey : nearer, hunter.Algorithm.CurrentTarget);
    }

    [Fact]
    public void Predicted_unit_positions_never_leave_the_map()
    {
        var unit = battle.PlaceUnit(soldier, 82, 20);
        Send(unit, new(FixedPoint.CreateFromRaw(21503), unit.Position.y));
        // The unit has a destination but hasn't moved yet, so the estimate is its present
        // position.
        Assert.Equal(unit.Position, unit.GetPositionEstimate(40, 5));
        battle.Run(1);
        // Predictions are dampened: 40 frames count as 22.
        Assert.Equal(unit.Position.x.GetRaw() + 22 * 16, unit.GetPositionEstimate(40, 5).x.GetRaw());
        battle.Run(10);
        // So close to the edge, a long prediction would end outside the map. The estimate then
        // falls back to the current position.
        Assert.Equal(unit.Position, unit.GetPositionEstimate(200, 9));
    }

    [Fact]
    public void A_forcibly_moved_unit_is_stopped_only_for_a_while()
    {
        var unit = battle.PlaceUnit(soldier, 20, 20);
        var start = unit.Position;
        // The arguments are direction, distance per frame and total distance: 4 cells at 1 per
        // frame take 4 frames.
        unit.ForciblyMove(new(1, 0), FixedPoint.ONE, FixedPoint.Create(4));
        battle.Run(4);
        Assert.Equal(start + new VectorFixedPoint2(4, 0), unit.Position);
        // The unit collection keeps its own record of positions, which must follow forced moves
        // too.
        Assert.Equal(unit.MapPosition, battle.Field.Units[BattleSide.Attacker].WhereIs(unit));
        // The unit remains stopped after the push has ended, and is released within the next 8
        // frames.
        Assert.True(unit.IsStopped);
        battle.Run(8);
        Assert.False(unit.IsStopped);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_unit_that_was_blown_over_a_wall_plans_a_new_path_on_the_other_side(bool isTemporary)
    {
        // Walls are two cells wide, so steps of 2 leave no gap. The row ends before x = 50 and the
        // cannon stands at x = 60, so there is a way around it.
        for (var x = 10; x < 50; x += 2)
            battle.AddElement(MapType.Wall, x, 24);
        var unit = battle.PlaceUnit(soldier, 20, 21);
        var behaviour = new FlareAlgorithm(unit, battle.AddElement(MapType.Cannon, 60, 20));
        // The same behaviour runs once directly and once inside an overriding algorithm, as both
        // must notice the push.
        unit.Algorithm = isTemporary ? new OverrideAttackerAlgorithm(unit, behaviour) : behaviour;
        unit.CalculateDestination();
        unit.ForciblyMove(new(0, 1), FixedPoint.ONE, FixedPoint.Create(8));
        battle.Run(20);
        // The push takes the unit from y = 21 to 29. A destination in row 29 shows that the path
        // starts at the new place and doesn't lead back over the wall.
        Assert.Equal((false, -1, 29), (unit.IsStopped, unit.JumpStartTime, unit.Destination.y.ToInt()));
    }

    [Fact]
    public void Wall_jumpers_follow_enemies_over_walls()
    {
        var type = SampleBattle.CreateCard(101, role: CardRole.WallJumper);
        var siege = new SampleBattle(type);
        // This wall spans the whole height of the field, so the enemy can't be reached by walking
        // around it.
        for (var y = 0; y < Field.EXPECTED_HEIGHT; y += 2)
            siege.AddElement(MapType.Wall, 24, y);
        var (jumper, enemy) = (siege.PlaceUnit(type, 20, 20), siege.PlaceUnit(soldier, 30, 20, BattleSide.Defence));
        jumper.Algorithm = new SurfaceAttackerAlgorithm<Building>.AStar(jumper, enemy);
        jumper.CalculateDestination();
        siege.Run(300);
        Assert.True(enemy.Hp < 1000, $"The jumper at {jumper.Position} hasn't damaged the enemy");
        // Undamaged walls prove that the unit jumped over them instead of breaking through.
        Assert.All(siege.Field.MapElements.OfType<Wall>(), static wall => Assert.False(wall.IsDamaged));
    }

    [Fact]
    public void A_frame_without_new_or_dying_units_allocates_no_memory()
    {
        // An attack of 1 keeps the castle alive during the measurement, since a death may allocate
        // memory.
        var weakling = SampleBattle.CreateCard(301, attack: 1);
        for (var i = 0; i < 20; i++)
        {
            var unit = battle.PlaceUnit(weakling, 20 + i, 20);
            if (i % 2 == 0)
                Send(unit, new(30 + i, 70));
            else
                ((SampleBattle.ControlledAlgorithm)unit.Algorithm).AttackTarget = battle.Field.Castle;
        }
        // These frames let one-time allocations happen before the measurement starts.
        battle.Run(60);
        Assert.Equal(0, Allocations.MeasureBytes(() => battle.Run(50)));
        // Makes sure that the measured frames weren't idle: the castle has been attacked, but
        // still stands.
        Assert.True(battle.Field.Castle!.IsAlive && battle.Field.Castle.IsDamaged);
    }

    /// <summary>
    /// Works only while the unit still has its ControlledAlgorithm; otherwise the cast throws. The
    /// goal must be set before CalculateDestination, which plans with it.
    /// </summary>
    private static void Send(Unit unit, VectorFixedPoint2 goal)
    {
        ((SampleBattle.ControlledAlgorithm)unit.Algorithm).Destination = goal;
        unit.CalculateDestination();
    }
}

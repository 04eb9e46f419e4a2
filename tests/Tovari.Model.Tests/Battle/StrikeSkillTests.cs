/*
 * Runs skills and stopper units in a small battle and measures their effect on hit points, sides,
 * attack values and behaviour. Most skill tests place units, call Fire and then let frames pass or
 * make a unit attack by hand. Fire replaces the contents of the static skill table, gives the
 * player power and executes a skill of the attacker's first card. Because that table is shared by
 * the whole process, the class belongs to the "Masters" collection, whose tests xUnit doesn't run
 * in parallel with each other.
 */
namespace Tovari;

/// <summary>Tests skills, and units that stop enemies.</summary>
[Collection("Masters")]
public class StrikeSkillTests
{
    /// <summary>
    /// The same number goes to the skill as text and into the count of frames to wait, so the two
    /// can't drift apart.
    /// </summary>
    private const int Delay = 5;

    private static readonly CardType striker = SampleBattle.CreateCard(101);
    private static readonly CardType enemy = SampleBattle.CreateCard(201);

    private readonly SampleBattle battle = new(striker);

    /// <summary>
    /// The texts mean "defence facility" and "enemy unit". The victims are units, so only the
    /// second text matches and multiplies the damage by the skill's factor: 100 * 3 = 300.
    /// </summary>
    [Theory]
    [InlineData("防衛施設", 100)]
    [InlineData("敵ユニット", 300)]
    public void A_target_damage_skill_makes_the_next_attack_hit_all_nearby_enemies(string favourite, int expected)
    {
        var unit = battle.PlaceUnit(striker, 20, 20);
        Unit[] victims = [PlaceEnemy(21, 20), PlaceEnemy(22, 20), PlaceEnemy(28, 20)];
        Fire(SkillLogicType.TargetDamage, "500", "2", "100", favourite, "3", $"{Delay}", "");
        unit.Attack(victims[0]);
        // The hit is delayed, so the attack itself must not hurt anyone yet. The damage is checked
        // only after the delay has passed.
        Assert.All(victims, static victim => Assert.False(victim.IsDamaged));
        battle.Run(Delay + 2);
        Assert.Equal([expected, expected, 0], victims.Select(static victim => victim.MaxHp - victim.Hp));

        // The skill changes a single attack: the next one is a normal one.
        unit.Attack(victims[2]);
        // The attack is called directly, so it hits at once, although this victim stands eight
        // cells away and was out of reach of the skill.
        Assert.Equal(100, victims[2].MaxHp - victims[2].Hp);
    }

    [Fact]
    public void The_preview_of_a_damage_skill_matches_the_units_it_hits()
    {
        battle.PlaceUnit(striker, 20, 20);
        Unit[] near = [PlaceEnemy(21, 20), PlaceEnemy(23, 20)];
        // Four cells away, this enemy is just outside the range of 3, while the one at x = 23 is
        // exactly on its limit.
        PlaceEnemy(24, 20);
        var part = SampleSkill.Create(3, SkillLogicType.RangeDamage, "100", "3", "10");
        // The combined type refers to its part only by the id 3, so both types must be in the
        // table before the skill is created.
        var type = SampleSkill.Create(SampleBattle.SKILL_ID, SkillLogicType.MultipleLogic, "3", "", "", "", "", "", "");
        Master<SkillType>.ForceClearAll();
        Master<SkillType>.Add(part.Id, part);
        Master<SkillType>.Add(type.Id, type);
        var skill = new Skill(battle.Attacker.Cards[0], battle.BattlePlayer);
        // The preview is taken before the player has any power and before execution. The sequences
        // are compared in order, so the units must also be found in the order of their placement.
        Assert.Equal(near, skill.Logic.FindAffectedElements());
        Assert.Equal(3, skill.Logic.ShownRange);
        battle.BattlePlayer.AddSkillPower(100, AbilityEnemyCategory.None);
        skill.Execute();
        battle.Run(25);
        Assert.Equal(near, battle.Field.Units[BattleSide.Defence].All.Where(static unit => unit.IsDamaged));
    }

    [Fact]
    public void A_rush_splits_its_damage_among_nearby_enemies_and_then_ends()
    {
        var unit = battle.PlaceUnit(striker, 20, 20);
        Unit[] victims = [PlaceEnemy(21, 20), PlaceEnemy(21, 21), PlaceEnemy(60, 20)];
        var behaviour = unit.Algorithm;
        Fire(SkillLogicType.AssaultRangeDamage, "500", "30", "301", "4", "10");
        Assert.NotSame(behaviour, unit.Algorithm);
        battle.Run(25);
        // The 301 points are shared by the two enemies nearby: 301 / 2 = 150, and the remaining
        // point goes to the first one. The enemy at x = 60 gets no share.
        Assert.Equal([151, 150, 0], victims.Select(static victim => victim.MaxHp - victim.Hp));
        Assert.Same(behaviour, unit.Algorithm);
    }

    [Theory]
    [InlineData(70)]
    // The last column of the field, where the unit can't run at all.
    [InlineData(83)]
    public void A_rush_ends_at_the_edge_of_the_field(int x)
    {
        var unit = battle.PlaceUnit(striker, x, 20);
        // The unit has to face the right edge, because no enemy is there to give the rush a
        // direction.
        unit.SetDirection(FixedPoint.ONE, FixedPoint.ZERO, true);
        var behaviour = unit.Algorithm;
        Fire(SkillLogicType.AssaultRangeDamage, "500", "64", "300", "4", "0");
        // The limit of 100 frames turns a rush that never ends into a failed assertion instead of
        // an endless loop.
        for (var frame = 0; frame < 100 && unit.Algorithm != behaviour; frame++)
            battle.Run(1);
        Assert.Same(behaviour, unit.Algorithm);
        Assert.Equal(83, unit.Position.x.ToInt());
    }

    /// <summary>
    /// The skill costs 20 percent of the maximum of 1000, but stops at one hit point. After a loss
    /// of 850, 150 points are left, so it takes 149 instead of 200; with one point left it takes
    /// nothing.
    /// </summary>
    [Theory]
    [InlineData(0, 200)]
    [InlineData(850, 149)]
    [InlineData(999, 0)]
    public void A_skill_that_costs_hit_points_leaves_at_least_one(int lost, int cost)
    {
        var unit = battle.PlaceUnit(striker, 20, 20);
        if (lost > 0)
            unit.TryAcceptDamage(lost, null);
        Fire(SkillLogicType.SelfDamage, "20", "20");
        battle.Run(SelfDamageSkillLogic.DAMAGE_DELAY_FRAME + 1);
        Assert.Equal(unit.MaxHp - lost - cost, unit.Hp);
    }

    [Fact]
    public void A_conversion_skill_makes_a_limited_number_of_defenders_change_sides()
    {
        battle.PlaceUnit(striker, 20, 20);
        // The distances from the striker are 6, 3, 2 and 2 cells, and at most two units may change
        // sides. The first is too far away; the next two in order of placement use up the limit,
        // so the last one stays, although it is nearer than the second.
        Unit[] defenders = [PlaceEnemy(26, 20), PlaceEnemy(23, 20), PlaceEnemy(20, 22), PlaceEnemy(20, 18)];
        Fire(SkillLogicType.ChangeBattleSide, "200", "3", "全て", "2", "20");
        battle.Run(30);
        Assert.Equal([BattleSide.Defence, BattleSide.Attacker, BattleSide.Attacker, BattleSide.Defence], defenders.Select(static unit => unit.BattleSide));
        battle.Run(200);
        // After 230 frames the unit is still on the attacker's side and keeps its raised attack:
        // 100 plus 20 percent.
        Assert.Equal((BattleSide.Attacker, 120), (defenders[1].BattleSide, defenders[1].AbilityValue.Value));
    }

    [Fact]
    public void A_conversion_skill_also_draws_out_and_converts_units_of_nearby_barracks()
    {
        battle.PlaceUnit(striker, 20, 20);
        // This barrack is being upgraded and doesn't send out its units automatically.
        var atWork = (Barrack)battle.Field.CreateMapElement(battle.Field.Map.GetPosFromXY(13, 20), MapType.Barrack, 0, 0)!;
        // The upgrade is started before the battle context is set up, which is why this barrack
        // isn't made with BuildBarrack.
        atWork.StartUpgrade();
        atWork.InitializeMinimalBattleContext();
        Barrack[] barracks = [BuildBarrack(22, 20), BuildBarrack(50, 20), atWork];
        atWork.Card = barracks[0].Card;
        battle.BattlePlayer.EventRecorder.Add(new HQCreationEvent(battle.Field.Map.GetPosFromXY(4, 4), -1));
        battle.Run(2);
        Fire(SkillLogicType.ChangeBattleSide, "200", "6", "全て", "2", "0");
        battle.Run(5);
        Assert.Equal([true, false, true], barracks.Select(static barrack => barrack.AttackStarted));
        // Two barracks send out three units each. Two of these six are converted, which leaves
        // four defenders and gives three attackers together with the striker.
        Assert.Equal((3, 4), (battle.Field.Units[BattleSide.Attacker].Count, battle.Field.Units[BattleSide.Defence].Count));
    }

    [Theory]
    [InlineData(100, 2, 100)]
    // With 50 power more than its cost, the skill reaches one cell further and deals 50 more damage.
    [InlineData(150, 3, 150)]
    public void A_skill_projectile_damages_the_area_where_it_lands(int power, int reached, int damage)
    {
        var archer = SampleBattle.CreateCard(102, maxRange: 12, projectile: CardProjectileType.Shell);
        // Fire uses the first card of the attacker, which is a striker in the shared battle, so
        // the archer needs a battle of its own.
        var duel = new SampleBattle(archer);
        var unit = duel.PlaceUnit(archer, 20, 20);
        Unit[] victims = [.. Enumerable.Range(0, 5).Select(i => duel.PlaceUnit(enemy, 30 + i, 20, BattleSide.Defence))];
        var type = SampleSkill.Create(SampleBattle.SKILL_ID, SkillLogicType.TargetDamage, "500", "1", "2", "100", "100", "1", "20");
        // Without this, the power above the cost wouldn't strengthen the skill, and the second
        // case couldn't differ from the first.
        type.IsSpendAll = true;
        Fire(duel, type, power);
        ((SampleBattle.ControlledAlgorithm)unit.Algorithm).AttackTarget = victims[0];
        // The target is set only after the skill has been fired, so that the first shot carries
        // the skill. The frames must cover both the shot and the flight of the projectile.
        duel.Run(45);
        Assert.Equal(Enumerable.Range(0, 5).Select(i => i < reached ? damage : 0), victims.Select(static victim => victim.MaxHp - victim.Hp));
    }

    [Fact]
    public void A_changed_favourite_target_raises_damage_until_the_skill_is_cancelled()
    {
        var unit = battle.PlaceUnit(striker, 20, 20);
        var behaviour = unit.Algorithm = new AnyAttackerAlgorithm(unit);
        var victim = PlaceEnemy(21, 20);
        var hits = 0;
        victim.AddSkillEffectObservers += effect => hits += effect.AppendType == SkillEffectType.AttackHit ? 1 : 0;
        var type = SampleSkill.Create(SampleBattle.SKILL_ID, SkillLogicType.ChangeFavorite, "500", "敵兵士", "3");
        // The skill must be marked as cancellable before it is fired, or the cancellation below
        // wouldn't apply to it.
        type.CanInvalidSkill = true;
        Fire(battle, type, 100);
        Assert.NotSame(behaviour, unit.Algorithm);
        unit.Attack(victim);
        Assert.Equal((300, 1), (victim.MaxHp - victim.Hp, hits));

        battle.Field.OnUnitInvalidBuffAndSkill(unit);
        Assert.Same(behaviour, unit.Algorithm);
        unit.Attack(victim);
        // The normal attack adds 100 to the earlier 300. The hit count stays at 1, since only the
        // strengthened attack shows the hit effect.
        Assert.Equal((400, 1), (victim.MaxHp - victim.Hp, hits));
    }

    [Fact]
    public void Units_held_by_a_stopper_are_released_when_it_dies()
    {
        var holder = battle.PlaceUnit(SampleBattle.CreateCard(301, role: CardRole.Stopper, targetRange: 2), 20, 20);
        holder.Algorithm = new StopperAlgorithm(holder);
        // The algorithm has just been replaced by hand, so a destination is requested from the new
        // one before the battle goes on.
        holder.CalculateDestination();
        Unit[] held = [PlaceEnemy(21, 20), PlaceEnemy(21, 21), PlaceEnemy(40, 20)];
        battle.Run(100);
        Assert.Equal([true, true, false], held.Select(static unit => unit.IsStopped));
        // When one of the held units is destroyed, the others stay stopped.
        held[0].TryAcceptDamage(held[0].Hp, null);
        battle.Run(10);
        Assert.True(held[1].IsStopped);
        holder.TryAcceptDamage(holder.Hp, null);
        battle.Run(2);
        Assert.False(held[1].IsStopped);
    }

    [Fact]
    public void A_net_has_no_effect_if_its_thrower_dies_before_it_lands()
    {
        var holder = battle.PlaceUnit(SampleBattle.CreateCard(301, role: CardRole.Stopper, maxRange: 12, projectile: CardProjectileType.Shell), 20, 20);
        holder.Algorithm = new StopperAlgorithm(holder);
        holder.CalculateDestination();
        var victim = PlaceEnemy(30, 20);
        var isThrown = false;
        holder.ProjectilePositionObservers += (_, _) => isThrown = true;
        for (var frame = 0; frame < 200 && !isThrown; frame++)
            battle.Run(1);
        // Without this check the test could pass for the wrong reason: a victim at which no net
        // was thrown isn't stopped either.
        Assert.True(isThrown);
        Assert.False(victim.IsStopped);
        holder.TryAcceptDamage(holder.Hp, null);
        battle.Run(200);
        Assert.False(victim.IsStopped);
        // Shows that this victim can be stopped at all, so the result above isn't due to an
        // immunity.
        victim.Stop(true, -1);
        Assert.True(victim.IsStopped);
    }

    [Fact]
    public void A_cure_skill_removes_and_prevents_poison_while_it_lasts()
    {
        var unit = battle.PlaceUnit(striker, 20, 20);
        var touched = PlaceEnemy(21, 20);
        touched.Poison(999, 5);
        Fire(SkillLogicType.Cure, "50", "Poison");
        // The cure is passed on by the touch of an attack. It removes the present poison and also
        // blocks the second attempt below.
        unit.Attack(touched);
        Assert.False(touched.IsPoisoned);
        touched.Poison(999, 5);
        Assert.False(touched.IsPoisoned);
        // Two frames more than the 50 given to the skill, so the protection is over and poison
        // works again.
        battle.Run(52);
        touched.Poison(999, 5);
        Assert.True(touched.IsPoisoned);
    }

    [Fact]
    public void An_enchant_skill_strengthens_only_touched_units_of_the_specified_branches()
    {
        var unit = battle.PlaceUnit(striker, 20, 20);
        var (walker, rider) = (PlaceEnemy(21, 20), battle.PlaceUnit(SampleBattle.CreateCard(202, CardBranch.Cavalry), 21, 21, BattleSide.Defence));
        // The branches are cavalry and mounted archers, so the rider qualifies and the walker
        // doesn't. As an enchantment, the skill leaves the attack value of its own unit at 100.
        var type = SampleSkill.Create(SampleBattle.SKILL_ID, SkillLogicType.AttackUp, "100", "30", "騎兵,弓騎兵", "50");
        type.IsEnchant = true;
        Fire(battle, type, 100);
        Assert.Equal(100, unit.AbilityValue.Value);
        battle.Run(90);
        unit.Attack(walker);
        unit.Attack(rider);
        Assert.Equal((100, 130), (walker.AbilityValue.Value, rider.AbilityValue.Value));
        // The rider was touched in frame 90 and keeps the bonus for 50 frames, until frame 140.
        // The enchantment itself ends after frame 100, so the attack in frame 135 doesn't renew
        // the bonus, and it is gone by frame 145.
        battle.Run(45);
        Assert.Equal(130, rider.AbilityValue.Value);
        unit.Attack(rider);
        battle.Run(10);
        Assert.Equal(100, rider.AbilityValue.Value);
    }

    [Fact]
    public void A_reusable_skill_repeats_automatically_while_there_is_power_and_a_unit()
    {
        var type = SampleSkill.Create(SampleBattle.SKILL_ID, SkillLogicType.AttackUp, "20", "10");
        (type.IsReusable, type.SkillKind) = (true, SkillKind.NormalPlan);
        Master<SkillType>.ForceClearAll();
        Master<SkillType>.Add(type.Id, type);
        var skill = new Skill(battle.Attacker.Cards[0], battle.BattlePlayer);
        List<(int Frame, bool IsReused)> firings = [];
        skill.ExecutedObservers += fired => firings.Add((battle.BattlePlayer.Scheduler.GameTime, fired.Logic.IsReused));
        // This is enough for the cost of 100, but there is no unit yet, so nothing is fired.
        battle.BattlePlayer.AddSkillPower(150, AbilityEnemyCategory.None);
        Assert.Empty(firings);

        var unit = battle.PlaceUnit(striker, 20, 20);
        battle.BattlePlayer.AddSkillPower(50, AbilityEnemyCategory.None);
        battle.Run(15);
        Assert.Equal(110, unit.AbilityValue.Value);
        battle.Run(100);
        // The 200 points pay for two uses. The skill lasts 20 frames, so the second use follows in
        // frame 20 and is marked as a repetition; after that no power is left.
        Assert.Equal([(0, false), (20, true)], firings);
        Assert.Equal((0, 100), (battle.BattlePlayer.SkillPower, unit.AbilityValue.Value));
        // New power triggers the waiting skill at once, without another frame.
        battle.BattlePlayer.AddSkillPower(100, AbilityEnemyCategory.None);
        Assert.Equal(3, firings.Count);
    }

    [Theory]
    [InlineData("0", false)]
    [InlineData("50", true)]
    public void An_assault_speed_bonus_makes_units_from_outside_arrive_earlier(string speedUp, bool isEarlier)
    {
        const int Count = 30, Velocity = 64;
        Master<SkillType>.ForceClearAll();
        Master<SkillType>.Add(1, SampleSkill.Create(1, SkillLogicType.Assault, "0", "0", speedUp, "200", "10"));
        var (start, offset) = (new VectorFixedPoint2(-4, 40), new VectorFixedPoint2(60, 0));
        var (marching, running) = (new PriorityQueue<int, Pair<VectorFixedPoint2[], int>>(), new PriorityQueue<int, Pair<VectorFixedPoint2[], int>>());
        // This variant takes the velocity as a vector along the offset, while the assault variant
        // below takes the offset and the speed separately.
        FormationHelper.GetTriangleFormationFixedPositionsDelayed(
            battle.Field, start, offset * Velocity / offset.Magnitude >> FixedPoint.FP, marching, 100, Count, FormationAdjustType.OnMap, false, Velocity);
        FormationHelper.GetTriangleFormationFixedPositionsSimulatedAssaultSkill(
            battle.Field, start, offset, Velocity, running, 100, Count, FormationAdjustType.OnMap, AssaultSkillLogic.Create(battle.BattlePlayer));
        var arrivals = marching.Zip(running).ToList();
        // Zip stops at the end of the shorter queue, so this count proves that neither queue has
        // fewer than 30 entries.
        Assert.Equal(Count, arrivals.Count);
        Assert.Equal(isEarlier, arrivals[^1].Second.Key < arrivals[^1].First.Key);
        // Without a speed bonus both calculations must agree exactly, in the time and in the place
        // of each arrival.
        if (!isEarlier)
            Assert.All(arrivals, static pair => Assert.Equal((pair.First.Key, pair.First.Value.t1[0]), (pair.Second.Key, pair.Second.Value.t1[0])));
        // The march starts at x = -4, outside the field, but the positions must have been adjusted
        // to lie on the map.
        Assert.All(running, entry => Assert.True(battle.Field.Map.IsFixedPointOnMap(entry.Value.t1[0])));
    }

    private Unit PlaceEnemy(int x, int y) => battle.PlaceUnit(enemy, x, y, BattleSide.Defence);

    private Barrack BuildBarrack(int x, int y)
    {
        var barrack = (Barrack)battle.AddElement(MapType.Barrack, x, y);
        // x is also the id of the card, so barracks with different x get different cards.
        barrack.Card = new Card(8, SampleBattle.CreateCard(202, units: 3), 0, 0, [], x);
        return barrack;
    }

    private void Fire(SkillLogicType logic, params string[] effects) => Fire(battle, SampleSkill.Create(SampleBattle.SKILL_ID, logic, effects), 150);

    private static void Fire(SampleBattle battle, SkillType type, int power)
    {
        // The skill finds its type through this table, so the type has to be entered before the
        // skill is created. Clearing first also removes what an earlier test left there.
        Master<SkillType>.ForceClearAll();
        Master<SkillType>.Add(type.Id, type);
        battle.BattlePlayer.AddSkillPower(power, AbilityEnemyCategory.None);
        new Skill(battle.Attacker.Cards[0], battle.BattlePlayer).Execute();
    }
}

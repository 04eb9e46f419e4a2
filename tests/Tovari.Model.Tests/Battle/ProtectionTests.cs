/*
 * Tests in a running SampleBattle how skills, roles, walls and shields decide which units and
 * buildings can be hit, targeted or healed. A test places elements, then uses a skill through Fire
 * or creates a unit with its card's behavior through Create, and advances the battle with Run
 * before it checks the result. BuildWallsAround encloses a place. Skills are found through a
 * static master table that tests replace, so the class belongs to the "Masters" collection, whose
 * tests xUnit doesn't run in parallel with each other.
 */
namespace Tovari;

[Collection("Masters")]
public class ProtectionTests
{
    private const int SkillDurationFrames = 50;

    private static readonly CardType owner = SampleBattle.CreateCard(101);
    private static readonly CardType friend = SampleBattle.CreateCard(201);

    private readonly SampleBattle battle = new(owner, friend);

    [Fact]
    public void A_protection_skill_covers_nearby_units_but_shows_only_on_its_owner()
    {
        var type = SampleSkill.Create(SampleBattle.SKILL_ID, SkillLogicType.Undying, SkillDurationFrames.ToString(), "0", "3");
        type.EffectTarget = SkillTargetType.OwnAndOwnAround;
        // The friend's units stand 2 and 10 cells from the owner's unit, so the skill reaches the
        // first but not the second.
        Unit[] units = [battle.PlaceUnit(owner, 20, 20), battle.PlaceUnit(friend, 22, 20), battle.PlaceUnit(friend, 30, 20)];
        var shown = new List<Unit>();
        foreach (var unit in units)
        {
            // The observers have to be added before Fire, because the effects are reported while
            // the skill starts. The filter keeps effects that last for some time and don't belong
            // to a status.
            unit.AddSkillEffectObservers += effect =>
            {
                if (effect.RemoveDelayFrame > 0 && effect.StatusType == FieldElementStatusType.NONE)
                    shown.Add(unit);
            };
        }
        Fire(150, type);
        Assert.Equal([true, true, false], units.Select(Unit.IsUnitUndying));
        Assert.Equal([units[0]], shown);
        // The protection lasts 50 frames, so one more is needed to see it end.
        battle.Run(SkillDurationFrames + 1);
        Assert.DoesNotContain(units, Unit.IsUnitUndying);
    }

    /// <summary>
    /// The trap is a bomb, 8 cells from the unit. It therefore matches "ALL" and its own kind, but
    /// not "TRAP_SPRING".
    /// </summary>
    [Theory]
    [InlineData("ALL", true)]
    [InlineData("TRAP_BOMB", true)]
    [InlineData("TRAP_SPRING", false)]
    public void A_disarming_skill_affects_only_traps_of_the_specified_kind(string kind, bool isDisarmed)
    {
        var unit = battle.PlaceUnit(owner, 38, 31);
        var trap = (Trap)battle.AddElement(MapType.TrapBomb, 30, 30);
        var broken = new List<bool>();
        trap.ShowObservers += broken.Add;
        Fire(100, SampleSkill.Create(SampleBattle.SKILL_ID, SkillLogicType.InvalidTrap, $"{SkillDurationFrames}", kind, "9"));
        battle.Run(5);
        // The observer is called once in either case. Its argument tells whether the trap is
        // disarmed.
        Assert.Equal([isDisarmed], broken);
        battle.Run(SkillDurationFrames);
        Assert.Empty(unit.BreakTrapStatusSet);
    }

    /// <summary>
    /// The 50 power beyond 100 adds 10 frames, half of the 20 in the second parameter of the part:
    /// 50 + 10 = 60. The protection must still hold after that number of frames and end with the
    /// next one.
    /// </summary>
    [Theory]
    [InlineData(100, 50)]
    [InlineData(150, 60)]
    public void Extra_skill_power_prolongs_the_protection_of_units(int power, int frames)
    {
        var unit = battle.PlaceUnit(owner, 20, 20);
        var part = SampleSkill.Create(SampleBattle.SKILL_ID + 1, SkillLogicType.Undying, "50", "20");
        part.IsSpendAll = true;
        // The combined skill refers to its part by id, so Fire has to register both.
        Fire(power, SampleSkill.Create(SampleBattle.SKILL_ID, SkillLogicType.MultipleLogic, $"{part.Id}", "", "", "", "", "", ""), part);
        battle.Run(frames);
        Assert.True(Unit.IsUnitUndying(unit));
        battle.Run(1);
        Assert.False(Unit.IsUnitUndying(unit));
    }

    [Fact]
    public void Automatic_skills_start_when_the_first_unit_is_summoned()
    {
        var type = SampleSkill.Create(SampleBattle.SKILL_ID, SkillLogicType.Stealth, $"{SkillDurationFrames}");
        type.SkillKind = SkillKind.NormalPlan;
        Master<SkillType>.ForceClearAll();
        Master<SkillType>.Add(type.Id, type);
        // Creates the skills anew, now that the table contains the automatic type.
        battle.BattlePlayer.CreateSkills();
        battle.BattlePlayer.AddSkillPower(100, AbilityEnemyCategory.None);
        // Having enough power doesn't start the skill; the summoning below does.
        Assert.False(battle.BattlePlayer.Skills[0].IsUsed);
        // The assault has to come first, because the recorder drops a summoning that precedes it.
        battle.BattlePlayer.EventRecorder.Add(new AssaultEvent(-1));
        battle.BattlePlayer.EventRecorder.Add(new SummonEvent(1, new(10, 10), new(40, 40), false, 0));
        battle.Run(2);
        // The skill requires 100 skill power, but doesn't spend it.
        Assert.Equal([true, false], battle.BattlePlayer.Skills.Select(static skill => skill.IsUsed));
        Assert.Equal((100, true), (battle.BattlePlayer.SkillPower, battle.Field.Units[BattleSide.Attacker].All.Single().IsUntargetable));
    }

    [Theory]
    [InlineData(CardRole.WallJumper, true)]
    [InlineData(CardRole.Attacker, false)]
    public void Wall_jumpers_leave_walls_intact_that_other_units_break(CardRole role, bool isIntact)
    {
        var type = SampleBattle.CreateCard(301, role: role);
        var castle = battle.Field.Castle!;
        // Removes the 8 fraction bits to get whole cells.
        var (left, top) = ((int)(castle.Position.x.GetRaw() >> 8), (int)(castle.Position.y.GetRaw() >> 8));
        var walls = BuildWallsAround(left, top, 8);
        // The unit starts 14 cells to the left of the castle, outside the walls at distance 8, so
        // it must cross or break them.
        var unit = battle.PlaceUnit(type, left - 14, top);
        unit.Algorithm = CardTypeExtension.CreateAlgorithm(unit, CardFavorite.Any);
        unit.CalculateDestination();
        // Stops at the first damage to the castle. The limit of 6000 frames makes the test fail
        // instead of running forever if the unit never arrives.
        for (var frame = 0; frame < 6000 && !castle.IsDamaged; frame++)
            battle.Run(1);
        Assert.True(castle.IsDamaged);
        Assert.Equal(isIntact, walls.TrueForAll(static wall => !wall.IsDamaged));
    }

    /// <summary>
    /// The walls enclose x = 16 to 24 and the raider stands at x = 27. Even from x = 23, the last
    /// cell inside, it is 4 cells away, but the longest range here is 3. A damaged raider therefore
    /// proves that the guard has left the walls.
    /// </summary>
    [Theory]
    [InlineData(CardRole.WallJumper, 0, true)]
    [InlineData(CardRole.Attacker, 0, false)]
    [InlineData(CardRole.Poisoner, 0, false)]
    [InlineData(CardRole.Attacker, 2, false)]
    public void Defenders_stay_within_their_walls_unless_they_can_jump_them(CardRole role, int minRange, bool isOut)
    {
        BuildWallsAround(20, 20, 4);
        var raider = battle.PlaceUnit(friend, 27, 20);
        var guard = battle.PlaceUnit(SampleBattle.CreateCard(301, role: role, maxRange: minRange + 1, minRange: minRange), 20, 20, BattleSide.Defence);
        guard.Algorithm = CardTypeExtension.CreateAlgorithm(guard, CardFavorite.Any);
        guard.CalculateDestination();
        battle.BattlePlayer.EventRecorder.Add(new HQCreationEvent(battle.Field.Map.GetPosFromXY(60, 8), -1));
        battle.Run(3000);
        Assert.Equal(isOut, raider.IsDamaged);
    }

    [Fact]
    public void A_unit_too_close_to_the_wall_around_its_target_chooses_a_building_outside()
    {
        var enclosed = battle.AddElement(MapType.Mortar, 30, 20);
        // The left side of the walls is at x = 21, right beside the unit at x = 20. That is closer
        // than its minimum range of 3, so it can't shoot its way through to the mortar.
        BuildWallsAround(30, 20, 9);
        var unit = Create(SampleBattle.CreateCard(301, minRange: 3, maxRange: 5), 20, 20, BattleSide.Attacker);
        // The mortar is the first choice; the unit turns to the castle within the next 32 frames.
        Assert.Same(enclosed, unit.Algorithm.CurrentTarget);
        battle.Run(32);
        Assert.Same(battle.Field.Castle, unit.Algorithm.CurrentTarget);
    }

    /// <param name="parts">The skills that <paramref name="type"/> combines; none for a simple skill.</param>
    private void Fire(int power, SkillType type, params SkillType[] parts)
    {
        // The new Skill gets a card and a player but no type, so the types must be in the table
        // before it is created. Clearing the table first removes the skills of earlier tests.
        Master<SkillType>.ForceClearAll();
        foreach (var skill in parts.Append(type))
            Master<SkillType>.Add(skill.Id, skill);
        battle.BattlePlayer.AddSkillPower(power, AbilityEnemyCategory.None);
        new Skill(battle.Attacker.Cards[0], battle.BattlePlayer).Execute();
    }

    /// <summary>
    /// The raiders are 30 and 15 cells away, so index 1 is the nearer one. With null, the
    /// preference excludes both and the guard targets the headquarters.
    /// </summary>
    [Theory]
    [InlineData(CardFavorite.Any, 1)]
    [InlineData(CardFavorite.OtherSideUnit, 1)]
    [InlineData(CardFavorite.DefenceBuilding, null)]
    public void An_enclosed_archer_targets_the_nearest_enemy_that_his_preference_allows(CardFavorite favorite, int? expected)
    {
        BuildWallsAround(40, 40, 4);
        Unit[] raiders = [battle.PlaceUnit(friend, 70, 40), battle.PlaceUnit(friend, 55, 40)];
        battle.BattlePlayer.EventRecorder.Add(new HQCreationEvent(battle.Field.Map.GetPosFromXY(8, 8), -1));
        // Processes the headquarters event, so that the headquarters exists when the guard looks
        // for a target.
        battle.Run(1);
        var guard = Create(SampleBattle.CreateCard(301, maxRange: 5, favorite: favorite), 40, 40, BattleSide.Defence);
        battle.Run(1);
        Assert.Equal(expected is { } index ? raiders[index] : battle.Field.HQ, guard.Algorithm.CurrentTarget);
    }

    [Fact]
    public void Units_with_a_charge_bonus_also_hit_harder_as_defenders()
    {
        var raider = battle.PlaceUnit(friend, 45, 20);
        var guard = Create(SampleBattle.CreateCard(301, role: CardRole.AssaultAttacker, subAbility: 50), 20, 20, BattleSide.Defence);
        Assert.IsType<AssaultDefenderAlgorithm>(guard.Algorithm);
        // Ends with the first damage, so the 150 lost hit points come from one attack that
        // includes the charge bonus of 50.
        for (var frame = 0; frame < 3000 && !raider.IsDamaged; frame++)
            battle.Run(1);
        Assert.Equal(150, raider.MaxHp - raider.Hp);
    }

    [Fact]
    public void A_healer_with_an_area_effect_also_heals_units_near_the_target()
    {
        // The second unit is about 1.4 cells from the first, within the target range of 2. The
        // third is 11 cells from it and must stay at 500.
        Unit[] wounded = [battle.PlaceUnit(friend, 24, 20), battle.PlaceUnit(friend, 25, 21), battle.PlaceUnit(friend, 35, 20)];
        foreach (var unit in wounded)
            unit.TryAcceptDamage(500, null);
        Create(SampleBattle.CreateCard(301, role: CardRole.Healer, maxRange: 6, targetRange: 2, projectile: CardProjectileType.Shell), 20, 20, BattleSide.Attacker);
        // Each unit has 500 hit points left, so any other value means that the first healing has
        // arrived.
        for (var frame = 0; frame < 300 && wounded[0].Hp == 500; frame++)
            battle.Run(1);
        Assert.Equal([600, 600, 500], wounded.Select(static unit => unit.Hp));
    }

    [Fact]
    public void A_shield_bearer_protects_the_new_side_after_changing_sides()
    {
        var (attacker, defender) = (battle.PlaceUnit(friend, 21, 20), battle.PlaceUnit(friend, 20, 21, BattleSide.Defence));
        var bearer = Create(SampleBattle.CreateCard(301, role: CardRole.DamageInvalidator, targetRange: 3, maxRange: 4), 20, 20, BattleSide.Defence);
        Assert.Equal((false, true), (IsInvulnerable(attacker), IsInvulnerable(defender)));
        // The change is only queued here and takes effect in the next frame. The protection must
        // then pass from the defender to the attacker, both of which stand one cell away.
        bearer.EnqueueChangeBattleSide(BattleSide.Attacker, 0, false);
        battle.Run(1);
        Assert.Equal((true, false), (IsInvulnerable(attacker), IsInvulnerable(defender)));
        bearer.Destroy();
        Assert.False(IsInvulnerable(attacker));

        // Asks the unit's own side for the buff, since a shield protects the side of its bearer.
        bool IsInvulnerable(Unit unit) => battle.Field.Units[unit.BattleSide].GetPassiveBuffValue(BuffType.InvalidDamage, unit) > 0;
    }

    /// <summary>Creates a unit that behaves as its card defines.</summary>
    private Unit Create(CardType type, int x, int y, BattleSide side) =>
        battle.Field.CreateUnit(new VectorFixedPoint2(x, y) + VectorFixedPoint2.HALF, new Card(8, type, 0, 0, [], 99), side, false, false);

    /// <summary>
    /// Selects the cells whose larger coordinate distance from the center equals the given
    /// distance, which forms a closed square including its corners. Distance 4 gives 9 * 9 - 7 * 7
    /// = 32 walls.
    /// </summary>
    private List<MapElement> BuildWallsAround(int centerX, int centerY, int distance) =>
    [
        .. from x in Enumerable.Range(centerX - distance, 2 * distance + 1)
           from y in Enumerable.Range(centerY - distance, 2 * distance + 1)
           where Math.Max(Math.Abs(x - centerX), Math.Abs(y - centerY)) == distance
           select battle.AddElement(MapType.Wall, x, y),
    ];
}

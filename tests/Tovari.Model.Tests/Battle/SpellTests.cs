/*
 * Checks what spells do to units, buildings and walls over time. A test sets up elements in its
 * own sample battle, calls Cast to use a spell at the centre of cell (30, 30), lets frames pass
 * with battle.Run and then compares the state. Timing matters, because a spell repeats on frames
 * of the battle, not on frames since its cast.
 */
namespace Tovari;

[Collection("Masters")]
public class SpellTests
{
    private static readonly CardType soldier = SampleBattle.CreateCard(101);

    private readonly SampleBattle battle = new(soldier);

    [Fact]
    public void A_spell_acts_immediately_and_then_at_regular_intervals()
    {
        // The cast falls in frame 20, so the spell acts in frames 20, 50 and 100: the first unit
        // goes from 100 to 200, 300 and 400 hit points. The second unit stands ten cells away and
        // gets nothing.
        battle.Run(20);
        var hurt = battle.PlaceUnit(soldier, 30, 30);
        hurt.TryAcceptDamage(900, null);
        var far = battle.PlaceUnit(soldier, 40, 30);
        far.TryAcceptDamage(900, null);
        var ends = 0;
        Cast(SpellLogicType.Heal, 100).EndMagicEffectObservers += _ => ends++;
        Assert.Equal((200, 100), (hurt.Hp, far.Hp));
        battle.Run(130);
        // In frame 150 the three heals are done, but the end of the spell is reported only later.
        Assert.Equal((400, 0), (hurt.Hp, ends));
        battle.Run(50);
        Assert.Equal((400, 100, 1), (hurt.Hp, far.Hp, ends));
    }

    [Theory]
    [InlineData(30, 130)]
    [InlineData(250, 350)]
    public void Rage_temporarily_raises_attack_and_speed(int percentage, int expected)
    {
        var unit = battle.PlaceUnit(soldier, 30, 30);
        Cast(SpellLogicType.Rage, percentage, 300);
        battle.Run(1);
        // The percentage is taken from the base value of 100 and added to it: 100 + 250 = 350.
        Assert.Equal(expected, unit.AbilityValue.Value);
        Assert.True(unit.VelocityValue.Value > unit.VelocityValue.BaseValue);
        battle.Run(250);
        Assert.Equal(100, unit.AbilityValue.Value);
    }

    [Fact]
    public void A_flare_directs_attackers_to_a_building_until_it_is_destroyed()
    {
        var unit = battle.PlaceUnit(soldier, 30, 30);
        var own = unit.Algorithm;
        // Without a building, the flare has no effect. This happens if the building is destroyed in the frame of the cast.
        Cast(SpellLogicType.Flare);
        Assert.Same(own, unit.Algorithm);

        var target = battle.AddElement(MapType.Cannon, 30, 30);
        Cast(SpellLogicType.Flare);
        Assert.IsType<OverrideAttackerAlgorithm>(unit.Algorithm);
        target.Destroy();
        // 51 frames are enough to contain one of the spell's 50-frame steps, after which the unit
        // must have its old algorithm object back.
        battle.Run(51);
        Assert.Same(own, unit.Algorithm);
    }

    [Fact]
    public void A_flare_directs_flying_units_to_a_trap()
    {
        var trap = battle.AddElement(MapType.TrapBomb, 30, 30);
        var unit = battle.PlaceUnit(SampleBattle.CreateCard(201, isFlying: true), 32, 32);
        Cast(SpellLogicType.Flare);
        Assert.Equal(battle.Field.Map.GetFixedPointPositionFromMapPosition(trap.MapPosition), unit.Algorithm.GetDestination());
    }

    [Fact]
    public void A_unit_whose_range_changes_during_a_flare_resumes_its_behaviour_afterwards()
    {
        var target = battle.AddElement(MapType.Cannon, 30, 30);
        var unit = battle.PlaceUnit(soldier, 32, 32);
        unit.Algorithm = new FavoriteMapElementAttackerAlgorithm<DefenceBuilding>(unit);
        Cast(SpellLogicType.Flare);
        unit.AbilityRangeValue.Raise(RaisableValue.RaiseType.Add, 3, 1000, Raiser.Type.Skill, true, null);
        target.Destroy();
        battle.Run(51);
        // Only the type is compared, so a newly created algorithm of the same kind is accepted
        // too.
        Assert.IsType<FavoriteMapElementAttackerAlgorithm<DefenceBuilding>>(unit.Algorithm);
    }

    [Fact]
    public void Freeze_stops_only_defenders_and_defence_buildings()
    {
        // The order matches the expected values below: a defending unit, a cannon, a wall and an
        // attacking unit.
        FieldElement[] elements =
        [
            battle.PlaceUnit(soldier, 30, 30, BattleSide.Defence), battle.AddElement(MapType.Cannon, 31, 31), battle.AddElement(MapType.Wall, 28, 28), battle.PlaceUnit(soldier, 30, 30),
        ];
        Cast(SpellLogicType.Freeze);
        Assert.Equal([true, true, false, false], elements.Select(element => element.IsStopped));
        battle.Run(200);
        Assert.DoesNotContain(elements, element => element.IsStopped);
    }

    [Fact]
    public void Walls_stay_passable_until_the_last_jump_spell_ends()
    {
        var wall = (Wall)battle.AddElement(MapType.Wall, 30, 30);
        Assert.Equal((false, WalkCost.WALL), (wall.IsDisabled, battle.Field.WalkCostMap[wall.MapPosition]));
        Cast(SpellLogicType.Jump);
        // The second spell starts while the first one is still active, so the wall is held open
        // twice. By frame 240 both are over and neither may leave it passable.
        battle.Run(40);
        Cast(SpellLogicType.Jump);
        Assert.Equal((true, WalkCost.JUMPABLE), (wall.IsDisabled, battle.Field.WalkCostMap[wall.MapPosition]));
        battle.Run(200);
        Assert.Equal((false, WalkCost.WALL), (wall.IsDisabled, battle.Field.WalkCostMap[wall.MapPosition]));
    }

    /// <summary>Casts a spell around (30, 30). It acts immediately and then in every 50th frame of the battle, at most three times.</summary>
    private BattleSpell Cast(SpellLogicType logic, int value = 0, int subValue = 0) =>
        new Spell(new SpellType(logic) { Id = 301, IsMapElementSpell = logic == SpellLogicType.Flare, Area = 4, ProcessCount = 3, ProcessTimeSpan = 50, Value = value, SubValue = subValue })
            .Use(battle.Field, new VectorFixedPoint2(30, 30) + VectorFixedPoint2.HALF);
}

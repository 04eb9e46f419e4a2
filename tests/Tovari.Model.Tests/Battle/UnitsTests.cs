/*
 * Checks the collection that holds the units of one side: its record of positions and counts, its
 * searches by distance and range, and its choice among passive buffs. Each test fills a fresh
 * battle with PlaceUnit, changes the state of some units and queries the attackers' collection.
 * Results depend on that state as well as on distance, as units may be hidden, undying or stopped.
 */
namespace Tovari;

[Collection("Masters")]
public class UnitsTests
{
    private static readonly CardType soldier = SampleBattle.CreateCard(101);

    private readonly SampleBattle battle = new(soldier);

    private Units Attackers => battle.Field.Units[BattleSide.Attacker];

    [Fact]
    public void Unit_collection_tracks_moves_and_ignores_deaths_after_the_battle()
    {
        var unit = battle.PlaceUnit(soldier, 20, 20);
        battle.PlaceUnit(soldier, 20, 20, BattleSide.Defence);
        var (start, next) = (unit.MapPosition, unit.MapPosition + 1);
        // Reports the move without moving the unit, so the collection has to rely on the positions
        // passed to it.
        battle.Field.OnUnitMove(unit, start, next);
        Assert.Equal((1, next, 1), (Attackers.Count, Attackers.WhereIs(unit), Attackers.GetCountBy(unit.OwnerCard)));
        Assert.Empty(Attackers.GetByPosition(start));

        // The battle must end before the unit is destroyed, because only then does its death leave
        // the count at 1.
        battle.BattlePlayer.BattleStatus.EndBattle(BattleResult.BattleEndCauseType.STOP_BUTTON);
        unit.Destroy();
        Assert.Equal(1, Attackers.Count);
    }

    [Fact]
    public void Search_for_the_nearest_unit_avoids_hidden_and_undying_units_if_possible()
    {
        var (left, right) = (battle.PlaceUnit(soldier, 18, 20), battle.PlaceUnit(soldier, 22, 20));
        var far = battle.PlaceUnit(soldier, 40, 40);
        var middle = new VectorFixedPoint2(20, 20) + VectorFixedPoint2.HALF;
        Assert.Same(left, Attackers.GetNearestPublic(middle, false));
        left.SetUntargetable(true);
        Assert.Same(right, Attackers.GetNearestPublic(middle, false));
        right.SetUndying(true);
        battle.PlaceUnit(soldier, 21, 20, BattleSide.Defence).DealDamageInternal(right);
        right.TryAcceptDamage(99999, null);
        Assert.Equal((1, true), (right.Hp, right.IsUndying));
        // The undying unit with 1 hit point is passed over, even for one that is much farther
        // away.
        Assert.Same(far, Attackers.GetNearestPublic(middle, false));
        far.SetUntargetable(true);
        // With the other two hidden, the undying unit is chosen after all. Hidden units are not
        // used even as a last resort.
        Assert.Same(right, Attackers.GetNearestPublic(middle, false));
    }

    [Theory]
    [InlineData(1, 4, 4)]
    [InlineData(1, 5, 5)]
    [InlineData(31, 5, 4)]
    public void Range_search_excludes_hidden_units_only_if_it_covers_the_whole_field(int range, int count, int found)
    {
        var units = Enumerable.Range(0, count).Select(_ => battle.PlaceUnit(soldier, 20, 20)).ToList();
        units[0].SetUntargetable(true);
        var condition = new RangeCondition { Position = units[0].Position, RangeMax = range };
        // The first unit is hidden. Range 1 still finds all 5, while range 31 finds 5 - 1 = 4.
        Assert.Equal(found, Attackers.GetInRange(condition).Count());
    }

    [Fact]
    public void Only_the_strongest_protector_within_range_counts()
    {
        var target = battle.PlaceUnit(soldier, 20, 20);
        Unit PlaceProtector(int attack, int x)
        {
            var unit = battle.PlaceUnit(SampleBattle.CreateCard(200 + attack, attack: attack, targetRange: 3, maxRange: 9), x, 20);
            unit.Algorithm = new Protector(unit);
            Attackers.AddPassiveBuffUnit(BuffType.InvalidDamage, unit);
            return unit;
        }

        PlaceProtector(30, 21);
        PlaceProtector(50, 22);
        // This protector is 5 cells away: within its maxRange of 9 but beyond its targetRange of
        // 3, which is the one that counts.
        PlaceProtector(90, 25);
        PlaceProtector(80, 21).Stop(false, -1);
        // The stopped protector with 80 doesn't count either. Of 30 and 50 the greater is taken,
        // not their sum.
        Assert.Equal(50, Attackers.GetPassiveBuffValue(BuffType.InvalidDamage, target));
    }

    /// <summary>
    /// Accepts every target, so that only range and the stopped state decide.
    /// </summary>
    private class Protector(Unit unit) : SampleBattle.ControlledAlgorithm(unit)
    {
        public override bool IsEnabledEffect(Unit target) => true;
    }
}

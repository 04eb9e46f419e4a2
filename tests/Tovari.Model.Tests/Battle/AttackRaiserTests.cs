/*
 * Checks how a support unit driven by AttackRaiserAlgorithm picks and keeps its target. The
 * constructor places an ally six cells away and a support unit with range 8, then calls
 * CalculateDestination, so a test begins with that ally in range and a target already chosen.
 */
namespace Tovari;

[Collection("Masters")]
public class AttackRaiserTests
{
    private static readonly CardType soldier = SampleBattle.CreateCard(101);

    private readonly SampleBattle battle = new(soldier);
    private readonly Unit supportUnit;

    public AttackRaiserTests()
    {
        battle.PlaceUnit(soldier, 26, 20);
        supportUnit = battle.PlaceUnit(SampleBattle.CreateCard(201, role: CardRole.AttackRaiser, maxRange: 8), 20, 20);
        supportUnit.Algorithm = new AttackRaiserAlgorithm(supportUnit);
        supportUnit.CalculateDestination();
    }

    [Fact]
    public void A_support_unit_does_not_move_when_an_ally_is_in_range()
    {
        battle.Run(100);
        Assert.Equal(battle.Field.Map.GetPosFromXY(20, 20), supportUnit.MapPosition);
    }

    [Fact]
    public void Recalculating_makes_a_support_unit_target_the_nearest_ally()
    {
        // At two cells this ally beats the first one at six, yet the target changes only on
        // Recalculate.
        var nearer = battle.PlaceUnit(soldier, 22, 20);
        Assert.NotSame(nearer, supportUnit.Algorithm.CurrentTarget);
        ((Recalculable)supportUnit.Algorithm).Recalculate();
        Assert.Same(nearer, supportUnit.Algorithm.CurrentTarget);
    }
}

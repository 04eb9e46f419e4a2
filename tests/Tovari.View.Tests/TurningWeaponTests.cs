/*
 * Checks which way ChooseStep turns on a circle of 8 or 16 directions: a difference of 7 in 8
 * equals -1, so both give 1.
 */
namespace Tovari;

public class TurningWeaponTests
{
    /// <summary>Some weapons are drawn in 8 directions, others in 16.</summary>
    [Theory]
    [InlineData(1, 8, -1)]
    [InlineData(7, 8, 1)]
    [InlineData(-1, 8, 1)]
    [InlineData(7, 16, -1)]
    [InlineData(15, 16, 1)]
    public void Idle_weapons_turn_outwards_in_the_shorter_direction(int directionDifference, int directions, int step)
        => Assert.Equal(step, RotatingSpriteComponent.ChooseStep(directionDifference, directions, randomValue: 0.5f));
}

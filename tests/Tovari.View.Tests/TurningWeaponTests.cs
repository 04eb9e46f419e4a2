namespace Tovari;

public class TurningWeaponTests
{
    /// <summary>Some weapons have 8 directions, others 16.</summary>
    [Theory]
    [InlineData(1, 8, -1)]
    [InlineData(7, 8, 1)]
    [InlineData(-1, 8, 1)]
    [InlineData(7, 16, -1)]
    [InlineData(15, 16, 1)]
    public void Idle_weapons_turn_outwards_in_the_shorter_direction(int away, int directions, int step)
        => Assert.Equal(step, RotatingSpriteComponent.ChooseStep(away, directions, randomValue: 0.5f));
}

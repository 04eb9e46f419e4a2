namespace Tovari;

public class TurningWeaponTests
{
    /// <summary>Archers have 8 directions, and large weapons 16.</summary>
    [Theory]
    [InlineData(1, 8, -1)]
    [InlineData(7, 8, 1)]
    [InlineData(-1, 8, 1)]
    [InlineData(7, 16, -1)]
    [InlineData(15, 16, 1)]
    public void Who_looked_away_from_the_castle_turns_back_the_shorter_way(int away, int directions, int step)
        => Assert.Equal(step, RotatingSpriteComponent.ChooseStep(away, directions, chance: 0.5f));
}

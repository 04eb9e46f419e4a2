namespace Tovari.Battles;

/// <summary>What fails here can be looked at with the program beside this one: its output names the seed or the stage.</summary>
public class BattleTests
{
    private const int BATTLES = 36;

    public BattleTests() => GameContent.LoadOnce();

    [Fact]
    public void Random_battles_end_without_errors_and_go_the_same_way_again() => Assert.Equal(0, Soak.Run(1, BATTLES));
}

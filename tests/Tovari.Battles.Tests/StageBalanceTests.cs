namespace Tovari.Battles;

/// <summary>In a separate class, so that this slow test runs in parallel with the others. The output names the stages with faults.</summary>
public class StageBalanceTests
{
    public StageBalanceTests() => GameContent.LoadOnce();

    [Fact]
    public void Every_stage_rewards_planning_and_resists_careless_attacks() => Assert.Equal(0, StageBalanceCheck.Run(0));
}

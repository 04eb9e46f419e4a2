namespace Tovari.Battles;

/// <summary>In a separate class, so that this slow test runs in parallel with the others.</summary>
public class StageBalanceTests
{
    public StageBalanceTests() => GameContent.LoadOnce();

    [Fact]
    public void Every_stage_rewards_planning_and_resists_careless_attacks() => ErrorList.AssertEmpty(StageBalanceCheck.Run(0));
}

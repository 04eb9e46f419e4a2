namespace Tovari.Battles;

/// <summary>A class of its own, as it takes longest and the others fight beside it. The output names the stage that fails.</summary>
public class StageProofTests
{
    public StageProofTests() => GameContent.LoadOnce();

    [Fact]
    public void Every_stage_rewards_a_plan_and_no_laziness() => Assert.Equal(0, StageProof.Run(0));
}

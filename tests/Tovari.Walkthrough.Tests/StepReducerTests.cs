/*
 * Checks how a long list of steps is cut down to those that cause a fault, and when two faults
 * count as the same. For the first, a predicate stands in for replaying the steps; for the second,
 * the FaultDescription of two exceptions is compared, so that "No card 5" equals "No card 17" but
 * not "No team 5".
 */
namespace Tovari.Walkthrough.Tests;

public class StepReducerTests
{
    [Fact]
    public void Only_the_steps_that_lead_to_the_fault_are_left()
    {
        // Gives "luck 0", "tap 1" to "tap 7", "luck 8" and so on. 230 and 290 are not multiples of
        // 8, so both exist as taps.
        var steps = Enumerable.Range(0, 300).Select(static i => i % 8 == 0 ? $"luck {i}" : $"tap {i}").ToList();
        (steps[20], steps[201]) = ("hand Finger", "hand Pen");
        // The remaining steps must keep their order. "hand Finger" can go, because a later "hand
        // Pen" replaces it.
        Assert.Equal(["hand Pen", "tap 230", "tap 290"], new StepReducer(CausesFault).FindFewestSteps(steps));
        // If even the whole list causes no fault, there is nothing to reduce, and the result is
        // null, not an empty list.
        Assert.Null(new StepReducer(static _ => false).FindFewestSteps(steps));

        // The fault depends on the last "hand" step and on two taps far apart, so the reducer
        // can't succeed by keeping one connected stretch or by looking at single steps alone.
        static bool CausesFault(List<string> steps)
            => steps.FindLast(static it => it.StartsWith("hand", StringComparison.Ordinal)) == "hand Pen" && steps.Contains("tap 230") && steps.Contains("tap 290");
    }

    /// <summary>The reducer recognizes a fault by the first line of its message, without the numbers.</summary>
    [Theory]
    [InlineData("Something has changed that the gestures may not change: Payment Gems\n  30, then 29", "Something has changed that the gestures may not change: Payment Gems\n  7, then 5", true)]
    [InlineData("Something has changed that the gestures may not change: Payment Gems\n  30, then 29", "Something has changed that the gestures may not change: Payment Gold\n  30, then 29", false)]
    [InlineData("The game logged an error: No card 5\n  at Team", "The game logged an error: No card 17\n  at Field", true)]
    [InlineData("The game logged an error: No card 5", "The game logged an error: No team 5", false)]
    public void Faults_that_differ_only_in_numbers_count_as_the_same(string one, string other, bool isSame)
        => Assert.Equal(isSame, new StepException(one).FaultDescription == new StepException(other).FaultDescription);
}

/*
 * Checks that a table of six evenly spaced grade thresholds yields the right grade, bonus and next
 * threshold for a score.
 */
namespace Tovari;

public class ScoreEventGradeTests
{
    [Theory]
    [InlineData(-1, ScoreEventGrade.D, 1000)]
    [InlineData(999, ScoreEventGrade.D, 1000)]
    [InlineData(1000, ScoreEventGrade.C, 2000)]
    [InlineData(4999, ScoreEventGrade.S, 5000)]
    [InlineData(5000, ScoreEventGrade.SS, -1)]
    public void A_score_earns_the_highest_grade_that_it_reaches(long score, ScoreEventGrade grade, long next)
    {
        var grades = new ScoreEventGradeInfo();
        // Grade i starts at i * 1000 with bonus i * 7, so 4999 earns S (4) with bonus 28.
        for (var i = 0; i <= 5; i++)
            grades.Set((ScoreEventGrade)i, i * 1000, i * 7);

        Assert.Equal(new(grade, (long)grade * 7), grades.GetGradeBonus(score));
        Assert.Equal(new(grade, (long)grade * 1000), grades.GetCurrentGradeThresholdInfo(score));
        Assert.Equal(next, grades.GetNextGradeThreshold(score));
    }
}

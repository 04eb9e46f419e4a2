/*
 * Clears a whole course with made-up stage results, opens the result popup and checks that the
 * displayed numbers add up. The expected values come from the labels themselves, so the test holds
 * for each rank without knowing its rewards.
 */
using System.Globalization;

namespace Tovari;

[Collection("Shared state")]
public sealed class CourseResultTests : SessionTest
{
    private const int EventId = 3001;

    [Theory]
    [InlineData(ScoreEventCourseRank.C)]
    [InlineData(ScoreEventCourseRank.B)]
    [InlineData(ScoreEventCourseRank.A)]
    public void Total_score_of_a_course_matches_its_displayed_parts(ScoreEventCourseRank rank)
    {
        var player = new ScoreEventPlayer(Player.Instance!.Id, EventId);
        player.StartCourse(rank, 1);
        // Stages count from 1, the list of stories from 0. The course must be started first, as
        // this creates the current result.
        for (var stage = 1; stage <= ScoreEventStoryChapter.STAGE_COUNT; stage++)
            player.CurrentCourseResult!.SetStageResult(stage, new ScoreEventStageResult(player.Event.GetStories(rank)[stage - 1].Id, 2, 5000, [4000601], [0], [20000], [], 0));
        player.ProcessCourseClear(Player.Instance);
        ScoreEventCourseResultPopupAction.CreateAndPerform(player);
        Step(0.5f);
        Assert.Equal(ReadNumber("BattleScoreBonus_Total"), Enumerable.Range(1, ScoreEventStoryChapter.STAGE_COUNT).Sum(static stage => ReadNumber("BattleScoreBonus_" + stage)));
        // Both rates are percentages, hence the division by 100 * 100; it comes last so that
        // integer division doesn't truncate earlier.
        Assert.Equal(ReadNumber("total_score"), (ReadNumber("course_score") * ReadNumber("medal_bonus_rate") * ReadNumber("card_bonus_rate") / 10000) + ReadNumber("Bonus_Total"));
    }

    /// <summary>Returns the number in a label with a text such as "＋ 1,200pt".</summary>
    private static int ReadNumber(string label)
        => int.Parse(string.Concat(GetText(label)!.Where(char.IsAsciiDigit)), CultureInfo.InvariantCulture);
}

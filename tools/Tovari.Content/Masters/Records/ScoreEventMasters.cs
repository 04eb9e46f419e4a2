/*
 * Builds score events from several tables. ScoreEventMasters creates and registers each chapter
 * with empty courses, and the other readers receive the chapter that a row names in ChapterId and
 * add stages, grades, bonuses or prizes to it. Chapters therefore have to be read before the other
 * tables. Stages are numbered by the order of their rows, and their grades and score bonuses are
 * stored under that number.
 */
namespace Tovari.Content;

/// <summary>Reads the score events. The other readers in this file add their records to them.</summary>
internal sealed class ScoreEventMasters() : MasterReader(nameof(ScoreEventStoryChapter))
{
    public override void Clear() => Master<ScoreEventStoryChapter>.ForceClearAll();

    protected override void Read(MasterEntry entry, ContentFile file, MasterRegistry registry)
    {
        var chapter = ObjectWriter.Fill(new ScoreEventStoryChapter(), entry);
        chapter.StoryIds = [.. entry.Require<int[]>(nameof(chapter.StoryIds)) ?? []];
        // Each course rank gets an empty array, because ScoreEventStages picks a course by its
        // rank and reads its length before it appends the first stage.
        chapter.Stories = [.. Enum.GetValues<ScoreEventCourseRank>().Select(static _ => Array.Empty<ScoreEventStory>())];
        // Without the field, the loop runs over an empty dictionary and the chapter gets no bonus
        // for stars.
        foreach (var (stars, percentage) in entry.Read<Dictionary<int, int>>("StarBonus", []))
            chapter.ScoreBonusSetting.AddStarCountBonus(stars, percentage);
        registry.Add(entry.Require<int>(nameof(chapter.Id)), chapter, entry);
    }
}

/// <summary>Reads a table whose records are stored inside a score event.</summary>
internal abstract class ScoreEventTableReader(string name) : EventTableReader<ScoreEventStoryChapter>(name, "ChapterId");

internal sealed class ScoreEventCourses() : ScoreEventTableReader("ScoreEventCourse")
{
    protected override void Read(MasterEntry entry, ScoreEventStoryChapter chapter, MasterRegistry registry)
    {
        var rank = entry.Require<ScoreEventCourseRank>("CourseRank");
        // These grades apply to a whole course, so they are stored under the rank alone.
        // ScoreEventStages adds those of single stages.
        EventGrades.Read(entry, (grade, score, points) => chapter.GradeSetting.AddCourseInfo(rank, grade, score, points));
    }
}

/// <summary>Reads the stages, which are listed in the order of play.</summary>
internal sealed class ScoreEventStages() : ScoreEventTableReader(nameof(ScoreEventStory))
{
    protected override void Read(MasterEntry entry, ScoreEventStoryChapter chapter, MasterRegistry registry)
    {
        var stage = ObjectWriter.Fill(new ScoreEventStory(), entry);
        // The position of a reward decides its rank: the first gets the rank with the value 0, the
        // second the one with 1.
        for (var i = 0; i < stage.ClearTimeRewards.Length; i++)
            stage.ClearTimeRewards[i].Rank = (ClearTimeRank)i;
        // Registered before the length check, so even a stage that no longer fits into its course
        // has an entry.
        registry.AddEntry(stage, entry);
        // Ranks are used as if counted from 1, so rank 1 is at index 0. The ref is needed because
        // appending creates a new array: without it, only the local variable would change and the
        // chapter would keep the old course.
        ref var course = ref chapter.Stories[(int)entry.Require<ScoreEventCourseRank>(nameof(stage.CourseRank)) - 1];
        if (course.Length == ScoreEventStoryChapter.STAGE_COUNT)
        {
            entry.Report(nameof(stage.CourseRank), $"This course has more than {ScoreEventStoryChapter.STAGE_COUNT} stages");
            return;
        }
        course = [.. course, stage];
        // Counted after appending, so the third row of a course becomes stage 3. The grades and
        // the score bonus below use this number as part of their key, so it must be set first.
        stage.StoryNumber = course.Length;
        EventGrades.Read(entry, (grade, score, points) => chapter.GradeSetting.AddStageInfo(stage.CourseRank, stage.StoryNumber, grade, score, points));
        // The bonus for the battle score is optional. MostScorePoints is required only if
        // ScorePerPoint is present.
        if (!entry.HasField("ScorePerPoint"))
            return;
        if (entry.Read("ScorePerPoint", 0) < 1)
            entry.Report("ScorePerPoint", "Must be at least 1, because the score is divided by it");
        chapter.ScoreBonusSetting.AddBattleScoreBonus(stage.CourseRank, stage.StoryNumber, entry.Read("ScorePerPoint", 1), entry.Require<int>("MostScorePoints"));
    }
}

internal sealed class ScoreEventBonusBuildings() : ScoreEventTableReader("ScoreEventBonusBuilding")
{
    protected override void Read(MasterEntry entry, ScoreEventStoryChapter chapter, MasterRegistry registry) => chapter.ScoreBonusSetting.AddBuildingTypeBonus(
        entry.Require<ScoreEventCourseRank>("CourseRank"),
        entry.Require<VKBuildingType>("Type"),
        new()
        {
            count = entry.Require<int>("Count"),
            constantSeconds = entry.Require<int>("ConstantSeconds"),
            limitSeconds = entry.Require<int>("LimitSeconds"),
            percaentage = entry.Require<int>("Percentage"),
        });
}

internal sealed class ScoreEventSpecialCards() : ScoreEventTableReader("ScoreEventSpecialCard")
{
    protected override void Read(MasterEntry entry, ScoreEventStoryChapter chapter, MasterRegistry registry) =>
        ReadSpecialCardBonus(entry, [chapter.ScoreBonusSetting]);
}

/// <summary>Reads the prizes for points and for places in the rankings.</summary>
internal sealed class ScoreEventPrizes() : ScoreEventTableReader("ScoreEventPrize")
{
    private enum PrizeCondition
    {
        Points,
        TotalScoreRank,
        HighScoreRank,
    }

    protected override void Read(MasterEntry entry, ScoreEventStoryChapter chapter, MasterRegistry registry)
    {
        // Points and the two rankings each have their own list in the chapter, and "For" decides
        // which one the row extends.
        switch (entry.Require<PrizeCondition>("For"))
        {
            case PrizeCondition.Points:
                ReadPointPrize(entry, chapter.PointPrizes);
                break;
            case PrizeCondition.TotalScoreRank:
                ReadRankPrize(entry, chapter.TotalPointRankingPrizes);
                break;
            case PrizeCondition.HighScoreRank:
                ReadRankPrize(entry, chapter.HighScoreRankingPrizes);
                break;
        }
    }
}

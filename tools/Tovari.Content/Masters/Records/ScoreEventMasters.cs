namespace Tovari.Content;

/// <summary>The score events. All other tables of theirs are stored inside them.</summary>
internal sealed class ScoreEventMasters() : MasterKind(nameof(ScoreEventStoryChapter))
{
    public override void Clear() => Master<ScoreEventStoryChapter>.ForceClearAll();

    protected override void Read(MasterEntry entry, ContentFile file, MasterBook book)
    {
        var chapter = ObjectWriter.Fill(new ScoreEventStoryChapter(), entry);
        chapter.StoryIds = [.. entry.Require<int[]>(nameof(chapter.StoryIds)) ?? []];
        chapter.Stories = [.. Enum.GetValues<ScoreEventCourseRank>().Select(static _ => Array.Empty<ScoreEventStory>())];
        foreach (var (stars, percentage) in entry.Read<Dictionary<int, int>>("StarBonus", []))
            chapter.ScoreBonusSetting.AddStarCountBonus(stars, percentage);
        book.Add(entry.Require<int>(nameof(chapter.Id)), chapter, entry);
    }
}

/// <summary>A table about something in a score event.</summary>
internal abstract class ScoreEventPart(string name) : MasterKind(name)
{
    public override void Clear()
    {
    }

    protected override void Read(MasterEntry entry, ContentFile file, MasterBook book)
    {
        var id = entry.Require<int>("ChapterId");
        if (Master<ScoreEventStoryChapter>.GetOrDefault(id) is { } chapter)
            Read(entry, chapter, book);
        else
            entry.Report("ChapterId", $"There is no score event {id}");
    }

    protected abstract void Read(MasterEntry entry, ScoreEventStoryChapter chapter, MasterBook book);

    /// <summary>The least score for each grade from D, and what the grade is worth.</summary>
    protected static void ReadGrades(MasterEntry entry, Action<ScoreEventGrade, long, long> add)
    {
        var (scores, points) = (entry.Require<long[]>("GradeScores") ?? [], entry.Require<long[]>("GradePoints") ?? []);
        var grades = Enum.GetValues<ScoreEventGrade>();
        if (scores.Length != grades.Length || points.Length != grades.Length || !scores.SequenceEqual(scores.Order()))
        {
            entry.Report("GradeScores", $"Give {grades.Length} rising scores, from D to SS, and as many points");
            return;
        }
        foreach (var grade in grades)
            add(grade, scores[(int)grade], points[(int)grade]);
    }
}

internal sealed class ScoreEventCourses() : ScoreEventPart("ScoreEventCourse")
{
    protected override void Read(MasterEntry entry, ScoreEventStoryChapter chapter, MasterBook book)
    {
        var rank = entry.Require<ScoreEventCourseRank>("CourseRank");
        chapter.ScoreBonusSetting.AddRankBonus(rank, entry.Read("Bonus", 0));
        ReadGrades(entry, (grade, score, points) => chapter.GradeSetting.AddCourseInfo(rank, grade, score, points));
    }
}

/// <summary>The stages, in the order of play.</summary>
internal sealed class ScoreEventStages() : ScoreEventPart(nameof(ScoreEventStory))
{
    protected override void Read(MasterEntry entry, ScoreEventStoryChapter chapter, MasterBook book)
    {
        var stage = ObjectWriter.Fill(new ScoreEventStory(), entry);
        for (var i = 0; i < stage.ClearTimeRewards.Length; i++)
            stage.ClearTimeRewards[i].Rank = (ClearTimeRank)i;
        book.Remember(stage, entry);
        ref var course = ref chapter.Stories[(int)entry.Require<ScoreEventCourseRank>(nameof(stage.CourseRank)) - 1];
        if (course.Length == ScoreEventStoryChapter.STAGE_COUNT)
        {
            entry.Report(nameof(stage.CourseRank), $"A course has {ScoreEventStoryChapter.STAGE_COUNT} stages");
            return;
        }
        course = [.. course, stage];
        stage.StoryNumber = course.Length;
        ReadGrades(entry, (grade, score, points) => chapter.GradeSetting.AddStageInfo(stage.CourseRank, stage.StoryNumber, grade, score, points));
        if (!entry.Has("ScorePerPoint"))
            return;
        if (entry.Read("ScorePerPoint", 0) < 1)
            entry.Report("ScorePerPoint", "The score is divided by it");
        chapter.ScoreBonusSetting.AddBattleScoreBonus(stage.CourseRank, stage.StoryNumber, entry.Read("ScorePerPoint", 1), entry.Require<int>("MostScorePoints"));
    }
}

internal sealed class ScoreEventBuildings() : ScoreEventPart("ScoreEventBonusBuilding")
{
    protected override void Read(MasterEntry entry, ScoreEventStoryChapter chapter, MasterBook book) => chapter.ScoreBonusSetting.AddBuildingTypeBonus(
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

internal sealed class ScoreEventCards() : ScoreEventPart("ScoreEventSpecialCard")
{
    protected override void Read(MasterEntry entry, ScoreEventStoryChapter chapter, MasterBook book)
    {
        var symbol = entry.Require<string>("Symbol") ?? "";
        if (!Master<CardType>.GetList().Exists(type => type.Symbol == symbol))
            entry.Report("Symbol", $"No card has the symbol {symbol}");
        // By the number of limit breaks, so that none is left out.
        var rates = entry.Require<int[]>("Percentages") ?? [];
        for (var i = 0; i < rates.Length; i++)
            chapter.ScoreBonusSetting.AddSymbolBonus(symbol, i, rates[i]);
    }
}

/// <summary>What points earn, and places in the rankings.</summary>
internal sealed class ScoreEventPrizes() : ScoreEventPart("ScoreEventPrize")
{
    private enum Earning
    {
        Points,
        TotalScoreRank,
        HighScoreRank,
    }

    protected override void Read(MasterEntry entry, ScoreEventStoryChapter chapter, MasterBook book)
    {
        var (earning, from) = (entry.Require<Earning>("For"), entry.Require<int>("From"));
        List<ItemSet> prize = [.. entry.Require<ItemSet[]>("Prize") ?? []];
        if (earning == Earning.Points)
        {
            if (!chapter.PointPrizes.TryAdd(from, prize))
                entry.Report("From", "These points have a prize already");
            return;
        }
        var to = entry.Read("To", from);
        var ranks = earning == Earning.TotalScoreRank ? chapter.TotalPointRankingPrizes : chapter.HighScoreRankingPrizes;
        if (from < 1 || to < from || ranks.Items.Keys.Any(other => other.low <= to && from <= other.high))
            entry.Report("From", "Each place has one prize");
        else
            ranks.Add(new IntRangeKey(from, to), prize);
    }
}

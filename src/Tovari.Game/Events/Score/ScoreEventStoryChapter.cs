namespace Tovari;

/// <summary>A score event with its courses.</summary>
[WireType]
public partial class ScoreEventStoryChapter
{
    public ScoreEventBonusSetting ScoreBonusSetting => throw new NotImplementedException();

    public ScoreEventCourseRank GetCourseRankByStageSubId(int subId) => throw new NotImplementedException();

    /// <summary>From 1 within its course.</summary>
    public int GetStoryNumberByStageSubId(int subId) => throw new NotImplementedException();
}

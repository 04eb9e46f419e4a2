/*
 * Presents a score event to code that works with IEventMaster and IEndDate, and bears the WireType
 * attribute that marks types allowed to travel.
 */
namespace Tovari;

/// <summary>A score event with its courses.</summary>
[WireType]
public partial class ScoreEventStoryChapter : IEventMaster, IEndDate
{
    public int Id => throw new NotImplementedException();

    public DateTime ReleaseDate => throw new NotImplementedException();

    public DateTime EndDate => throw new NotImplementedException();

    public int PrologueStoryId => throw new NotImplementedException();

    /// <summary>
    /// A constant, independent of the event's id: score events share one texture folder.
    /// </summary>
    public string UITexturesFolderName => "EventImages";

    public ScoreEventBonusSetting ScoreBonusSetting => throw new NotImplementedException();

    public ScoreEventCourseRank GetCourseRankByStageSubId(int subId) => throw new NotImplementedException();

    public void CreateMainUI() => throw new NotImplementedException();

    /// <summary>From 1 within its course.</summary>
    public int GetStoryNumberByStageSubId(int subId) => throw new NotImplementedException();
}
